/*
 * Recognises a swift turn around m_CenterPosition. Each move is measured as the angle between the
 * last and the new touch, seen from the centre; steps that are too short or go the wrong way are
 * dropped. OnTouchEnded then tells the controller whether enough degrees were gathered in time.
 */
namespace Corvel.QZB;

/// <summary>A quick swipe around a middle.</summary>
public class CrankFlickBehaviour(TouchController controller) : TouchBehaviour(controller)
{
    public enum eRotationDirection
    {
        CLOCKWISE,
        COUNTER_CLOCKWISE,
    }

    public const float DEFAULT_ANGLE_FOR_COMPLETION = 135;
    public const float MOVING_DISTANCE_THRESHOLD = 2;
    public const float MAX_FLICK_TIME = 2;

    const float MovesPerSecond = 60; // for which the threshold is meant: a faster screen reports the same way in shorter moves

    readonly eRotationDirection m_RotationDirection = eRotationDirection.CLOCKWISE;
    float m_TimeLength;
    float m_TotalAngleAccumulated;
    float m_TotalAngleForCompletion = DEFAULT_ANGLE_FOR_COMPLETION;
    float m_LastAngle;
    Vector3 m_CenterPosition;
    Vector3 m_LastWorldPosition;

    /// <summary>
    /// Set this before the touch begins: OnTouchBegan measures the first angle from it.
    /// </summary>
    public Vector3 CenterPosition
    {
        set => m_CenterPosition = value;
    }
    public float TotalAngleForCompletion
    {
        set => m_TotalAngleForCompletion = value;
    }

    float AngleOf(Vector3 p) => Direction(p - m_CenterPosition) is var way ? MathF.Atan2(way.Y, way.X) * Numbers.ToDegrees : 0;

    public override bool OnTouchBegan(TouchEvent evt)
    {
        (m_TimeLength, m_TotalAngleAccumulated, m_LastWorldPosition) = (0, 0, TouchPoints.Of(evt));
        m_LastAngle = AngleOf(m_LastWorldPosition);
        return base.OnTouchBegan(evt);
    }

    public override void OnTouchMoved(TouchEvent evt)
    {
        m_TimeLength += evt.DeltaTime;
        var touch = TouchPoints.Of(evt) with { Z = 0 };
        var last = m_LastWorldPosition;
        float from = m_LastAngle;
        float to = AngleOf(touch);
        // Stored before the test, so a dropped step is lost for good and the next one starts from
        // here.
        m_LastWorldPosition = touch;
        m_LastAngle = to;
        // At 120 moves a second the threshold is 2 * 0.5 = 1 unit; at 30 the clamp holds it at 2.
        // A dropped step does not reach the base class either.
        if (
            Vector3.Distance(last, touch) < MOVING_DISTANCE_THRESHOLD * Numbers.Clamp01(evt.DeltaTime * MovesPerSecond)
            || IsRotatingCounterClockwise(m_CenterPosition, last, touch) == (m_RotationDirection == eRotationDirection.CLOCKWISE)
        )
            return;
        // Plain subtraction would be off by 360 where Atan2 passes from 180 to -180.
        AddTotalAngle(Numbers.DeltaAngle(from, to));
        base.OnTouchMoved(evt);
    }

    protected virtual void AddTotalAngle(float angle) => m_TotalAngleAccumulated += MathF.Abs(angle);

    protected virtual bool IsRotatingCounterClockwise(Vector3 a, Vector3 b, Vector3 c) =>
        (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X) > 0;

    public override void OnTouchEnded(TouchEvent evt)
    {
        base.OnTouchEnded(evt);
        // The last stretch must be added before the verdict, which allows 2 seconds at most.
        m_TimeLength += evt.DeltaTime;
        m_TouchController.Notify(IsCrankFlickSucceded());
    }

    protected virtual bool IsCrankFlickSucceded() => m_TimeLength <= MAX_FLICK_TIME && m_TotalAngleAccumulated >= m_TotalAngleForCompletion;
}
