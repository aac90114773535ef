/*
 * Holds three gesture recognisers that work apart from each other: a swipe towards a place, a turn
 * around a given centre and a circle drawn anywhere. In each, OnTouchBegan clears the sums,
 * OnTouchMoved gathers them, and OnTouchEnded passes a yes or no to the controller's Notify. The
 * flick looks only at the swipe as a whole, while the other two add up angles step by step and
 * heed which way each step turns.
 */
namespace Corvel.QZB;

/// <summary>A quick push towards a place.</summary>
public class FlickBehaviour(TouchController controller) : TouchBehaviour(controller)
{
    public const float MAX_FLICK_TIME = 1;
    public const float MAX_ANGLE_DIFFERENCE = 45;
    float m_TimeLength;
    Vector2 m_TargetDirection;
    Vector2 m_TargetPosition;

    /// <summary>
    /// Read when the touch begins, so it has to be set by then.
    /// </summary>
    public Vector3 TargetPosition
    {
        set => m_TargetPosition = value;
    }

    public override bool OnTouchBegan(TouchEvent evt)
    {
        Vector2 center = m_TouchController.Get<Collider>()?.Bounds.Center ?? Thing.Position;
        m_TimeLength = 0;
        m_TargetDirection = m_TargetPosition - center;
        return base.OnTouchBegan(evt);
    }

    public override void OnTouchMoved(TouchEvent evt)
    {
        m_TimeLength += evt.DeltaTime;
        base.OnTouchMoved(evt);
    }

    public override void OnTouchEnded(TouchEvent evt)
    {
        base.OnTouchEnded(evt);
        m_TouchController.Notify(IsFlickSucceded());
    }

    /// <summary>
    /// Where the finger lands does not matter, only the way it goes: for a target straight to the
    /// right, a swipe of (10,8) is about 39 degrees off and passes, while (10,12) is about 50 off
    /// and fails.
    /// </summary>
    protected virtual bool IsFlickSucceded() =>
        m_TimeLength <= MAX_FLICK_TIME && AngleBetween(m_EndPosition - m_StartPosition, m_TargetDirection) <= MAX_ANGLE_DIFFERENCE;
}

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

    readonly eRotationDirection m_RotationDirection = eRotationDirection.CLOCKWISE;
    float m_TimeLength;
    float m_TotalAngleAccumulated;
    float m_TotalAngleForCompletion = DEFAULT_ANGLE_FOR_COMPLETION;
    float m_LastAngle;
    Vector3 m_CenterPosition;
    Vector3 m_LastWorldPosition;

    /// <summary>
    /// The first angle of a touch is already measured from here; moving the centre during a touch
    /// would distort the next step.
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
        // Both move on even when the step is dropped below, so short steps do not add up to a long
        // one.
        m_LastWorldPosition = touch;
        m_LastAngle = to;
        // The threshold holds for each reported move, however long it took. A step the wrong way
        // is left out, not subtracted.
        if (
            Vector3.Distance(last, touch) < MOVING_DISTANCE_THRESHOLD
            || IsRotatingCounterClockwise(m_CenterPosition, last, touch) == (m_RotationDirection == eRotationDirection.CLOCKWISE)
        )
            return;
        AddTotalAngle(Numbers.DeltaAngle(from, to));
        base.OnTouchMoved(evt);
    }

    /// <summary>
    /// OnTouchMoved has already sorted out the wrong direction, so the sign is dropped and the sum
    /// only grows.
    /// </summary>
    protected virtual void AddTotalAngle(float angle) => m_TotalAngleAccumulated += MathF.Abs(angle);

    /// <summary>
    /// Cross product around the centre a: from (1,0) to (0,1) it is 1 * 1 - 0 * 0 = 1,
    /// counter-clockwise with Y upwards.
    /// </summary>
    protected virtual bool IsRotatingCounterClockwise(Vector3 a, Vector3 b, Vector3 c) =>
        (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X) > 0;

    public override void OnTouchEnded(TouchEvent evt)
    {
        base.OnTouchEnded(evt);
        m_TimeLength += evt.DeltaTime;
        m_TouchController.Notify(IsCrankFlickSucceded());
    }

    protected virtual bool IsCrankFlickSucceded() => m_TimeLength <= MAX_FLICK_TIME && m_TotalAngleAccumulated >= m_TotalAngleForCompletion;
}

/// <summary>A circle, wherever the finger draws it.</summary>
public class CircleAnywhereBehaviour(TouchController controller) : TouchBehaviour(controller)
{
    public enum eRotationDirection
    {
        CLOCKWISE,
        COUNTER_CLOCKWISE,
    }

    public const float REQUIRED_DEGREE_FOR_COMPLETION = 100;
    /// <summary>
    /// Tested against a squared length: a step of (6,8) gives 100 and is just long enough.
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
            // The bend is taken at the middle one of three points, so it must be worked out before
            // the stored points shift.
            int turn = RotatingDirection(m_SecondaryPosition, m_PrimaryPosition, touch);
            m_PrimaryPosition = m_SecondaryPosition;
            m_SecondaryPosition = touch;
            if (m_RotationDirection == eRotationDirection.COUNTER_CLOCKWISE)
                turn = -turn;
            if (turn != 0)
            {
                // The sum cannot fall below 0, so a false start leaves no debt: 30 degrees back
                // from 20 gives 0, not -10.
                m_CurrentAngle = MathF.Max(0, m_CurrentAngle + turn * AngleBetween(way, m_PreviousTouchDirection));
                m_PreviousTouchDirection = way;
                m_RotationComplete = m_CurrentAngle >= REQUIRED_DEGREE_FOR_COMPLETION;
            }
        }
        base.OnTouchMoved(evt);
    }

    protected virtual int RotatingDirection(Vector3 a, Vector3 b, Vector3 c) =>
        MathF.Sign((b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X));

    public override void OnTouchEnded(TouchEvent evt)
    {
        base.OnTouchEnded(evt);
        m_TimeLength += evt.DeltaTime;
        // Told before the flags fall; otherwise every circle would be reported as failed.
        m_TouchController.Notify(m_RotationComplete);
        m_RotationComplete = m_StartDirectionObtained = false;
    }
}
