/*
 * Lets a thing be dragged by one or more fingers and tells observers how it goes. Touches come in
 * through OnTouchBegan, OnTouchMoved and OnTouchEnded; when the last finger lifts, LetGo sorts the
 * drop into a target zone, a wrong zone or neither, and the last two send the thing gliding home.
 * The virtual handlers are where derived classes change what happens, and they share the start
 * position, the speeds and the m_AllowDragging switch. OnStart records the start position, so it
 * must run before anything is sent home.
 */
namespace Corvel.QZB;

/// <summary>
/// Follows the finger, whatever others do elsewhere; held by several, it is let go with the last of them. Over a place that takes it it
/// stays; anywhere else it glides back.
/// </summary>
public class DraggableItem : Subject, ITouchable, IKnowsWay
{
    public enum eState
    {
        DRAG_START,
        DRAG_MOVED_INSIDE_ZONE,
        DRAG_MOVED_OUTSIDE_ZONE,
        DRAG_ENDED_INSIDE_ZONE,
        DRAG_ENDED_OUTSIDE_ZONE,
        DRAG_ENDED_INSIDE_OTHER_ZONE,
        DRAG_MOVED_INSIDE_OTHER_ZONE,
        BACK_TO_INITAL,
    }

    public const float DRAG_Z_DEPTH = -20;
    public const float FALL_ACCELERATION = 2500;

    public TouchPriority m_TouchPriority = TouchPriority.Interface6;
    public List<FlatBox> m_TargetZones = [];
    public List<FlatBox> m_IncorrectTargetZone = [];
    public bool m_AllowDragging = true;
    protected TouchableComponent? m_TouchableComponent;

    /// <summary>
    /// Raised only by accepted touches; the thing counts as held while this is above zero.
    /// </summary>
    int _numberOfTouches;
    /// <summary>
    /// Where the finger last put it, or null until it moves, so that a mere tap does not shift it
    /// on release.
    /// </summary>
    Vector3? _heldAt;
    protected Vector3 m_InitialPosition;
    protected float m_Speed = 400;
    protected float m_FallSpeed;

    public Vector3 InitialPosition => m_InitialPosition;
    public bool IsHeld => _numberOfTouches > 0;

    protected override void OnWake()
    {
        m_TouchableComponent = new TouchableComponent(this, true);
        m_TouchableComponent.RegisterTouchComponent(m_TouchPriority);
        m_TouchableComponent.TouchHandler.HandleMultipleTouch = true;
    }

    protected override void OnStart() => m_InitialPosition = Transform.Position;

    /// <summary>
    /// A null zone fails the pattern too, so callers need no check of their own.
    /// </summary>
    protected static bool IsFree(FlatBox? zone) => zone is { IsDestroyed: false, IsActiveAndEnabled: true };

    /// <summary>
    /// Where zones overlap, the first in the list wins.
    /// </summary>
    static FlatBox? ZoneUnder(List<FlatBox> zones, Vector3 at)
    {
        foreach (var zone in zones)
            if (IsFree(zone) && zone.Contains(at))
                return zone;
        return null;
    }

    public FlatBox? GetInsideZoneCollider() => ZoneUnder(m_TargetZones, Transform.Position);

    protected FlatBox? FirstFreeZone => m_TargetZones.Find(IsFree);

    public bool TryFindWay(out Vector3 from, out Vector3 to)
    {
        var area = Get<Collider>();
        from = area is null ? Transform.Position : area.Bounds.Center; // its place may be its foot
        var zone = FirstFreeZone;
        to = zone is null ? default : zone.Bounds.Center;
        // A thing without a collider may still have a way; only a disabled collider rules it out.
        // Both points are filled in even when the answer is false.
        return zone is not null && m_AllowDragging && area is not { Enabled: false };
    }

    protected bool CheckIfInsideWrongZone() => ZoneUnder(m_IncorrectTargetZone, Transform.Position) is not null;

    protected void CheckIfInsideZone()
    {
        // Without target zones neither inside nor outside is reported.
        if (m_TargetZones is not { Count: > 0 })
            return;
        if (GetInsideZoneCollider() is not null)
            OnItemDragInsideZone();
        else
            OnItemDragOutsideZone();
    }

    public virtual bool OnTouchBegan(TouchEvent evt)
    {
        if (!m_AllowDragging)
            return false;
        _numberOfTouches++;
        // Stops a glide home that is still running, which would otherwise pull against the finger.
        Tweens.Kill(Transform);
        NotifyObservers(eState.DRAG_START);
        Moves.Squash(Transform);
        _heldAt = null;
        return true;
    }

    /// <summary>
    /// Lifts the thing to the drag depth; a derived class can shift it from the finger here.
    /// </summary>
    protected virtual Vector3 PlaceFor(Vector3 finger) => finger.WithZ(DRAG_Z_DEPTH);

    public virtual void OnTouchMoved(TouchEvent evt)
    {
        if (!m_AllowDragging)
            return;
        _heldAt = Transform.Position = PlaceFor(TouchPoints.Of(evt));
        CheckIfInsideZone();
        if (m_AllowDragging && CheckIfInsideWrongZone())
            OnItemDragInsideWrongZone(); // the zone may have taken it already
    }

    public virtual void OnTouchEnded(TouchEvent evt)
    {
        // Lowered before m_AllowDragging is looked at, so that the count stays right when dragging
        // is switched off in mid-hold. With two fingers the first release leaves 1 and returns,
        // the second leaves 0 and lets go.
        _numberOfTouches = Math.Max(0, _numberOfTouches - 1);
        if (_numberOfTouches > 0 || !m_AllowDragging)
            return;
        if (_heldAt is { } place)
            Transform.Position = place; // what it belongs to may be sliding away
        LetGo();
    }

    /// <summary>Where it is.</summary>
    public void LetGo()
    {
        // Target zones are asked first, so where a target and a wrong zone overlap the drop counts
        // as right.
        if (GetInsideZoneCollider() is not null)
            OnItemDropInsideZone();
        else if (CheckIfInsideWrongZone())
            OnItemDropInsideWrongZone();
        else
            OnItemDropOutsideZone();
    }

    protected virtual void OnItemDragInsideZone() => NotifyObservers(eState.DRAG_MOVED_INSIDE_ZONE);

    protected virtual void OnItemDragOutsideZone() => NotifyObservers(eState.DRAG_MOVED_OUTSIDE_ZONE);

    protected virtual void OnItemDragInsideWrongZone() => NotifyObservers(eState.DRAG_MOVED_INSIDE_OTHER_ZONE);

    protected virtual void OnItemDropInsideZone() => NotifyObservers(eState.DRAG_ENDED_INSIDE_ZONE);

    protected virtual void OnItemDropInsideWrongZone()
    {
        NotifyObservers(eState.DRAG_ENDED_INSIDE_OTHER_ZONE);
        MoveBackToStartPosition();
    }

    protected virtual void OnItemDropOutsideZone()
    {
        NotifyObservers(eState.DRAG_ENDED_OUTSIDE_ZONE);
        // Disabled zones are no longer free and so did not count as a target, but one that lies
        // under the drop still shows that it refuses.
        foreach (var zone in m_TargetZones)
            if (zone is { IsDestroyed: false, Enabled: false } && zone.Contains(Transform.Position))
                Moves.Refuse(zone.Transform); // what lies there already
        MoveBackToStartPosition();
    }

    /// <summary>
    /// Glides at a constant average speed: 200 units at speed 400 take half a second. The way home
    /// stays at drag depth, and OnBackToInitialPosition restores the resting depth on arrival.
    /// BACK_TO_INITAL is sent as the glide is set up, not when it ends.
    /// </summary>
    public virtual void MoveBackToStartPosition()
    {
        Tweens.Kill(Transform);
        var home = m_InitialPosition.WithZ(DRAG_Z_DEPTH);
        Tweens
            .MoveWithin(Transform, home, Vector3.Distance(Transform.Position, home) / m_Speed)
            .Ease(Ease.OutQuad)
            .With(Transform)
            .OnUpdate(OnMovingBackToInitialPosition)
            .Done(OnBackToInitialPosition);
        NotifyObservers(eState.BACK_TO_INITAL);
    }

    /// <summary>
    /// Zones are checked on the way home too, so passing over a free target reports
    /// DRAG_MOVED_INSIDE_ZONE though no finger holds the thing.
    /// </summary>
    protected virtual void OnMovingBackToInitialPosition() => CheckIfInsideZone();

    protected virtual void OnBackToInitialPosition() => Transform.Position = Transform.Position.WithZ(m_InitialPosition.Z);

    public virtual void ResetInitialPosition() => m_InitialPosition = Transform.Position;

    /// <summary>One frame of falling to where it started.</summary>
    public virtual void DropItem()
    {
        // Landing restores only the height. The start position then takes over the present X and
        // Z, so the next glide home ends where it fell.
        if (Transform.Position.Y <= m_InitialPosition.Y)
        {
            Transform.Position = Transform.Position.WithY(m_InitialPosition.Y);
            m_InitialPosition = Transform.Position;
            m_FallSpeed = 0;
            return;
        }
        // The speed grows before the move. With frames of 0.02 seconds it is 50 and then 100, so
        // the thing falls 1 unit, then 2.
        m_FallSpeed += Time.Delta * FALL_ACCELERATION;
        Transform.Position -= new Vector3(0, Time.Delta * m_FallSpeed);
    }
}
