/*
 * Turns a finger's way around a centre into a turning handle and a count of revolutions, and tells
 * observers through eStates. OnTouchBegan stores the first point and angle; each move goes to
 * MoveTo, which compares the finger with the stored values. A turn the right way is counted and
 * moves the handle, a wrong one stops it and may be refused. Lifting the finger or resting it too
 * long reports STOPPED. Angles are in degrees, and the centre must be found before they mean
 * anything.
 */
namespace Corvel.QZB;

/// <summary>A handle that a finger turns around a centre.</summary>
public class CrankingBehaviour : Subject, ITouchable
{
    public enum eStates
    {
        STOPPED,
        STARTED,
        MOVING_CLOCKWISE,
        MOVING_COUNTER_CLOCKWISE,
        COMPLETED_REQUIRED_REVOLUTIONS,
    }

    public enum eRotationDirection
    {
        CLOCKWISE,
        COUNTER_CLOCKWISE,
    }

    /// <summary>
    /// Degrees of wrong turning that add up before the handle refuses.
    /// </summary>
    const float ResistedTurn = 60;
    public const float MOVING_DISTANCE_THRESHOLD = 2;
    public const float COMPLETE_REVOLUTION_ANGLE_IN_DEGREES = 360;
    /// <summary>
    /// A point closer to the centre than this has no direction, which avoids normalising a way of
    /// no length.
    /// </summary>
    const float NoWay = 1e-5f;
    /// <summary>
    /// Seconds without an accepted turn after which a resting finger counts as stopped.
    /// </summary>
    const float LongestPause = 0.25f;

    public SceneObject? m_Handle;
    public int m_NumRevolutionsToComplete;
    public Transform? m_CenterPositionAnchor;
    public eRotationDirection m_RotationDirection;
    public bool m_HandleMultiTouch = true;

    TouchableComponent? m_TouchableComponent;
    Vector3 m_CenterPosition;
    Vector3 m_LastWorldPosition;
    /// <summary>
    /// Measured once at the start; the handle is kept on this radius from then on.
    /// </summary>
    float m_CenterToHandleDistance;
    float m_LastAngle;
    /// <summary>
    /// Degrees into the current revolution; full ones are taken off here and off the remaining
    /// count.
    /// </summary>
    float m_TotalAngleAccumulated;
    float m_LastDeltaAngle;
    float _lastTurn;
    float _wrongTurn;
    bool _isTurning;
    int m_RemainingRevolutionsToComplete;
    bool m_IsEnabled = true;

    protected override void OnStart()
    {
        m_TouchableComponent = new TouchableComponent(this, true);
        m_TouchableComponent.RegisterTouchComponent(TouchPriority.Medium);
        m_TouchableComponent.TouchHandler.HandleMultipleTouch = m_HandleMultiTouch;
        m_TouchableComponent.TouchHandler.KeepsFirstTouch = true;
        // The centre comes first, because the distance below is measured from it.
        FindCenter();
        if (m_Handle != null)
            m_CenterToHandleDistance = (m_Handle.Transform.Position - m_CenterPosition).Length;
        Reset();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_IsEnabled = false;
    }

    void FindCenter()
    {
        if (m_CenterPositionAnchor != null)
            m_CenterPosition = m_CenterPositionAnchor.Position;
        // The centre takes the handle's depth, so the distance is measured in the handle's plane
        // and turning does not shift it in Z.
        if (m_Handle != null)
            m_CenterPosition.Z = m_Handle.Transform.Position.Z;
    }

    public void Reset()
    {
        m_TotalAngleAccumulated = 0;
        m_RemainingRevolutionsToComplete = m_NumRevolutionsToComplete;
    }

    public void SetEnable(bool enable)
    {
        m_IsEnabled = enable;
        m_TouchableComponent?.TouchHandler.AwaitsFinger = enable;
    }

    /// <summary>
    /// Adds finished revolutions to the current one. With 4 to do, 3 remaining and 90 degrees
    /// accumulated it gives (90 + 360) / 1440 = 0.3125. If none are required the ratio is 1.
    /// </summary>
    public float CompletionRatio() =>
        m_NumRevolutionsToComplete == 0
            ? 1
            : (
                m_TotalAngleAccumulated
                + (m_NumRevolutionsToComplete - m_RemainingRevolutionsToComplete) * COMPLETE_REVOLUTION_ANGLE_IN_DEGREES
            ) / (m_NumRevolutionsToComplete * COMPLETE_REVOLUTION_ANGLE_IN_DEGREES);

    public float LastDeltaAngle() => MathF.Abs(m_LastDeltaAngle);

    public float GetDistanceFromCenterToHandle() => m_CenterToHandleDistance;

    /// <summary>
    /// Negative angles add nothing and one call adds at most a full revolution, so a single
    /// subtraction in UpdateRevolutionsCompleted is enough.
    /// </summary>
    public void AddTotalAngle(float angle) => m_TotalAngleAccumulated += Numbers.Clamp(angle, 0, COMPLETE_REVOLUTION_ANGLE_IN_DEGREES);

    public Vector3 GetDirection(Vector3 worldPosition) =>
        (Vector2)(worldPosition - m_CenterPosition) is var way && way.Length > NoWay ? (Vector3)way.Normalized : default;

    public float GetAngle(Vector3 worldPosition) =>
        GetDirection(worldPosition) is var way ? MathF.Atan2(way.Y, way.X) * Numbers.ToDegrees : 0;

    /// <summary>
    /// The sign of the cross product of a-b and a-c. With a (0,0), b (1,0) and c (0,1) it is 1, so
    /// counter-clockwise with Y up. Three points in a line give 0 and false, which MoveTo takes as
    /// clockwise.
    /// </summary>
    public static bool IsRotatingCounterClockwise(Vector3 a, Vector3 b, Vector3 c) =>
        (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X) > 0;

    /// <summary>The short way round: above -180, up to 180.</summary>
    internal static float Wrapped(float degrees) => (degrees % 360 + 360) % 360 is var turn && turn > 180 ? turn - 360 : turn;

    public virtual bool OnTouchBegan(TouchEvent evt)
    {
        if (!m_IsEnabled)
            return false;
        m_LastWorldPosition = TouchPoints.Of(evt);
        m_LastAngle = GetAngle(m_LastWorldPosition);
        NotifyObservers(eStates.STARTED);
        return true;
    }

    public virtual void OnTouchMoved(TouchEvent evt)
    {
        if (m_IsEnabled)
            MoveTo(TouchPoints.Of(evt) with { Z = 0 });
    }

    protected void MoveTo(Vector3 finger)
    {
        // Looked up on each move, so an anchor that has moved is followed.
        FindCenter();
        if ((finger - m_LastWorldPosition).Length < MOVING_DISTANCE_THRESHOLD)
            return; // a slow hand needs several frames for it
        var direction = IsRotatingCounterClockwise(m_CenterPosition, m_LastWorldPosition, finger)
            ? eStates.MOVING_COUNTER_CLOCKWISE
            : eStates.MOVING_CLOCKWISE;
        float angle = GetAngle(finger);
        // Crossing the 180 degree seam must not look like almost a full turn: from 170 to -170 the
        // difference is -340, which wraps to 20.
        float delta = Wrapped(angle - m_LastAngle);
        // Stored before the direction is judged, so a wrong move is not counted again in the next
        // one.
        m_LastWorldPosition = finger;
        m_LastAngle = angle;
        if (!IsRightWay(direction))
        {
            Stop();
            Resist(direction, MathF.Abs(delta));
            return;
        }
        _wrongTurn = 0;
        _isTurning = true;
        _lastTurn = Time.Now;
        // Set before observers are told, so LastDeltaAngle belongs to the move they hear of.
        // Completion is reported before the direction.
        m_LastDeltaAngle = delta;
        UpdateRevolutionsCompleted(delta);
        UpdateHandlePosition(delta);
        if (delta != 0)
            NotifyObservers(direction);
    }

    public bool IsRightWay(eStates state) =>
        state switch
        {
            eStates.MOVING_CLOCKWISE => m_RotationDirection == eRotationDirection.CLOCKWISE,
            eStates.MOVING_COUNTER_CLOCKWISE => m_RotationDirection == eRotationDirection.COUNTER_CLOCKWISE,
            _ => false,
        };

    /// <summary>It does not go that way, and a hand that tries should feel it.</summary>
    void Resist(eStates direction, float turn)
    {
        // Wrong moves add up until one the right way clears them: 25, 25 and 15 make 65, so the
        // third is refused and counting starts again. Only then do observers hear the wrong
        // direction.
        _wrongTurn += turn;
        if (_wrongTurn < ResistedTurn)
            return;
        _wrongTurn = 0;
        Moves.Refuse(Transform);
        NotifyObservers(direction);
    }

    public virtual void OnTouchEnded(TouchEvent evt)
    {
        if (m_IsEnabled)
            Stop();
    }

    void Stop()
    {
        _isTurning = false;
        NotifyObservers(eStates.STOPPED);
    }

    /// <summary>A finger that rests sends nothing.</summary>
    protected override void OnFrame()
    {
        // Stop clears the turning flag, so a rest is reported once and not on each frame.
        if (_isTurning && m_IsEnabled && !PauseManager.Instance.IsPaused && Time.Now - _lastTurn > LongestPause)
            Stop();
    }

    void UpdateRevolutionsCompleted(float delta)
    {
        // When nothing remains, counting ends, though MoveTo still turns the handle.
        if (m_RemainingRevolutionsToComplete <= 0)
            return;
        AddTotalAngle(MathF.Abs(delta));
        if (m_TotalAngleAccumulated < COMPLETE_REVOLUTION_ANGLE_IN_DEGREES)
            return;
        // What goes beyond the full turn is kept: 350 plus 20 leaves 10 for the next revolution.
        m_TotalAngleAccumulated -= COMPLETE_REVOLUTION_ANGLE_IN_DEGREES;
        if (--m_RemainingRevolutionsToComplete == 0)
            NotifyObservers(eStates.COMPLETED_REQUIRED_REVOLUTIONS);
    }

    void UpdateHandlePosition(float delta)
    {
        if (m_Handle == null)
            return;
        // The position is built anew from angle and radius, so the handle cannot creep towards or
        // away from the centre.
        float angle = (GetAngle(m_Handle.Transform.Position) + delta) * Numbers.ToRadians;
        m_Handle.Transform.Position = m_CenterPosition + new Vector3(MathF.Cos(angle), MathF.Sin(angle)) * m_CenterToHandleDistance;
    }
}
