/*
 * Registers user properties with TelemetryServiceManager and then sends the first settings events
 * of the run. Most properties are given as methods, which read their service, preference or
 * play-time record when asked; version and build are fixed text. Measure and Count stand between
 * the numeric properties and their sources, and answer 0 when the display or the record is
 * missing. GetDaysSinceLastLaunch differs from the rest: it also saves today's date and keeps its
 * answer for the run.
 */
using System.Globalization;
using Corvel.ABTesting;
using Corvel.Advertisements.Telemetry;
using Corvel.Analytics;
using Corvel.Analytics.Services;
using Corvel.Hardware.Devices;
using Corvel.Hardware.Services;
using Corvel.Initialization;
using Corvel.Initialization.Launch.Analytics;
using Corvel.Localization.Services;
using Corvel.Ntp;
using Corvel.Platforms;
using Corvel.Saving;
using UserPreferences = Corvel.Settings.Configurations.UserPreferences;

namespace Corvel.CorvelNetwork;

/// <summary>
/// At the end of start-up: gives the telemetry what is to be known of the player's device and settings, mostly as questions that are
/// answered anew each time, and tells how the settings stand.
/// </summary>
public sealed class LaunchTelemetryAction : ScriptableAction
{
    /// <summary>
    /// The saved day is found again under this key; with another key the next launch would find no
    /// date and count 0 days.
    /// </summary>
    public const string LastLaunchDateKey = "DefaultDynamicUserProperties.LastLaunchDate";
    const string Unknown = "Unknown";
    /// <summary>
    /// With the invariant culture this is MM/dd/yyyy, without a time. Saving and exact parsing must
    /// use the same format.
    /// </summary>
    const string ShortDate = "d";

    /// <summary>
    /// Empty means not counted yet. Once filled, it is the answer until the process ends.
    /// </summary>
    static string s_daysSinceLastLaunch = "";

    /// <summary>
    /// The invariant culture keeps a decimal point whatever the player's language, so 5.5 never
    /// becomes 5,5. A bool comes out as True or False, with a capital.
    /// </summary>
    static string ToText(IConvertible value) => value.ToString(CultureInfo.InvariantCulture);

    public override void Invoke()
    {
        SetUserProperty("DEVICE_LOCATION", GetDeviceLocation);
        SetUserProperty("INTERNAL_DEVICE", IsDeviceAuthenticated);
        SetUserProperty("IS_USING_VALIDATED_TIME", IsUsingValidatedTime);
        SetUserProperty("IS_MUSIC_ENABLED", IsMusicEnabled);
        SetUserProperty("IS_VOICEOVER_ENABLED", IsVoiceoverEnabled);
        SetUserProperty("LANGUAGE", GetLocaleIdentifier);
        SetUserProperty("LOCATION", GetStoreLocation);
        SetUserProperty("NB_DAYS_SINCE_LAST_LOGIN", GetDaysSinceLastLaunch);
        SetUserProperty("PLATFORM", GetPlatformName);
        SetUserProperty("DEVICE_DISPLAY_WIDTH", GetDisplayWidth);
        SetUserProperty("DEVICE_DISPLAY_HEIGHT", GetDisplayHeight);
        SetUserProperty("DEVICE_DISPLAY_DPI", GetDisplayDPI);
        SetUserProperty("DEVICE_DISPLAY_SIZE", GetDisplaySize);
        // Set up ahead of the play-time properties registered below, whose methods read from this
        // class.
        PlayTimeTrackerEvents.Initialize();
        SetUserProperty("TOTAL_PLAYTIME_MIN", GetTotalPlayTime);
        SetUserProperty("TOTAL_PLAYTIME_MIN_CURRENT_INSTALL", GetTotalPlayTimeCurrentInstall);
        SetUserProperty("TOTAL_PLAYTIME_CALENDAR_MONTHS", GetTotalPlayTimeCalendarMonths);
        SetUserProperty("TOTAL_PLAYTIME_30DAY_MONTHS", GetTotalPlayTime30DayMonths);
        SetUserProperty("DAILY_PLAYTIME", GetDailyPlayTime);
        SetUserProperty("TOTAL_NB_SESSIONS_CURRENT_INSTALL", GetSessionsCurrentInstall);
        SetUserProperty("TOTAL_NB_ACTIVE_DAYS", GetActiveDays);
        // Passed as text and not as a method, so version and build are read once, here.
        SetUserProperty("APP_VERSION", App.Version);
        // The fallback is needed because GetPrivateVersion may give null, which the text overload
        // rejects with an exception.
        SetUserProperty("BUILD_NUMBER", GetPrivateVersion() ?? "dev");
        // Subscribed before Initialize, so that a change of location raised while it runs also
        // updates the properties.
        TelemetryLocationInfo.InfoChanged += TelemetryServiceManager.UpdateUserProperties;
        TelemetryLocationInfo.Initialize();
        // Comes after all properties are registered, so they are already known when the first
        // events are logged.
        TriggerTelemetryEvents();
    }

    /// <summary>
    /// The producer is only handed over here, not called; what it returns is decided when the
    /// telemetry asks.
    /// </summary>
    public static void SetUserProperty(string key, Func<string> producer)
    {
        ArgumentNullException.ThrowIfNull(key);
        ArgumentNullException.ThrowIfNull(producer);
        TelemetryServiceManager.SetUserProperty(key, producer);
    }

    public static void SetUserProperty(string key, string value)
    {
        ArgumentNullException.ThrowIfNull(key);
        ArgumentNullException.ThrowIfNull(value);
        TelemetryServiceManager.SetUserProperty(key, value);
    }

    // ---- the device and its settings ----

    public static string GetDeviceLocation() => TelemetryLocationInfo.DeviceLocation;

    public static string GetStoreLocation() => TelemetryLocationInfo.StoreLocation;

    public static string GetPlatformName() => "Google";

    /// <summary>
    /// Null when there is no application service or it has no revision; callers have to supply
    /// their own fallback.
    /// </summary>
    public static string? GetPrivateVersion() => CoreServices.Get<IApplicationService>()?.Revision;

    /// <summary>
    /// A missing service, locale or identifier all end in Unknown, so the property is never null.
    /// </summary>
    public static string GetLocaleIdentifier() => CoreServices.Get<ILocalizationService>()?.Locale?.ID ?? Unknown;

    /// <summary>
    /// Answers from CorvelNetworkTelemetry.IsInternalDevice; no authentication is done here.
    /// </summary>
    public static string IsDeviceAuthenticated() => ToText(CorvelNetworkTelemetry.IsInternalDevice);

    public static string IsUsingValidatedTime() => ToText(ValidatedTime.IsTrusted);

    public static string IsMusicEnabled() => ToText(UserPreferences.MusicEnabled);

    public static string IsVoiceoverEnabled() => ToText(UserPreferences.VoiceoversEnabled);

    public static string GetDisplayWidth() => Measure(display => display.Resolution.X);

    public static string GetDisplayHeight() => Measure(display => display.Resolution.Y);

    public static string GetDisplayDPI() => Measure(display => display.DensityDpi);

    public static string GetDisplaySize() => Measure(display => display.PhysicalSize);

    /// <summary>
    /// Looks the display up at each call. Without a hardware service or a display the text is "0",
    /// which a reader of the data must not take for a measured size.
    /// </summary>
    static string Measure(Func<IDisplay, float> read) =>
        ToText(CoreServices.Get<IHardwareService>()?.GetDevice<IDisplay>() is { } display ? read(display) : 0);

    // ---- how much was played ----

    public static string GetTotalPlayTime() => Count(record => record.TotalPlaytime);

    public static string GetTotalPlayTimeCurrentInstall() => Count(record => record.TotalPlaytimeCurrentInstall);

    public static string GetTotalPlayTimeCalendarMonths() => Count(record => record.ActiveCalendarMonths);

    public static string GetTotalPlayTime30DayMonths() => Count(record => record.Active30DayMonths);

    /// <summary>The record's own member always stands at zero.</summary>
    public static string GetDailyPlayTime() => PlayTimeTrackerEvents.GetDailyPlaytime();

    public static string GetSessionsCurrentInstall() => Count(record => record.SessionsCurrentInstall);

    public static string GetActiveDays() => Count(record => record.ActiveDays);

    /// <summary>
    /// Without a record the answer is "0", the same text a new player's empty record would give.
    /// </summary>
    static string Count(Func<PlayTimeTracking, int> read) =>
        ToText(PlayTimeTrackerEvents.PlayTimeTracking is { } record ? read(record) : 0);

    /// <summary>Counted once in a run: by then today is the last launch.</summary>
    public static string GetDaysSinceLastLaunch()
    {
        // Later calls must stop here: the first one has saved today as the last launch, so
        // counting again would give 0.
        if (s_daysSinceLastLaunch.Length > 0)
            return s_daysSinceLastLaunch;
        // Read once, so that the days counted and the day saved belong to the same moment.
        var now = Time.LocalNow;
        string last = SaveManager.Instance.Load(LastLaunchDateKey, "") ?? "";
        int days = 0;
        // A date in the current format is compared by calendar day: saved yesterday and started at
        // ten past midnight gives 1. Text that also parses in another form, such as with a time,
        // is compared by full 24 hours, so 23 hours give 0 and 25 give 1. Empty text, as on a
        // first launch, parses in neither way and leaves 0.
        if (DateTime.TryParseExact(last, ShortDate, CultureInfo.InvariantCulture, DateTimeStyles.None, out var day))
            days = (now.Date - day).Days;
        else if (DateTime.TryParse(last, CultureInfo.InvariantCulture, out var moment))
            days = (now - moment).Days;
        // Saved only after the old value has been read, as it overwrites it.
        SaveManager.Instance.Save(LastLaunchDateKey, now.ToString(ShortDate, CultureInfo.InvariantCulture));
        // A clock set back would give a negative number, which becomes 0. The text has at least
        // one digit, so the check at the top recognises it as counted.
        return s_daysSinceLastLaunch = ToText(Math.Max(0, days));
    }

    // ---- events ----

    static void TriggerTelemetryEvents()
    {
        CorvelTelemetry.StartTimedEvent("Timer.AppLaunchToHome");
        Tell("Language", GetLocaleIdentifier());
        Tell("Music", UserPreferences.MusicEnabled ? "On" : "Off");
        Tell("SoundEffects", UserPreferences.SoundEffectsEnabled ? "On" : "Off");
        Tell("VoiceOvers", UserPreferences.VoiceoversEnabled ? "On" : "Off");
        // The settings have been told by now; without a test configuration there is nothing more
        // to do.
        if (ABTest.Configuration is not { } tests)
            return;
        // Set whether or not the event below is required, to mark that this point was passed.
        tests.LaunchTelemetryWasTriggered = true;
        if (tests.DetailsUpdatedEventRequired)
            CorvelTelemetry.LogEvent("ABTest_DetailsUpdated", null, true);
    }

    /// <summary>
    /// The name is completed from the setting: Music with On is sent as Settings.Settings_Music
    /// with the result On.
    /// </summary>
    static void Tell(string setting, string result) =>
        CorvelTelemetry.LogEvent("Settings.Settings_" + setting, new() { ["result"] = result });
}
