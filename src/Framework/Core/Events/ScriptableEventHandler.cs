namespace Corvel.Events;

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
        _event.Live?.Invoked -= OnEventInvoked;
        _event = next;
        _event.Live?.Invoked += OnEventInvoked;
    }

    /// <summary>An event that was given meanwhile is heard already.</summary>
    protected override void OnEnabled() => SetEvent(_event);

    protected override void OnDisabled() => _event.Live?.Invoked -= OnEventInvoked;

    protected override void OnDestroyed() => SetEvent(null);

    void OnEventInvoked(T arguments) => _response?.Invoke(arguments);
}
