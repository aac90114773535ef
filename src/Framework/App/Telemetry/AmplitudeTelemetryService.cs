using Corvel.Analytics.Services;

namespace Corvel.Analytics.Amplitude;

public sealed class AmplitudeTelemetryService : TelemetryService
{
    static readonly Dictionary<string, object> s_userProperties = new(StringComparer.OrdinalIgnoreCase);

    public override string Name => "Amplitude";

    public override void Initialize(string saveManagerKey)
    {
        if (!IsInitialized)
            base.Initialize(saveManagerKey);
    }

    public override bool CanQueueEvents() => QueuedEvents is not null;

    public override void StartTimedEvent(string eventName, Dictionary<string, string>? parameters) { }

    public override void EndTimedEvent(string eventName, Dictionary<string, string>? parameters) { }

    public override void SetUserProperty(string key, string? value)
    {
        if (!string.IsNullOrEmpty(key) && value is not null)
            s_userProperties[key] = value;
    }

    public override void RemoveUserProperty(string key)
    {
        if (!string.IsNullOrEmpty(key))
            s_userProperties.Remove(key);
    }

    public override void AddUserProperty(string key, Dictionary<string, string> parameters) =>
        AmplitudeWrapper.Client.AddUserProperty(key, parameters.ToObjValue());

    public override void AppendUserProperty(string key, Dictionary<string, string> parameters) =>
        AmplitudeWrapper.Client.AppendUserProperty(key, parameters.ToObjValue());

    public override void UpdateUserProperties()
    {
        if (AmplitudeWrapper.Initialized)
            AmplitudeWrapper.Client.SetUserProperties(new Dictionary<string, object>(s_userProperties));
    }

    public override bool CanLogEvent(string eventName) => IsEventAllowed(eventName) && !IsEventBlocked(eventName);

    public static bool IsEventAllowed(string eventName) => IsEventListed(eventName, AmplitudeWrapper.Configuration.TelemetryWhitelist);

    public static bool IsEventBlocked(string eventName) => IsEventListed(eventName, AmplitudeWrapper.Configuration.TelemetryBlacklist);

    public override void LogEvent(string eventName, Dictionary<string, string>? parameters)
    {
        UpdateUserProperties();
        AmplitudeWrapper.LogEvent(eventName, parameters);
    }
}
