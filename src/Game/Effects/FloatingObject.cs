/*
 * Waits out a delay, takes the place it has by then as its centre, and moves to one random point
 * after another around it. Each tween calls StartMovement at its end, which goes on until the
 * object is destroyed.
 */
namespace Corvel.QZB;

/// <summary>Drifts about its place.</summary>
public class FloatingObject : Component
{
    public float m_FloatingRadius = 1;
    public float m_DurationForOneMovement = 0.25f;
    public float m_InitializeDelay = 1;
    Vector3 m_OriginalLocalPosition;
    float m_Timer;
    bool m_DelayComplete;

    protected override void OnFrame()
    {
        // The time is added last in the condition, so a pause does not count towards the delay.
        if (m_DelayComplete || PauseManager.Instance.IsPaused || (m_Timer += Time.Delta) < m_InitializeDelay)
            return;
        (m_DelayComplete, m_OriginalLocalPosition) = (true, Transform.LocalPosition);
        StartMovement();
    }

    public void StartMovement()
    {
        if (IsDestroyed)
            return;
        // The duration grows with the point's distance from the centre: at 0.5 it is half of
        // m_DurationForOneMovement.
        var way = Random.InsideUnitCircle;
        Tweens
            .MoveLocally(
                Transform,
                m_OriginalLocalPosition + new Vector3(way.X, way.Y) * m_FloatingRadius,
                way.Length * m_DurationForOneMovement
            )
            .Ease(Ease.InOutQuad)
            .Done(StartMovement);
    }
}
