/*
 * Joins an event's name and parameters into one coloured, multi-line text for the log, then hands
 * the same event to the telemetry.
 */
using System.Text;
using Corvel.Analytics;

namespace Corvel.Downloads;

/// <summary>Tells the log and the telemetry what happened.</summary>
public static class AssetDownloaderTelemetry
{
    const string Tag = "AssetDownloaderTelemetry";

    public static void LogEvent(string eventName, Dictionary<string, string>? parameters = null)
    {
        var text = new StringBuilder($"<color=cyan>Logging Event: {eventName}</color>");
        // Null counts as no parameters here, yet the telemetry call below still receives the null.
        foreach (var (key, value) in parameters ?? [])
            text.Append($"\n  <color=cyan><b>{key}</b>: {value}</color>");
        Zizorada.Log(Tag, text.ToString());
        CorvelTelemetry.LogEvent(eventName, parameters);
    }
}
