/*
 * Loads, updates and saves the record of the installation, a CorvelNetworkTracking kept as JSON
 * text. The constructor reads it, and CorvelNetworkService then shares the same object, so what
 * the telemetry class changes is saved from here too. At a start the service calls
 * InitializeUserTelemetry, BuildUserProperties and LogInitEvents in this order: counts and dates
 * are settled first, then told as user properties, then used by the events. Changes stay in memory
 * until SaveTelemetry writes the whole record.
 */
using System.Globalization;
using System.Text.Json;
using Corvel.Advertising.Helpers;
using Corvel.Advertising.Services;
using Corvel.Analytics;
using Corvel.Downloads.Requests;
using Corvel.Saving;
using Corvel.UserData;

namespace Corvel.CorvelNetwork;

/// <summary>Owns the record of the installation. It lies outside the saved game and outlives it.</summary>
public sealed class CorvelNetworkUser
{
    public const string SaveKey = "CorvelNetwork";

    /// <summary>A record that nobody can read is set aside here, and a new one begun.</summary>
    public const string UnreadableKey = SaveKey + ".Unreadable";
    public const string DateFormat = "yyyy-MM-dd";
    const string FirstInstallKey = "CorvelNetworkFirstInstall";
    const string LogTag = "CNW";
    const string UnknownDate = "UNKNOWN";

    /// <summary>
    /// The record consists of public fields, which the serializer skips by default; without this
    /// option neither reading nor writing would carry them.
    /// </summary>
    static readonly JsonSerializerOptions s_withFields = new() { IncludeFields = true };

    public CorvelNetworkUser() => UserTelemetry = Load();

    public CorvelNetworkTracking UserTelemetry { get; private set; }

    /// <summary>Nothing is sold here, so nobody spends anything.</summary>
    public static string PlayerSpendingTier => "P00";
    public static string PlayerTierByLocale => PlayerDefinition.CountryTierByLocale;

    internal static string Today => Timestamp.GetDateTime().ToString(DateFormat, CultureInfo.InvariantCulture);

    // ---- the record ----

    static CorvelNetworkTracking Load()
    {
        Zizorada.LogNative(LogTag, "Loading SaveData from KeyChain");
        string text = LastingText.Load(SaveKey);
        // An empty text means that there is no record yet. The new one is stored at once and then
        // goes through Read like a stored one.
        if (text.Length == 0)
        {
            text = Serialize(CorvelNetworkTracking.CreateNew());
            DeviceStore.Set(SaveKey, text);
        }
        // Read answers null for text that is not valid JSON for a record, and also for the JSON
        // word null; both lead to BeginAnew.
        return Read(text) ?? BeginAnew(text);
    }

    static CorvelNetworkTracking? Read(string text)
    {
        try
        {
            return JsonSerializer.Deserialize<CorvelNetworkTracking>(text, s_withFields);
        }
        catch (JsonException e)
        {
            Log.Warning($"The record of this installation cannot be read and begins anew: {e.Message}");
            return null;
        }
    }

    static CorvelNetworkTracking BeginAnew(string unreadable)
    {
        // Sets the old text aside before it can be overwritten. The new record itself reaches
        // SaveKey only with the next SaveTelemetry.
        DeviceStore.Set(UnreadableKey, unreadable);
        return CorvelNetworkTracking.CreateNew();
    }

    static string Serialize(CorvelNetworkTracking record) => JsonSerializer.Serialize(record, s_withFields);

    public void SaveTelemetry() => DeviceStore.Set(SaveKey, Serialize(UserTelemetry));

    // ---- a start of the game ----

    public void InitializeUserTelemetry(string? projectID)
    {
        UserTelemetry.ProjectID = projectID;
        AdvertisementHelper.AdvertisementsReady += ListenToPromotions;
        CorvelTelemetry.OnAttributionTokenReceived += CorvelNetworkTelemetry.PostAttributionTokenEvent;
        // Works on the record through CorvelNetworkService.UserTelemetry, so the service has to
        // set that before it calls this method.
        CorvelNetworkTelemetry.SetStoreExposed();
        LoadTelemetryData();
        SaveTelemetry();
    }

    void ListenToPromotions()
    {
        // Takes the callback off before adding it, so that a repeated AdvertisementsReady does not
        // make one ad count twice.
        AdvertisementStatusHandler.UnRegisterAdvertisementCallbacks(OnAdSeenByUser);
        AdvertisementStatusHandler.RegisterAdvertisementCallbacks(OnAdSeenByUser);
    }

    /// <summary>The saved game does not survive an installation, the record does: so the two together count installations.</summary>
    public void LoadTelemetryData()
    {
        var record = UserTelemetry;
        var saves = SaveManager.Instance;
        // The marker lies in the saved game and the count in the record. A first installation
        // raises the count from 0 to 1; after a second one the marker is gone, the record is still
        // there, and the count becomes 2.
        if (!saves.ContainsKey(FirstInstallKey))
        {
            saves.Save(FirstInstallKey, true);
            record.TotalNbInstall++;
        }
        string today = Today;
        // Has to be settled before FirstTimeInstallDate, which copies it on a first installation.
        // A record that already counts more installations but lacks the first date gets today
        // instead.
        if (IsUnknown(record.InitialInstallDate))
            record.InitialInstallDate = today;
        if (IsUnknown(record.FirstTimeInstallDate))
            record.FirstTimeInstallDate = record.TotalNbInstall <= 1 ? record.InitialInstallDate : today;
        if (saves.IsFirstLaunch && record.TotalNbInstall > 1)
            record.ReInstallDate = today;
        Zizorada.LogNative($"{LogTag}: {nameof(record.InitialInstallDate)}", record.InitialInstallDate ?? "");
        // Counts from FirstTimeInstallDate, not InitialInstallDate, because LogInstall sets the
        // latter to today on the first launch of each saved game.
        CountDays(nameof(record.FirstTimeInstallDate), record.FirstTimeInstallDate, ref record.NbDaysSinceInitialInstall);
        CountDays(nameof(record.ReInstallDate), record.ReInstallDate, ref record.NbDaysSinceReInstall);
        record.TotalNbLaunch++;
        record.iCloudEnabled = saves.IsCloudEnabled;
    }

    static bool IsUnknown(string? date) =>
        string.IsNullOrEmpty(date) || string.Equals(date, UnknownDate, StringComparison.OrdinalIgnoreCase);

    /// <summary>A date that cannot be read leaves the count as it was.</summary>
    static void CountDays(string name, string? date, ref int days)
    {
        if (string.IsNullOrEmpty(date))
            return;
        Zizorada.LogNative($"{LogTag}: {name}", date);
        // Whole days only, counted from midnight of the stored date: installed on the 3rd, the
        // count at noon on the 10th is 7.
        if (DateTime.TryParse(date, CultureInfo.InvariantCulture, out var from))
            days = (Timestamp.GetDateTime() - from).Days;
    }

    public void BuildUserProperties()
    {
        var record = UserTelemetry;
        SetUserProperty("list_app_current", record.ListOfInstalledApps);
        // The number of codes is the number of parts between commas: A,B,C gives 3. An empty list
        // sets no number, since Split would still give one part.
        if (!string.IsNullOrEmpty(record.ListOfInstalledApps))
            SetUserProperty("nb_app_current", record.ListOfInstalledApps.Split(',').Length);
        if (!string.IsNullOrEmpty(record.ProjectID))
            SetUserProperty("project_name", record.ProjectID);
        if (CorvelUserData.Instance.PrivateId is { Length: > 0 } id)
            SetUserProperty("corvel_id", id);
        SetUserProperty("NB_DAYS_SINCE_INITIAL_INSTALL", record.NbDaysSinceInitialInstall);
        SetUserProperty("NB_DAYS_SINCE_REINSTALL", record.NbDaysSinceReInstall);
        SetUserProperty("total_ads_seen", record.TotalAdsSeen);
        SetUserProperty("app_orientation", CorvelNetworkTelemetry.GetIsLandscape() ? "Landscape" : "Portrait");
        SaveTelemetry();
    }

    public static void SetUserProperty(string key, string? value) => CorvelTelemetry.SetUserProperty(key, value);

    static void SetUserProperty(string key, int value) => SetUserProperty(key, value.ToString(CultureInfo.InvariantCulture));

    public void LogInitEvents()
    {
        CorvelNetworkTelemetry.LogInstall();
        CorvelNetworkTelemetry.Launch();
        ResumeLaunch.Init();
        SaveTelemetry(); // both events count
    }

    // ---- promotions ----

    /// <summary>What a child asked for by the hub button does not count.</summary>
    public void OnAdSeenByUser(AdStatusListener listener)
    {
        if (
            listener.Status != AdvertisementServiceStatus.AdDisplayed
            || CorvelNetworkHubWrapper.HubTrigger != CorvelNetworkHubWrapper.eHubTrigger.AUTOMATIC
        )
            return;
        // The property and the stored record follow at once, so the count does not wait for the
        // next start to be saved.
        UserTelemetry.TotalAdsSeen++;
        SetUserProperty("total_ads_seen", UserTelemetry.TotalAdsSeen);
        SaveTelemetry();
    }
}
