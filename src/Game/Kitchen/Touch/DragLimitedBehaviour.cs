/*
 * Lets a thing be pushed straight towards m_TargetPosition and reports each push, pause and hit to
 * the controller's observers. The first touch after a new target measures the full distance and
 * direction; each move then works out the progress, and Push shifts the thing if that brings it
 * nearer. Once m_HitTarget is set, moves and touch ends are ignored until TargetPosition is
 * assigned again.
 */
namespace Corvel.QZB;

/// <summary>The thing can only be pushed along the straight way to a target, and never back.</summary>
public class DragLimitedBehaviour : TouchBehaviour
{
    public enum eDragEvent
    {
        HitTarget,
        MoveTowardTarget,
        Pause,
    }

    public const float HIT_TARGET_THRESHOLD = 1;

    bool m_IsDraggable;
    bool m_HitTarget;
    bool m_PositionSet;
    bool m_HitOnLeaveAngle;
    Vector3 m_TargetPosition;
    Vector2 m_StartingDirection;
    float m_Angle = 90;
    float m_HalfAngle = 45;
    float m_HitTargetThreshold = HIT_TARGET_THRESHOLD;
    float m_TotalDistanceToTarget;
    float m_CompletionPercentage;

    public DragLimitedBehaviour(TouchController controller)
        : base(controller) => m_IsDraggable = controller.IsDraggable;

    public bool IsDraggable
    {
        get => m_IsDraggable;
        set => m_IsDraggable = value;
    }
    public Vector3 TargetPosition
    {
        set
        {
            m_TargetPosition = value;
            m_PositionSet = false;
            m_HitTarget = false;
        }
    }
    public float Angle
    {
        get => m_Angle;
        set
        {
            m_Angle = value;
            m_HalfAngle = value / 2;
        }
    }
    public bool HitTarget => m_HitTarget;
    public float HitTargetThreshold
    {
        get => m_HitTargetThreshold;
        set => m_HitTargetThreshold = value;
    }
    public float CompletionPercentage => m_CompletionPercentage;
    public bool HitOnLeaveAngle
    {
        get => m_HitOnLeaveAngle;
        set => m_HitOnLeaveAngle = value;
    }

    Vector2 ToTarget(Vector2 from) => (Vector2)m_TargetPosition - from;

    /// <summary>
    /// With the default Angle of 90 this is a cone of 45 degrees to each side; its edge lies
    /// outside.
    /// </summary>
    public bool IsPointInBounds(Vector3 point) => AngleBetween(ToTarget(Thing.Position), point - Thing.Position) < m_HalfAngle;

    public override bool OnTouchBegan(TouchEvent evt)
    {
        if (!m_IsDraggable)
            return false;
        m_DraggingOffset = TouchPoints.OffsetTo(Thing, TouchPoints.Of(evt));
        if (!m_PositionSet)
        {
            var way = ToTarget(Thing.Position);
            m_TotalDistanceToTarget = way.Length;
            m_StartingDirection = Direction(way);
            m_CompletionPercentage = 0;
            m_PositionSet = true;
        }
        return base.OnTouchBegan(evt);
    }

    public override void OnTouchMoved(TouchEvent evt)
    {
        if (evt.DeltaTime <= 0 || m_HitTarget || !m_IsDraggable)
            return;
        var drag = TouchPoints.InPlaneOf(Thing, evt) + m_DraggingOffset;
        float left = ToTarget(Thing.Position).Length;
        // Measured before the push, so a push that reaches the goal is noticed on the next move.
        // With 20 of 100 units left it is 0.8; a thing that started on the target counts as
        // complete, which avoids dividing by zero.
        m_CompletionPercentage = m_TotalDistanceToTarget == 0 ? 1 : 1 - left / m_TotalDistanceToTarget;
        // Once the drag point has passed the target, the direction turns by up to 180 degrees, so
        // with m_HitOnLeaveAngle overshooting counts as a hit.
        bool leaves = m_HitOnLeaveAngle && AngleBetween(m_StartingDirection, Direction(ToTarget(drag))) >= m_HalfAngle;
        if (leaves || m_CompletionPercentage < m_HitTargetThreshold)
            Push(evt, drag, left);
        if (!leaves && m_CompletionPercentage < m_HitTargetThreshold)
            return;
        // Set before the observers hear of it: one that assigns a new TargetPosition in reply
        // clears the flag, and setting it afterwards would block that target.
        m_HitTarget = true;
        m_TouchController.NotifyObservers(eDragEvent.HitTarget);
    }

    /// <summary>
    /// Only the part of the drag along the way counts: at (20,0) with target (100,0) and drag
    /// (50,40) the dot product is 30, so the thing goes to (50,0). A backward drag ends no nearer
    /// and is refused.
    /// </summary>
    void Push(TouchEvent evt, Vector2 drag, float left)
    {
        var at = Thing.Position;
        var way = Direction(ToTarget(at));
        var to = (Vector2)at + way * Vector2.Dot(drag - (Vector2)at, way);
        if (ToTarget(to).Length >= left)
            return;
        m_TouchController.NotifyObservers(eDragEvent.MoveTowardTarget);
        Thing.Position = new Vector3(to.X, to.Y, at.Z);
        base.OnTouchMoved(evt);
    }

    public override void OnTouchEnded(TouchEvent evt)
    {
        if (!m_IsDraggable || m_HitTarget)
            return;
        m_TouchController.NotifyObservers(eDragEvent.Pause);
        base.OnTouchEnded(evt);
    }
}
