/*
 * Loads promotions ahead of time, in the same request queue that shows them. A request is stored
 * by Ask, and ProcessQueue hands it to PreloadAd when no service is at work. PreloadAd checks
 * whether a service could show there, fills the list of services and lets CacheAdvertisement ask
 * the first. The answer comes back through a callback: a yes ends the request, a no asks the next
 * service. The list, the present request and CurrentProcessingAdService are shared with showing,
 * so they must be let go before the queue runs on.
 */
using Corvel.Advertising.Services;
using static Corvel.Advertising.AdConfig;
using static Corvel.Advertising.AdvertisementConsole;

namespace Corvel.Advertising.Helpers;

/// <summary>What is loaded early is shown at once. Loading waits in the same queue as showing.</summary>
public static partial class AdvertisementHelper
{
    /// <summary>
    /// Set when a preload is worked and emptied when it ends. The callbacks read it to say which
    /// place their answer is for.
    /// </summary>
    static string s_locationBeingCached = "";
    /// <summary>
    /// A copy of the entry that the last successful reward preload left in its service. The reward
    /// getters prefer it to the documents.
    /// </summary>
    static AdEntry s_lastCachedRewardAd = AdEntry.Empty;

    /// <summary>Of the last request made, whichever is worked.</summary>
    static bool s_ignorePlaytimeTimer;

    public static bool RewardedAdFailedToShow { get; set; }

    public static void PreloadAdvertisement(string location, bool ignorePlaytimeTimer = false)
    {
        // Must come before Ask, which works the request before it returns if the queue is idle.
        s_ignorePlaytimeTimer = ignorePlaytimeTimer;
        Ask(AdRequest.eType.PRELOAD_AD, new Advertisement(location));
    }

    public static void PreLoadInterstitial(string location) => PreloadAdvertisement(location);

    public static void PreloadRewardAdvertisement(string location, bool ignorePlaytimeTimer = false)
    {
        s_ignorePlaytimeTimer = ignorePlaytimeTimer;
        Ask(AdRequest.eType.PRELOAD_REWARD_AD, new Advertisement(location));
    }

    /// <summary>Would a listed service show something there now? Counts no attempt.</summary>
    public static bool CanShowAdvertisement(string location, bool ignoreTimer = false)
    {
        // A service at work means no for every place. PreloadAd can still ask here, because the
        // queue takes a request only when no service is at work.
        if (!AreAllowed || Configuration.ListOfDisabledLocations.Contains(location) || CurrentProcessingAdService is not null)
            return false;
        // Stops at the first service that says yes; those after it are not asked.
        return ListedServices.Any(service => CanShow(service, location, ignoreTimer));
    }

    static bool CanShow(AdService service, string location, bool ignoreTimer)
    {
        LogMessage(eLevel.INFO, $"CanShowAdvertisement AdService: {service.ServiceName} location: {location}");
        try
        {
            return service.Advertisement.CanShowInterstitial(location, s_locationPrefix, AttemptsAt(location), ignoreTimer)
                == AdWrapper.eShowInterstitialResult.SUCCESS;
        }
        catch (Exception e)
        {
            // A service that throws counts as a no, and the next one is still asked.
            Log.Exception(e);
            return false;
        }
    }

    static void PreloadAd(AdRequest request)
    {
        // Set before the check, because a refusal runs the same callback and that reports this
        // place.
        s_locationBeingCached = request.Ad!.Location;
        // On a refusal the list of services is still empty, so the callback's false finds nobody
        // to ask, ends the request and reports it.
        if (CanShowAdvertisement(s_locationBeingCached, s_ignorePlaytimeTimer))
        {
            FillServiceList();
            CacheAdvertisement();
        }
        else
            ResultOf(request)(false);
    }

    static Action<bool> ResultOf(AdRequest request) =>
        request.Type == AdRequest.eType.PRELOAD_REWARD_AD ? RewardAdResultPreloadCallback : AdResultPreloadCallback;

    /// <summary>Asks the next service. Rewards are loaded only by those that sell them.</summary>
    static void CacheAdvertisement()
    {
        var request = s_currentProcessingAdRequest!;
        var service = TakeNextService();
        // With A, which is no SDK, before B, which is one, a reward request drops A and asks B.
        // Other requests ask A.
        while (request.Type == AdRequest.eType.PRELOAD_REWARD_AD && service is not null && !service.Advertisement.IsAdsSDK())
            service = TakeNextService();
        if (service is null)
        {
            FinishedCaching();
            return;
        }
        // From here on the queue waits, until the answer has led to LetServiceGo.
        CurrentProcessingAdService = service;
        service.Listener.SendServiceStatus(AdvertisementServiceStatus.AdCacheRequested);
        var callback = OneAnswer(ResultOf(request));
        try
        {
            service.Advertisement.PreloadAdvertisement(s_locationBeingCached, null, 0, callback);
        }
        catch (Exception e)
        {
            Log.Exception(e);
            // Goes through the same wrapper as the service's own answer, so it does nothing if the
            // service answered before it threw.
            callback(false);
        }
    }

    static void AdResultPreloadCallback(bool isLoaded)
    {
        var request = s_currentProcessingAdRequest;
        // Copied first: FinishedCaching empties the field, and the queue may already put the next
        // request's place there.
        string location = s_locationBeingCached;
        if (isLoaded)
            FinishedCaching();
        else
            CacheAdvertisement();
        // The next request may have filled the list again.
        if (isLoaded || s_listOfAdServices.Count == 0 || s_currentProcessingAdRequest != request)
            s_onPreloadResult.InvokeEach(isLoaded, location);
    }

    static void RewardAdResultPreloadCallback(bool isLoaded)
    {
        // Kept for the report below, as ending the request empties the field.
        string location = s_locationBeingCached;
        if (isLoaded)
            FinishedCachingReward();
        else
            CacheAdvertisement();
        CorvelNetwork.RewardAdsTelemetry.UpdateRewardedAdsEligibility(isLoaded);
        s_onRewardPreloadResult.InvokeEach(isLoaded, location);
    }

    static void FinishedCaching()
    {
        s_locationBeingCached = "";
        // Must come before ProcessQueue, which takes nothing while a service is set.
        LetServiceGo();
        ProcessQueue();
    }

    static void FinishedCachingReward()
    {
        // Read before FinishedCaching, which has the handler cleaned and sets the service to null.
        if (CurrentProcessingAdService is { } service)
            s_lastCachedRewardAd = service.Advertisement.m_CachedAd;
        FinishedCaching();
    }

    // ---- what a reward is worth ----

    public static int GetRewardCurrencyValue(string location) =>
        s_lastCachedRewardAd.Location == location && s_lastCachedRewardAd.CurrencyValue > 0
            ? s_lastCachedRewardAd.CurrencyValue
            : FindEntry(location)?.CurrencyValue ?? 0;

    public static string? GetRewardCurrencyType(string location)
    {
        const string none = nameof(eCurrencyType.None);
        // Before any reward is loaded this is AdEntry.Empty, whose type is None, so the documents
        // decide.
        if (s_lastCachedRewardAd.Location == location && s_lastCachedRewardAd.CurrencyType != none)
            return s_lastCachedRewardAd.CurrencyType;
        return FindEntry(location) is { } entry ? entry.CurrencyType : none;
    }

    /// <summary>
    /// The first match counts, by order of registration and then by order in the document. Services
    /// that are not listed are searched too, and one without a document is passed over.
    /// </summary>
    static AdEntry? FindEntry(string location)
    {
        foreach (var service in s_advertisements.Values)
        foreach (var entry in service.Advertisement.Configuration?.Locations ?? [])
            if (entry.Location == location)
                return entry;
        return null;
    }

    // ---- beside the queue ----

    public static void PreloadAllServices()
    {
        foreach (var service in RegisteredServices)
            PreloadService(service, null);
    }

    /// <summary>
    /// Without a service nothing happens, and the callback is not called either.
    /// </summary>
    public static void PreloadService(AdService? service, Action<bool>? callback) => service?.Advertisement.PreloadService(callback);

    /// <summary>
    /// The name is put in upper case first, so it finds only a service registered under an
    /// upper-case name.
    /// </summary>
    public static void PreloadService(string serviceName, Action<bool>? callback) =>
        PreloadService(GetAdServiceFromName(serviceName.ToUpperInvariant()), callback);

    static IEnumerable<AdService> RefreshableServices => ListedServices.Where(s => s.Advertisement.Configuration is { Enabled: true });
    public static bool IsCacheRefreshing => RefreshableServices.Any(s => s.Listener.RefreshRequested);

    /// <summary>Loads again what the services hold.</summary>
    public static void RefreshCache()
    {
        // A refresh asked for while a service is at work is dropped, not kept for later.
        if (CurrentProcessingAdService is not null)
            return;
        foreach (var service in RefreshableServices.ToArray())
        {
            if (service.Listener.RefreshRequested)
                continue;
            // Set before the call, so that a change the service makes to it during the call is not
            // overwritten.
            service.Listener.RefreshRequested = true;
            service.Advertisement.RefreshCache();
        }
    }
}
