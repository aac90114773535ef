/*
 * Keeps, per event, a joined delegate of the handler methods that bear its name, found by
 * reflection. Fire calls them in order of registration; the static map keeps handlers alive until
 * they are unregistered.
 */
using System.Reflection;

namespace Corvel.Patterns.GameEvents;

public delegate void OnEvent(object? sender, object?[] args);

public static class GameEvents
{
    static readonly Dictionary<GameEvent, OnEvent?> s_handlersByGameEvent = [];

    static OnEvent? Resolve(GameEvent gameEvent, object handler)
    {
        var method = handler.GetType().GetMethod(gameEvent.Value, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic);
        if (method is not null)
            return method.CreateDelegate<OnEvent>(handler);
        Log.Warning($"Object {handler} doesn't handle the game event {gameEvent}");
        return null;
    }

    public static void Register(GameEvent gameEvent, object? handler)
    {
        if (handler is null)
            return;
        // Without this entry the += below would throw, since it reads the key first.
        s_handlersByGameEvent.TryAdd(gameEvent, null);
        if (Resolve(gameEvent, handler) is { } callback)
            s_handlersByGameEvent[gameEvent] += callback;
    }

    public static void Unregister(GameEvent gameEvent, object? handler)
    {
        if (handler is null || !s_handlersByGameEvent.ContainsKey(gameEvent))
            return;
        // A fresh delegate with the same target and method equals the registered one, so it
        // removes it.
        if (Resolve(gameEvent, handler) is { } callback)
            s_handlersByGameEvent[gameEvent] -= callback;
    }

    public static void Fire(GameEvent gameEvent, object? sender, params object?[] args) =>
        s_handlersByGameEvent.GetValueOrDefault(gameEvent)?.Invoke(sender, args);
}
