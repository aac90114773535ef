/*
 * Builds and sends the analytics events for ads, and keeps lasting counts of watched
 * interstitials, videos, hub buttons and rewards. The counts live in static fields:
 * `LoadAdWatchedCount` fills them from the save, and `SaveAdCount` raises one and stores it.
 * Loading has to come first, or counting starts at zero and overwrites the saved number. An event
 * goes from `AdTelemetryData` through `GetTelemetryEvent` to `LogEvent`, which logs and sends it.
 */
using System.Globalization;
using Corvel.Advertising.Helpers;
using Corvel.Analytics;
using Corvel.Flow;
using Corvel.Saving;
using static Corvel.Advertising.AdConfig;
using static Corvel.Advertising.AdvertisementConsole;

namespace Corvel.Advertising.Telemetry;

/// <summary>Reports promotions, and counts those that were seen.</summary>
public static class AdvertisementTelemetry
{
    public const string AD_PROMPT = "ADPROMPT";
    public const string RewardWatchedSaveKey = "REWARD_WATCHED_COUNT";
    public const string InterstitialWatchedSaveKey = "INTERSTITIAL_WATCHED_COUNT";
    public const string VideoWatchedSaveKey = "VIDEO_WATCHED_COUNT";
    public const string HubButtonWatchedSaveKey = "HUB_BUTTON_WATCHED_COUNT";

    static int m_RewardWatched;
    static int m_InterWatched;
    static int m_VideoWatched;
    static int m_HubButtonWatched;

    public static void LoadAdWatchedCount()
    {
        // The present value is handed in as the fallback, so a key that was never saved leaves its
        // count as it is.
        m_InterWatched = SaveManager.Instance.Load(InterstitialWatchedSaveKey, m_InterWatched);
        m_RewardWatched = SaveManager.Instance.Load(RewardWatchedSaveKey, m_RewardWatched);
        m_VideoWatched = SaveManager.Instance.Load(VideoWatchedSaveKey, m_VideoWatched);
        m_HubButtonWatched = SaveManager.Instance.Load(HubButtonWatchedSaveKey, m_HubButtonWatched);
    }

    public static void SaveAdCount(AdType type)
    {
        switch (type)
        {
            case AdType.Interstitial:
                Count(ref m_InterWatched, InterstitialWatchedSaveKey);
                break;
            case AdType.Video:
                Count(ref m_VideoWatched, VideoWatchedSaveKey);
                break;
            case AdType.HubButton:
                Count(ref m_HubButtonWatched, HubButtonWatchedSaveKey);
                break;
            case AdType.Reward:
                Count(ref m_RewardWatched, RewardWatchedSaveKey);
                break;
        }
        // Reached for a type without a case too, though no count has changed then.
        CorvelTelemetry.UpdateUserProperties();
    }

    /// <summary>
    /// The same key names the saved number and the user property, so renaming one loses the stored
    /// count and splits the reported figure.
    /// </summary>
    static void Count(ref int watched, string key)
    {
        watched++;
        SaveManager.Instance.Save(key, watched);
        CorvelTelemetry.SetUserProperty(key, watched.ToString(CultureInfo.InvariantCulture));
    }

    public static TelemetryEvent GetTelemetryEvent(AdTelemetryData data)
    {
        var entry = data.AdEntry;
        string type = entry.Type?.ToUpperInvariant() ?? "";
        string location = entry.Location?.ToUpperInvariant() ?? "";
        string service = data.ServiceName;
        // A prompt is credited to the service that last succeeded; only when there is none does
        // the service named in the data stay.
        if (data.EventName == AD_PROMPT && AdvertisementHelper.LastSuccessfulAdService is { } last)
            service = last.ServiceName;
        // Event "ADPROMPT" for type "Video" at "Hub" by service "X" is named
        // "ADPROMPT.VIDEO.HUB.X". With mediation data the name is just "ADPROMPT" and the rest
        // follows as parameters. A missing type or location leaves an empty part between the dots.
        var report = new TelemetryEvent(data.IncludeMediationData ? data.EventName : $"{data.EventName}.{type}.{location}.{service}");
        report.AddParameter("view", FlowManager.Present?.CurrentView?.Name ?? "");
        report.AddParameter("custom", "True");
        if (!data.IncludeMediationData)
            return report;
        report.AddParameter("ad_type", type);
        report.AddParameter("provider", service);
        // Sent in the entry's own spelling, unlike the type, which is in upper case.
        report.AddParameter("location_name", entry.Location ?? "");
        if (data.AdDuration.Length > 0)
            report.AddParameter("duration", data.AdDuration);
        return report;
    }

    public static void LogEvent(AdTelemetryData data, params ReadOnlySpan<(string Key, string Value)> parameters)
    {
        var report = GetTelemetryEvent(data);
        foreach (var (key, value) in parameters)
            report.AddParameter(key, value);
        LogEvent(report);
    }

    public static void LogEvent(TelemetryEvent? telemetryEvent)
    {
        if (telemetryEvent is null)
            return;
        LogMessage(eLevel.INFO, "Ad Telemetry event: " + telemetryEvent.EventName);
        CorvelTelemetry.LogEvent(telemetryEvent, false);
    }
}
