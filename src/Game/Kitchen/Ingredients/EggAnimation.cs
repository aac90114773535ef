/*
 * Drops the egg's content with a stretch and then hands it to EggSlideAnimation. The base sets the
 * start, then calls SetTargetPosition and SetDroppingTime, which also prepare the slide;
 * UpdateDrop runs the fall until Arrive calls OnTargetReached, which starts the slide.
 */
using Corvel.Animations.Interpolation;

namespace Corvel.QZB;

/// <summary>What was in the egg stretches as it falls, spreads, and slides a little.</summary>
public class EggAnimation : SpoonAnimation
{
    public EggSlideAnimation? m_EggSlideAnimation;
    public Vector3 m_EggContentMaxScaling = Vector3.One;
    protected Vector3 m_InitialLocalScale = Vector3.One;

    /// <summary>
    /// Below the start, as the fall has no sideways part.
    /// </summary>
    Vector3 Landing => new(m_StartDropPosition.X, m_TargetPosition.Y, m_TargetPosition.Z);

    protected override void OnWake()
    {
        base.OnWake();
        if (m_Asset != null)
            m_InitialLocalScale = m_Asset.Transform.LocalScale;
    }

    protected override void SetTargetPosition()
    {
        base.SetTargetPosition();
        m_EggSlideAnimation.Live?.SetTargetPosition(
            Landing,
            m_DropOffset,
            m_Bowl?.BowlContentController?.CurrentBowlContent as ScalableMixture
        );
    }

    protected override void SetDroppingTime()
    {
        base.SetDroppingTime();
        // Follows SetTargetPosition, whose slide target it measures to.
        m_EggSlideAnimation.Live?.SetSlidingTime(Landing);
    }

    protected override void UpdateDrop()
    {
        float ratio = Numbers.Clamp01(Advance(InterpolationEaseInOutType.Expo));
        var content = m_Asset!.Transform;
        content.Position = new Vector3(m_StartDropPosition.X, m_StartDropPosition.Y + ratio * Fall, content.Position.Z);
        Vector3 from = m_InitialLocalScale;
        Vector3 to = m_EggContentMaxScaling;
        // Height first, width second: ratio 0.5 has the height factor at 1 and the width factor at
        // 0.
        content.LocalScale = new Vector3(Numbers.Lerp(from.X, to.X, (ratio - 0.5f) * 2), Numbers.Lerp(from.Y, to.Y, ratio * 2), from.Z);
        // Only an egg that does not slide fades away.
        if (m_EggSlideAnimation == null)
            Fade(ratio);
        Arrive(1);
    }

    protected override void OnTargetReached()
    {
        // Ends the fall's writes to position and scale before the slide begins.
        m_IsDropping = false;
        // Given before sliding starts, so the first sliding frame already scales from the
        // stretched size.
        m_EggSlideAnimation.Live?.SetInitialLocalScale(m_EggContentMaxScaling);
        m_EggSlideAnimation.Live?.IsSliding = true;
        base.OnTargetReached();
    }

    protected override void OnAddAnimationEnded()
    {
        base.OnAddAnimationEnded();
        // Undoes the hiding in the base, so the egg stays visible.
        m_Asset.Live?.Active = true;
    }
}
