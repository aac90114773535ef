/*
 * Turns the timing of Help into hooks for gestures: the sealed Appear, Disappear and Move call
 * ShowItems, HideItems and UpdateAnimation, which subclasses override. StartAnimation and
 * StopAnimation set the offer and then Reset, so that either way the gesture vanishes and the wait
 * begins anew.
 */
namespace Corvel.QZB;

/// <summary>Shows a gesture for a while, again and again until the child has understood.</summary>
public class HintAnimation : Help
{
    public const float InactivityDelay = 5;
    public const float FirstInactivityDelay = 1;
    public const float DEFAULT_ANIM_DURATION = 2;

    public float m_AnimationDuration = DEFAULT_ANIM_DURATION;

    /// <summary>Into the present showing.</summary>
    protected float m_AnimTimer;

    protected override float FirstWait => FirstInactivityDelay;
    protected override float ShownTime => m_AnimationDuration;
    /// <summary>
    /// The cycle is 2 + 5 seconds by default: 9 seconds of rest fall (9 - 1) % 7 = 1 second into
    /// the second showing.
    /// </summary>
    protected override float TimeBetween => InactivityDelay;

    protected override void OnWake() => HideItems();

    public virtual void StartAnimation()
    {
        IsOffered = true;
        Reset();
    }

    public virtual void StopAnimation()
    {
        IsOffered = false;
        Reset();
    }

    public virtual void Reset() => BeginAnew();

    public virtual void OnAnimationComplete() => Reset();

    protected sealed override void Appear() => ShowItems();

    protected sealed override void Disappear() => HideItems();

    protected sealed override void Move(float time)
    {
        m_AnimTimer = time;
        UpdateAnimation();
    }

    public virtual void ShowItems() { }

    public virtual void HideItems() { }

    public virtual void UpdateAnimation() { }
}
