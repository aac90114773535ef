/*
 * Links a touched thing to its Carrying and leaves what happens in the goal zone to subclasses.
 * Notes from the touch controller pass through OnNotify to Carrying.Hear. MoveToAnchor and
 * MoveBackToAnchor glide the part for a time that grows with the distance; the first switches
 * touch off, and the arrival back home switches it on.
 */
namespace Corvel.QZB;

/// <summary>Lifts what is held and sees to it that it ends up somewhere: where it belongs or where it was.</summary>
public abstract class MovementController : SubjectObserver, ICarriable
{
    public const float DRAG_Z_OFFSET = -20;
    public const float ANIMATION_TIME = 0.3f;
    public const float ANIMATION_DISTANCE = 400;

    [Authored]
    TouchController? m_TouchController;

    public BoxShape? m_DragTargetCollider;
    public float m_AnimationTime = ANIMATION_TIME;

    public TouchController? TouchController
    {
        get => m_TouchController;
        set
        {
            // The old controller is let go before the field changes; afterwards it could not be
            // reached here and would keep reporting.
            m_TouchController.Live?.UnregisterObserver(this);
            m_TouchController = value;
            value.Live?.RegisterObserver(this);
        }
    }
    public virtual bool IsActive
    {
        set { m_TouchController.Live?.IsActive = value; }
    }
    public Transform Part => m_TouchController!.Transform;
    public Carrying Carrying => field ??= new Carrying(this);

    protected override void OnStart()
    {
        base.OnStart();
        m_TouchController.Live?.RegisterObserver(this);
    }

    protected override void OnDestroyed()
    {
        Carrying.Stop();
        base.OnDestroyed();
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is QZB.TouchController)
            Carrying.Hear(argument);
    }

    public void OnValidTouchBegan() => Carrying.Take(DRAG_Z_OFFSET);

    /// <summary>
    /// Infinity means there is no goal: IdleTouches then lets the thing give way instead of
    /// refusing.
    /// </summary>
    public virtual float DistanceToGoal(Vector3 at) =>
        m_DragTargetCollider is { IsDestroyed: false } zone ? DropZones.Distance(zone.Bounds, at) : float.PositiveInfinity;

    /// <summary>
    /// Both points are left at default when this returns false, so use them only after true.
    /// </summary>
    public virtual bool TryFindWay(out Vector3 from, out Vector3 to)
    {
        (from, to) = (default, default);
        if (m_TouchController is not { IsDestroyed: false, IsActive: true } || m_DragTargetCollider is not { IsDestroyed: false } zone)
            return false;
        (from, to) = (Part.Position, zone.Bounds.Center);
        return true;
    }

    public abstract void OnDraggedInsideZone();

    public virtual void OnDraggedOutsideZone() => MoveBackToAnchor(Carrying.Home);

    public virtual void MoveToAnchor(Vector3 target)
    {
        IsActive = false;
        Carrying.Glide(target, Part.Euler, TimeTo(target), OnMovedToAnchor);
    }

    /// <summary>
    /// Touch is still off here; a subclass that wants the part held again must set IsActive itself.
    /// </summary>
    protected virtual void OnMovedToAnchor(SceneObject moved) { }

    public virtual void MoveBackToAnchor(Vector3 target)
    {
        // Home is set first because GoHome is given no target of its own.
        Carrying.Home = target;
        Carrying.GoHome(OnMovedBackToAnchor, TimeTo(target));
    }

    protected virtual void OnMovedBackToAnchor(SceneObject moved) => IsActive = true;

    /// <summary>
    /// An even speed: with the defaults 400 units take 0.3 seconds and 200 take 0.15.
    /// </summary>
    float TimeTo(Vector3 target) => Vector3.Distance(Part.Position, target) * m_AnimationTime / ANIMATION_DISTANCE;
}
