/*
 * Moves the object's height along a sine while a timer runs, then removes this component. OnWake
 * hooks the timer, OnStart starts it and OnFrame drives it; it calls TimerUpdate on the way and
 * TimerDone at its end.
 */
using Timer = Corvel.Utilities.Timer;

namespace Corvel.QZB;

/// <summary>Bounces a thing twice when it was chosen, and is gone.</summary>
public class ItemSelectedHover : Component
{
    public const float HOVER_RANGE = 5;
    /// <summary>
    /// Counts runs of the timer, while Bounces counts the waves within one run.
    /// </summary>
    public const int TOTAL_COUNT = 1;
    public const int Bounces = 2;

    Vector3 m_InitialPosition;
    readonly Timer m_Timer = new(2);
    int m_Count;

    protected override void OnWake()
    {
        m_InitialPosition = new Vector3(Transform.LocalPosition.X, m_InitialPosition.Y, Transform.LocalPosition.Z);
        m_Timer.OnUpdate = TimerUpdate;
        m_Timer.OnDone = TimerDone;
    }

    protected override void OnStart() => BeginHover();

    protected override void OnFrame() => m_Timer.Update();

    public void BeginHover() => m_Timer.Restart();

    void TimerUpdate() => Transform.LocalPosition = GetPositionFromRatio(m_Timer.Ratio);

    void TimerDone()
    {
        // With a total of 1 the first end already makes the count 1, so the timer is not
        // restarted.
        if (++m_Count < TOTAL_COUNT)
            m_Timer.Restart();
        else
            Destroy(this);
    }

    /// <summary>
    /// Ratio 0.125 lies 5 above the base, 0.25 on it and 0.375 5 below, and the second half repeats
    /// this.
    /// </summary>
    public Vector3 GetPositionFromRatio(float ratio) =>
        Transform.LocalPosition with
        {
            Y = m_InitialPosition.Y + HOVER_RANGE * MathF.Sin(Bounces * 2 * MathF.PI * ratio),
        };

    protected override void OnDestroyed()
    {
        // Sets the stored place, whatever point of the wave was drawn last.
        Transform.LocalPosition = m_InitialPosition;
        m_Timer.OnUpdate = null;
        m_Timer.OnDone = null;
    }
}
