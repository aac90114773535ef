namespace Corvel.QZB;

/// <summary>Follows one finger. Let go over a place that takes it, it stays; anywhere else it glides back.</summary>
public class DraggableItem : Subject, ITouchable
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
    const float BackSpeed = 400;
    static readonly object[] s_states = [.. Enum.GetValues<eState>().Cast<object>()];

    public TouchPriority m_TouchPriority = TouchPriority.Interface6;
    public List<FlatBox> m_TargetZones = [];
    public List<FlatBox> m_IncorrectTargetZone = [];
    public bool m_AllowDragging = true;
    protected TouchableComponent? m_TouchableComponent;
    protected Vector3 m_InitialPosition;
    protected float m_Speed;
    protected float m_FallSpeed;

    public Vector3 InitialPosition => m_InitialPosition;

    protected void Tell(eState state) => NotifyObservers(s_states[(int)state]);

    protected override void OnWake()
    {
        m_TouchableComponent = new TouchableComponent(this, true);
        m_TouchableComponent.RegisterTouchComponent(m_TouchPriority);
    }

    protected override void OnStart()
    {
        m_InitialPosition = Transform.Position;
        m_Speed = BackSpeed;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_TouchableComponent?.Dispose();
        m_TouchableComponent = null;
    }

    static FlatBox? ZoneAt(List<FlatBox>? zones, Vector3 at)
    {
        foreach (var zone in zones ?? [])
            if (zone != null && zone.Contains(at))
                return zone;
        return null;
    }

    public FlatBox? GetInsideZoneCollider() => ZoneAt(m_TargetZones, Transform.Position);

    protected bool CheckIfInsideWrongZone() => ZoneAt(m_IncorrectTargetZone, Transform.Position) is not null;

    protected void CheckIfInsideZone()
    {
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
        Tweens.Kill(Transform);
        Tell(eState.DRAG_START);
        return true;
    }

    public virtual void OnTouchMoved(TouchEvent evt)
    {
        if (!m_AllowDragging)
            return;
        Transform.Position = TouchPoints.Of(evt).WithZ(DRAG_Z_DEPTH);
        CheckIfInsideZone();
        if (m_AllowDragging && CheckIfInsideWrongZone())
            OnItemDragInsideWrongZone(); // the zone may have taken it already
    }

    public virtual void OnTouchEnded(TouchEvent evt)
    {
        if (!m_AllowDragging)
            return;
        if (GetInsideZoneCollider() is not null)
            OnItemDropInsideZone();
        else if (CheckIfInsideWrongZone())
            OnItemDropInsideWrongZone();
        else
            OnItemDropOutsideZone();
    }

    protected virtual void OnItemDragInsideZone() => Tell(eState.DRAG_MOVED_INSIDE_ZONE);

    protected virtual void OnItemDragOutsideZone() => Tell(eState.DRAG_MOVED_OUTSIDE_ZONE);

    protected virtual void OnItemDragInsideWrongZone() => Tell(eState.DRAG_MOVED_INSIDE_OTHER_ZONE);

    protected virtual void OnItemDropInsideZone() => Tell(eState.DRAG_ENDED_INSIDE_ZONE);

    protected virtual void OnItemDropInsideWrongZone()
    {
        Tell(eState.DRAG_ENDED_INSIDE_OTHER_ZONE);
        MoveBackToStartPosition();
    }

    protected virtual void OnItemDropOutsideZone()
    {
        Tell(eState.DRAG_ENDED_OUTSIDE_ZONE);
        MoveBackToStartPosition();
    }

    public virtual void MoveBackToStartPosition()
    {
        Tweens.Kill(Transform);
        Tweens
            .Move(Transform, m_InitialPosition.WithZ(DRAG_Z_DEPTH), m_Speed)
            .BySpeed(m_Speed)
            .Ease(Ease.OutQuad)
            .With(Transform)
            .OnUpdate(OnMovingBackToInitialPosition)
            .Done(OnBackToInitialPosition);
        Tell(eState.BACK_TO_INITAL);
    }

    protected virtual void OnMovingBackToInitialPosition() => CheckIfInsideZone();

    protected virtual void OnBackToInitialPosition() => Transform.Position = m_InitialPosition;

    public virtual void ResetInitialPosition() => m_InitialPosition = Transform.Position;

    /// <summary>One frame of falling to where it started.</summary>
    public virtual void DropItem()
    {
        if (Transform.Position.Y <= m_InitialPosition.Y)
        {
            Transform.Position = Transform.Position.WithY(m_InitialPosition.Y);
            m_InitialPosition = Transform.Position;
            m_FallSpeed = 0;
            return;
        }
        m_FallSpeed += Time.Delta * FALL_ACCELERATION;
        Transform.Position -= new Vector3(0, Time.Delta * m_FallSpeed);
    }
}
