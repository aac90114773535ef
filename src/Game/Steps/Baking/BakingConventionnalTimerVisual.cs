/*
 * Turns the handle's picture from the angle of the full baking time back to 0 as the ratio goes
 * from 0 to 1.
 */
namespace Corvel.QZB;

/// <summary>The same dial as a picture that winds back while the dish bakes.</summary>
public class BakingConventionnalTimerVisual : Observer
{
    public const float BAKE_OVEN_TIMER_MAX_DURATION = KitchenTimer.BAKE_OVEN_TIMER_MAX_DURATION;
    public CorvelSprite? m_TimerHandle;
    float m_InitialAngle;

    public void Init(float bakeDuration)
    {
        m_InitialAngle = KitchenTimer.AngleOf(bakeDuration);
        UpdateTimer(0);
    }

    public virtual void UpdateRatio(float ratio) => UpdateTimer(ratio);

    /// <summary>
    /// For 30 minutes the start is -180, so a ratio of 0.5 shows -90; ratios outside 0 to 1 are
    /// clamped.
    /// </summary>
    public void UpdateTimer(float ratio)
    {
        if (m_TimerHandle != null)
            m_TimerHandle.Transform.Euler = m_TimerHandle.Transform.Euler.WithZ(m_InitialAngle * (1 - Numbers.Clamp01(ratio)));
    }
}
