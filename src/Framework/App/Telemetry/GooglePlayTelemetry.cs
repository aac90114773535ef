/*
 * Logs how the game was found as one "InstallReferral" event, once GooglePlayInstallReferrerClient
 * has the details.
 */
using System.Globalization;

namespace Corvel.Analytics.GooglePlay;

public sealed class GooglePlayTelemetry(IInstallReferrerService? service = null)
{
    readonly GooglePlayInstallReferrerClient _client = new(service);

    public void LogInstallReferrerDetails()
    {
        // Removing first keeps one subscription however often this is called, so one answer is not
        // logged twice. Subscribing must come before RequestDetails, which raises the event at
        // once when the details are known.
        _client.DetailsReceived -= OnInstallReferrerDetailsReceived;
        _client.DetailsReceived += OnInstallReferrerDetailsReceived;
        _client.RequestDetails();
    }

    public void OnInstallReferrerDetailsReceived(GooglePlayInstallReferrerDetails details)
    {
        ArgumentNullException.ThrowIfNull(details);
        CorvelTelemetry.LogEvent(
            "InstallReferral",
            new(StringComparer.OrdinalIgnoreCase)
            {
                ["InstallBeginTimestampSeconds"] = details.InstallBeginTimestampSeconds.ToString(CultureInfo.InvariantCulture),
                ["ReferrerClickTimestampSeconds"] = details.ReferrerClickTimestampSeconds.ToString(CultureInfo.InvariantCulture),
                ["InstallReferrer"] = details.InstallReferrer ?? "",
            }
        );
    }
}
