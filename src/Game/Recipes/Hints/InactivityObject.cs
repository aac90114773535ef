namespace Corvel.QZB;

/// <summary>Calls a thing to the child's attention when nothing happens, and shows where it belongs.</summary>
public class InactivityObject : Help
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
    IKnowsWay? _thing;
    CarryingHint? _hand;
    Vector3 _from;
    Vector3 _to;

    /// <summary>Whether a hand could take it now.</summary>
    public bool IsUseful => m_InactivityAnimation != InactivityAnimation.NONE && _thing.HasWay(out _from, out _to);

    protected override bool IsWanted => IsOffered || ReferenceEquals(InactivityManager.Instance.Chosen, this);
    protected override bool IsOfUse => IsUseful;
    protected override float FirstWait => IsOffered ? FIRST_WAIT_DELAY : 0;
    protected override float ShownTime => CarryingHint.Duration;
    protected override float TimeBetween => (IsOffered ? INACTIVITY_DELAY : InactivityManager.TurnTime) - CarryingHint.Duration;

    protected override void OnWake() => _thing = Get<IKnowsWay>();

    protected override void OnEnabled() => InactivityManager.Instance.AddInactivityObject(Owner);

    protected override void OnDisabled()
    {
        base.OnDisabled();
        InactivityManager.Instance.RemoveInactivityObject(Owner);
    }

    public void InitInactivityObject(InactivityAnimation animType)
    {
        m_InactivityAnimation = animType;
        StartInactivityAnimation();
    }

    /// <summary>On its own, whatever the others do.</summary>
    public void StartInactivityAnimation()
    {
        IsOffered = true;
        BeginAnew();
    }

    public void StopAnimation()
    {
        IsOffered = false;
        BeginAnew();
    }

    protected override void Appear()
    {
        _hand ??= CarryingHint.MakeFor(Owner);
        PlayCurrentAnimation();
    }

    protected override void Move(float time)
    {
        if (IsUseful)
            _hand.Live?.Show(_from, _to, time);
    }

    /// <summary>
    /// Only its own movement ends: the thing may just be carried somewhere, and who carries it waits for the end. Unless a hand has it, it
    /// stands where it stood: else it would wander a little with each hint that is cut short.
    /// </summary>
    protected override void Disappear()
    {
        Tweens.Kill(this, complete: _thing is not ICarriable { Carrying.IsHeld: true });
        _hand.Live?.Hide();
    }

    public void PlayCurrentAnimation()
    {
        if (m_InactivityAnimation == InactivityAnimation.PULSE_ANIMATION)
            PulseAnimation(ANIMATION_DURATION);
        else if (m_InactivityAnimation == InactivityAnimation.SHAKE_ANIMATION)
            ShakeAnimation(ANIMATION_DURATION);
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
}
