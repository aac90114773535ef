/*
 * Keeps the handlers of one event type and the single event object they receive, which is made
 * with the first handler and stays after the last one is removed.
 */
namespace Corvel.QZB.GameEvents;

public class GameEventListener<T> : GameEventListener
    where T : BaseGameEvent, new()
{
    Action<T>? _eventTriggered;
    T? s_event;

    public override Type EventType => typeof(T);
    public T? Event => s_event;

    public event Action<T> EventTriggered
    {
        add
        {
            Once.Add(ref _eventTriggered, value);
            s_event ??= new T();
        }
        remove => _eventTriggered -= value;
    }

    public void TriggerEvent()
    {
        if (s_event is not null)
            _eventTriggered?.Invoke(s_event);
    }
}
