namespace Corvel.QZB;

/// <summary>Calls a thing to the child's attention when nothing happens.</summary>
public class InactivityObject : Component
{
    public enum InactivityAnimation
    {
        NONE,
        SHAKE_ANIMATION,
        PULSE_ANIMATION,
    }

    public delegate void OnAnimCompleted();

    public const float ANIMATION_DURATION = 0.8f;
    public const float SHAKE_AMOUNT = 5;
    public const float PUNCH_AMOUNT = 0.5f;
    public const float FIRST_WAIT_DELAY = 5;
    public const float INACTIVITY_DELAY = 3;

    public OnAnimCompleted? m_OnAnimationOver;
    public InactivityAnimation m_InactivityAnimation = InactivityAnimation.SHAKE_ANIMATION;
    float m_NextInactivityPrompt;
    bool m_IsPlaying;
    CarryingHint? _hand;

    /// <summary>Waits a little before it asks: the thing may still slide in, and would stay where it was shaken.</summary>
    protected override void OnEnabled() => m_NextInactivityPrompt = MathF.Max(m_NextInactivityPrompt, Time.Now + FIRST_WAIT_DELAY);

    public void InitInactivityObject(InactivityAnimation animType)
    {
        m_InactivityAnimation = animType;
        StartInactivityAnimation();
    }

    public void StartInactivityAnimation()
    {
        m_NextInactivityPrompt = Time.Now + FIRST_WAIT_DELAY;
        m_IsPlaying = true;
    }

    /// <summary>Lets another thing ask next; the hand at this one goes on.</summary>
    public void Rest() => m_IsPlaying = false;

    /// <summary>Only its own: the thing may just be carried somewhere, and who carries it waits for the end.</summary>
    public void StopAnimation()
    {
        m_NextInactivityPrompt = Time.Now + FIRST_WAIT_DELAY;
        m_IsPlaying = false;
        Tweens.Kill(this);
        _hand.Live?.Hide();
    }

    protected override void OnFixedStep()
    {
        if (Hand.IsBusy)
            m_NextInactivityPrompt = MathF.Max(m_NextInactivityPrompt, Time.Now + INACTIVITY_DELAY);
        if (
            !m_IsPlaying
            || m_InactivityAnimation == InactivityAnimation.NONE
            || Time.Now <= m_NextInactivityPrompt
            || PauseManager.Instance.IsPaused
        )
            return;
        m_NextInactivityPrompt = Time.Now + INACTIVITY_DELAY;
        PlayCurrentAnimation();
    }

    public void PlayCurrentAnimation()
    {
        ShowWay();
        if (m_InactivityAnimation == InactivityAnimation.PULSE_ANIMATION)
            PulseAnimation(ANIMATION_DURATION);
        else if (m_InactivityAnimation == InactivityAnimation.SHAKE_ANIMATION)
            ShakeAnimation(ANIMATION_DURATION);
    }

    void ShowWay()
    {
        if (Get<ICarried>() is not { } carried || !carried.TryFindWay(out var from, out var to))
            return;
        if (
            _hand == null
            && (_hand = RecipeAssetsLoader.LoadAssetItem<CarryingHint>(CarryingHint.TemplateName, CarryingHint.TemplateFolder)) != null
        )
            _hand.Owner.MoveUnder(Owner);
        _hand.Live?.Show(from, to);
    }

    public void ShakeAnimation(float duration) =>
        Tweens
            .ShakePosition(Transform, duration, new Vector3(SHAKE_AMOUNT, SHAKE_AMOUNT))
            .Id(this)
            .Ease(Ease.Linear)
            .Done(OnAnimationCompleted);

    public void PulseAnimation(float duration) =>
        Tweens
            .PunchScale(Transform, new Vector3(PUNCH_AMOUNT, PUNCH_AMOUNT), duration)
            .Id(this)
            .Ease(Ease.Linear)
            .Done(OnAnimationCompleted);

    public void OnAnimationCompleted() => m_OnAnimationOver?.Invoke();

    protected override void OnDestroyed() => m_NextInactivityPrompt = 0;
}
