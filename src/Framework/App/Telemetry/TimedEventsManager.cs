/*
 * Keeps one timer for each event name, advances them from the player loop and reports measured
 * spans through OnEventEnded. StartTimedEvent creates or resumes a timer, EndTimedEvent stops it,
 * and FlushTimedEvent hands it to the listeners and either removes it or, if it still runs, sets
 * it back to zero. Timers are saved as JSON with a digest, at intervals and when one is flushed or
 * removed; the constructor reads back what the last run left and flushes it. Dispose ends the
 * subscription to the player loop, which otherwise keeps the manager alive and updating.
 */
using System.Collections;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Corvel.Json;
using Corvel.Saving;

namespace Corvel.Analytics.TimedEvents;

/// <summary>Measures how long named events last, across pauses and restarts.</summary>
public sealed class TimedEventsManager : IDisposable
{
    const string Tag = "TimedEventsManager";
    readonly Dictionary<string, TelemetryTimer> _eventTimers = [];
    readonly List<string> _toFlush = [];
    readonly string _saveManagerKey;
    readonly string _sessionId;
    int _eventCounter;
    float _autoSaveCounter;
    float _autoFlushCounter;
    readonly bool _isInitialized;

    public TimedEventsManager(string saveManagerKey, string salt = "")
    {
        _saveManagerKey = saveManagerKey;
        Salt = salt;
        TimingPlayerLoop.Updated += Update;
        Logger = new TimedEventsLogger(saveManagerKey);
        OnEventEnded += Logger.LogEvent;
        // Device and start time together tell runs apart; the counter then numbers the events of a
        // run, as in digest_0, digest_1.
        _sessionId = Digest(Device.Identifier + Time.LocalNow.Ticks.ToString(CultureInfo.InvariantCulture));
        // This flag and the logger's subscription must both come before the flush: Find returns
        // nothing until the flag is set, and the logger would miss the timers left from the last
        // run.
        _isInitialized = true;
        FlushSavedTimers();
    }

    public Action<TelemetryTimer>? OnEventEnded;
    public Action? OnLoadValidationFailed;
    public string Salt { get; }
    public float AutoSaveInterval { get; set; } = 5;
    public float AutoFlushInterval { get; set; }
    /// <summary>
    /// Seconds an event must reach before its end is reported; at 0 no end is too short, and Update
    /// flushes none early.
    /// </summary>
    public float FlushThreshold { get; set; }
    public bool IsPaused { get; set; }
    public bool IsHandlingPauseManager { get; set; }
    public bool IsDebugEnabled { get; set; }
    public bool IsLoggingEnabled
    {
        get => Logger.IsEnabled;
        set => SetLoggingEnabled(value);
    }
    public TimedEventsLogger Logger { get; }
    public string TimerValidationHashKey => _saveManagerKey + "Validation";

    public void SetLoggingEnabled(bool isEnabled) => Logger.IsEnabled = isEnabled;

    public void Dispose()
    {
        TimingPlayerLoop.Updated -= Update;
        OnEventEnded -= Logger.LogEvent;
    }

    static string Digest(string text) => Convert.ToHexString(MD5.HashData(Encoding.UTF8.GetBytes(text)));

    void Update()
    {
        // Saving goes on while paused; only the counting and flushing below stop.
        if (AutoSaveInterval <= (_autoSaveCounter += Time.Delta))
        {
            _autoSaveCounter = 0;
            SaveTimers(_saveManagerKey, _eventTimers);
        }
        if (!_isInitialized || IsPaused || (IsHandlingPauseManager && PauseManager.Instance.IsPaused))
            return;
        // An interval of 0 turns automatic flushing off.
        if (AutoFlushInterval > 0 && AutoFlushInterval <= (_autoFlushCounter += Time.Delta))
        {
            _autoFlushCounter = 0;
            FlushSavedTimers();
        }
        foreach (var timer in _eventTimers.Values)
        {
            timer.Update();
            if (FlushThreshold > 0 && timer.AccumulatedTime > FlushThreshold)
                _toFlush.Add(timer.EventName);
        }
        // Flushed after the loop, because a listener may start a new event, and adding to
        // _eventTimers while it is enumerated would throw.
        foreach (string name in _toFlush)
            FlushTimedEvent(name);
        _toFlush.Clear();
    }

    TelemetryTimer? Find(string eventName)
    {
        if (!_isInitialized)
            Zizorada.LogWarningFormat(Tag, "A TimedEventsManager is uninitialized for event {0}.", eventName);
        return _isInitialized && !string.IsNullOrEmpty(eventName) ? _eventTimers.GetValueOrDefault(eventName) : null;
    }

    public void StartTimedEvent(string eventName, Dictionary<string, string>? parameters = null)
    {
        // A timer of this name that still runs is ended first: it is reported, or kept if below
        // the threshold and resumed here. With FlushThreshold 10, a span of 4 seconds goes on from
        // 4 at the next start, with its old id and parameters.
        EndTimedEvent(eventName);
        if (string.IsNullOrEmpty(eventName))
            return;
        if (Find(eventName) is { } stopped)
        {
            stopped.Start(false);
            Debug("Resumed timed event \"{0}\" ({1:N6})...", eventName, stopped.AccumulatedTime);
            return;
        }
        parameters ??= [];
        string id = $"{_sessionId}_{_eventCounter++}";
        // Written into the caller's dictionary, so that the JSON carries the same id as the timer.
        parameters["EVENT_ID"] = id;
        var timer = new TelemetryTimer(eventName, parameters.ToJson() ?? "{}") { EventId = id };
        timer.Start(true);
        _eventTimers[eventName] = timer;
        if (IsDebugEnabled)
            Debug(
                "Started timed event \"{0}\" ({1})",
                eventName,
                string.Concat(parameters.Select(p => $" {p.Key}: {p.Value},")).Trim(' ', ',')
            );
    }

    public void EndTimedEvent(string eventName, Dictionary<string, string>? parameters = null)
    {
        if (Find(eventName) is not { } timer)
            return;
        // Stopped before the flush, which removes a stopped timer but restarts a running one.
        timer.Stop();
        // Over the cutoff the time is thrown away with an error, and no listener hears of it.
        if (timer.AccumulatedTime > CorvelTelemetry.TimerCutoffThreshold)
        {
            RemoveTimedEvent(eventName);
            Zizorada.LogError(
                $"Removed timed event {eventName} (over cutoff: {timer.AccumulatedTime} / {CorvelTelemetry.TimerCutoffThreshold})."
            );
        }
        else if (timer.AccumulatedTime < FlushThreshold)
            Debug(
                "Ended timed event \"{0}\" without flush (below threshold: {1:N6} / {2:N6}).",
                eventName,
                timer.AccumulatedTime,
                FlushThreshold
            );
        else
        {
            FlushTimedEvent(eventName);
            Debug("Ended timed event \"{0}\" ({1:N6}).", eventName, timer.AccumulatedTime);
        }
    }

    public void FlushTimedEvent(string eventName)
    {
        if (Find(eventName) is not { } timer)
            return;
        if (!timer.IsStarted)
            RemoveTimedEvent(eventName); // who hears of its end may begin the next one
        OnEventEnded.InvokeEach(timer);
        Debug("Flushed timed event \"{0}\" ({1:N6}).", eventName, timer.AccumulatedTime);
        if (!timer.IsStarted)
            return;
        // Only after the listeners have read the total. The timer keeps its id, so later reports
        // of one long event share it.
        timer.Start(true);
        SaveTimers(_saveManagerKey, _eventTimers);
    }

    /// <summary>Saved at once, or the next run would tell of it again.</summary>
    public void RemoveTimedEvent(string eventName)
    {
        if (Find(eventName) is null)
            return;
        _eventTimers.Remove(eventName);
        SaveTimers(_saveManagerKey, _eventTimers);
    }

    public void FlushSavedTimers()
    {
        // A timer already in memory wins over its saved copy. Loaded ones are stopped, so the
        // flush below removes them, while running ones start again at zero.
        foreach (var (name, timer) in LoadTimers(_saveManagerKey))
            _eventTimers.TryAdd(name, timer);
        if (_eventTimers.Count > 0)
            Debug("Flushing {0} timed events...", _eventTimers.Count);
        // A copy of the keys, since flushing removes entries.
        foreach (string name in _eventTimers.Keys.ToArray())
            FlushTimedEvent(name);
        SaveTimers(_saveManagerKey, _eventTimers);
    }

    public void ClearTimers()
    {
        _eventTimers.Clear();
        SaveTimers(_saveManagerKey, _eventTimers);
    }

    /// <summary>
    /// LoadTimers accepts the text only if the digest of Salt and text matches, so both must be
    /// written together; timers saved under another Salt are refused.
    /// </summary>
    public void SaveTimers(string key, Dictionary<string, TelemetryTimer> timers)
    {
        var table = new Hashtable();
        foreach (var (name, timer) in timers)
            table[name] = timer.ToHashtable();
        if (table.ToJson() is not { Length: > 0 } text)
            return;
        SaveManager.Instance.Save(key, text);
        SaveManager.Instance.Save(key + "Validation", Digest(Salt + text));
        foreach (var (name, timer) in timers)
            Debug("Saved timed event \"{0}\" ({1:N6}).", name, timer.AccumulatedTime);
        if (timers.Count > 0)
            Debug("Saved {0} timed events.", timers.Count);
    }

    public Dictionary<string, TelemetryTimer> LoadTimers(string key)
    {
        SaveManager.Instance.Load();
        Dictionary<string, TelemetryTimer> timers = [];
        if (SaveManager.Instance.Load(key, "") is not { Length: > 0 } text)
            return timers;
        // A missing digest fails as a wrong one does: the result is empty and
        // OnLoadValidationFailed is called. Having no saved text is not a failure.
        if (!Digest(Salt + text).Equals(SaveManager.Instance.Load(key + "Validation", ""), StringComparison.OrdinalIgnoreCase))
        {
            Debug("Failed to load timed events.");
            CorvelTelemetry.LogDebug("Failed to load timed events. Invalid hash.");
            OnLoadValidationFailed?.Invoke();
            return timers;
        }
        foreach (DictionaryEntry e in text.HashtableFromJson())
        {
            if (e.Value is not Hashtable saved)
                continue;
            var timer = new TelemetryTimer((string)e.Key, "");
            timer.FromHashtable(saved);
            timers[(string)e.Key] = timer;
            Debug("Loaded timed event \"{0}\" ({1:N6}).", timer.EventName, timer.AccumulatedTime);
        }
        if (timers.Count > 0)
            Debug("Loaded {0} timed events.", timers.Count);
        return timers;
    }

    void Debug(string format, params object?[] args)
    {
        if (IsDebugEnabled)
            Zizorada.Log(Tag, $"[{_saveManagerKey}] " + string.Format(CultureInfo.InvariantCulture, format, args));
    }
}
