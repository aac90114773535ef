using Corvel.Analytics.Events;

namespace Corvel.Analytics.Services;

public interface IEventService
{
    T Create<T>()
        where T : class, IEvent, new();
    T Get<T>()
        where T : class, IEvent, new();
    void LogEvent<T>()
        where T : class, IEvent, new();
    void LogEventWithDelay<T>(float duration)
        where T : class, IEvent, new();
}

/// <summary>Keeps one event of each kind while it is being put together.</summary>
public class EventService : IEventService
{
    static readonly Dictionary<Type, IEvent> _events = [];

    static T? GetEvent<T>()
        where T : class, IEvent => _events.GetValueOrDefault(typeof(T)) as T;

    public virtual T Create<T>()
        where T : class, IEvent, new()
    {
        if (GetEvent<T>() is { } known)
            return known;
        var made = new T();
        made.Create();
        _events[typeof(T)] = made;
        return made;
    }

    public virtual T Get<T>()
        where T : class, IEvent, new() => Create<T>();

    public virtual void LogEvent<T>()
        where T : class, IEvent, new()
    {
        if (GetEvent<T>() is not { } e)
            return;
        e.Build();
        _events.Remove(typeof(T)); // who hears of it may begin the next one
        CorvelTelemetry.LogEvent(e.TelemetryEvent!, false);
        e.Dispose();
    }

    public virtual void LogEventWithDelay<T>(float duration)
        where T : class, IEvent, new()
    {
        if (GetEvent<T>() is not { } e)
            return;
        e.DelayComplete -= LogEvent<T>; // a delay that begins anew ends once
        e.DelayComplete += LogEvent<T>;
        e.DelayBy(duration);
    }
}
