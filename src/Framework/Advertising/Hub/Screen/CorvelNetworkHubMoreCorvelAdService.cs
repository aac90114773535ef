/*
 * Turns a promotion into a hub screen and passes that screen's news on as statuses. Cache copies
 * the screen from a template, subscribes to its events and has it fetch; Show works on that same
 * screen, and without one it only stores the callback. Statuses go to the callback stored last,
 * while dismissals and taps go out through AdDismissed and ButtonTapped. Making a screen first
 * unloads the one before it.
 */
using Corvel.Advertising;
using Corvel.Advertising.Services;
using static Corvel.Advertising.AdConfig;

namespace Corvel.CorvelNetwork;

/// <summary>Makes the hub's screen for a promotion, and reports how it fares. There is one screen at a time.</summary>
public sealed class CorvelNetworkHubMoreCorvelAdService
{
    const string Path = "Prefabs/Hub/{0}/{1}/CorvelNetworkHubMoreCorvel";
    const string AutomaticSuffix = "_VideoAd";

    CorvelNetworkHubLayoutConfiguration.Layout? _cachedLayout;
    Action<AdvertisementServiceStatus>? _callback;
    CorvelNetworkHubMoreCorvel? _readAhead; // else it would be gone before it is wanted

    public CorvelNetworkHubMoreCorvelAdService()
    {
        LayoutConfiguration ??= new CorvelNetworkHubLayoutConfiguration();
        new LocalizedHeaderRequest().Init();
    }

    public event Action? AdDismissed;
    public event Action<UIIcon.IconMetadata?>? ButtonTapped;

    public static CorvelNetworkHubLayoutConfiguration? LayoutConfiguration { get; private set; }
    public bool MoreCorvelIsShowing { get; private set; }
    public CorvelNetworkHubMoreCorvel? MoreCorvelHub { get; private set; }

    public CorvelNetworkHubLayoutConfiguration.Layout GetRandomLayout(AdEntry entry, AdType type) =>
        LayoutConfiguration!.GetRandomLayout(entry, type);

    public void Cache(Action<AdvertisementServiceStatus>? callback, CorvelNetworkHubAdService.CachedAd ad)
    {
        // SetupHubPopup runs UnLoadPopup, which clears _callback. The new callback is therefore
        // stored only afterwards; stored earlier, it would be lost and no status would reach the
        // caller.
        bool isMade = SetupHubPopup(ad);
        _callback = callback;
        // The first layout cached since the last dismissal stays, and it is set even when no
        // screen could be made. That is why IsCached asks the screen as well.
        _cachedLayout ??= ad.Layout;
        if (isMade)
            MoreCorvelHub!.Cache(ad);
        else
            OnAdCacheFailed();
    }

    public void Show(Action<AdvertisementServiceStatus>? callback, CorvelNetworkHubAdService.CachedAd ad)
    {
        _callback = callback;
        MoreCorvelHub.Live?.Show(ad);
    }

    public bool IsCached(CorvelNetworkHubAdService.CachedAd ad) =>
        _cachedLayout is not null && MoreCorvelHub is { IsDoomed: false } hub && hub.IsCached(ad);

    /// <summary>For a screen that will have the hub button: behind its curtain nobody sees the pause.</summary>
    public void ReadAhead() => _readAhead = HubTemplates.Find<CorvelNetworkHubMoreCorvel>(Path);

    public void EnableTouches() => MoreCorvelHub.Live?.EnableTouches();

    public void DisableTouches() => MoreCorvelHub.Live?.DisableTouches();

    // ---- the screen ----

    public bool SetupHubPopup(CorvelNetworkHubAdService.CachedAd ad)
    {
        UnLoadPopup();
        // Only a landscape screen for an ad that is not of type HubButton takes the suffix, so its
        // path ends in CorvelNetworkHubMoreCorvel_VideoAd. Portrait screens and HubButton ads use
        // the plain path, which is also the one ReadAhead loads.
        string suffix = CorvelNetworkHardwareSettings.IsPortrait || ad.AdEntry.AdType() == AdType.HubButton ? "" : AutomaticSuffix;
        if (HubTemplates.Find<CorvelNetworkHubMoreCorvel>(Path + suffix) is not { } template)
        {
            Log.Error("The hub has no screen of this shape.");
            return false;
        }
        var hub = EngineObject.Copy(template);
        hub.OnAdCacheSucceeded += OnAdCacheSucceeded;
        hub.OnAdCacheFailed += OnAdCacheFailed;
        hub.OnAdDismissed += OnAdDismissed;
        hub.OnAdDisplayed += OnAdDisplayed;
        hub.OnDownloadTapped += OnDownloadTapped;
        MoreCorvelHub = hub;
        return true;
    }

    public void UnLoadPopup()
    {
        if (MoreCorvelHub is { } hub)
        {
            hub.OnAdCacheSucceeded -= OnAdCacheSucceeded;
            hub.OnAdCacheFailed -= OnAdCacheFailed;
            hub.OnAdDismissed -= OnAdDismissed;
            hub.OnAdDisplayed -= OnAdDisplayed;
            hub.OnDownloadTapped -= OnDownloadTapped;
            // A doomed screen is already going away, so it only loses its handlers.
            if (!hub.IsDoomed)
                EngineObject.Destroy(hub.Owner);
        }
        MoreCorvelHub = null;
        _callback = null;
    }

    // ---- what it tells ----

    public void OnAdDisplayed()
    {
        MoreCorvelIsShowing = true;
        _callback?.Invoke(AdvertisementServiceStatus.AdDisplayed);
    }

    public void OnAdCacheSucceeded() => _callback?.Invoke(AdvertisementServiceStatus.AdCacheSucess);

    public void OnAdCacheFailed() => _callback?.Invoke(AdvertisementServiceStatus.AdCacheFailed);

    /// <summary>Who hears of it may already have the next screen made.</summary>
    public void OnAdDismissed()
    {
        var ended = MoreCorvelHub;
        // Reset before the event, because a listener may call Cache at once and its new layout
        // must not be wiped afterwards.
        _cachedLayout = null;
        MoreCorvelIsShowing = false;
        AdDismissed?.Invoke();
        // If a listener made a new screen, SetupHubPopup has already unloaded the old one.
        // Unloading here would then destroy the new screen and drop its callback.
        if (ReferenceEquals(ended, MoreCorvelHub))
            UnLoadPopup();
    }

    public void OnDownloadTapped(UIIcon.IconMetadata? icon)
    {
        // Touches go off before the listeners hear of the tap, and stay off on this screen until
        // EnableTouches is called.
        DisableTouches();
        ButtonTapped?.Invoke(icon);
    }
}
