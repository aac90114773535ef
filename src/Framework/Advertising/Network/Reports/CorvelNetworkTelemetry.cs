/*
 * Reports installations, launches and facts about the device as events and user properties.
 * CorvelNetworkUser calls LogInstall before Launch, because Launch reads the m_IsFirstInstall that
 * LogInstall works out. Both read and change the shared record through Record, so
 * CorvelNetworkService must have set it first, and the caller saves it afterwards. Launch also
 * calls SetHardwareInfoProperties, which describes memory, battery, screen, sound and time zone.
 */
using System.Globalization;
using Corvel.AgeGates;
using Corvel.Analytics;
using Corvel.Authentication;
using Corvel.Hardware.Devices;
using Corvel.Hardware.Services;
using Corvel.Networking;
using Corvel.Ntp;
using Corvel.Platforms;
using Corvel.Saving;
using Corvel.UserData;

namespace Corvel.CorvelNetwork;

/// <summary>Tells of installations, launches and the device that the game runs on.</summary>
public static partial class CorvelNetworkTelemetry
{
    const string Unknown = "Unknown";
    const string FirstLaunchDateKey = "CorvelNetworkFirstLaunchDate";
    const string StoreExposedKey = "TOTAL_NB_STORE_EXPOSED";

    /// <summary>
    /// Means something only during the first launch of a saved game; on later launches LogInstall
    /// returns early and leaves it false.
    /// </summary>
    static bool m_IsFirstInstall;

    /// <summary>
    /// Throws until CorvelNetworkService.Initialize has set UserTelemetry, instead of letting
    /// counts go to a record that nobody saves.
    /// </summary>
    static CorvelNetworkTracking Record =>
        CorvelNetworkService.UserTelemetry ?? throw new InvalidOperationException("The network has not started.");

    static string ToText(IConvertible value) => value.ToString(CultureInfo.InvariantCulture);

    // ---- installation ----

    /// <summary>An identity that was there before the saved game means that the game was installed before.</summary>
    public static void LogInstall()
    {
        if (!SaveManager.Instance.IsFirstLaunch)
            return;
        var record = Record;
        // LoadTelemetryData has already counted this installation and launch, so a true first
        // installation shows 1 and 1 here. An older identity or a higher count makes it a
        // reinstall.
        m_IsFirstInstall = record is { CorvelIDCreated: true, TotalNbInstall: <= 1, TotalNbLaunch: <= 1 };
        // An identity older than this saved game with a count of only 1 means that the earlier
        // installation is missing from the record; the count becomes 2.
        if (!record.CorvelIDCreated && record.TotalNbInstall <= 1)
            record.TotalNbInstall++;
        string today = CorvelNetworkUser.Today;
        // Replaces the older date after a reinstall too; the date of the very first installation
        // stays in FirstTimeInstallDate.
        record.InitialInstallDate = today;
        Dictionary<string, string> parameters = new()
        {
            ["projectID"] = record.ProjectID ?? "",
            ["corvelID"] = CorvelUserData.Instance.PrivateId,
            ["icloud_enabled"] = record.iCloudEnabled.ToString(),
            ["total_nb_install"] = ToText(record.TotalNbInstall),
            ["reinstall"] = m_IsFirstInstall ? "false" : "true",
            ["install_date"] = today,
        };
        SetConnectionStatus(parameters);
        CorvelTelemetry.LogEvent(m_IsFirstInstall ? "FirstInstall" : "Reinstall", parameters);
    }

    // ---- launch ----

    public static void Launch()
    {
        if (SaveManager.IsInstanceNull)
            return;
        CorvelTelemetry.SetUserProperty("OS_VERSION", GetRuntimeOSVersion());
        bool isFirst = SaveManager.Instance.IsFirstLaunch;
        // A launch implies at least one installation, so a count of 0 is raised to 1 before
        // DescribeLaunch reads it.
        Record.TotalNbInstall = Math.Max(Record.TotalNbInstall, 1);
        var parameters = DescribeLaunch();
        // On the first launch exactly one of the two flags is true; on later launches both are
        // false.
        parameters["launch_from_first_install"] = isFirst && m_IsFirstInstall ? "true" : "false";
        parameters["launch_from_reinstall"] = isFirst && !m_IsFirstInstall ? "true" : "false";
        SetConnectionStatus(parameters);
        SetHardwareInfoProperties();
        CorvelTelemetry.LogEvent("Launch", parameters);
    }

    /// <summary>What every launch tells, and every long return.</summary>
    internal static Dictionary<string, string> DescribeLaunch() =>
        new()
        {
            ["projectID"] = Record.ProjectID ?? "",
            ["corvelID"] = CorvelUserData.Instance.PrivateId,
            ["initial_launch_date"] = InitialLaunchDate,
            ["total_nb_install"] = ToText(Record.TotalNbInstall),
            ["total_nb_launch"] = ToText(Record.TotalNbLaunch),
        };

    /// <summary>Kept from the first time that somebody asks.</summary>
    public static string InitialLaunchDate
    {
        get
        {
            var saves = SaveManager.Instance;
            if (!saves.ContainsKey(FirstLaunchDateKey))
                saves.Save(FirstLaunchDateKey, CorvelNetworkUser.Today);
            return saves.Load(FirstLaunchDateKey, "") ?? "";
        }
    }

    public static string GetRuntimeOSVersion() =>
        CoreServices.Get<IPlatformService>()?.Version is { } version ? ToText(version.Major) : "N/A";

    public static void SetConnectionStatus(Dictionary<string, string> parameters)
    {
        // Whatever is neither None nor Carrier is reported as wifi.
        var (status, type) = CorvelInternetReachability.Instance.NetworkReachability switch
        {
            Reachability.None => ("offline", "No Connection"),
            Reachability.Carrier => ("online", "cellular"),
            _ => ("online", "wifi"),
        };
        parameters["connection_status"] = status;
        parameters["connection_type"] = type;
    }

    public static bool IsInternalDevice => CoreServices.Get<IAuthenticationService>() is { IsAuthenticated: true };

    public static bool GetIsLandscape() => !CorvelNetworkHardwareSettings.IsPortrait;

    public static void SetAgeGateListOfInstalledApps() =>
        AgeGateTelemetry.SetListOfInstalledApps(CorvelNetworkService.UserTelemetry?.ListOfInstalledApps ?? "");

    /// <summary>Earlier versions counted in the saved game.</summary>
    public static void SetStoreExposed()
    {
        var saves = SaveManager.Instance;
        if (!saves.ContainsKey(StoreExposedKey))
            return;
        // Takes the old count over into the record and removes its key, so this happens once and
        // later starts do not overwrite what the record has counted since.
        Record.StoreExposed = saves.Load(StoreExposedKey, 0);
        saves.Remove(StoreExposedKey);
    }

    // ---- the device ----

    public static void SetHardwareInfoProperties()
    {
        // Without a speaker the source is reported as Unknown and the volume as 0%.
        var speaker = CoreServices.Get<IHardwareService>()?.GetDevice<ISpeaker>();
        int memory = CoreServices.Get<IHardwareService>()?.SystemMemorySize ?? 0;
        Tell("RAM", memory < 1 ? Unknown : ToText(memory));
        Tell("ARCHITECTURE", CorvelNetworkNativeUtilities.GetAndroidDeviceArchitecture() is { Length: > 0 } name ? name : Unknown);
        // The offset is the one in force at the present time, so summer time is included.
        Tell("TIMEZONE", DescribeTimeZone(TimeZoneInfo.Local.GetUtcOffset(ValidatedTime.LocalTime)));
        Tell("BATTERY_STATE", DescribeBattery(Device.BatteryStatus, Device.BatteryLevel));
        // A level of -1 is named, as it would otherwise be reported as -100%.
        Tell("BATTERY_LEVEL", Device.BatteryLevel == -1 ? "NoBattery" : ToPercent(Device.BatteryLevel));
        Tell("ASPECTRATIO", CorvelNetworkHardwareSettings.GetAspectRatio());
        Tell("VOLUME_SOURCE", GetAudioOutputEntry(speaker?.AudioSource));
        Tell("VOLUME_LEVEL", ToPercent(speaker?.VolumeRatio ?? 0));
    }

    static void Tell(string suffix, string value) => CorvelTelemetry.SetUserProperty("DEVICE_" + suffix, value);

    /// <summary>
    /// The cast cuts and does not round: 0.999 gives 99%.
    /// </summary>
    internal static string ToPercent(float share) => ToText((int)(share * 100)) + "%";

    /// <summary>
    /// The "c" format writes hours, minutes and seconds, with a sign only when negative: two hours
    /// ahead gives UTC02:00:00, five behind UTC-05:00:00.
    /// </summary>
    internal static string DescribeTimeZone(TimeSpan offset) => "UTC" + offset.ToString("c", CultureInfo.InvariantCulture);

    /// <summary>
    /// Full needs both the Charging status and a level of exactly 1; otherwise the status passes
    /// unchanged.
    /// </summary>
    internal static string DescribeBattery(string status, float level) => status == "Charging" && level == 1 ? "Full" : status;

    /// <summary>
    /// The order of the cases matters: a source that names both Bluetooth and Headphone is reported
    /// as Bluetooth. The comparison heeds capitals, and a name that fits no case is reported as it
    /// is.
    /// </summary>
    public static string GetAudioOutputEntry(string? source) =>
        source switch
        {
            null or "" => Unknown,
            "Speaker" or "Speakers" => "Device",
            _ when source.Contains("Bluetooth", StringComparison.Ordinal) => "Bluetooth",
            _ when source.Contains("Headphone", StringComparison.Ordinal) => "Headphone",
            _ => source,
        };
}
