/*
 * Turns save failures into telemetry events and holds them in a static queue. Both LogException
 * overloads write a warning to the log and then go through LogEvent, which tags the parameters,
 * enqueues the event and raises EventQueued. Nothing in this class dequeues, so entries stay until
 * a consumer of QueuedEvents takes them.
 */
using Corvel.Saving.FileStorage;

namespace Corvel.Saving.Analytics;

/// <summary>
/// LogEvent sends the member name as text, so renaming a member changes the reported value.
/// </summary>
public enum SavingTelemetryEventType
{
    MismatchedHash,
    MismatchedLegacyHash,
    HashWriteException,
    SaveFileWriteException,
    HashReadException,
    SaveFileReadException,
    ModuleUpdateSuccess,
    ModuleUpdateFailure,
    LegacyLoadingFailure,
}

/// <summary>What saving has to report waits here until telemetry is up.</summary>
public static class SaveManagerTelemetry
{
    public const string FirstLaunchEvent = "FirstLaunch";
    static bool s_isCloudEnabled;

    public static event Action? EventQueued;
    public static Queue<TelemetryEvent> QueuedEvents { get; } = new();
    public static bool CloudEnabled
    {
        get => s_isCloudEnabled;
        set => s_isCloudEnabled = false;
    }

    public static void CloudUserProperty(bool value) => CloudEnabled = value;

    public static void LogEvent(string logType, SavingTelemetryEventType eventType, Dictionary<string, string>? parameters)
    {
        // While the app is not running, the event is dropped rather than queued.
        if (!App.IsRunning)
            return;
        // A dictionary that is passed in gets changed here and then belongs to the queued event,
        // so a caller must not reuse it.
        parameters ??= [];
        parameters["eventType"] = eventType.ToString();
        parameters["TYPE"] = logType;
        QueuedEvents.Enqueue(
            new TelemetryEvent
            {
                Name = "DEBUG",
                Parameters = parameters,
                IsWhitelistIgnored = true,
            }
        );
        // Raised after the enqueue, so a handler already finds the event in the queue.
        EventQueued?.Invoke();
    }

    /// <summary>
    /// An InvalidSignatureException belongs in the other overload, because its Message and ToString
    /// carry the signed data in full.
    /// </summary>
    public static void LogException(string logType, SavingTelemetryEventType eventType, Exception failure)
    {
        Zizorada.LogWarning(logType, $"{eventType}: {failure.Message}");
        LogEvent(logType, eventType, new() { ["EXCEPTION"] = failure.ToString() });
    }

    /// <summary>How much was signed, never what: a child's save data stays on its computer.</summary>
    public static void LogException(string logType, InvalidSignatureException? failure)
    {
        Zizorada.LogWarning(logType, "A save file does not match its signature.");
        LogEvent(
            logType,
            SavingTelemetryEventType.MismatchedHash,
            failure is null
                ? []
                : new()
                {
                    ["expectedSignature"] = Text(failure.ExpectedSignature),
                    ["signature"] = Text(failure.Signature),
                    ["signedData"] = (failure.SignedData?.Length ?? 0).ToString(System.Globalization.CultureInfo.InvariantCulture),
                }
        );
        // A missing array becomes "null", which keeps it apart from an empty one, which encodes to
        // "".
        static string Text(byte[]? bytes) => bytes is null ? "null" : Convert.ToBase64String(bytes);
    }
}
