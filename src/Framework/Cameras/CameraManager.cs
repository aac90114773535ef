using Corvel.Hardware.Devices;
using Corvel.Hardware.Services;
using Corvel.Initialization;
using Corvel.TouchInput;

namespace Corvel.Cameras;

public enum CameraDimension
{
    Width,
    Height,
}

/// <summary>The tallest and the widest screen that the game is drawn for.</summary>
public sealed class CameraAspect : DataAsset
{
    [Authored]
    bool _changeOrthographicSize = true;

    [Authored]
    Vector2 _screenSizeTallest = new(1, 1);

    [Authored]
    Vector2 _screenSizeWidest = new(1, 1);

    [Authored]
    CameraDimension _fitTo;

    [Authored]
    float _fixedCameraWidth = 768;

    public bool ChangeOrthographicSize => _changeOrthographicSize;
    public CameraDimension FitTo => _fitTo;
    public float FixedCameraWidth => _fixedCameraWidth;

    public (float Min, float Max) Get() =>
        _screenSizeTallest.X / _screenSizeTallest.Y is var a && _screenSizeWidest.X / _screenSizeWidest.Y is var b
            ? (MathF.Min(a, b), MathF.Max(a, b))
            : default;
}

/// <summary>Fits cameras to the screen, with bars beyond the limits.</summary>
public sealed class CameraSizeCalculator
{
    CameraAspect? _aspectLimits;
    float? _orthographicSize;
    float _aspectRatio;
    Area _viewPort = new(0, 0, 1, 1);

    public CameraSizeCalculator(CameraAspect? limits = null) => _aspectLimits = limits;

    public float? OrthographicSize => _orthographicSize;
    public float AspectRatio => _aspectRatio;
    public Area ViewPort => _viewPort;

    public void CalculateAspect() => CalculateAspect(Window.Width, Window.Height);

    public void CalculateAspect(float w, float h)
    {
        _aspectLimits ??= Assets.ByPath<CameraAspect>("Prefabs/Cameras/CameraAspect");
        _orthographicSize = null;
        if (_aspectLimits is not { } limits)
            return;
        var (lo, hi) = limits.Get();
        _viewPort = new Area(0, 0, 1, 1);
        float s = w / h;
        bool sideBars;
        switch (limits.FitTo)
        {
            case CameraDimension.Width:
                (_aspectRatio, sideBars) = s > hi ? (hi, true) : (MathF.Max(lo, s), false);
                break;
            case CameraDimension.Height:
                (_aspectRatio, sideBars) = s >= lo ? (MathF.Min(s, hi), true) : (lo, false);
                break;
            default:
                return;
        }
        if (sideBars)
        {
            float width = _aspectRatio * h / w;
            _viewPort = new Area((1 - width) * 0.5f, 0, width, 1);
            return;
        }
        if (limits.ChangeOrthographicSize)
            _orthographicSize = limits.FixedCameraWidth / _aspectRatio * 0.5f;
        float height = w / _aspectRatio / h;
        _viewPort = new Area(0, (1 - height) * 0.5f, 1, height);
    }

    public void ApplyAspect(Camera camera)
    {
        if (_aspectLimits is null)
            return;
        if (_orthographicSize is { } size)
            camera.OrthographicSize = size;
        camera.Aspect = _aspectRatio;
        camera.Viewport = _viewPort;
    }
}

/// <summary>The two cameras that stay, and a register of all others by name.</summary>
public sealed class CameraManager : Component
{
    const string MainCameraName = "MainCamera";
    const string GUICameraName = "GUICamera";
    const string Folder = "Prefabs/Cameras/";
    static CameraManager? s_instance;
    static Action? s_onOrthographicSizeChanged;

    static CameraManager() =>
        Statics.OnReset(() =>
        {
            s_instance = null;
            s_onOrthographicSizeChanged = null;
            ClearColor = Color.Black;
            PreAwake = null;
            PostAwake = null;
            PreDestroy = null;
            PostDestroy = null;
        });

    public static event Action? PreAwake;
    public static event Action? PostAwake;
    public static event Action? PreDestroy;
    public static event Action? PostDestroy;
    public static event Action OnOrthograpicCameraSizeChanged
    {
        add => s_onOrthographicSizeChanged += value;
        remove => s_onOrthographicSizeChanged -= value;
    }
    public static Color ClearColor { get; set; } = Color.Black;

    readonly Dictionary<string, Camera> _cameras = [];
    readonly CameraSizeCalculator _cameraResizer = new();

    public Camera? MainCamera { get; set; }
    public SceneCameraSetup? CameraSetup { get; set; }
    public static CameraManager Instance
    {
        get
        {
            Init();
            return s_instance!;
        }
    }
    public static bool IsInstanceNull => s_instance == null;
    public Camera? GUICamera => this[GUICameraName];
    public List<string> RegisteredKeys => [.. _cameras.Keys];

    public static void Init()
    {
        if (IsInstanceNull)
            new SceneObject("CameraManager").Add<CameraManager>().Owner.Keep();
    }

    protected override void OnWake()
    {
        if (s_instance != null)
        {
            Log.Warning("CameraManager has already been initialized.");
            return;
        }
        s_instance = this;
        CameraSetup = SceneCameraSetup.GetCameraSetup();
        _cameraResizer.CalculateAspect();
        PreAwake?.Invoke();
        MainCamera = Create(MainCameraName);
        Create(GUICameraName);
        PostAwake?.Invoke();
        RecalculateAspect();
    }

    Camera? Create(string name)
    {
        if (Assets.ByPath<SceneObject>(Folder + name) is not { } template)
            return null;
        var copy = Copy(template);
        copy.Transform.Position = new Vector3(
            template.Transform.Position.X,
            template.Transform.Position.Y,
            template.Transform.LocalPosition.Z
        );
        copy.Keep();
        var camera = copy.Get<Camera>()!;
        RegisterCamera(name, camera, false);
        return camera;
    }

    protected override void OnDestroyed()
    {
        if (!ReferenceEquals(s_instance, this))
            return;
        PreDestroy?.Invoke();
        s_instance = null;
        PostDestroy?.Invoke();
    }

    public Camera? this[string name]
    {
        get
        {
            if (_cameras.TryGetValue(name, out var camera) && camera != null)
                return camera;
            Log.Error("Camera is not registered");
            return null;
        }
    }

    public void RegisterCamera(string name, Camera camera, bool applyAspect)
    {
        if (string.IsNullOrEmpty(name))
            Log.Error("Cannot register a camera with a null or empty string name.");
        else if (_cameras.ContainsKey(name))
            Log.Error("Camera with this name already exists!");
        else
        {
            if (applyAspect)
                ApplyAspect(camera);
            _cameras[name] = camera;
        }
    }

    public void UnregisterCamera(string name)
    {
        if (!_cameras.Remove(name))
            Log.Warning("Camera already removed!");
    }

    public void ApplyAspect(Camera camera) => _cameraResizer.ApplyAspect(camera);

    public void RecalculateAspect()
    {
        _cameraResizer.CalculateAspect();
        foreach (var camera in _cameras.Values)
            if (camera != null)
                ApplyAspect(camera);
    }

    public void ChangeOrthographicSize(float size)
    {
        MainCamera.Live?.OrthographicSize = size;
        if (GUICamera is { } gui)
            gui.OrthographicSize = size;
        s_onOrthographicSizeChanged?.Invoke();
    }

    public void SetAllCamerasEnabled(bool enabled, ICollection<string>? excludedNames = null)
    {
        foreach (var (name, camera) in _cameras)
            if (camera != null && !(excludedNames?.Contains(name) ?? false))
                camera.Enabled = enabled;
    }

    internal float? LargestDepth => _cameras.Values.Where(c => c != null).Select(c => (float?)c.Depth).Max();
}

/// <summary>How much of the world certain views show.</summary>
public sealed class SceneCameraSetup : DataAsset
{
    [Authored]
    bool _respectSafeAreas = true;

    [Authored]
    float _defaultCameraOrthographicSize = 384;

    [Authored]
    float _minSupportAspectRatio = 1.3333334f;

    [Authored]
    float _orthographicSize = 320;

    [Authored]
    List<string> _sceneKeys = [];

    public static SceneCameraSetup? GetCameraSetup() => Assets.ByPath<SceneCameraSetup>("Prefabs/Cameras/SceneCameraSetup");

    public bool ContainsKeyForScene(string viewKey) => _sceneKeys.Contains(viewKey);

    public bool ShouldApplyCameraChanges() =>
        _respectSafeAreas && MathF.Abs(Window.Width / (float)Window.Height - _minSupportAspectRatio) > float.Epsilon;

    public void ReloadDefaults() => CameraManager.Instance.ChangeOrthographicSize(_defaultCameraOrthographicSize);

    public void RefreshCamerasForScene(string viewKey)
    {
        if (!ShouldApplyCameraChanges())
            return;
        if (ContainsKeyForScene(viewKey))
            CameraManager.Instance.ChangeOrthographicSize(_orthographicSize);
        else
            ReloadDefaults();
    }
}

/// <summary>Registers a scene's camera by name.</summary>
public sealed class ManagedCamera : Component
{
    [Authored]
    public string CameraName = "";

    [Authored]
    Camera? _camera;

    protected override void OnWake()
    {
        if ((_camera ??= Get<Camera>()) is { } camera)
            CameraManager.Instance.RegisterCamera(CameraName, camera, true);
    }

    protected override void OnDestroyed()
    {
        if (!CameraManager.IsInstanceNull)
            CameraManager.Instance.UnregisterCamera(CameraName);
    }
}

/// <summary>Lets fingers through a camera.</summary>
public sealed class CameraSetup : Component
{
    [Authored]
    public bool AddToTouchManager;

    Camera? _camera;

    protected override void OnStart()
    {
        if (AddToTouchManager && (_camera = Get<Camera>()) is { } camera)
            TouchManager.Instance.AddCamera(camera);
    }

    protected override void OnDestroyed()
    {
        if (AddToTouchManager && _camera is not null && !TouchManager.IsInstanceNull)
            TouchManager.Instance.RemoveCamera(_camera);
    }
}

/// <summary>Draws after all managed cameras.</summary>
public sealed class DepthModifier : Component
{
    [Authored]
    Camera? _camera;

    protected override void OnEnabled()
    {
        if (CameraManager.Instance.LargestDepth is { } depth && (_camera ??= Get<Camera>()) is { } camera)
            camera.Depth = depth + 1;
    }
}

/// <summary>Keeps a camera on the part of the screen that content may use.</summary>
public sealed class ViewportAspectConstraint : Component
{
    [Authored]
    Camera? _camera;

    IDisplay? _display;

    protected override void OnEnabled()
    {
        _camera ??= Get<Camera>();
        if (CoreServices.Get<IHardwareService>()?.GetDevice<IDisplay>() is not { } display)
            return;
        _display = display;
        display.AspectRatioChanged += Apply;
        Apply(display);
    }

    protected override void OnDisabled()
    {
        if (_display is not null)
            _display.AspectRatioChanged -= Apply;
    }

    public void Apply(IDisplay display)
    {
        ArgumentNullException.ThrowIfNull(display);
        if (_camera == null)
            return;
        var area = display.ContentArea;
        float w = Window.Width;
        float h = Window.Height;
        _camera.Viewport = new Area(area.X / w, area.Y / h, area.Width / w, area.Height / h);
    }
}

/// <summary>Shows a given texture in place of what the camera draws.</summary>
public sealed class CameraRenderTextureRenderer : Component
{
    TargetTexture? _renderTexture;
    public TargetTexture? RenderTexture => _renderTexture;

    public void SetRenderTexture(TargetTexture? target)
    {
        if (_renderTexture != null)
            Destroy(_renderTexture);
        _renderTexture = target;
    }

    protected override void OnCameraDrawn()
    {
        if (IsActiveAndEnabled && _renderTexture != null && Get<Camera>() is { } camera)
            camera.ShowInstead(_renderTexture);
    }
}

public sealed class CamerasSettings : ModuleSettings
{
    [Authored]
    bool _isOverlayEnabled = true;

    [Authored]
    SceneObject?[] _overlays = [];
    public bool IsOverlayEnabled => _isOverlayEnabled;
    public SceneObject?[] Overlays => _overlays;
}

public sealed class CamerasInitializer : ModuleInitializer<CamerasSettings>
{
    public override bool IsModuleInitialized => !CameraManager.IsInstanceNull;

    protected override void InitializeModule()
    {
        CameraManager.Init();
        if (Settings is { IsOverlayEnabled: true } settings)
            InitializerUtility.DontDestroyOnLoad(InitializerUtility.Instantiate(settings.Overlays));
        Succeed();
    }
}
