namespace Corvel.Events;

/// <summary>An asset that stands for an event: who raises it and who hears it need not know each other.</summary>
public abstract class ScriptableEvent : DataAsset
{
    [Callable]
    public abstract void Invoke();
}

public abstract class ScriptableEvent<T> : ScriptableEvent
{
    public virtual event Action<T>? Invoked;

    public override void Invoke() => Invoke(default!);

    public virtual void Invoke(T arguments) => Invoked?.Invoke(arguments);
}

/// <summary>Hears an event asset and runs the response that its scene gives it.</summary>
public abstract class ScriptableEventHandler<T> : Component
{
    [Authored]
    ScriptableEvent<T>? _event;

    [Authored]
    AuthoredEvent? _response;

    public ScriptableEvent<T>? Event
    {
        get => _event;
        set => SetEvent(value);
    }

    public void SetEvent(ScriptableEvent<T>? next)
    {
        if (_event != null)
            _event.Invoked -= OnEventInvoked;
        _event = next;
        if (_event != null)
            _event.Invoked += OnEventInvoked;
    }

    protected override void OnEnabled()
    {
        if (_event != null)
            _event.Invoked += OnEventInvoked;
    }

    protected override void OnDisabled()
    {
        if (_event != null)
            _event.Invoked -= OnEventInvoked;
    }

    void OnEventInvoked(T arguments) => _response?.Invoke(arguments);
}

public abstract class ScriptableEventInvoker<T> : Component
{
    [Authored]
    ScriptableEvent<T>? _event;

    public void Invoke(T arguments) => _event.Live?.Invoke(arguments);
}
