using System.Collections;
using ITimer = Corvel.Timing.ITimer;

namespace Corvel.Flow.LoadingScreens;

/// <summary>Covers the screen while scenes change. This one needs no time.</summary>
public class LoadingScreen : Component
{
    [Authored]
    bool _destroyOnHidden;

    [Authored]
    protected bool DeactivateAfterLoading = true;

    protected Action? ShowDelegate;
    protected Action? HideDelegate;
    protected Dictionary<string, object?>? FlowParameters;

    public bool DestroyOnHidden
    {
        get => _destroyOnHidden;
        protected set => _destroyOnHidden = value;
    }
    public virtual bool IsBusy { get; set; }

    protected override void OnDestroyed()
    {
        ShowDelegate = null;
        HideDelegate = null;
    }

    public virtual void Show(Action? show, Dictionary<string, object?>? flowParameters)
    {
        FlowParameters = flowParameters;
        ShowDelegate += show;
        Owner.Active = true;
        IsBusy = true;
        StartShowSequence();
    }

    public virtual void Hide(Action? hide)
    {
        HideDelegate += hide;
        IsBusy = true;
        StartHideSequence();
    }

    protected virtual void StartShowSequence() => OnShowSequenceStarted();

    protected virtual void OnShowSequenceStarted() => OnShown();

    protected virtual void StartHideSequence() => OnHidingSequenceStarted();

    protected virtual void OnHidingSequenceStarted() => OnHidden();

    protected virtual void OnShown()
    {
        IsBusy = false;
        var shown = ShowDelegate;
        ShowDelegate = null;
        shown?.Invoke();
    }

    protected virtual void OnHidden()
    {
        var hidden = HideDelegate;
        HideDelegate = null;
        hidden?.Invoke();
        IsBusy = false;
        if (DeactivateAfterLoading)
            Owner.Active = false;
        if (_destroyOnHidden)
            DestroyLoadingScreen();
    }

    protected virtual void DestroyLoadingScreen() => Destroy(Owner);
}

/// <summary>A curtain closes, something turns behind it, the curtain opens.</summary>
public class AnimatedLoadingScreen : LoadingScreen
{
    [Authored]
    protected string ShowAnimation = "Start";

    [Authored]
    protected string HideAnimation = "End";

    [Authored]
    protected string LoopingAnimation = "Cycle";

    [Authored]
    protected int MinimumLoops = 1;

    protected ClipPlayer? Animation;
    protected AutoTimer? AnimationTimer;
    protected string CurrentAnimation = "";
    protected int NumberOfLoops;

    protected override void OnWake()
    {
        Animation = GetInChildren<ClipPlayer>(true);
        if (Animation is null)
            Log.Warning(
                "A clip player must be added to the loading screen's hierarchy. Clips of a state player are not supported by this screen.",
                this
            );
        AnimationTimer = new AutoTimer { IsHandlingPauseManager = true };
        AnimationTimer.Completed += OnAnimationTimerDone;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        AnimationTimer?.Dispose();
        AnimationTimer = null;
        StopAllRoutines();
    }

    protected override void StartShowSequence()
    {
        OnShowSequenceStarted();
        NumberOfLoops = 0;
    }

    protected override void OnShowSequenceStarted()
    {
        if (!PlayAnimation(ShowAnimation))
            OnShown();
    }

    protected override void StartHideSequence()
    {
        if (NumberOfLoops < MinimumLoops && Animation?.Has(LoopingAnimation) == true)
            StartRoutine(WaitForLoop());
        else
            OnHidingSequenceStarted();
    }

    protected override void OnHidingSequenceStarted()
    {
        if (!PlayAnimation(HideAnimation))
            OnHidden();
    }

    /// <summary>False for a clip that is missing: who waits for its end would wait for good.</summary>
    protected virtual bool PlayAnimation(string animationName)
    {
        if (Animation?[animationName] is not { } state)
            return false;
        Animation.Play(animationName);
        CurrentAnimation = animationName;
        AnimationTimer!.Duration = state.Length / state.Speed;
        AnimationTimer.Start();
        return true;
    }

    protected virtual void OnAnimationTimerDone(ITimer timer)
    {
        if (CurrentAnimation == ShowAnimation)
            OnShown();
        else if (CurrentAnimation == HideAnimation)
            OnHidden();
        else if (CurrentAnimation == LoopingAnimation)
            OnCycle();
    }

    protected override void OnShown()
    {
        base.OnShown();
        PlayAnimation(LoopingAnimation);
        IsBusy = false;
    }

    protected virtual void OnCycle()
    {
        NumberOfLoops++;
        AnimationTimer!.Start();
    }

    IEnumerator WaitForLoop()
    {
        while (NumberOfLoops < MinimumLoops)
            yield return null;
        OnHidingSequenceStarted();
    }

    protected override void OnHidden()
    {
        AnimationTimer?.Stop();
        base.OnHidden();
        IsBusy = false;
    }
}

public enum LoadingScreenMode
{
    Camera,
    RenderTexture,
}

/// <summary>Holds the last picture while scenes change.</summary>
public class ScreenBufferLoadingScreen : LoadingScreen
{
    [Authored]
    LoadingScreenMode _mode;

    [Authored]
    Vector2Int _textureSize = new(1024, 1024);

    readonly FrozenPicture _picture = new();

    public LoadingScreenMode CurrentMode
    {
        get => _mode;
        set => _mode = value;
    }
    public Vector2Int TextureSize
    {
        get => _textureSize;
        set => _textureSize = value;
    }

    protected override void OnWake()
    {
        DestroyOnHidden = false;
        DeactivateAfterLoading = false;
    }

    public override void Show(Action? show, Dictionary<string, object?>? flowParameters)
    {
        IsBusy = true;
        Owner.Active = true;
        _picture.Freeze(Owner, _mode == LoadingScreenMode.Camera);
        DelayCall.ByOneFrame(() =>
        {
            if (this != null)
                base.Show(show, flowParameters);
        });
    }

    protected override void OnHidden()
    {
        _picture.Release();
        base.OnHidden();
    }

    protected override void OnDestroyed()
    {
        _picture.Release();
        base.OnDestroyed();
    }
}

/// <summary>The window's last picture, drawn over everything by a camera of its own.</summary>
public sealed class FrozenPicture
{
    readonly List<Camera> _stopped = [];
    SceneObject? _holder;
    TargetTexture? _texture;

    public bool IsFrozen => _texture is not null;

    public void Freeze(SceneObject parent, bool stopCameras)
    {
        Release();
        _texture = Window.LastPicture();
        if (stopCameras)
            foreach (var camera in Camera.AllEnabled)
                if (camera.Target is null)
                    _stopped.Add(camera);
        foreach (var camera in _stopped)
            camera.Enabled = false;
        _holder = new SceneObject("FrozenPicture", parent);
        var own = _holder.Add<Camera>();
        (own.Depth, own.Clear, own.Mask) = (100, ClearMode.Nothing, new LayerMask(0));
        _holder.Add<Cameras.CameraRenderTextureRenderer>().SetRenderTexture(_texture);
    }

    public void Release()
    {
        foreach (var camera in _stopped)
            camera.Live?.Enabled = true;
        _stopped.Clear();
        if (_holder != null)
            EngineObject.Destroy(_holder);
        if (_texture != null)
            EngineObject.Destroy(_texture);
        _holder = null;
        _texture = null;
    }
}
