/*
 * Receives touches through a TouchableComponent, tells its observers of each phase and then passes
 * the event to the current gesture. The gesture is an exchangeable TouchBehaviour, built from the
 * authored type in OnWake, or earlier if someone asks for it first. Positions and deltas are read
 * straight from that gesture, so they start afresh when it is replaced. Observers receive two
 * kinds of value: touch phases, and success or failure through Notify.
 */
namespace Corvel.QZB;

/// <summary>Gives what a finger does to a gesture, and tells how the gesture ended.</summary>
public class TouchController : Subject, ITouchable
{
    public enum eTouchBehaviour
    {
        /// <summary>
        /// Standard, Swipe and Crank have no class of their own in BuildBehaviour and get the plain
        /// TouchBehaviour.
        /// </summary>
        Standard,
        Drag,
        Swipe,
        Flick,
        Crank,
        CrankFlick,
        DragLimited,
        CircleAnywhere,
    }

    public enum eTouchBehaviourSuccessEvent
    {
        SUCCESS,
        FAIL,
    }

    TouchableComponent? m_TouchableComponent;

    [Authored]
    eTouchBehaviour m_TouchBehaviourType;

    [Authored]
    TouchPriority m_TouchPriority = TouchPriority.Medium;

    [Authored]
    bool m_SwallowTouches = true;

    [Authored]
    bool m_HandleMultiTouch = true;

    [Authored]
    bool m_IsDraggable;

    [Authored]
    TouchBehaviour.eAxis m_LockAxis;

    bool m_IsActive = true;
    TouchBehaviour? m_TouchBehaviour;

    public eTouchBehaviour TouchBehaviourType
    {
        get => m_TouchBehaviourType;
        set
        {
            // The type has to be stored first, as BuildBehaviour reads it. The new gesture knows
            // nothing of a touch that is under way.
            m_TouchBehaviourType = value;
            BuildBehaviour();
        }
    }
    public bool IsActive
    {
        get => m_IsActive;
        set
        {
            // The flag stops events in the handlers below, and the collider, if there is one, is
            // switched along with it.
            m_IsActive = value;
            Get<Collider>()?.Enabled = value;
        }
    }

    /// <summary>It comes to stand where a finger may be already.</summary>
    public void AwaitFinger() => m_TouchableComponent?.TouchHandler.AwaitsFinger = true;

    public TouchPriority TouchPriority => m_TouchPriority;
    public bool IsDraggable
    {
        get => m_IsDraggable;
        set => m_IsDraggable = value;
    }
    public TouchBehaviour TouchBehaviour => m_TouchBehaviour ?? BuildBehaviour();
    public float DeltaTime => TouchBehaviour.DeltaTime;
    public Vector2 DeltaPosition => TouchBehaviour.DeltaPosition;
    public Vector3 StartPosition => TouchBehaviour.StartPosition;
    public Vector3 StartPositionWithOffset => StartPosition + DraggingOffset;
    public Vector3 EndPosition => TouchBehaviour.EndPosition;
    public Vector3 LastTouchWorldPosition => TouchBehaviour.LastTouchWorldPosition;
    public Vector3 DraggingOffset => TouchBehaviour.DraggingOffset;
    public TouchBehaviour.eAxis LockAxis
    {
        get => TouchBehaviour.LockAxis;
        // Reaches only the current gesture; the next one built starts again from the authored
        // axis.
        set => TouchBehaviour.LockAxis = value;
    }

    protected override void OnWake()
    {
        m_TouchableComponent = new TouchableComponent(this, m_SwallowTouches);
        m_TouchableComponent.RegisterTouchComponent(m_TouchPriority);
        m_TouchableComponent.TouchHandler.HandleMultipleTouch = m_HandleMultiTouch;
        m_TouchableComponent.TouchHandler.KeepsFirstTouch = true;
        // A gesture that was asked for before waking is kept, with whatever was set on it.
        if (m_TouchBehaviour is null)
            BuildBehaviour();
    }

    TouchBehaviour BuildBehaviour()
    {
        m_TouchBehaviour = m_TouchBehaviourType switch
        {
            eTouchBehaviour.Drag => new DragBehaviour(this),
            eTouchBehaviour.Flick => new FlickBehaviour(this),
            eTouchBehaviour.CrankFlick => new CrankFlickBehaviour(this),
            eTouchBehaviour.DragLimited => new DragLimitedBehaviour(this),
            eTouchBehaviour.CircleAnywhere => new CircleAnywhereBehaviour(this),
            _ => new TouchBehaviour(this),
        };
        // Comes after the assignment because InitValues, and overrides of it, work on
        // m_TouchBehaviour.
        InitValues();
        return m_TouchBehaviour;
    }

    protected virtual void InitValues() => m_TouchBehaviour!.LockAxis = m_LockAxis;

    public virtual bool OnTouchBegan(TouchEvent evt)
    {
        if (!m_IsActive)
            return false;
        // Observers hear of the touch before the gesture does, so a StartPosition read during this
        // notification is still the previous one. Moves and ends follow the same order.
        NotifyObservers(TouchableComponentState.TouchBegan);
        return TouchBehaviour.OnTouchBegan(evt);
    }

    public virtual void OnTouchMoved(TouchEvent evt)
    {
        if (!m_IsActive)
            return;
        NotifyObservers(TouchableComponentState.TouchMoved);
        TouchBehaviour.OnTouchMoved(evt);
    }

    public virtual void OnTouchEnded(TouchEvent evt)
    {
        if (!m_IsActive)
            return;
        NotifyObservers(TouchableComponentState.TouchEnded);
        TouchBehaviour.OnTouchEnded(evt);
    }

    public void Notify(bool hasSucceeded) => Notify(hasSucceeded ? eTouchBehaviourSuccessEvent.SUCCESS : eTouchBehaviourSuccessEvent.FAIL);

    public virtual void Notify(eTouchBehaviourSuccessEvent success) => NotifyObservers(success);
}
