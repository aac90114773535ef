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
    public const string LastLaunchDateKey = "DefaultDynamicUserProperties.LastLaunchDate";
    const string Unknown = "Unknown";
    const string ShortDate = "d";

    static string s_daysSinceLastLaunch = "";

    static LaunchTelemetryAction() => Statics.OnReset(() => s_daysSinceLastLaunch = "");

    static string ToText(IConvertible value) => value.ToString(CultureInfo.InvariantCulture);

    public override void Invoke()
    {
        SetUserProperty("DEVICE_LOCATION", () => TelemetryLocationInfo.DeviceLocation);
        SetUserProperty("INTERNAL_DEVICE", () => ToText(CorvelNetworkTelemetry.IsInternalDevice));
        SetUserProperty("IS_USING_VALIDATED_TIME", () => ToText(ValidatedTime.IsTrusted));
        SetUserProperty("IS_MUSIC_ENABLED", () => ToText(UserPreferences.MusicEnabled));
        SetUserProperty("IS_VOICEOVER_ENABLED", () => ToText(UserPreferences.VoiceoversEnabled));
        SetUserProperty("LANGUAGE", GetLocaleIdentifier);
        SetUserProperty("LOCATION", () => TelemetryLocationInfo.StoreLocation);
        SetUserProperty("NB_DAYS_SINCE_LAST_LOGIN", GetDaysSinceLastLaunch);
        SetUserProperty("PLATFORM", () => "Google");
        SetDisplayProperties();
        SetPlayTimeProperties();
        SetUserProperty("APP_VERSION", App.Version);
        SetUserProperty("BUILD_NUMBER", CoreServices.Get<IApplicationService>()?.Revision ?? "dev");
        TelemetryLocationInfo.InfoChanged += TelemetryServiceManager.UpdateUserProperties;
        TelemetryLocationInfo.Initialize();
        TriggerTelemetryEvents();
    }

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

    static void SetDisplayProperties()
    {
        static void Set(string name, Func<IDisplay, float> measure) =>
            SetUserProperty("DEVICE_DISPLAY_" + name, () =>
                ToText(CoreServices.Get<IHardwareService>()?.GetDevice<IDisplay>() is { } display ? measure(display) : 0)
            );
        Set("WIDTH", display => display.Resolution.X);
        Set("HEIGHT", display => display.Resolution.Y);
        Set("DPI", display => display.DensityDpi);
        Set("SIZE", display => display.PhysicalSize);
    }

    static void SetPlayTimeProperties()
    {
        static void Set(string name, Func<PlayTimeTracking, int> read) =>
            SetUserProperty(name, () => ToText(PlayTimeTrackerEvents.PlayTimeTracking is { } record ? read(record) : 0));
        PlayTimeTrackerEvents.Initialize();
        Set("TOTAL_PLAYTIME_MIN", record => record.TotalPlaytime);
        Set("TOTAL_PLAYTIME_MIN_CURRENT_INSTALL", record => record.TotalPlaytimeCurrentInstall);
        Set("TOTAL_PLAYTIME_CALENDAR_MONTHS", record => record.ActiveCalendarMonths);
        Set("TOTAL_PLAYTIME_30DAY_MONTHS", record => record.Active30DayMonths);
        SetUserProperty("DAILY_PLAYTIME", PlayTimeTrackerEvents.GetDailyPlaytime);
        Set("TOTAL_NB_SESSIONS_CURRENT_INSTALL", record => record.SessionsCurrentInstall);
        Set("TOTAL_NB_ACTIVE_DAYS", record => record.ActiveDays);
    }

    static string GetLocaleIdentifier() => CoreServices.Get<ILocalizationService>()?.Locale?.ID ?? Unknown;

    /// <summary>Counted once in a run: by then today is the last launch.</summary>
    public static string GetDaysSinceLastLaunch()
    {
        if (s_daysSinceLastLaunch.Length > 0)
            return s_daysSinceLastLaunch;
        var now = Time.LocalNow;
        string last = SaveManager.Instance.Load(LastLaunchDateKey, "") ?? "";
        int days = 0;
        if (DateTime.TryParseExact(last, ShortDate, CultureInfo.InvariantCulture, DateTimeStyles.None, out var day))
            days = (now.Date - day).Days;
        else if (DateTime.TryParse(last, CultureInfo.InvariantCulture, out var moment))
            days = (now - moment).Days;
        SaveManager.Instance.Save(LastLaunchDateKey, now.ToString(ShortDate, CultureInfo.InvariantCulture));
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
        if (ABTest.Configuration is not { } tests)
            return;
        tests.LaunchTelemetryWasTriggered = true;
        if (tests.DetailsUpdatedEventRequired)
            CorvelTelemetry.LogEvent("ABTest_DetailsUpdated", null, true);
    }

    static void Tell(string setting, string result) =>
        CorvelTelemetry.LogEvent("Settings.Settings_" + setting, new() { ["result"] = result });
}
