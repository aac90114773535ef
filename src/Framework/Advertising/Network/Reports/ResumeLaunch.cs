/*
 * Notes the time when the game goes to the background and measures the pause on return. Init
 * connects it to the application's pause events; OnApplicationPaused decides whether the pause was
 * long enough, and LogTelemetry describes the return and sends it.
 */
using System.Globalization;
using Corvel.Analytics;
using Corvel.CorvelNetwork.Utilities;
using Corvel.Downloads.Requests;
using Corvel.Flow;

namespace Corvel.CorvelNetwork;

/// <summary>A return after an hour or more counts as a launch of its own.</summary>
public static class ResumeLaunch
{
    /// <summary>
    /// In seconds, and despite its name the shortest pause that counts: exactly 3600 is already
    /// enough.
    /// </summary>
    const double LongestPause = 3600;
    const string ElsewhereInGame = "GameLoop";

    static readonly Dictionary<string, string> m_SupportedViews = new()
    {
        ["CROSS_PROMO_DRAWER"] = "LandingPage",
        ["LANDING_PAGE"] = "LandingPage",
        ["SETTINGS"] = "Settings",
        ["AGE_GATE"] = "AgeGate",
    };

    /// <summary>0: in the foreground.</summary>
    static double m_ToBackgroundTimeStamp;

    public static void Init()
    {
        // Removing first lets Init be called repeatedly without the handler running twice;
        // removing one that is absent does nothing.
        AppEventsHelper.OnApplicationPaused -= OnApplicationPaused;
        AppEventsHelper.OnApplicationPaused += OnApplicationPaused;
    }

    /// <summary>By the device's clock: the validated one stands still meanwhile.</summary>
    public static double GetCurrentDate() => Timestamp.GetUnixTimestampMilliseconds() / 1000;

    public static void OnApplicationPaused(bool isPaused)
    {
        if (isPaused)
        {
            m_ToBackgroundTimeStamp = GetCurrentDate();
            return;
        }
        // A return without a noted departure counts as 0 seconds and so sends nothing.
        double duration = m_ToBackgroundTimeStamp > 0 ? GetCurrentDate() - m_ToBackgroundTimeStamp : 0;
        m_ToBackgroundTimeStamp = 0;
        if (duration >= LongestPause)
            LogTelemetry(duration);
    }

    public static void LogTelemetry(double durationInBackground)
    {
        // Seconds become minutes with two decimals: 3725 seconds are sent as 62.08.
        float minutes = MathExtensions.TruncateToTwoDecimals((float)(durationInBackground / 60));
        var parameters = CorvelNetworkTelemetry.DescribeLaunch();
        parameters["duration_minimized"] = minutes.ToString(CultureInfo.InvariantCulture);
        CorvelNetworkTelemetry.SetConnectionStatus(parameters);
        string? view = FlowManager.Present?.CurrentView?.Key;
        // No view, or one that the table does not list, is reported as GameLoop.
        parameters["resume_entry_point"] = m_SupportedViews.GetValueOrDefault(view ?? "", ElsewhereInGame);
        CorvelTelemetry.LogEvent("ResumeLaunch", parameters);
    }
}
