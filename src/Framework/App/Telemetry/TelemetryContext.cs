/*
 * Collects events in order until LogEvents hands them to CorvelTelemetry. Sending leaves the list
 * as it is, so a second LogEvents repeats them unless ClearEvents comes between.
 */
namespace Corvel.Analytics;

public sealed class TelemetryContext(string contextName, bool trackTelemetry)
{
    readonly List<TelemetryEvent> _events = [];
    public string ContextName { get; } = contextName;
    public bool TrackTelemetry { get; } = trackTelemetry;

    public void AddEvent(TelemetryEvent telemetryEvent)
    {
        if (telemetryEvent.IsUniqueEvent)
            _events.Clear();
        _events.Add(telemetryEvent);
    }

    public void ClearEvents() => _events.Clear();

    public void LogEvents()
    {
        foreach (var e in _events)
            CorvelTelemetry.LogEvent(e, false);
    }
}
