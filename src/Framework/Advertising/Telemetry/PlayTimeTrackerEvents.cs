/*
 * Counts sessions, active days, months and minutes of play, and sends them as user properties.
 * `Initialize` loads the record, counts this start and saves; afterwards `PlayTimeTracker` calls
 * `UpdatePlayTimeTelemetry` whenever its interval ends. The methods share the record in
 * `PlayTimeTracking`, which is stored as JSON in `DeviceStore`. The dates of the last launch and
 * of the period's start are stored apart from it, through `SaveManager`.
 */
using System.Globalization;
using System.Text.Json;
using Corvel.Analytics;
using Corvel.Saving;
using Corvel.UserData;

namespace Corvel.Advertisements.Telemetry;

/// <summary>Keeps the record of play outside the saved game, where it outlives it, and reports every change.</summary>
public static class PlayTimeTrackerEvents
{
    const string Tag = "PlayTime";
    const string RecordKey = "PlayTimeTrackingTelemetry";
    const string LastLaunchKey = "LastLaunchDateTracker";
    const string PeriodStartKey = "Last30DayPeriodStartTracker";
    const int PeriodDays = 30;

    public enum UserPropertyKeys
    {
        TOTAL_PLAYTIME_MIN,
        TOTAL_PLAYTIME_MIN_CURRENT_INSTALL,
        DAILY_PLAYTIME,
        TOTAL_NB_SESSIONS_CURRENT_INSTALL,
        TOTAL_NB_ACTIVE_DAYS,
        TOTAL_PLAYTIME_CALENDAR_MONTHS,
        TOTAL_PLAYTIME_30DAY_MONTHS,
    }

    /// <summary>
    /// The record consists of public fields, which the serializer skips by default; without this
    /// option it would be written as an empty object.
    /// </summary>
    static readonly JsonSerializerOptions s_withFields = new() { IncludeFields = true };

    /// <summary>
    /// Drops only the copy in memory. The stored record stays, and the next `Initialize` reads it
    /// and counts a start again.
    /// </summary>
    internal static void Forget() => PlayTimeTracking = null;

    /// <summary>None before `Initialize`.</summary>
    public static PlayTimeTracking? PlayTimeTracking { get; private set; }

    /// <summary>Counts this start of the game; later calls of the same run do nothing.</summary>
    public static void Initialize()
    {
        if (PlayTimeTracking is not null)
            return;
        PlayTimeTracking = Load();
        var today = Time.LocalNow.Date;
        CountDayAndMonth(PlayTimeTracking, today);
        CountPeriod(PlayTimeTracking, today);
        CountSession(PlayTimeTracking);
        // The counting steps above only change and report the record, so it is stored once, after
        // all of them.
        Save();
    }

    /// <summary>One minute more.</summary>
    public static void UpdatePlayTimeTelemetry()
    {
        if (PlayTimeTracking is not { } record)
        {
            Zizorada.LogError(Tag, "PlayTimeTracking not initialized from Initialization.Launch");
            return;
        }
        record.TotalPlaytime++;
        record.TotalPlaytimeCurrentInstall++;
        Report(UserPropertyKeys.TOTAL_PLAYTIME_MIN, record.TotalPlaytime);
        Report(UserPropertyKeys.TOTAL_PLAYTIME_MIN_CURRENT_INSTALL, record.TotalPlaytimeCurrentInstall);
        // Comes last because this call also saves, and so stores the two totals raised above;
        // `Report` only sends.
        SetUserProperty(nameof(UserPropertyKeys.DAILY_PLAYTIME), GetDailyPlaytime());
    }

    /// <summary>
    /// Whole minutes per active day, rounded down: 125 minutes over 2 days give "62". Without a
    /// record, or with no active days, it is "0", which also avoids a division by zero.
    /// </summary>
    public static string GetDailyPlaytime() =>
        PlayTimeTracking is { ActiveDays: > 0 } record
            ? (record.TotalPlaytime / record.ActiveDays).ToString(CultureInfo.InvariantCulture)
            : "0";

    /// <summary>Reports, and keeps the record.</summary>
    public static void SetUserProperty(string name, string value)
    {
        CorvelTelemetry.SetUserProperty(name, value);
        Save();
    }

    static void Report(UserPropertyKeys key, int value) =>
        CorvelTelemetry.SetUserProperty(key.ToString(), value.ToString(CultureInfo.InvariantCulture));

    /// <summary>Forgets the record, wherever a version of the game has kept it.</summary>
    public static void Restart()
    {
        UserDataManager.Remove(RecordKey);
        DeviceStore.Delete(RecordKey);
        // Left null if it was null, since a record set here would make a later `Initialize` return
        // early.
        if (PlayTimeTracking is not null)
            PlayTimeTracking = new();
    }

    static void Save() => DeviceStore.Set(RecordKey, JsonSerializer.Serialize(PlayTimeTracking, s_withFields));

    // ---- the record, which earlier versions kept elsewhere ----

    static PlayTimeTracking Load()
    {
        var saves = SaveManager.Instance;
        string text = LastingText.Load(RecordKey);
        // With no stored text the figures come from single keys of the saved game. The month
        // counts are not among them and start at 1.
        if (text.Length == 0)
            return new PlayTimeTracking
            {
                ActiveDays = saves.Load("ActiveDays", 1),
                TotalPlaytime = saves.Load("TotalPlayTime", 0),
                TotalPlaytimeCurrentInstall = saves.Load("TotalPlayTimeCurrentInstall", 0),
                SessionsCurrentInstall = saves.Load("SessionsCurrentInstall", 1),
            };
        try
        {
            // The JSON text "null" yields null and no exception, hence the fallback to a new
            // record.
            return JsonSerializer.Deserialize<PlayTimeTracking>(text, s_withFields) ?? new PlayTimeTracking();
        }
        catch (JsonException e)
        {
            Zizorada.LogWarning(Tag, $"The record of play cannot be read and begins anew: {e.Message}");
            return new PlayTimeTracking();
        }
    }

    // ---- a start of the game ----

    static void CountDayAndMonth(PlayTimeTracking record, DateTime today)
    {
        if (ReadDate(LastLaunchKey) is { } last)
        {
            // Any other date counts, even an earlier one after the clock was set back. Several
            // days away still add one day, as only days with a start are active.
            if (last.Date != today)
                record.ActiveDays++;
            // The year is compared too, so that May and the May after it are two months.
            if (last.Month != today.Month || last.Year != today.Year)
                record.ActiveCalendarMonths++;
        }
        WriteDate(LastLaunchKey, today);
        record.ActiveDays = Math.Max(record.ActiveDays, 1);
        record.ActiveCalendarMonths = Math.Max(record.ActiveCalendarMonths, 1);
        Report(UserPropertyKeys.TOTAL_NB_ACTIVE_DAYS, record.ActiveDays);
        // Reads the shared record, so `Initialize` must have assigned it, and the day must have
        // been counted, before this line. It bypasses this class's `SetUserProperty`, which would
        // save before the counting is done.
        CorvelTelemetry.SetUserProperty(nameof(UserPropertyKeys.DAILY_PLAYTIME), GetDailyPlaytime());
        Report(UserPropertyKeys.TOTAL_PLAYTIME_CALENDAR_MONTHS, record.ActiveCalendarMonths);
    }

    /// <summary>
    /// A period runs from the start that opened it: 30 days later is still inside, 31 days later
    /// opens the next. An absence of 90 days adds one period, not three. Without a stored start,
    /// today becomes the start and nothing is added.
    /// </summary>
    static void CountPeriod(PlayTimeTracking record, DateTime today)
    {
        var start = ReadDate(PeriodStartKey);
        if (start is { } begun && IsOver(begun.Date, today))
            record.Active30DayMonths++;
        if (start is null || IsOver(start.Value.Date, today))
            WriteDate(PeriodStartKey, today);
        record.Active30DayMonths = Math.Max(record.Active30DayMonths, 1);
        Report(UserPropertyKeys.TOTAL_PLAYTIME_30DAY_MONTHS, record.Active30DayMonths);
    }

    /// <summary>A start in a later year means that the clock was wrong: the period begins anew.</summary>
    static bool IsOver(DateTime start, DateTime today) => start.Year > today.Year || (today - start).Days > PeriodDays;

    static void CountSession(PlayTimeTracking record)
    {
        // The record may stem from an earlier installation, so the figures of this installation
        // begin anew while the totals stay.
        if (SaveManager.Instance.IsFirstLaunch)
        {
            record.SessionsCurrentInstall = 1;
            record.TotalPlaytimeCurrentInstall = 0;
            Report(UserPropertyKeys.TOTAL_PLAYTIME_MIN_CURRENT_INSTALL, record.TotalPlaytimeCurrentInstall);
        }
        else
            record.SessionsCurrentInstall++;
        Report(UserPropertyKeys.TOTAL_NB_SESSIONS_CURRENT_INSTALL, record.SessionsCurrentInstall);
    }

    /// <summary>
    /// A missing or unreadable date gives null, which callers treat as no earlier start.
    /// </summary>
    static DateTime? ReadDate(string key) =>
        DateTime.TryParse(SaveManager.Instance.Load(key, ""), CultureInfo.InvariantCulture, out var date) ? date : null;

    /// <summary>
    /// Written and read in the invariant culture, so that a change of the device's language does
    /// not make the date unreadable.
    /// </summary>
    static void WriteDate(string key, DateTime date) => SaveManager.Instance.Save(key, date.ToString(CultureInfo.InvariantCulture));
}
