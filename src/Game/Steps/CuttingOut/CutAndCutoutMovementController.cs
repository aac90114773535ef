namespace Corvel.QZB;

/// <summary>The child pushes the cutter onto the fruit; it goes back by itself.</summary>
public class CutAndCutoutMovementController : MovementController
{
    public enum eMovementState
    {
        IDLE,
        DRAG_TO_CUTOUT_ANCHOR,
        MOVE_BACK_TO_INITIAL_ANCHOR,
    }

    public enum eTouchControllerEvent
    {
        DRAGGED_TO_CUTOUT_ANCHOR,
        MOVED_BACK_TO_INITIAL_ANCHOR,
    }

    public const float HIT_TARGET_THRESHOLD = 0.8f;
    const float AnyWay = 180;
    const float ShortestStamp = 0.15f;
    const float StampSpeed = 1000;

    eMovementState m_MovementState;
    Vector3 m_CutoutAnchor;
    Vector3 m_IdleAnchor;

    public eMovementState MovementState
    {
        get => m_MovementState;
        set
        {
            m_MovementState = value;
            UpdateMovementState();
        }
    }

    public virtual void Init(BoxShape cutoutAnchor, Transform idleAnchor) =>
        (m_CutoutAnchor, m_IdleAnchor, m_DragTargetCollider) = (cutoutAnchor.Transform.Position, idleAnchor.Position, cutoutAnchor);

    /// <summary>Pushed less far it cuts nothing, however near the fruit is.</summary>
    public override float DistanceToGoal(Vector3 at)
    {
        float left = Vector2.Distance(at, m_CutoutAnchor);
        return left <= (1 - HIT_TARGET_THRESHOLD) * Vector2.Distance(m_IdleAnchor, m_CutoutAnchor) ? 0 : left;
    }

    public virtual void Reset() => MovementState = eMovementState.DRAG_TO_CUTOUT_ANCHOR;

    protected virtual void UpdateMovementState()
    {
        if (m_MovementState == eMovementState.IDLE)
            IsActive = false;
        else if (m_MovementState == eMovementState.MOVE_BACK_TO_INITIAL_ANCHOR)
            MoveToAnchor(m_IdleAnchor);
        else if (TouchController is { } touch)
        {
            IsActive = true;
            touch.AwaitFinger();
            touch.TouchBehaviourType = TouchController.eTouchBehaviour.DragLimited;
            if (touch.TouchBehaviour is DragLimitedBehaviour push)
                (push.HitTargetThreshold, push.IsDraggable, push.Angle, push.HitOnLeaveAngle, push.TargetPosition) = (
                    HIT_TARGET_THRESHOLD,
                    true,
                    AnyWay,
                    true,
                    m_CutoutAnchor
                );
        }
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (argument is TouchableComponentState.TouchBegan)
            Moves.Squash(Part);
        if (argument is DragLimitedBehaviour.eDragEvent.HitTarget && Carrying.IsHeld)
            Carrying.GoIn();
    }

    /// <summary>At least the last bit it goes by itself, so that the shape lies under the cutter.</summary>
    public override void OnDraggedInsideZone()
    {
        float seconds = MathF.Max(ShortestStamp, Vector2.Distance(Part.Position, m_CutoutAnchor) / StampSpeed);
        Tweens.Move(Part, m_CutoutAnchor.WithZ(Part.Position.Z), seconds).Ease(Ease.InQuad).Done(Stamp);
    }

    void Stamp()
    {
        if (m_MovementState != eMovementState.DRAG_TO_CUTOUT_ANCHOR)
            return;
        Moves.Squash(Part, false);
        NotifyObservers(eTouchControllerEvent.DRAGGED_TO_CUTOUT_ANCHOR);
        MovementState = eMovementState.MOVE_BACK_TO_INITIAL_ANCHOR;
    }

    protected override void OnMovedToAnchor(SceneObject moved)
    {
        if (m_MovementState == eMovementState.MOVE_BACK_TO_INITIAL_ANCHOR)
        {
            NotifyObservers(eTouchControllerEvent.MOVED_BACK_TO_INITIAL_ANCHOR);
            MovementState = eMovementState.IDLE;
        }
        base.OnMovedToAnchor(moved);
    }
}
