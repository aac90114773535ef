/*
 * Lets a scene object take part in touch through a `TouchHandler` of its own, whose delegate it
 * is: the handler calls the Finger methods here, and each passes the event on, first to the
 * authored event, then to the code event.
 */
namespace Corvel.TouchInput;

/// <summary>Hands finger events to what a scene binds to them.</summary>
public sealed class TouchHandlerBehaviour : Component, ITouchHandler
{
    [Authored]
    TouchHandler _handler = new();

    [Authored]
    AuthoredEvent _touchStarted = new();

    [Authored]
    AuthoredEvent _touchMoved = new();

    [Authored]
    AuthoredEvent _touchEnded = new();

    [Authored]
    AuthoredEvent _touchCancelled = new();

    public event Action<TouchHandlerBehaviour, TouchEvent>? TouchStarted;
    public event Action<TouchHandlerBehaviour, TouchEvent>? TouchMoved;
    public event Action<TouchHandlerBehaviour, TouchEvent>? TouchEnded;
    public event Action<TouchHandlerBehaviour, TouchEvent>? TouchCancelled;
    public Predicate<TouchEvent>? Filter;
    public TouchHandler Handler => _handler;
    SceneObject? ITouchHandler.Owner => IsDestroyed ? null : Owner;

    /// <summary>
    /// Has to happen before `OnEnabled`: the manager registers a handler under its delegate's owner
    /// and turns away one that has none.
    /// </summary>
    protected override void OnWake() => _handler.Delegate = this;

    protected override void OnEnabled() => TouchManager.Instance.AddTouchHandler(_handler);

    protected override void OnDisabled() => TouchManager.Present?.RemoveTouchHandler(_handler);

    /// <summary>
    /// Only the filter refuses a finger; then nobody bound here hears of it, and the manager goes
    /// on to the next in line.
    /// </summary>
    public bool FingerBegin(TouchEvent evt)
    {
        if (Filter is { } filter && !filter(evt))
            return false;
        _touchStarted.Invoke(evt);
        TouchStarted?.Invoke(this, evt);
        return true;
    }

    public void FingerMove(TouchEvent evt)
    {
        _touchMoved.Invoke(evt);
        TouchMoved?.Invoke(this, evt);
    }

    public void FingerEnd(TouchEvent evt)
    {
        _touchEnded.Invoke(evt);
        TouchEnded?.Invoke(this, evt);
    }

    public void FingerCancel(TouchEvent evt)
    {
        _touchCancelled.Invoke(evt);
        TouchCancelled?.Invoke(this, evt);
    }
}
