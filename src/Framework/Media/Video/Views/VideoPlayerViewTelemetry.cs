/*
 * Turns the start, end and skipping of a film into telemetry events: Choose picks the event name
 * by the film's name, and LogTelemetryEvent sends it, or nothing when Choose gave null.
 */
using Corvel.Analytics;

namespace Corvel.Video;

/// <summary>Tells of the two films of the start, by their names; the others are nobody's business.</summary>
public static class VideoPlayerViewTelemetry
{
    public const string CorvelIntroCompletedEventName = "Intro.Corvel_Completed";
    public const string CorvelIntroStartedEventName = "Intro.Corvel_Started";
    public const string GameIntroCompletedEventName = "Intro.Game_Completed";
    public const string GameIntroStartedEventName = "Intro.Game_Started";
    public const string CorvelIntroVideoName = "CorvelSplashScreen";
    public const string GameIntroVideoName = "Intro";

    public static void OnPlaybackStarted(string fileName) =>
        LogTelemetryEvent(Choose(fileName, CorvelIntroStartedEventName, GameIntroStartedEventName));

    public static void OnPlaybackCompleted(string fileName) =>
        LogTelemetryEvent(Choose(fileName, CorvelIntroCompletedEventName, GameIntroCompletedEventName), "not skipped");

    /// <summary>
    /// A skipped film shares the event name of a completed one; the "result" value tells them
    /// apart.
    /// </summary>
    public static void OnPlaybackSkipped(string fileName) =>
        LogTelemetryEvent(Choose(fileName, CorvelIntroCompletedEventName, GameIntroCompletedEventName), "skipped");

    /// <summary>
    /// Case does not count, so "INTRO" gives the games name; the whole name must match, so "Intro2"
    /// gives null.
    /// </summary>
    static string? Choose(string fileName, string makers, string games) =>
        fileName.Equals(CorvelIntroVideoName, StringComparison.OrdinalIgnoreCase) ? makers
        : fileName.Equals(GameIntroVideoName, StringComparison.OrdinalIgnoreCase) ? games
        : null;

    /// <summary>
    /// Started events come without a result and are sent with null in place of a dictionary.
    /// </summary>
    static void LogTelemetryEvent(string? name, string? result = null)
    {
        if (name is not null)
            CorvelTelemetry.LogEvent(
                name,
                result is null ? null : new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase) { ["result"] = result }
            );
    }
}
