/*
 * Adds up the real time of one named event while it is started. The owner calls Update once a
 * frame, and Start, Stop and Reset decide whether those frames count. The parameters are held as
 * JSON text and decoded afresh for each reader. ToHashtable and FromHashtable carry a timer
 * through a save without its running state, so one restored into a new object is stopped.
 */
using System.Collections;
using Corvel.Extensions;
using Corvel.Json;

namespace Corvel.Analytics.TimedEvents;

/// <summary>Counts real seconds; a frame over one second, as after a pause, does not count.</summary>
public sealed class TelemetryTimer(string eventName, string parametersJson)
{
    const string EventIdKey = "EVENT_ID";
    const string EventNameKey = "EVENT_NAME";
    const string AccumulatedTimeKey = "ACCUMULATED_TIME";
    const string ParametersJsonKey = "PARAMETERS_JSON";
    const string Delimiter = "; ";

    public string EventName { get; private set; } = eventName;
    public string EventId { get; set; } = "";
    public string ParametersJson { get; private set; } = parametersJson;
    public float AccumulatedTime { get; private set; }
    public bool IsStarted { get; private set; }
    public bool IsHandlingPauseManager { get; set; }

    /// <summary>
    /// Start(false) goes on from the time already gathered, 4 seconds staying 4; Start(true) begins
    /// again at 0.
    /// </summary>
    public void Start(bool reset)
    {
        if (reset)
            AccumulatedTime = 0;
        IsStarted = true;
    }

    public void Stop() => IsStarted = false;

    public void Reset()
    {
        AccumulatedTime = 0;
        IsStarted = false;
    }

    public void Update()
    {
        if (!IsStarted || (IsHandlingPauseManager && PauseManager.Instance.IsPaused))
            return;
        // A frame of exactly 1 second still counts; a longer one adds nothing and is reported with
        // the total so far.
        if (Time.UnscaledDelta <= 1)
        {
            AccumulatedTime += Time.UnscaledDelta;
            return;
        }
        CorvelTelemetry.LogEvent(
            "DEBUG.Timer.DeltaTime",
            new()
            {
                ["AccumulatedTime"] = AccumulatedTime.ToStringInvariant(),
                ["UnscaledDeltaTime"] = Time.UnscaledDelta.ToStringInvariant(),
                ["EventName"] = EventName,
            }
        );
    }

    Hashtable Decoded => CorvelJson.JSONDecode(ParametersJson) as Hashtable ?? [];
    public Dictionary<string, string> ParametersDictionary => HashtableToDictionary<string, string>(Decoded);
    /// <summary>
    /// Sorted by key because a Hashtable has no order of its own. Parameters b=2, a=1 and an
    /// EVENT_ID give "a: 1; b: 2"; a value that is not a string leaves its place empty.
    /// </summary>
    public string ParametersString =>
        string.Join(
            Delimiter,
            Decoded
                .Cast<DictionaryEntry>()
                .Where(e => !EventIdKey.Equals(e.Key))
                .OrderBy(e => (string)e.Key, StringComparer.Ordinal)
                .Select(e => $"{e.Key}: {e.Value as string}")
        );

    /// <summary>
    /// Entries with a null value are dropped; a key or value of another type than asked for throws
    /// InvalidCastException.
    /// </summary>
    public static Dictionary<TKey, TValue> HashtableToDictionary<TKey, TValue>(Hashtable hashtable)
        where TKey : notnull =>
        hashtable.Cast<DictionaryEntry>().Where(e => e.Value is not null).ToDictionary(e => (TKey)e.Key, e => (TValue)e.Value!);

    public Hashtable ToHashtable() =>
        new()
        {
            [EventIdKey] = EventId,
            [EventNameKey] = EventName,
            [ParametersJsonKey] = ParametersJson,
            [AccumulatedTimeKey] = AccumulatedTime,
        };

    public void FromHashtable(Hashtable table)
    {
        // The present value is the fallback, so a null entry leaves its field as it was.
        EventId = table.GetValue(EventIdKey, EventId) ?? EventId;
        EventName = table.GetValue(EventNameKey, EventName) ?? EventName;
        ParametersJson = table.GetValue(ParametersJsonKey, ParametersJson) ?? ParametersJson;
        AccumulatedTime = table.GetValue(AccumulatedTimeKey, AccumulatedTime);
    }
}
