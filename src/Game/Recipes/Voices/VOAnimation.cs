using Corvel.Animations.Interpolation;

namespace Corvel.QZB;

/// <summary>The little window in which the narrator speaks.</summary>
public class VOAnimation : SubjectObserver
{
    public delegate void OnDisplayingEnded();
    public delegate void OnHidingEnded();
    public delegate void OnTransitionEnded();

    public const float DISPLAY_AND_HIDE_DURATION = 0.6f;
    public const string DEFAULT_ANIMATION_NAME_IDLE = "Idle";
    public const string DEFAULT_ANIMATION_NAME = "Instruction";

    public OnDisplayingEnded? m_OnDisplayingEnded;
    public OnHidingEnded? m_OnHidingEnded;
    public OnTransitionEnded? m_OnTransitionEnded;
    public Transform? m_DisplayedAnchor;
    public Transform? m_HiddenAnchor;
    public ClipPlayer? m_AssetAnimationPrefab;
    public Vector3 m_AssetAnimationOffset;
    public string m_LayerMaskName = "GUI";
    public bool m_IsPausable = true;
    public UIButton? m_RepeatButton;
    bool m_WindowIsMoving;
    string m_CurrentAnimationName = "";
    string m_ToAnimationName = "";
    string m_CurrentAssetAnimationName = "";
    InterpolationAnimation? m_CurrentAnimation;
    ClipPlayer? m_AssetAnimation;

    public bool IsMoving => m_WindowIsMoving;
    public bool IsTransiting => m_ToAnimationName != m_CurrentAnimationName;

    protected override void OnWake()
    {
        if (m_AssetAnimationPrefab != null)
        {
            m_AssetAnimation = Copy(m_AssetAnimationPrefab.Owner, Transform).Get<ClipPlayer>();
            m_AssetAnimation!.Transform.LocalPosition = m_AssetAnimationOffset;
            m_RepeatButton ??= m_AssetAnimation.GetInChildren<UIButton>(true);
        }
        Owner.SetLayer(Layers.ByName(m_LayerMaskName), below: true);
        StopAnimation();
        m_RepeatButton.Live?.RegisterObserver(this);
    }

    protected override void OnFrame()
    {
        if (m_IsPausable && PauseManager.Instance.IsPaused)
            return;
        if (
            m_CurrentAssetAnimationName.Length > 0
            && m_AssetAnimation != null
            && m_AssetAnimation.Owner.ActiveInScene
            && m_AssetAnimation.Has(m_CurrentAssetAnimationName)
            && !m_AssetAnimation.IsPlaying(m_CurrentAssetAnimationName)
        )
            PlayTransitionAnimation(m_ToAnimationName);
    }

    public virtual void Display()
    {
        BeginMove();
        m_RepeatButton.Live?.SetEnabled(false);
        if (m_AssetAnimation == null)
        {
            DisplayEnded(Owner);
            return;
        }
        m_AssetAnimation.Owner.Active = true;
        SlideTo(m_DisplayedAnchor, DisplayEnded);
    }

    public virtual void Hide(bool useTransition)
    {
        BeginMove();
        StopAnimation();
        if (m_AssetAnimation == null)
            HideEnded(Owner);
        else if (useTransition)
            SlideTo(m_HiddenAnchor, HideEnded);
        else
        {
            if (m_HiddenAnchor != null)
                m_AssetAnimation.Transform.Position = m_HiddenAnchor.Position;
            HideEnded(m_AssetAnimation.Owner);
        }
    }

    void BeginMove()
    {
        m_WindowIsMoving = true;
        m_CurrentAnimation.Live?.StopAnimation(true);
        m_CurrentAnimation = null;
    }

    void SlideTo(Transform? anchor, InterpolationCompleteDelegate arrived)
    {
        var moved = m_AssetAnimation!.Transform;
        m_CurrentAnimation = Moves.Glide(
            moved.Owner,
            (anchor ?? Transform).Position,
            moved.Euler,
            moved.LocalScale,
            DISPLAY_AND_HIDE_DURATION,
            arrived
        );
    }

    protected virtual void DisplayEnded(SceneObject moved)
    {
        m_WindowIsMoving = false;
        m_CurrentAnimation = null;
        if (m_DisplayedAnchor != null)
            moved.MoveUnder(m_DisplayedAnchor.Owner); // which keeps its place in a window of another shape
        m_OnDisplayingEnded?.Invoke();
        m_RepeatButton.Live?.SetEnabled(true);
    }

    protected virtual void HideEnded(SceneObject moved)
    {
        m_WindowIsMoving = false;
        m_CurrentAnimation = null;
        m_CurrentAnimationName = m_ToAnimationName;
        PlayAssetAnimation(m_CurrentAnimationName, false, true);
        m_AssetAnimation.Live?.Owner.Active = false;
        m_OnHidingEnded?.Invoke();
    }

    public virtual void SetFrame() { }

    protected virtual string GetIdleAnimationName() => DEFAULT_ANIMATION_NAME_IDLE;

    protected virtual string GetDefaultAnimationName() => DEFAULT_ANIMATION_NAME;

    public void PlayAnimation(string animationName) =>
        PlayTransitionAnimation(m_ToAnimationName = string.IsNullOrEmpty(animationName) ? GetDefaultAnimationName() : animationName);

    public void StopAnimation()
    {
        string idle = GetIdleAnimationName();
        if (m_ToAnimationName != idle)
            PlayTransitionAnimation(m_ToAnimationName = idle);
    }

    public void TransitionEnded() => PlayTransitionAnimation(m_ToAnimationName);

    public virtual void PlayTransitionAnimation(string toAnimationName)
    {
        m_CurrentAnimationName = toAnimationName;
        PlayAssetAnimation(toAnimationName, false, true);
        m_OnTransitionEnded?.Invoke();
    }

    public virtual void PlayAssetAnimation(string animationName, bool inverted, bool loop)
    {
        if (m_AssetAnimation == null)
            return;
        m_CurrentAssetAnimationName = animationName;
        if (m_AssetAnimation[animationName] is not { } clip)
            return;
        clip.Wrap = loop ? ClipWrap.Loop : ClipWrap.Once;
        if (m_AssetAnimation.Owner.ActiveInScene)
            m_AssetAnimation.Play(animationName);
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (m_RepeatButton != null && m_RepeatButton.IsFired(subject, argument))
            OnRepeatButtonClicked();
    }

    protected virtual void OnRepeatButtonClicked() => PlayRepeatableVO();

    public virtual void PlayRepeatableVO()
    {
        var controller = BakingVOController.Instance;
        if (controller.IsVOPlaying || !controller.CanPlayVO || RecipeManager.Instance.GetCurrentRecipeStep() is not { } step)
            return;
        foreach (var group in step.RepeatableVOs)
            controller.PlayRandomVO(group);
    }
}
