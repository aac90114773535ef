/*
 * Play starts the ticking and sends both hands off with the same callback. AnimationComplete
 * counts them as they come in; the second stops the sound and calls the delegate that Play was
 * given. The other methods only pass their call on to the hands.
 */
namespace Corvel.QZB;

/// <summary>The clock of the school: ticks while its hands run, and tells when both have come.</summary>
public class ClockAnimationController : Component
{
    public delegate void AnimationCompleteDelegate(SceneObject animatedObject);
    public const string TICKING_SFX_TAG = "TickingSFX";
    public const int NUMBER_OF_CLOCK_HANDS = 2;

    public AnimateZAxisRotation? m_HourHand;
    public AnimateZAxisRotation? m_MinuteHand;
    public SoundClip? m_TickingSFX;
    AnimationCompleteDelegate? m_AnimationCompleteDelegate;
    int m_CompletedAnimations;

    public void Play(AnimationCompleteDelegate? animationCompleteDelegate)
    {
        m_AnimationCompleteDelegate = animationCompleteDelegate;
        this.StartLoop(TICKING_SFX_TAG, m_TickingSFX);
        m_HourHand.Live?.Animate(AnimationComplete);
        m_MinuteHand.Live?.Animate(AnimationComplete);
    }

    public void ShowAnimationStart()
    {
        m_HourHand.Live?.ShowAnimationStart();
        m_MinuteHand.Live?.ShowAnimationStart();
    }

    public void ShowAnimationEnd()
    {
        m_HourHand.Live?.ShowAnimationEnd();
        m_MinuteHand.Live?.ShowAnimationEnd();
    }

    public void SetMinuteHandRotationAngle(float newRotationAngle) => m_MinuteHand.Live?.RotationAngle = newRotationAngle;

    void AnimationComplete(SceneObject animatedObject)
    {
        // Compares the count before it grows: the first hand finds 0 and returns, the second finds
        // 1 and goes on, whichever it is.
        if (m_CompletedAnimations++ != NUMBER_OF_CLOCK_HANDS - 1)
            return;
        this.StopLoop(TICKING_SFX_TAG);
        // Forgotten before the call, so that a callback which plays again keeps its new delegate.
        var call = m_AnimationCompleteDelegate;
        m_AnimationCompleteDelegate = null;
        call?.Invoke(animatedObject);
    }
}
