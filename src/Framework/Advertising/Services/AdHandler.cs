/*
 * Works through a list of entries, one at a time, to load or show a promotion. InitHandler stores
 * the request, and OnFrame takes the next entry whenever m_IsCurrentlyProcessingAd is false.
 * Process then starts a load or a display, and the outcome comes back as a status to
 * OnCallbackReceived. That leads to AttemptNextAdEntry, which frees OnFrame for another entry, or
 * to CleanUpHandler, which destroys the object. OnDestroyed finally restores the sound and gives
 * the result to the caller.
 */
using Corvel.Advertising.Helpers;
using Corvel.Advertising.Services;
using Corvel.Advertising.Telemetry;
using Corvel.Advertising.Utilities;
using static Corvel.Advertising.AdConfig;
using static Corvel.Advertising.AdvertisementConsole;

namespace Corvel.Advertising;

/// <summary>
/// Carries out one request of a service: takes its entries one after the other until one was loaded or shown. The caller hears the
/// result once, when the handler's object goes. A service derives its own from it, which loads and shows, and reports how that went.
/// </summary>
public partial class AdHandler : Component
{
    public const string HANDLER_PREFIX = "AdHandler";
    public const string AD_START = "StartAd";
    public const string AD_DISPLAY_REQUEST = "ADDISPLAYREQUEST";
    public const string AD_CACHE_REQUEST = "ADCACHEREQUEST";
    public const string AD_FAILED = "ADFAILED";
    public const string ERROR_CODE = "error_code";

    protected IReadOnlyList<AdEntry> m_AdEntryList = [];
    protected Action<bool>? m_Callback;
    protected AdEntry m_AdBeingProcessed = AdEntry.Empty;
    protected AdType m_AdType = AdType.Interstitial;
    /// <summary>
    /// Stays the default listener if no service is found, so it can be used without a null check.
    /// </summary>
    protected AdStatusListener m_Listener = AdStatusListener.DefaultService;
    protected AdService? m_Service;
    protected bool m_AdFailed;
    protected bool m_AdSuccess;
    protected bool m_PreloadFailed;
    protected bool m_PreloadSuccess;
    /// <summary>
    /// Starts as true so that OnFrame does nothing until InitHandler has stored the entries.
    /// </summary>
    protected bool m_IsCurrentlyProcessingAd = true;
    protected bool m_IsPreloadAction;

    /// <summary>Earned, also if the service never says so.</summary>
    protected bool m_RewardGiven;

    /// <summary>
    /// Points at the entry to take next, not at the one in progress.
    /// </summary>
    int _currentAdEntryIndex;
    int _waitTime = AdStatusListener.DefaultWaitTime;
    double _adTimeAtStart;
    double _adDuration;
    bool _isAdOnScreen;
    AutoTimer? _adHandlerTimer;

    /// <summary>Each entry in turn, while a service loads all of them anew.</summary>
    public event Action<AdEntry, AdWrapper.eCacheStatus>? CacheRefreshed;

    public AdType AdType => m_AdType;

    /// <summary>The object bears the service's name.</summary>
    protected override void OnWake()
    {
        // An object named AdHandlerFoo looks up the service Foo.
        m_Service = AdvertisementHelper.GetAdServiceFromName(Name.Replace(HANDLER_PREFIX, ""));
        if (m_Service is not null)
            m_Listener = m_Service.Listener;
        if (m_Service?.Advertisement.Configuration is { } configuration)
            _waitTime = configuration.AdHandlerWaitTime;
        // Subscribed only once the listener is settled, so the later removal hits the same one.
        m_Listener.AdStatusReceived += OnCallbackReceived;
        LogMessage(eLevel.INFO, $"{Name} : Service processing Ad: {m_Listener.AdInfo.ServiceName}");
    }

    protected override void OnDestroyed()
    {
        // Removed first, so the AdDismissed sent below does not come back to this handler.
        // Removing it again after CleanUpHandler does no harm.
        m_Listener.AdStatusReceived -= OnCallbackReceived;
        DisposeCleanUpTimer();
        // When the program is ending, neither sound nor caller is touched any more.
        if (!App.IsRunning)
            return;
        UnPauseAudio();
        if (_isAdOnScreen) // gone with its screen: who made room for it may go on
            m_Listener.SendServiceStatus(AdvertisementServiceStatus.AdDismissed);
        LogMessage(eLevel.INFO, $"{Name} : Cleaned");
        // The field is emptied before the call, so the caller's code runs once even if it leads
        // back here.
        var callback = m_Callback;
        m_Callback = null;
        CacheRefreshed = null;
        m_RewardGiven = false;
        // A preload answers whether something was loaded, a display whether it was shown. Without
        // any successful entry the answer is false.
        callback?.Invoke(m_IsPreloadAction ? m_PreloadSuccess : m_AdSuccess);
    }

    public virtual void ManageAd(IReadOnlyList<AdEntry> entries, Action<bool>? callback, bool isTestMode) =>
        InitHandler(entries, callback, false, null);

    public virtual void ManagePreloadAd(IReadOnlyList<AdEntry> entries, Action<bool>? callback, Action? cacheSuccess = null) =>
        InitHandler(entries, callback, true, cacheSuccess);

    public virtual void InitHandler(IReadOnlyList<AdEntry> entries, Action<bool>? callback, bool isPreloading, Action? cacheSuccess)
    {
        m_AdEntryList = entries;
        m_Callback = callback;
        m_IsPreloadAction = isPreloading;
        // Comes last, because it lets OnFrame start on the stored request. The index is not set
        // back, so a handler serves one list.
        m_IsCurrentlyProcessingAd = false;
    }

    // ---- one entry after the other ----

    protected override void OnFrame()
    {
        if (m_IsCurrentlyProcessingAd)
            return;
        // Blocks the following frames until AttemptNextAdEntry frees it, however long the service
        // takes.
        m_IsCurrentlyProcessingAd = true;
        // A preload goes on regardless; a display ends as soon as nobody wants it any more.
        bool isWanted = m_IsPreloadAction || AdvertisementHelper.IsStillWanted;
        // With two entries, indexes 0 and 1 are tried and 2 ends the request. An empty list ends
        // it in the first frame.
        if (!isWanted || _currentAdEntryIndex >= m_AdEntryList.Count)
        {
            CleanUpHandler();
            return;
        }
        // The index moves on before the work starts, so an entry that throws is not taken again.
        m_AdBeingProcessed = m_AdEntryList[_currentAdEntryIndex++];
        try
        {
            Process();
        }
        catch (Exception e)
        {
            Log.Exception(e, this);
            AttemptNextAdEntry();
        }
    }

    void Process()
    {
        // Set before loading or showing, since the reports and PauseAudio go by this type.
        m_AdType = m_AdBeingProcessed.AdType();
        AdvertisementHelper.CurrentAdType = m_AdType;
        LogMessage(eLevel.INFO, $"{Name} : Adtype: {m_AdType}");
        if (m_IsPreloadAction)
            PreLoadAdService(m_AdBeingProcessed.Id);
        else
            CallService();
    }

    public virtual void PreLoadAdService(string? id)
    {
        // The status goes before the timer, because OnCallbackReceived stops the timer on every
        // status. The other way round the wait would end at once.
        m_Listener.SendServiceStatus(AdvertisementServiceStatus.AdCacheRequested);
        m_Listener.StartAdvertisementTimer(AdvertisementTimerTracker.eTimerType.AD_CACHING, _waitTime);
        LogMessage(eLevel.INFO, $"{Name} : Begin Preloading ad: {m_AdBeingProcessed.Location} Id: {id}");
        switch (m_AdType)
        {
            case AdType.Interstitial:
                LoadInterstitialAd(id);
                break;
            case AdType.Video:
                LoadVideoAd(id);
                break;
            case AdType.Reward:
                LoadRewardedAd(id);
                break;
            case AdType.HubButton:
                LoadHubButtonAd(id);
                break;
        }
    }

    /// <summary>
    /// These four do nothing by default. A derived handler overrides those it supports and reports
    /// back through CacheSuccess or CacheFailed.
    /// </summary>
    protected virtual void LoadInterstitialAd(string? id) { }

    protected virtual void LoadVideoAd(string? id) { }

    protected virtual void LoadRewardedAd(string? id) { }

    protected virtual void LoadHubButtonAd(string? id) { }

    /// <summary>A service runs this first, then shows its promotion.</summary>
    public virtual void CallService()
    {
        string service = m_Listener.AdInfo.ServiceName;
        AdvertisementTelemetry.LogEvent(new AdTelemetryData(AD_DISPLAY_REQUEST, m_AdBeingProcessed, service));
        AdvertisementTelemetry.LogEvent(new AdTelemetryData(AD_DISPLAY_REQUEST, m_AdBeingProcessed, service, true), (ERROR_CODE, "NONE"));
        // GetAdDuration measures from this moment, so it is set before any report can come in.
        _adTimeAtStart = AdUtils.GetUnixTimestamp();
        // Again status before timer, for the same reason as in PreLoadAdService.
        m_Listener.SendServiceStatus(AdvertisementServiceStatus.AdDisplayRequested);
        m_Listener.StartAdvertisementTimer(AdvertisementTimerTracker.eTimerType.AD_DISPLAY, _waitTime);
        LogTelemetry(AD_START, false);
    }

    /// <summary>While all are loaded anew, none is the last.</summary>
    public void FinishAdCycle()
    {
        // During a refresh a loaded entry does not end the request; OnFrame cleans up once the
        // list is used up.
        if (m_Listener.RefreshRequested)
            AttemptNextAdEntry();
        else
            CleanUpHandler();
    }

    public void AttemptNextAdEntry()
    {
        // Raised before the flags are reset, as m_PreloadFailed decides what is reported.
        if (m_Listener.RefreshRequested)
            CacheRefreshed?.Invoke(m_AdBeingProcessed, m_PreloadFailed ? AdWrapper.eCacheStatus.FAILED : AdWrapper.eCacheStatus.SUCCESS);
        // Only frees the handler; the next entry is taken by the next OnFrame, not here.
        m_IsCurrentlyProcessingAd = false;
        m_AdFailed = false;
        m_PreloadSuccess = false;
        m_PreloadFailed = false;
        m_AdSuccess = false;
    }

    public virtual void CleanUpHandler()
    {
        // Several reports can end the same request; only the first gets past this line.
        if (IsDoomed)
            return;
        LogMessage(eLevel.INFO, $"{Name} : Attempt to clean handler");
        m_Listener.StopAdvertisementTimer();
        // Unsubscribed before the object goes, so late reports from the service no longer reach
        // this handler.
        m_Listener.AdStatusReceived -= OnCallbackReceived;
        // The flag lives on the listener and outlasts this handler; left set, it would keep the
        // next request from ending at its first success.
        m_Listener.RefreshRequested = false;
        DisposeCleanUpTimer();
        Destroy(Owner);
    }

    // ---- a handler that hangs ----

    /// <summary>When it is over, the promotion counts as shown and its reward as earned.</summary>
    public void StartTimedCleanUp()
    {
        // A second call does not prolong a countdown that is already running.
        if (_adHandlerTimer is not null)
            return;
        LogMessage(eLevel.WARNING, $"Starting cleanup timer as {m_Listener.AdInfo.ServiceName} handler is not cleared properly");
        // The default applies when there is no service or it has no configuration.
        int seconds = m_Service?.Advertisement.Configuration?.AdHandlerCleanupTimer
            ?? AdWrapperConfiguration.Defaults.AdHandlerCleanupTimer;
        // Unscaled time lets the countdown run on while the game's time is slowed or stopped.
        _adHandlerTimer = new AutoTimer(seconds, useUnscaledTime: true);
        _adHandlerTimer.Completed += OnCleanUpTimerCompleted;
        _adHandlerTimer.Start();
    }

    void OnCleanUpTimerCompleted(Timing.ITimer timer)
    {
        timer.Completed -= OnCleanUpTimerCompleted;
        // Set before AdShowSuccess, because HandleRewardResult turns None into a success only with
        // this flag.
        m_RewardGiven = true;
        AdShowSuccess(AdRewardInfo.RewardResult.None);
        // Does nothing more if the AdDismissed from AdShowSuccess has already doomed the object.
        FinishAdCycle();
    }

    void DisposeCleanUpTimer()
    {
        _adHandlerTimer?.Stop();
        _adHandlerTimer?.Dispose();
        // Null marks that no countdown runs, so this can be called again and StartTimedCleanUp can
        // begin a new one.
        _adHandlerTimer = null;
    }
}
