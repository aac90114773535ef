using Corvel.Advertisements.Telemetry;
using Corvel.Advertisements.Utilities;
using Corvel.Advertising.Services;
using Corvel.Advertising.Telemetry;
using Corvel.AgeGates;
using Corvel.Analytics;
using Corvel.Configurations;
using Corvel.Saving;
using static Corvel.Advertising.AdvertisementConsole;

namespace Corvel.Advertising.Helpers;

/// <summary>
/// The front of all promotions: the game asks here, at a place, and hears the result once. Services register with it, and its document
/// says which of them may show something. Whatever happens, the child goes on playing.
/// </summary>
public static partial class AdvertisementHelper
{
    public const string PromoToggleKey = "AdvertisementPromoKey";
    public const string LastSuccessfulServiceKey = "LAST_SUCCESSFUL_SERVICE";
    public const string LastCountryInitialized = "_LastCountryInitialized";
    public const string UnderageSaveKey = "UNDERAGE";
    public const string BirthYearSaveKey = UserInfo.SaveManagerKeys.BirthYear;
    public const string AdvertisementIndexSaveKey = "ADVERTISEMENT_INDEX";
    const string WarningFrequencySaveKey = "AdvertisementWarningFrequency";
    const float PlaytimeInterval = 60;

    static readonly OrderedDictionary<string, AdService> s_advertisements = [];
    static AdvertisementHelperConfiguration? s_configuration;
    static PlayTimeTracker? s_playTimeTracker;
    static string s_lastCountryInitialized = "";
    static bool s_initializeStarted;
    static bool s_onServerResponseReceived;

    /// <summary>The server has answered since the start.</summary>
    public static bool Initialized { get; private set; }

    /// <summary>The game's own rule, asked before every showing.</summary>
    public static Func<bool> CanShowAdvertisements { get; set; } = static () => true;

    /// <summary>What the document says. Setting it keeps a parent's choice, which counts beside it from now on, also after a restart.</summary>
    public static bool AreAdvertisementsEnabled
    {
        get => Configuration.Enabled;
        set => SaveManager.Instance.Save(PromoToggleKey, value);
    }

    /// <summary>There are some, and no parent has refused them.</summary>
    public static bool AreAllowed => AreAdvertisementsEnabled && SaveManager.Instance.Load(PromoToggleKey, true);

    public static AdvertisementHelperConfiguration Configuration
    {
        get
        {
            InitConfiguration();
            return s_configuration!;
        }
    }

    // ---- services ----

    /// <summary>In the order of their registration.</summary>
    public static IReadOnlyList<AdService> RegisteredServices => [.. s_advertisements.Values];
    public static bool HasAdServicesInRegistry => s_advertisements.Count > 0;
    public static AdService? LastSuccessfulAdService => s_advertisements.Values.FirstOrDefault(s => s.Listener.DidSucceedLastAttempt);
    public static bool IsUsing3rdPartySDK => s_advertisements.Values.Any(s => s.Advertisement.IsAdsSDK());

    public static bool IsUsingAdsSDKs(bool includeEnabled = false) => IsUsing3rdPartySDK;

    public static bool CanRegisterService(string serviceName) => !s_advertisements.ContainsKey(serviceName);

    public static void RegisterAdvertisement(AdWrapper wrapper, string serviceName)
    {
        LogMessage(eLevel.INFO, "Register AdService " + serviceName);
        s_advertisements[serviceName] = new AdService(serviceName, wrapper, new AdStatusListener(serviceName));
    }

    public static AdService? GetAdServiceFromName(string serviceName) => s_advertisements.GetValueOrDefault(serviceName);

    public static T? GetAdWrapper<T>()
        where T : AdWrapper => s_advertisements.Values.Select(s => s.Advertisement).OfType<T>().FirstOrDefault();

    static IEnumerable<AdService> ListedServices => s_advertisements.Values.Where(s => Configuration.AdServices.Contains(s.ServiceName));

    /// <summary>Starts those that the document lists, once it has come.</summary>
    public static void InitializeServices()
    {
        if (!s_onServerResponseReceived)
            return;
        foreach (string name in Configuration.AdServices.ToArray()) // who hears that all are ready may load the document again
            if (GetAdServiceFromName(name)?.Advertisement is { Initialized: false } wrapper)
                Guarded.Call(wrapper.Initialize);
    }

    /// <summary>A service calls it when it has started; the last one makes the front ready.</summary>
    public static void UpdateReadyStatus()
    {
        if (ListedServices.FirstOrDefault(s => !s.Advertisement.Initialized) is { } missing)
        {
            LogMessage(eLevel.ERROR, $"{missing.ServiceName} : is not ready to be used");
            return;
        }
        LogMessage(eLevel.SUCCESS, "All services initialized");
        s_advertisementsReady.InvokeEach();
        TimedAdService.Init();
    }

    // ---- start ----

    public static void Initialize()
    {
        if (s_initializeStarted)
            return;
        s_initializeStarted = true;
        AdvertisementConsole.Load();
        var saves = SaveManager.Instance;
        s_lastCountryInitialized = saves.Load(LastCountryInitialized, DataServerClient.ClientCountryCode) ?? "";
        s_adServiceIndex = saves.Load(AdvertisementIndexSaveKey, s_adServiceIndex);
        LastServedService = saves.Load(LastSuccessfulServiceKey, LastServedService) ?? "";
        AdvertisementTelemetry.LoadAdWatchedCount();
        UpdateConfiguration();
    }

    /// <summary>Who read the document earlier has it loaded again: its answer is heard only after the start.</summary>
    public static void UpdateConfiguration()
    {
        if (s_configuration is null)
            InitConfiguration();
        else
            s_configuration.Load();
    }

    public static void InitConfiguration()
    {
        if (s_configuration is not null)
            return;
        s_configuration = DataAsset.Create<AdvertisementHelperConfiguration>();
        s_configuration.ServerResponseReceived += OnResponseReceivedFromServer;
        s_configuration.Load();
    }

    static void OnResponseReceivedFromServer(DynamicConfiguration configuration)
    {
        s_onServerResponseReceived = true;
        CheckCountryChange(DataServerClient.ClientCountryCode);
        if (s_initializeStarted)
            Initialized = true;
        CorvelTelemetry.SetUserProperty("AD_PRIORITY_TYPE", Configuration.AdPriorityType.ToString());
        UpdateUnderageStatus();
        s_onServerResponseReceivedCallback.InvokeEach();
        if (Initialized)
            InitializeServices(); // those whose own document came first
    }

    /// <summary>Another country has other rules: its age gate asks again.</summary>
    public static void CheckCountryChange(string newCountryCode)
    {
        if (IsUnknownCountryCode(newCountryCode))
            return;
        if (!IsUnknownCountryCode(s_lastCountryInitialized) && s_lastCountryInitialized != newCountryCode)
        {
            ResetAttemptCount();
            if (!SaveManager.IsInstanceNull)
                foreach (string key in (string[])[BirthYearSaveKey, UnderageSaveKey, WarningFrequencySaveKey])
                    SaveManager.Instance.Remove(key);
        }
        SaveManager.Present?.Save(LastCountryInitialized, newCountryCode);
    }

    public static bool IsUnknownCountryCode(string countryCode) =>
        string.IsNullOrEmpty(countryCode) || DataServerClientLocale.IsUnknownCountryCode(countryCode);

    public static void UpdateUnderageStatus() => SaveManager.Instance.Save(UnderageSaveKey, IsUnderage);

    /// <summary>Counts the minutes of play; some rules wait for them.</summary>
    public static void StartPlaytimeTracker()
    {
        PlayTimeTrackerEvents.Initialize();
        s_playTimeTracker?.Dispose();
        s_playTimeTracker = new PlayTimeTracker(PlaytimeInterval);
        s_playTimeTracker.StartTimer();
    }

    /// <summary>As before the start. Services and waiting requests stay.</summary>
    public static void ResetAll()
    {
        s_initializeStarted = false;
        Initialized = false;
        s_locationBeingCached = "";
        s_viewLocation = "";
        SecondaryAdService = "";
        ShowAdvertisementFinished();
        s_advertisementsReady = null;
        s_configuration = null;
    }
}
