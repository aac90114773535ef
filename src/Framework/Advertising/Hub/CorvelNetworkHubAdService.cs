/*
 * Keeps two slots, one for the promotion that shows by itself and one for the hub button, and
 * takes each through caching, showing and ending. Initialize comes first: it makes the loader that
 * caching needs and loads the campaigns, whose arrival starts the icon downloads. Play hooks the
 * slot's tap and dismissal handlers to the loader; dismissal leads to End, which unhooks them,
 * tells the listeners and empties the slot. Both slots share the loader, HubAdStatusUpdated and
 * SuppressExitGate, so the order of steps in End matters.
 */
using Corvel.Advertising;
using Corvel.Advertising.Services;
using Corvel.AgeGates;
using Corvel.Configurations;
using Corvel.Downloads.Requests;
using Corvel.Downloads.Requests.Configurations;
using static Corvel.Advertising.AdConfig;
using static Corvel.Advertising.AdvertisementConsole;

namespace Corvel.CorvelNetwork;

/// <summary>
/// The promotions of the maker's own games: one that shows by itself, and one behind the hub button. Each is prepared, shown and
/// forgotten. Who asked for it hears how it goes by `HubAdStatusUpdated`.
/// </summary>
public static partial class CorvelNetworkHubAdService
{
    const string HubButton = "HubButton";

    static CachedAd? m_CachedInterstitialAd;
    static CachedAd? m_CachedHubButtonAd;

    public static event Action<AdvertisementServiceStatus>? HubAdStatusUpdated;

    /// <summary>Each icon that has come, or will not come.</summary>
    public static event Action? OnIntialized;

    public static CorvelNetworkHubCampaignConfiguration? Configuration { get; set; }
    public static CorvelNetworkHubMoreCorvelAdService? MoreCorvelAdService { get; set; }
    public static bool MoreCorvelHubIsShowing => MoreCorvelAdService is { MoreCorvelIsShowing: true };

    // ---- start ----

    public static void Initialize()
    {
        Media?.RequiresCachedAssetCleanup();
        MoreCorvelAdService = new CorvelNetworkHubMoreCorvelAdService();
        // Each call makes a new loader, but the configuration is made, hooked and loaded once; a
        // second hook would start the downloads twice for one response.
        if (Configuration is not null)
            return;
        Configuration = DataAsset.Create<CorvelNetworkHubCampaignConfiguration>();
        // Hooked before Load, so that even an answer that comes at once is heard.
        Configuration.ServerResponseReceived += OnServerResponseReceived;
        Configuration.Load();
    }

    static ContentProvider? Media => CoreServices.Get<ICrossPromotionService>()?.MediaProvider;

    public static void OnServerResponseReceived(DynamicConfiguration configuration) => InitiateCreativesDownload();

    /// <summary>Icons are fetched now; larger pictures when somebody is to see them.</summary>
    public static void InitiateCreativesDownload()
    {
        if (Media is not { } media || Configuration is not { } configuration)
            return;
        // Two lists with different uses: `icons` is downloaded at once, while `kept` gathers icon,
        // video and image addresses and goes to the media provider's clean-up requests before the
        // downloads start.
        List<string> icons = [];
        List<string> kept = [];
        // A game listed in several campaigns is handled once; a name without metadata is skipped.
        foreach (string name in configuration.Locations.SelectMany(campaign => campaign.Apps).Distinct())
        {
            if (CorvelNetworkCreativesConfiguration.GetAppMetadata(name) is not { } app)
                continue;
            UriExtensions.BuildAssetUri(app.IconURIInfo, ref icons);
            foreach (var uris in (ConfigURIs?[])[app.IconURIInfo, app.VideoURIInfo, app.ImageURIInfo])
                UriExtensions.BuildAssetUri(uris, ref kept);
        }
        foreach (string uri in kept)
            media.QueueCachedAssetsCleanup(new ContentProvider.CleanupCacheRequestInfo(UriExtensions.BuildAssetUri("")) { Uri = uri });
        foreach (string uri in icons)
            media.Download(uri, OnDownloadComplete);
    }

    public static void OnDownloadComplete() => OnIntialized?.Invoke();

    // ---- preparing ----

    public static void CacheInterstitialAd(AdEntry entry)
    {
        // The slot is replaced before anything can fail. A failed request thus leaves an ad
        // without a layout, which IsCached later drops.
        m_CachedInterstitialAd = new CachedAd();
        if (CorvelNetworkHubWrapper.HubTrigger != CorvelNetworkHubWrapper.eHubTrigger.HUB_BUTTON_TAPPED)
            UserActivity.AddToHubTelemery(UserActivity.ButtonAnimation, "Automatic");
        Cache(entry, m_CachedInterstitialAd);
    }

    public static void CacheHubButtonAd(AdEntry entry)
    {
        m_CachedHubButtonAd = new CachedAd();
        Cache(entry, m_CachedHubButtonAd);
    }

    static void Cache(AdEntry entry, CachedAd ad)
    {
        ad.CurrentServingRequest = SetCurrentRequest(entry);
        // Two failures meet here: no campaign for the place, or a campaign with an empty list of
        // games. The message tells them apart.
        if (ad.CurrentServingRequest is not { Apps.Count: > 0 } campaign)
        {
            LogMessage(
                eLevel.ERROR,
                ad.CurrentServingRequest is null ? "Request ad was not processed.." : "App list for current location is empty"
            );
            HubAdStatusUpdated?.Invoke(AdvertisementServiceStatus.AdCacheFailed); // nobody waits for the end of a timer
            return;
        }
        ad.App = CorvelNetworkCreativesConfiguration.GetAppMetadata(campaign.GetApp());
        ad.AdEntry = entry;
        // Game, entry and layout have to be filled in before the loader gets the ad on the next
        // line.
        ad.Layout = MoreCorvelAdService!.GetRandomLayout(entry, entry.AdType());
        // Passes the listeners as they are now: delegates do not change, so one that subscribes
        // later is not among those handed over.
        MoreCorvelAdService.Cache(HubAdStatusUpdated, ad);
    }

    /// <summary>All hub buttons share one.</summary>
    static CorvelNetworkHubCampaignConfiguration.LocationEntry? SetCurrentRequest(AdEntry entry)
    {
        // "HubButtonMain" and "HubButtonShop" both become "HubButton", while any other place is
        // looked up as it stands. The first campaign that lists the place wins; with none, or
        // before a configuration exists, the result is null.
        string place = entry.Location ?? "";
        if (place.Contains(HubButton, StringComparison.Ordinal))
            place = HubButton;
        return Configuration?.Locations.Find(campaign => campaign.Locations.Contains(place));
    }

    public static bool IsInterstitialAdCached(AdEntry entry) => IsCached(entry, ref m_CachedInterstitialAd);

    public static bool IsHubButtonAdCached(AdEntry entry) => IsCached(entry, ref m_CachedHubButtonAd);

    /// <summary>One that is not ready is dropped.</summary>
    static bool IsCached(AdEntry entry, ref CachedAd? ad)
    {
        if (ad is { Layout: { } layout, CurrentServingRequest: not null })
        {
            // The ad takes over the entry of whoever asks, which may differ from the one it was
            // prepared for. That is why the layout is tested against the new entry's type below.
            ad.AdEntry = entry;
            if (
                MoreCorvelAdService is { } loader
                && loader.IsCached(ad)
                && CorvelNetworkHubLayoutConfiguration.IsValidLayout(layout.Name, entry.AdType())
            )
                return true;
        }
        // Through the ref this empties the slot itself, so playing after a false answer finds
        // nothing and does nothing.
        ad = null;
        return false;
    }

    // ---- showing ----

    /// <summary>Its screen may have been given to the hub button meanwhile: it is built once more.</summary>
    public static void PlayInterstitialAd()
    {
        // An empty slot or a missing loader ends the call quietly: no status is raised.
        if (m_CachedInterstitialAd is not { } ad || MoreCorvelAdService is not { } loader)
            return;
        loader.Cache(HubAdStatusUpdated, ad);
        Play(ad, OnInterstitialAdTapped, OnInterstitialAdDismissed);
    }

    public static void PlayHubButtonAd()
    {
        if (m_CachedHubButtonAd is { } ad)
            Play(ad, OnHubButtonAdTapped, OnHubButtonAdDismissed);
    }

    static void Play(CachedAd ad, Action<UIIcon.IconMetadata?> tapped, Action dismissed)
    {
        string layout = ad.Layout?.Name.ToString() ?? "";
        UserActivity.AddToHubTelemery(UserActivity.HubType, layout);
        AgeGateTelemetry.AddProperty(AgeGateTelemetry.HubType, layout);
        var loader = MoreCorvelAdService!;
        // Both slots use one loader, so these handlers must come off again in End; left on, they
        // would also receive the taps of the next promotion.
        loader.ButtonTapped += tapped;
        loader.AdDismissed += dismissed;
        loader.Show(HubAdStatusUpdated, ad);
    }

    public static void OnInterstitialAdDismissed()
    {
        // Sent before End, because the dismissal raised there makes the handler close its
        // telemetry session.
        UserActivity.SetCDNAnalytics(MoreCorvelView.LastDownloadRequest);
        End(ref m_CachedInterstitialAd, OnInterstitialAdTapped, OnInterstitialAdDismissed);
    }

    public static void OnHubButtonAdDismissed()
    {
        End(ref m_CachedHubButtonAd, OnHubButtonAdTapped, OnHubButtonAdDismissed);
        // Only a hub opened by its button has a button manager to tell.
        if (CorvelNetworkHubWrapper.HubTrigger != CorvelNetworkHubWrapper.eHubTrigger.HUB_BUTTON_TAPPED)
            return;
        // Reset before the manager is told, so that whatever it starts no longer sees the old
        // trigger.
        CorvelNetworkHubWrapper.HubTrigger = CorvelNetworkHubWrapper.eHubTrigger.NONE;
        CorvelNetworkHubButtonManager.Instance.OnCorvelNetworkHubButtonFinished();
    }

    /// <summary>Who hears of the end may prepare the next promotion at once: only what belongs to this one is cleared away.</summary>
    static void End(ref CachedAd? ad, Action<UIIcon.IconMetadata?> tapped, Action dismissed)
    {
        // A copy, because a listener may put a new ad into the slot while AdDismissed is being
        // raised.
        var ended = ad;
        // Remembers who listened at the start: with A and B here and C joining during the call,
        // the removal below takes A and B off and leaves C.
        var listeners = HubAdStatusUpdated;
        SuppressExitGate = false;
        // Has to precede AdDismissed, on which the handler closes the session this number belongs
        // to.
        if (ended is not null)
            UserActivity.AddToHubTelemery(
                UserActivity.NBDownloadTapped,
                ended.NbDownloadTapped.ToString(System.Globalization.CultureInfo.InvariantCulture)
            );
        MoreCorvelAdService!.ButtonTapped -= tapped;
        MoreCorvelAdService.AdDismissed -= dismissed;
        // A gate still up would outlive the hub that opened it.
        CloseExitGate();
        listeners?.Invoke(AdvertisementServiceStatus.AdDismissed);
        HubAdStatusUpdated -= listeners;
        ended?.Release();
        // Emptied only if it still holds the ended ad; one cached by a listener in the meantime
        // stays.
        if (ad == ended)
            ad = null;
        Assets.ReleaseUnused();
    }

    /// <summary>
    /// The handler calls this after a cache timeout. An empty slot is left alone, and no status is
    /// raised.
    /// </summary>
    public static void ClearInterstitialAdCache() => Clear(ref m_CachedInterstitialAd);

    public static void ClearHubButtonAdCache() => Clear(ref m_CachedHubButtonAd);

    /// <summary>The handler may try another entry: it goes on listening.</summary>
    static void Clear(ref CachedAd? ad)
    {
        ad?.Release();
        ad = null;
    }
}
