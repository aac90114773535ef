/*
 * Connects senders and handlers through one listener per event type, kept in a static dictionary.
 * A sender gets the shared event object with GetEvent, fills it and passes it to DispatchEvent,
 * which has the listener call its handlers directly. The object is reused, so a handler must read
 * what it needs before the next send.
 */
namespace Corvel.QZB.GameEvents;

/// <summary>Something that happened in the kitchen. There is one object for each kind; whoever sends fills it.</summary>
public abstract class BaseGameEvent
{
    public bool IsValid { get; internal set; }
}

public abstract class GameEventListener
{
    public abstract Type EventType { get; }
}

/// <summary>Lets things of the kitchen tell what happens without knowing who listens.</summary>
public static class GameEventDispatcher
{
    static readonly Dictionary<Type, GameEventListener> _eventListeners = [];

    public static GameEventListener<T>? GetEventListener<T>()
        where T : BaseGameEvent, new() => _eventListeners.GetValueOrDefault(typeof(T)) as GameEventListener<T>;

    public static GameEventListener<T> GetOrAddEventListener<T>()
        where T : BaseGameEvent, new()
    {
        if (GetEventListener<T>() is { } known)
            return known;
        var made = new GameEventListener<T>();
        _eventListeners[typeof(T)] = made;
        return made;
    }

    public static void AddEventHandler<T>(Action<T>? eventHandler)
        where T : BaseGameEvent, new()
    {
        if (eventHandler is not null)
            GetOrAddEventListener<T>().EventTriggered += eventHandler;
    }

    public static void RemoveEventHandler<T>(Action<T>? eventHandler)
        where T : BaseGameEvent, new()
    {
        if (eventHandler is not null)
            GetOrAddEventListener<T>().EventTriggered -= eventHandler;
    }

    /// <summary>
    /// Null until a first handler has been added, since the listener makes its event then; senders
    /// take null as nobody to tell.
    /// </summary>
    public static T? GetEvent<T>()
        where T : BaseGameEvent, new() => GetEventListener<T>()?.Event;

    public static void DispatchEvent<T>(T? gameEvent)
        where T : BaseGameEvent, new()
    {
        // The listener is found by T, the static type, so T must be the concrete event type.
        // Handlers get the listener's own event, not this argument.
        if (gameEvent is null || GetEventListener<T>() is not { } listener)
            return;
        gameEvent.IsValid = true;
        listener.TriggerEvent();
    }
}
