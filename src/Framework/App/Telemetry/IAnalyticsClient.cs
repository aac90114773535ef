/*
 * Sets the contract for an analytics client: setup, user properties and events, where null stands
 * for an event without properties. LocalAnalyticsClient leaves setup and user properties empty, so
 * callers can't rely on their effect.
 */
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
