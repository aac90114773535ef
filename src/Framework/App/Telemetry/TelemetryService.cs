/*
 * Gives back-ends their common life: Initialize, then events held by QueueEvent, then
 * LogInitEvents, which logs them and ends the queue for good. Subclasses supply the actual sending
 * and decide in CanLogEvent what they accept. Events from SaveManagerTelemetry take another way:
 * Flush hands them to CorvelTelemetry, not to this one service.
 */
using Corvel.Saving.Analytics;

namespace Corvel.Analytics.Services;

/// <summary>A place that events go to. It keeps the first ones until it is ready.</summary>
public abstract class TelemetryService
{
    const int QueueLimit = 20;
    /// <summary>
    /// Null once the waiting events were logged; from then on QueueEvent does nothing.
    /// </summary>
    Queue<QueuedEvent>? _queuedEvents = new();

    public bool Enabled { get; private set; } = true;
    public bool IsEnabled
    {
        get => Enabled;
        set => SetEnabled(value);
    }
    public bool IsInitialized { get; private set; }
    public string SaveManagerKey { get; private set; } = "";
    public Queue<QueuedEvent>? QueuedEvents => _queuedEvents;

    public abstract string Name { get; }

    public virtual void Initialize(string saveManagerKey)
    {
        // These calls reach the subclass before IsInitialized is true, so its SetUserProperty must
        // cope with that.
        SetUserProperty("PLATFORM", "Google");
        SetUserProperty("APP_VERSION", App.Version);
        // Only the first call sets the key, so a repeated Initialize can't move a service to other
        // saved data.
        if (!IsInitialized)
        {
            SaveManagerKey = saveManagerKey + Name;
            IsInitialized = true;
        }
        // Looks idle but calls the virtual method, which lets a subclass apply the starting state.
        SetEnabled(Enabled);
        TelemetryServiceManager.UpdateFirstLaunch();
    }

    /// <summary>Callers use their maps again, so the queue keeps a copy.</summary>
    public virtual void QueueEvent(string eventName, Dictionary<string, string>? parameters)
    {
        // The copy takes over the comparer too; otherwise a map that ignores case would become one
        // that distinguishes it.
        if (_queuedEvents is { Count: <= QueueLimit } queue)
            queue.Enqueue(new(eventName, parameters is null ? null : new(parameters, parameters.Comparer)));
    }

    public virtual void LogInitEvents()
    {
        // The handler is static, so removing it first leaves one subscription for all services
        // together, however many call this.
        SaveManagerTelemetry.EventQueued -= OnSaveManagerEventQueued;
        SaveManagerTelemetry.EventQueued += OnSaveManagerEventQueued;
        LogPendingEventAndFlush();
        Flush(SaveManagerTelemetry.QueuedEvents);
    }

    public void LogPendingEventAndFlush()
    {
        // Taken out before the field is cleared, so a second call finds nothing and logs no event
        // twice. Events that are refused, or that wait in a disabled service, are dropped.
        var waiting = _queuedEvents ?? [];
        _queuedEvents = null; // logging them may bring further ones
        foreach (var (name, parameters) in waiting)
            if (Enabled && CanLogEvent(name))
                LogEvent(name, parameters);
    }

    static void OnSaveManagerEventQueued() => Flush(SaveManagerTelemetry.QueuedEvents);

    public static void Flush(Queue<Saving.Analytics.TelemetryEvent> events)
    {
        ArgumentNullException.ThrowIfNull(events);
        // Empties the queue it is given. SaveManagerTelemetry's queue is shared, so the first
        // service to flush it forwards the events and later ones find it empty.
        while (events.TryDequeue(out var next))
            if (next is not null)
                CorvelTelemetry.LogEvent(next.Name, next.Parameters, next.IsWhitelistIgnored);
    }

    public static bool IsEventListed(string eventName, IReadOnlyCollection<string>? eventList) => eventList?.Contains(eventName) ?? false;

    public abstract bool CanQueueEvents();
    public abstract void EndTimedEvent(string eventName, Dictionary<string, string>? parameters);
    public abstract void RemoveUserProperty(string key);
    public abstract void SetUserProperty(string key, string? value);
    public abstract void AddUserProperty(string key, Dictionary<string, string> parameters);
    public abstract void AppendUserProperty(string key, Dictionary<string, string> parameters);
    public abstract void StartTimedEvent(string eventName, Dictionary<string, string>? parameters);
    public abstract void UpdateUserProperties();
    public abstract bool CanLogEvent(string eventName);
    public abstract void LogEvent(string eventName, Dictionary<string, string>? parameters);

    public virtual void SetEnabled(bool isEnabled) => Enabled = isEnabled;
}
