/*
 * Raises the assigned event with an argument, or does nothing when Live yields null.
 */
namespace Corvel.Events;

public abstract class ScriptableEventInvoker<T> : Component
{
    [Authored]
    ScriptableEvent<T>? _event;

    [Callable]
    public void Invoke(T arguments) => _event.Live?.Invoke(arguments);
}
