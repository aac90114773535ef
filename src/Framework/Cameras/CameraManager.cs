/*
 * Creates the main and the GUI camera from prefabs, keeps them across scenes and finds cameras by
 * name. Instance creates the manager on first use; OnWake then makes both cameras, fits them to
 * the screen and follows Window.AspectChanged until OnDestroyed. Cameras from elsewhere join
 * through RegisterCamera and are fitted along with the rest at each change of aspect.
 */
namespace Corvel.Cameras;

public enum CameraDimension
{
    Width,
    Height,
}

/// <summary>The two cameras that stay, and a register of all others by name.</summary>
public sealed class CameraManager : Component
{
    const string MainCameraName = "MainCamera";
    const string GUICameraName = "GUICamera";
    const string Folder = "Prefabs/Cameras/";
    static CameraManager? s_instance;

    public static event Action? PreAwake;
    public static event Action? PostAwake;
    public static event Action? PreDestroy;
    public static event Action? PostDestroy;
    public static event Action? OnOrthograpicCameraSizeChanged;
    public static Color ClearColor { get; set; } = Color.Black;

    readonly Dictionary<string, Camera> _cameras = [];
    readonly CameraSizeCalculator _cameraResizer = new();

    /// <summary>
    /// Can be replaced without touching the register, while GUICamera is looked up there by name
    /// each time.
    /// </summary>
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
    public static CameraManager? Present => s_instance.Live;
    public Camera? GUICamera => this[GUICameraName];
    /// <summary>
    /// A copy, so cameras may be registered or removed while a caller loops over it.
    /// </summary>
    public List<string> RegisteredKeys => [.. _cameras.Keys];

    public static void Init()
    {
        // Instance counts on OnWake having set s_instance by the time Add returns.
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
        // Set before the events, so that a listener that asks for Instance gets this one and does
        // not create another.
        s_instance = this;
        CameraSetup = SceneCameraSetup.GetCameraSetup();
        _cameraResizer.CalculateAspect();
        PreAwake?.Invoke();
        MainCamera = Create(MainCameraName);
        Create(GUICameraName);
        PostAwake?.Invoke();
        // Create does not fit its cameras, so this does it for both, and for any that listeners
        // have registered meanwhile.
        RecalculateAspect();
        Window.AspectChanged += RecalculateAspect;
    }

    Camera? Create(string name)
    {
        // Without a prefab there is no camera and its name stays free.
        if (Assets.ByPath<SceneObject>(Folder + name) is not { } template)
            return null;
        var copy = Copy(template);
        // Takes the place of the prefab in the world, but its depth relative to its parent.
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
        // A second manager, turned away in OnWake, must not unhook or clear the real one.
        if (!ReferenceEquals(s_instance, this))
            return;
        Window.AspectChanged -= RecalculateAspect;
        // Listeners can still reach the manager here; at PostDestroy it is gone.
        PreDestroy?.Invoke();
        s_instance = null;
        PostDestroy?.Invoke();
    }

    public Camera? this[string name]
    {
        get
        {
            // A camera that no longer exists counts as missing, though its name stays taken until
            // UnregisterCamera.
            if (_cameras.TryGetValue(name, out var camera) && camera != null)
                return camera;
            Log.Error("Camera is not registered");
            return null;
        }
    }

    /// <summary>False when the name is none, or belongs to another camera.</summary>
    public bool RegisterCamera(string name, Camera camera, bool applyAspect)
    {
        if (string.IsNullOrEmpty(name))
        {
            Log.Error("Cannot register a camera with a null or empty string name.");
            return false;
        }
        // The first camera keeps the name, and a later one is refused.
        if (!_cameras.TryAdd(name, camera))
        {
            Log.Error("Camera with this name already exists!");
            return false;
        }
        // Without this the camera is fitted only at the next RecalculateAspect.
        if (applyAspect)
            ApplyAspect(camera);
        return true;
    }

    public void UnregisterCamera(string name)
    {
        if (!_cameras.Remove(name))
            Log.Warning("Camera already removed!");
    }

    public void ApplyAspect(Camera camera) => _cameraResizer.ApplyAspect(camera);

    public void RecalculateAspect()
    {
        // The new aspect has to be known before it is applied to the cameras.
        _cameraResizer.CalculateAspect();
        foreach (var camera in _cameras.Values)
            if (camera != null)
                ApplyAspect(camera);
    }

    public void ChangeOrthographicSize(float size)
    {
        // A missing camera is skipped, and the event is raised all the same.
        MainCamera.Live?.OrthographicSize = size;
        GUICamera?.OrthographicSize = size;
        OnOrthograpicCameraSizeChanged?.Invoke();
    }

    /// <summary>
    /// Excluded cameras keep the state they have; they are not switched the other way.
    /// </summary>
    public void SetAllCamerasEnabled(bool enabled, ICollection<string>? excludedNames = null)
    {
        foreach (var (name, camera) in _cameras)
            if (camera != null && !(excludedNames?.Contains(name) ?? false))
                camera.Enabled = enabled;
    }

    /// <summary>
    /// The cast to float? makes Max give null when there is no camera, where plain floats would
    /// throw.
    /// </summary>
    internal float? LargestDepth => _cameras.Values.Where(c => c != null).Select(c => (float?)c.Depth).Max();
}
