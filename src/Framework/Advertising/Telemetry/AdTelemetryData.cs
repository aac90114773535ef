using static Corvel.Advertising.AdConfig;

namespace Corvel.Advertising.Telemetry;

/// <summary>One thing that happened to a promotion. An empty text leaves the default.</summary>
public class AdTelemetryData
{
    public const string UNKNOWN_CODE = "UNKNOWN";

    public AdTelemetryData(string eventName, AdEntry entry, string serviceName, bool includeMediationData = false, string duration = "")
    {
        if (!string.IsNullOrEmpty(eventName))
            EventName = eventName;
        if (!string.IsNullOrEmpty(serviceName))
            ServiceName = serviceName;
        if (!string.IsNullOrEmpty(duration))
            AdDuration = duration;
        AdEntry = entry;
        IncludeMediationData = includeMediationData;
    }

    public string EventName { get; } = UNKNOWN_CODE;
    public AdEntry AdEntry { get; }
    public string ServiceName { get; } = UNKNOWN_CODE;
    public string AdDuration { get; } = "";

    /// <summary>Type, place and service become parameters instead of parts of the event's name.</summary>
    public bool IncludeMediationData { get; }
}
