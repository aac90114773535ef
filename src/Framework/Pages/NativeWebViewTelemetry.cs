/*
 * Logs one event when the opened address equals PrivacyPolicyUrl exactly; while that is null or
 * empty, nothing is logged.
 */
using Corvel.Analytics;

namespace Corvel.WebViews;

public static class NativeWebViewTelemetry
{
    public static string? PrivacyPolicyUrl { get; set; }

    public static void LogOpenURLTelemetry(string url)
    {
        if (!string.IsNullOrEmpty(PrivacyPolicyUrl) && PrivacyPolicyUrl == url)
            CorvelTelemetry.LogEvent("MainMenu_PrivacyPolicy");
    }
}
