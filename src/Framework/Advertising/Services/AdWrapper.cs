using Corvel.Advertising.Helpers;
using Corvel.Advertising.Security;
using Corvel.Advertising.Services;
using Corvel.Advertising.Utilities;
using Corvel.Configurations;
using Corvel.CorvelNetwork;
using Corvel.Networking;
using Corvel.Saving;
using static Corvel.Advertising.AdConfig;
using static Corvel.Advertising.AdvertisementConsole;

namespace Corvel.Advertising;

/// <summary>
/// One service of promotions: knows its places and their rules, and hands each request to a handler of its own. Register it with
/// `RegisterService`; call `SetInitComplete` once it can load.
/// </summary>
public abstract partial class AdWrapper
{
    const string FirstLaunchSuffix = "_FirstLaunch";

    public enum eCacheStatus
    {
        UNKNOWN,
        SUCCESS,
        FAILED,
    }

    public enum eSDKType
    {
        CrossPromo,
        ThirdParty,
    }

    protected AdHandler? m_CurrentAdHandler;

    /// <summary>Loads all entries anew as long as nothing is asked for.</summary>
    AdHandler? _refreshingHandler;
    protected AdWrapperConfiguration? m_Configuration;
    protected string FIRST_LAUNCH_KEY = "";
    protected string m_ModuleKey = nameof(AdWrapper);

    /// <summary>When something was last asked for at a place.</summary>
    protected readonly Dictionary<string, double> m_LocationTimer = [];
    protected double m_InitializationTime;
    protected bool m_IsFirstLaunch = true;
    protected bool m_IsInitialized;
    protected bool m_IsAdFeaturesInitialized;
    protected bool m_IsUpdatedFromServer;
    protected readonly Dictionary<AdEntry, eCacheStatus> m_CacheMap = [];
    protected MasterKey? m_MasterKey;

    /// <summary>What was loaded last for a reward.</summary>
    protected internal AdEntry m_CachedAd = AdEntry.Empty;

    public AdWrapperConfiguration? Configuration => m_Configuration;
    public bool Initialized => m_IsInitialized;
    public bool IsSdkKeyValid => IsValidSDKKey();
    public AdRewardInfo? AdRewardInfo { get; set; }

    /// <summary>The service itself was started; it is started once.</summary>
    public bool m_IsAdFeaturesIntialized
    {
        get => m_IsAdFeaturesInitialized;
        set => m_IsAdFeaturesInitialized = value;
    }
    public AdHandler? CurrentInstance
    {
        get
        {
            CreateInstance();
            return m_CurrentAdHandler;
        }
    }

    // ---- what a service says of itself ----

    /// <summary>Makes the current handler when there is none: `m_CurrentAdHandler = GetHandlerInstance of its own kind`.</summary>
    protected abstract void CreateInstance();

    protected abstract DynamicConfiguration? GetWrapperConfiguration();

    public virtual bool? IsRewardAdLoaded(AdEntry entry) => false;

    public virtual bool? IsInterstitialLoaded(AdEntry entry) => false;

    public virtual bool? IsVideoAdLoaded(AdEntry entry) => false;

    public virtual bool? IsHubButtonAdLoaded(AdEntry entry) => false;

    public virtual bool? IsRewardAdLoaded(string id) => null;

    public virtual bool? IsInterstitialLoaded(string id) => null;

    /// <summary>Shows what others sell.</summary>
    public virtual bool IsAdsSDK() => true;

    public virtual eSDKType GetSDKType() => IsAdsSDK() ? eSDKType.ThirdParty : eSDKType.CrossPromo;

    protected virtual bool IsValidSDKKey() => false;

    // ---- registration and start ----

    /// <summary>The first one registered under a key stays.</summary>
    public static void RegisterService<T>(string moduleKey)
        where T : AdWrapper, new()
    {
        if (!AdvertisementHelper.CanRegisterService(moduleKey))
        {
            LogMessage(eLevel.ERROR, $"{moduleKey} is Attempting the register twice");
            return;
        }
        var wrapper = new T { m_ModuleKey = moduleKey };
        AdvertisementHelper.RegisterAdvertisement(wrapper, moduleKey);
        wrapper.OnWrapperLoaded();
        wrapper.CreateConfiguration();
    }

    public static bool IsInitialized<T>()
        where T : AdWrapper => AdvertisementHelper.GetAdWrapper<T>() is { Initialized: true };

    /// <summary>The present handler, or a new one on an object of its own that bears the service's name.</summary>
    public T GetHandlerInstance<T>()
        where T : AdHandler, new()
    {
        if (m_CurrentAdHandler is T { IsDoomed: false } current)
            return current;
        _refreshingHandler.Live?.CleanUpHandler();
        var handler = new SceneObject(m_ModuleKey.ToUpperInvariant() + AdHandler.HANDLER_PREFIX).Add<T>();
        m_CurrentAdHandler = handler;
        return handler;
    }

    /// <summary>Only the first run after the first installation counts as first launch.</summary>
    protected internal virtual void OnWrapperLoaded()
    {
        FIRST_LAUNCH_KEY = m_ModuleKey + FirstLaunchSuffix;
        m_IsFirstLaunch = SaveManager.Instance.Load(FIRST_LAUNCH_KEY, true);
        if (CorvelNetworkService.IsReady)
            m_IsFirstLaunch &= CorvelNetworkService.UserTelemetry!.TotalNbInstall < 2;
        SaveManager.Instance.Save(FIRST_LAUNCH_KEY, false);
    }

    protected internal virtual void CreateConfiguration()
    {
        if (m_Configuration is not null || GetWrapperConfiguration() is not AdWrapperConfiguration configuration)
            return;
        m_Configuration = configuration;
        configuration.ServerResponseReceived -= OnResponseReceivedFromServer;
        configuration.ServerResponseReceived += OnResponseReceivedFromServer;
        configuration.Load();
    }

    protected virtual void OnResponseReceivedFromServer(DynamicConfiguration configuration)
    {
        LogMessage(eLevel.INFO, $"Server response received for: {m_ModuleKey}");
        m_IsUpdatedFromServer = true;
        if (AdvertisementHelper.Initialized)
            AdvertisementHelper.InitializeServices();
    }

    /// <summary>A service runs this first, then starts itself once it is enabled and has its answer.</summary>
    public virtual void Initialize()
    {
        if (m_IsInitialized || !m_IsUpdatedFromServer)
            return;
        CorvelInternetReachability.Instance.ReachabilityChanged += OnInternetStatusChanged;
        m_IsInitialized = true;
    }

    public void OnInternetStatusChanged(bool isReachable)
    {
        if (!isReachable)
            return;
        LogMessage(eLevel.INFO, $"{m_ModuleKey} :  Internet is reachable");
        CreateConfiguration();
    }

    public void SetInitComplete()
    {
        LogMessage(eLevel.INFO, $"{m_ModuleKey} : Initialization Complete");
        if (m_Configuration is not { Enabled: true } configuration)
            return;
        AdvertisementHelper.UpdateReadyStatus();
        LoadAdIdsForCache();
        if (configuration.PreloadOnInitialize)
            PreloadService(null);
        m_InitializationTime = AdUtils.GetUnixTimestamp();
    }

    /// <summary>Checks which units are the app's own. Whoever signs the list uses the name of its file as salt.</summary>
    public virtual void LoadMasterKey()
    {
        if (m_MasterKey is not null)
            return;
        string name = m_ModuleKey.ToLowerInvariant();
        m_MasterKey = new MasterKey("MasterKeys/" + name);
        m_MasterKey.Load(name);
    }

    // ---- handlers ----

    public void CleanHandlerInstance() => m_CurrentAdHandler = null;

    public void TriggerTimedCleanUp()
    {
        if (m_CurrentAdHandler is { IsDoomed: false } handler)
            handler.StartTimedCleanUp();
    }

    protected List<AdEntry> EntriesAt(string location) =>
        m_Configuration is null ? [] : [.. m_Configuration.Locations.Where(entry => entry.Enabled && entry.Location == location)];

    /// <summary>The first to show first; equal ones stay in the document's order.</summary>
    protected static List<AdEntry> Sort(IEnumerable<AdEntry> entries) => [.. entries.OrderBy(entry => entry.Priority)];
}
