namespace Corvel.TouchInput;

/// <summary>
/// Speaks the language of fingers for an object that speaks another: buttons, draggable things, blockers. It ends with its owner.
/// </summary>
public abstract class BaseTouchComponent : ITouchHandler, IDisposable
{
    readonly HashSet<int> _held = [];
    SceneObject? _owner;

    protected BaseTouchComponent(Component? owner)
    {
        _owner = owner?.Owner;
        owner?.DisposeAtEnd(this);
        TouchHandler = new TouchHandler { Delegate = this };
    }

    public TouchHandler TouchHandler { get; }

    public TouchHandler GetTouchHandler() => TouchHandler;

    public virtual SceneObject? Owner
    {
        get => _owner;
        set => _owner = value;
    }

    public void RegisterTouchComponent() => RegisterTouchComponent(TouchPriority.Lowest);

    public void RegisterTouchComponent(TouchPriority priority)
    {
        TouchHandler.Priority = priority;
        TouchManager.Present?.AddTouchHandler(TouchHandler);
    }

    public void UnregisterTouchComponent() => TouchManager.Present?.RemoveTouchHandler(TouchHandler);

    public void Dispose()
    {
        UnregisterTouchComponent();
        _owner = null;
    }

    public abstract bool FingerBegin(TouchEvent evt);
    public abstract void FingerCancel(TouchEvent evt);
    public abstract void FingerEnd(TouchEvent evt);
    public abstract void FingerMove(TouchEvent evt);

    protected bool Offer(ITouchable owner, TouchEvent evt)
    {
        _held.Add(evt.FingerId); // it may end in the middle of beginning
        if (owner.OnTouchBegan(evt))
            return true;
        _held.Remove(evt.FingerId);
        return false;
    }

    /// <summary>Each finger ends once, also when the owner drops all it holds at that.</summary>
    protected void End(ITouchable? owner, TouchEvent evt)
    {
        if (_held.Remove(evt.FingerId))
            owner?.OnTouchEnded(evt);
    }

    /// <summary>What is hidden has left the finger that rests on it.</summary>
    protected bool IsUnder(int fingerId)
    {
        if (Owner is not { ActiveInScene: true })
            return false;
        var hits = TouchManager.Instance.GetRaycastHitsList(fingerId);
        foreach (var hit in hits)
            if (!hit.ColliderTransform.IsDestroyed && ReferenceEquals(hit.ColliderTransform.Owner, Owner))
                return true;
        return false;
    }
}
