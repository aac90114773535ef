using Corvel.Extensions;

namespace Corvel.Analytics.Amplitude;

/// <summary>What the analytics client can do.</summary>
public interface IAnalyticsClient
{
    bool Logging { set; }
    void Init(string apiKey, string? userId);
    void SetTrackingOptions(IReadOnlyDictionary<string, bool> options);
    void EnableCoppaControl();
    void TrackSessionEvents(bool enabled);
    void SetServerUrl(string url);
    void SetOnceUserProperty(string name, string value);
    void AddUserProperty(string name, object value);
    void AppendUserProperty(string name, object value);
    void SetUserProperties(IReadOnlyDictionary<string, object> properties);
    void LogEvent(string name, IReadOnlyDictionary<string, object>? properties);
}

public static class AmplitudeExtension
{
    public static Dictionary<string, object> ToObjValue(this Dictionary<string, string> map) =>
        map.ToDictionary(p => p.Key, p => (object)p.Value);
}

/// <summary>Hands on the token by which a shop tells which advertisement led here.</summary>
public sealed class SearchAdAttributionDetailsListener : SingletonComponent<SearchAdAttributionDetailsListener>
{
    [Callable]
    public void AttributionTokenReceived(string token) => CorvelTelemetry.AttributionTokenReceived(token);
}
