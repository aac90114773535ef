using Corvel.Animations.Interpolation;
using Corvel.Audio;

namespace Corvel.UI.Components;

public delegate void PanelAnimationCompleteDelegate(bool isHidden);

/// <summary>Slides between the place where it is seen and the one where it is not.</summary>
public class UIPanel : Observer
{
    public Vector3 HiddenPositionDiff;
    public float AnimationDuration = 0.3f;
    public bool IsLocal = true;
    public bool ShouldHideOnStart;
    public SoundClip? SfxShow;
    public SoundClip? SfxHide;
    public bool IsHiddenAtStart;
    protected Vector3 DisplayedPosition;
    protected InterpolationAnimation? CurrentAnimation;
    protected bool IsInitialized;

    [Authored]
    bool _isAnchored;

    [Authored]
    InterpolationEaseInOutType _easeType = InterpolationEaseInOutType.Quad;

    public bool IsMoving => CurrentAnimation != null;
    public bool IsHidden { get; set; }
    public PanelAnimationCompleteDelegate? PanelAnimationComplete { get; set; }

    public Vector3 Position
    {
        get => Anchored?.AnchoredPosition ?? (IsLocal ? Transform.LocalPosition : Transform.Position);
        set
        {
            if (Anchored is { } rect)
                rect.AnchoredPosition = value;
            else if (IsLocal)
                Transform.LocalPosition = value;
            else
                Transform.Position = value;
        }
    }
    IAnchored? Anchored => _isAnchored ? Transform as IAnchored : null;
    public Vector3 EulerAngles => IsLocal ? Transform.LocalEuler : Transform.Euler;

    protected override void OnStart()
    {
        base.OnStart();
        Initialize();
    }

    public virtual void Initialize()
    {
        if (IsInitialized)
            return;
        IsInitialized = true;
        var position = Position;
        IsHidden = IsHiddenAtStart;
        DisplayedPosition = IsHiddenAtStart ? position - HiddenPositionDiff : position;
        if (!IsHiddenAtStart && ShouldHideOnStart)
            Hide(0, false, true, false);
    }

    public virtual void Show(bool playSFX, bool canPause = true, bool useUnscaledTime = false)
    {
        Initialize();
        if (playSFX)
            AudioManager.Instance?.PlaySFX(SfxShow);
        IsHidden = false;
        Slide(DisplayedPosition, AnimationDuration, canPause, useUnscaledTime);
    }

    public virtual void Hide(bool playSFX, bool canPause = true, bool useUnscaledTime = false) =>
        Hide(AnimationDuration, playSFX, canPause, useUnscaledTime);

    public virtual void Hide(float duration, bool playSFX, bool canPause, bool useUnscaledTime)
    {
        Initialize();
        if (playSFX)
            AudioManager.Instance?.PlaySFX(SfxHide);
        IsHidden = true;
        Slide(DisplayedPosition + HiddenPositionDiff, duration, canPause, useUnscaledTime);
    }

    public virtual void HideImmediate(bool stopAnimation)
    {
        Initialize();
        if (stopAnimation)
            Stop();
        Position = DisplayedPosition + HiddenPositionDiff;
        IsHidden = true;
    }

    public void Toggle(bool display)
    {
        if (display)
            Show(true);
        else
            Hide(true);
    }

    void Stop()
    {
        CurrentAnimation.Live?.StopAnimation(true);
        CurrentAnimation = null;
    }

    void Slide(Vector3 target, float duration, bool canPause, bool useUnscaledTime)
    {
        Stop();
        if (duration <= 0)
        {
            Position = target;
            return;
        }
        var slide = InterpolationAnimation.InterpolateObject(
            Owner,
            target,
            EulerAngles,
            Transform.LocalScale,
            duration,
            _easeType,
            InterpolationCompleteDelegate,
            canPause,
            useUnscaledTime
        );
        slide.IsLocal = IsLocal;
        slide.IsAnchored = _isAnchored;
        slide.StartAnimation();
        CurrentAnimation = slide;
    }

    protected virtual void InterpolationCompleteDelegate(SceneObject animatedObj)
    {
        CurrentAnimation = null;
        PanelAnimationComplete?.Invoke(IsHidden);
    }
}
