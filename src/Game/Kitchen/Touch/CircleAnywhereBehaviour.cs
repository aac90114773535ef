/*
 * Recognises a circular stroke by adding up how far the direction from the touch's first point to
 * the finger turns. OnTouchMoved first waits for a direction, then judges each long enough step by
 * the last three points; degrees turned the wrong way are taken off again. OnTouchEnded reports
 * the outcome to the controller.
 */
namespace Corvel.QZB;

/// <summary>A circle, wherever the finger draws it.</summary>
public class CircleAnywhereBehaviour(TouchController controller) : TouchBehaviour(controller)
{
    public enum eRotationDirection
    {
        CLOCKWISE,
        COUNTER_CLOCKWISE,
    }

    /// <summary>
    /// Seen from a point on the circle itself, an arc turns the direction by half its degrees, so
    /// 100 takes about 200 degrees of arc.
    /// </summary>
    public const float REQUIRED_DEGREE_FOR_COMPLETION = 100;
    /// <summary>
    /// Compared with a squared length, so a step counts from 10 units on.
    /// </summary>
    public const float MOVEMENT_THRESHOLD = 100;

    readonly eRotationDirection m_RotationDirection = eRotationDirection.CLOCKWISE;
    float m_TimeLength;
    float m_CurrentAngle;
    Vector3 m_StartingCirclePosition;
    Vector3 m_PrimaryPosition;
    Vector3 m_SecondaryPosition;
    Vector2 m_PreviousTouchDirection;
    bool m_RotationComplete;
    bool m_StartDirectionObtained;

    public override bool OnTouchBegan(TouchEvent evt)
    {
        (m_TimeLength, m_CurrentAngle, m_StartingCirclePosition) = (0, 0, TouchPoints.Of(evt));
        return base.OnTouchBegan(evt);
    }

    public override void OnTouchMoved(TouchEvent evt)
    {
        m_TimeLength += evt.DeltaTime;
        var touch = TouchPoints.Of(evt);
        var way = Direction(touch - m_StartingCirclePosition);
        if (!m_StartDirectionObtained)
        {
            m_PreviousTouchDirection = way;
            if (way != default)
            {
                m_StartDirectionObtained = true;
                m_PrimaryPosition = m_StartingCirclePosition;
                m_SecondaryPosition = touch;
            }
        }
        else if (!m_RotationComplete && (touch - m_SecondaryPosition).SquaredLength >= MOVEMENT_THRESHOLD)
        {
            int turn = RotatingDirection(m_SecondaryPosition, m_PrimaryPosition, touch);
            m_PrimaryPosition = m_SecondaryPosition;
            m_SecondaryPosition = touch;
            if (m_RotationDirection == eRotationDirection.COUNTER_CLOCKWISE)
                turn = -turn;
            // On a straight step the old direction stays, so its angle is counted with the next
            // step that turns.
            if (turn != 0)
            {
                m_CurrentAngle = MathF.Max(0, m_CurrentAngle + turn * AngleBetween(way, m_PreviousTouchDirection));
                m_PreviousTouchDirection = way;
                m_RotationComplete = m_CurrentAngle >= REQUIRED_DEGREE_FOR_COMPLETION;
            }
        }
        base.OnTouchMoved(evt);
    }

    /// <summary>
    /// Positive for a clockwise bend with Y upwards: from (0,0) over (0,10) to (10,10) gives 0 * 0
    /// - (-10) * 10 = 100, so 1.
    /// </summary>
    protected virtual int RotatingDirection(Vector3 a, Vector3 b, Vector3 c) =>
        MathF.Sign((b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X));

    public override void OnTouchEnded(TouchEvent evt)
    {
        base.OnTouchEnded(evt);
        m_TimeLength += evt.DeltaTime;
        m_TouchController.Notify(m_RotationComplete);
        m_RotationComplete = m_StartDirectionObtained = false;
    }
}
