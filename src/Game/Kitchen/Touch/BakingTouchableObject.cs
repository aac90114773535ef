namespace Corvel.QZB;

/// <summary>The part of a thing that one finger holds. It follows the finger if it may, and tells its observers.</summary>
public class BakingTouchableObject : Subject, ITouchable
{
    public enum eAxis
    {
        X_AND_Y,
        X_ONLY,
        Y_ONLY,
    }

    const float HandleHeight = 130;

    bool m_IsActive = true;
    bool m_IsDraggable = true;

    [Authored]
    bool m_HandleMultiTouch = true;

    [Authored]
    bool m_SwallowTouches = true;

    [Authored]
    bool m_IsUniqueSelectableObject;

    [Authored]
    TouchPriority m_TouchPriority = TouchPriority.Medium;

    [Authored]
    eAxis m_LockToAxis;

    /// <summary>Unless it is held by its handle, it glides to the finger with the point that is its place.</summary>
    [Authored]
    bool m_ComesToFinger;

    /// <summary>What it is made of; without one it lifts like anything.</summary>
    [Authored]
    SoundClip? _liftSFX;

    readonly WayToFinger _wayToFinger = new();
    TouchableComponent? m_TouchableComponent;
    Vector3 m_DraggingOffset;
    Vector3 m_LastTouchWorldPosition;
    float m_DeltaTime;

    public bool IsActive
    {
        get => m_IsActive;
        set
        {
            m_IsActive = value;
            Get<Collider>()?.Enabled = value;
        }
    }
    public bool CanBeTouched => m_IsActive && Get<Collider>() is not { Enabled: false };
    public TouchPriority TouchPriority => m_TouchPriority;
    public bool IsUniqueSelectable => m_IsUniqueSelectableObject;
    public bool IsDraggable
    {
        get => m_IsDraggable;
        set => m_IsDraggable = value;
    }

    /// <summary>How far beside it a finger still means it, where nothing else is touched.</summary>
    public float Reach
    {
        set { m_TouchableComponent?.TouchHandler.Reach = value; }
    }

    /// <summary>It comes to stand where a finger may be already.</summary>
    public void AwaitFinger() => m_TouchableComponent?.TouchHandler.AwaitsFinger = true;

    public Vector3 DraggingOffset => m_DraggingOffset;
    public float DeltaTime => m_DeltaTime;
    public Vector3 LastTouchWorldPosition => m_LastTouchWorldPosition;

    /// <summary>What gives way under the finger: the one part that shows something, else the whole.</summary>
    Transform FindPicture()
    {
        Transform? found = null;
        foreach (var child in Owner.Children)
        {
            if (child.GetInChildren<CorvelSprite>(true) is null)
                continue;
            if (found is not null)
                return Transform;
            found = child.Transform;
        }
        return found is null || Get<CorvelSprite>() is not null ? Transform : found;
    }

    protected override void OnStart()
    {
        m_TouchableComponent = new TouchableComponent(this, m_SwallowTouches);
        m_TouchableComponent.RegisterTouchComponent(m_TouchPriority);
        m_TouchableComponent.TouchHandler.HandleMultipleTouch = m_HandleMultiTouch;
        m_TouchableComponent.TouchHandler.KeepsFirstTouch = true;
        m_TouchableComponent.TouchHandler.TakesEarlyFinger = true;
    }

    public virtual bool OnTouchBegan(TouchEvent evt)
    {
        if (!Enabled || !m_IsActive)
            return false;
        (m_DeltaTime, m_LastTouchWorldPosition) = (0, TouchPoints.Of(evt));
        m_DraggingOffset = TouchPoints.OffsetTo(Transform, m_LastTouchWorldPosition);
        Moves.Squash(FindPicture(), sound: _liftSFX);
        NotifyObservers(TouchableComponentState.TouchBegan);
        if (m_ComesToFinger && !IsHeldByHandle(m_LastTouchWorldPosition))
            _wayToFinger.Begin(m_DraggingOffset, this, ComeCloser);
        return true;
    }

    /// <summary>Whoever holds it high up leads it from there.</summary>
    bool IsHeldByHandle(Vector3 at) =>
        at.Y > Transform.Position.Y + HandleHeight && Owner.GetAllInChildren<Renderer>().Exists(r => DropZones.IsIn(r.Bounds, at));

    void ComeCloser()
    {
        m_DraggingOffset = _wayToFinger.Left;
        Follow();
        NotifyObservers(TouchableComponentState.TouchMoved);
    }

    void Follow() =>
        Transform.Position = Locked(
            Transform.Position,
            m_LastTouchWorldPosition + m_DraggingOffset,
            m_LockToAxis == eAxis.Y_ONLY,
            m_LockToAxis == eAxis.X_ONLY
        );

    public virtual void OnTouchMoved(TouchEvent evt)
    {
        m_LastTouchWorldPosition = TouchPoints.Of(evt);
        if (m_IsDraggable)
            Follow();
        m_DeltaTime = evt.DeltaTime;
        NotifyObservers(TouchableComponentState.TouchMoved);
    }

    internal static Vector3 Locked(Vector3 at, Vector3 to, bool keepsX, bool keepsY) =>
        new(keepsX ? at.X : to.X, keepsY ? at.Y : to.Y, at.Z);

    public virtual void OnTouchEnded(TouchEvent evt)
    {
        _wayToFinger.End();
        m_DeltaTime = evt.DeltaTime;
        NotifyObservers(TouchableComponentState.TouchEnded);
    }
}
