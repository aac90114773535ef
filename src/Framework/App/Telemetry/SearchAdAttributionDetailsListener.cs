namespace Corvel.Analytics.Amplitude;

/// <summary>Hands on the token by which a shop tells which advertisement led here.</summary>
public sealed class SearchAdAttributionDetailsListener : SingletonComponent<SearchAdAttributionDetailsListener>
{
    [Callable]
    public void AttributionTokenReceived(string token) => CorvelTelemetry.AttributionTokenReceived(token);
}
