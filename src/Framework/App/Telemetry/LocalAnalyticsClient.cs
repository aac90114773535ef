/*
 * Appends each event as one line of JSON to a local file and ignores setup and user properties.
 * LogEvent builds the line on the caller's thread, then chains Append to the task before it, so
 * lines keep their order and no two writes overlap.
 */
using System.Collections;
using Corvel.Extensions;
using Corvel.Json;

namespace Corvel.Analytics.Amplitude;

/// <summary>Writes events into a file of limited size. Nothing about a child leaves the computer, and no user's name is written.</summary>
public sealed class LocalAnalyticsClient : IAnalyticsClient
{
    /// <summary>
    /// In bytes: 1 &lt;&lt; 20 is 1,048,576.
    /// </summary>
    const long LargestFile = 1 << 20;

    [Lasts]
    static Task s_written = Task.CompletedTask; // each line waits for the one before
    static string FilePath => Path.Combine(Paths.Data, "Analytics", "events.jsonl");

    public bool Logging { private get; set; }

    public void Init(string apiKey, string? userId) { }

    public void SetTrackingOptions(IReadOnlyDictionary<string, bool> options) { }

    public void EnableCoppaControl() { }

    public void TrackSessionEvents(bool enabled) { }

    public void SetServerUrl(string url) { }

    public void SetOnceUserProperty(string name, string value) { }

    public void AddUserProperty(string name, object value) { }

    public void AppendUserProperty(string name, object value) { }

    public void SetUserProperties(IReadOnlyDictionary<string, object> properties) { }

    public void LogEvent(string name, IReadOnlyDictionary<string, object>? properties)
    {
        // Encoded here and not in the task, so the caller may change its map once LogEvent
        // returns. Null properties become an empty map.
        string line =
            CorvelJson.JSONEncode(
                new Hashtable
                {
                    ["time"] = Time.UnixSeconds,
                    ["event"] = name,
                    ["properties"] = new Hashtable(properties?.ToDictionary() ?? []),
                }
            ) + "\n";
        if (Logging)
            Zizorada.Log("Amplitude", line);
        // The continuation runs even if the task before it failed, so one failed write doesn't
        // stop those after it.
        s_written = s_written.ContinueWith(_ => Append(line), TaskScheduler.Default);
    }

    static void Append(string line)
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(FilePath)!);
            // Tested before the append, so the file can pass the limit by its last line. It then
            // becomes the ".old" file, replacing the previous one, and the append below starts a
            // new file.
            if (new FileInfo(FilePath) is { Exists: true, Length: > LargestFile })
                File.Move(FilePath, FilePath + ".old", true);
            File.AppendAllText(FilePath, line);
        }
        catch (IOException) { } // a full disk must not hurt the game
    }
}
