/*
 * Fetches the picture or film of one game, then shows it with icon, logo and download button.
 * CachedAd starts a download unless the ad already holds a usable file, and each download that is
 * answered ends in success, failure or ClearCache. Subclasses choose the address, store the file
 * in the ad and judge whether it can be shown. CreateLayout then wires the taps, which are
 * recorded for telemetry before they are passed on.
 */
using Corvel.AgeGates;
using Corvel.Downloads.Requests;
using Corvel.Downloads.Requests.Configurations;
using Corvel.Flow;
using Corvel.UI;

namespace Corvel.CorvelNetwork;

/// <summary>One game, with a picture or film that is fetched before it is shown.</summary>
public abstract class MoreCorvelPopupView : MoreCorvelView
{
    const float IconUnits = 140;

    [Authored]
    protected UIIcon? m_UIIcon;

    [Authored]
    protected UILogo? m_AppLogo;

    [Authored]
    protected SceneObject? m_DownloadButton;

    /// <summary>
    /// Compared with the address of each finished request, since the provider's events also report
    /// downloads of others. Empty means that nothing can be fetched.
    /// </summary>
    string _wantedUri = "";
    ContentProvider? _media;
    View? _watched;

    /// <summary>How the picture is reported when it is tapped.</summary>
    protected abstract TappableHubAsset.eType Kind { get; }
    protected abstract CUIButton? TapableButton { get; }
    protected abstract ConfigURIs? UrisOf(CorvelNetworkCreativesConfiguration.AppMetadata app);

    protected override void OnStart()
    {
        base.OnStart();
        // The view is remembered, as another may be current by the time Forget has to unregister
        // from it.
        _watched = FlowManager.Present?.CurrentView;
        _watched.Live?.RegisterObserver(this);
    }

    protected override void Forget()
    {
        base.Forget();
        StopWaiting();
        _watched.Live?.UnregisterObserver(this);
    }

    // ---- fetching ----

    public override void CachedAd(CorvelNetworkHubAdService.CachedAd ad)
    {
        // Must come first: the base stores the ad, and both download handlers read it from
        // CachedAdvertisement.
        base.CachedAd(ad);
        if (IsFetched(ad)) // its screen is made anew
        {
            CacheSuccess();
            return;
        }
        string? address = ad.App is { } app ? CorvelNetworkCreativesConfiguration.AppMetadata.SetWeightSelectedURI(UrisOf(app)) : null;
        _wantedUri = string.IsNullOrEmpty(address) ? "" : UriExtensions.BuildAssetUri(address);
        if (_wantedUri.Length == 0)
        {
            // Without a game or an address nothing is requested, but it counts as a failed
            // download, so the campaign's position is saved here too.
            OnDownloadFailed();
            return;
        }
        _media = CoreServices.Get<ICrossPromotionService>()?.MediaProvider;
        if (_media is null)
            return;
        // Subscribed before the download starts, so that an answer given during the call is not
        // missed.
        _media.DownloadCompleted += OnDownloadCompleted;
        _media.DownloadFailed += OnDownloadFailed;
        _media.Download(_wantedUri);
    }

    void StopWaiting()
    {
        if (_media is null)
            return;
        _media.DownloadCompleted -= OnDownloadCompleted;
        _media.DownloadFailed -= OnDownloadFailed;
        _media = null;
    }

    /// <summary>Others fetch pictures too.</summary>
    bool IsOwn(CachedDownloadRequest request) => request.RemoteUri.OriginalString == _wantedUri;

    void OnDownloadCompleted(CachedDownloadRequest request)
    {
        // The provider is copied to a local because StopWaiting clears the field, while Keep still
        // needs it to load the file.
        if (!IsOwn(request) || _media is not { } media || CachedAdvertisement is not { } ad)
            return;
        StopWaiting();
        Keep(ad, request, media);
        // A download that arrived may still be unusable, and then takes the same way as one that
        // failed.
        if (!IsFetched(ad))
        {
            OnDownloadFailed();
            return;
        }
        if (!request.LoadedFromCache)
            LastDownloadRequest = request;
        CacheSuccess();
    }

    /// <summary>Not by a file that cannot be shown: an empty frame is nothing for a child.</summary>
    protected abstract bool IsFetched(CorvelNetworkHubAdService.CachedAd ad);
    protected abstract void Keep(CorvelNetworkHubAdService.CachedAd ad, CachedDownloadRequest request, ContentProvider media);

    void OnDownloadFailed(CachedDownloadRequest request)
    {
        if (IsOwn(request))
            OnDownloadFailed();
    }

    /// <summary>Next time the next game has its turn.</summary>
    void OnDownloadFailed()
    {
        StopWaiting();
        if (CachedAdvertisement?.CurrentServingRequest is not { } campaign)
        {
            CacheFailed();
            return;
        }
        // AppIndex is read only after the position is saved. At 0 the section raises ClearCache,
        // at any other value OnCachedAdFailed, never both.
        campaign.SaveAppCyclePosition();
        if (campaign.AppIndex == 0)
            NoMoreAppsToCache();
        else
            CacheFailed();
    }

    // ---- showing ----

    public override void CreateLayout(CorvelNetworkHubAdService.CachedAd ad)
    {
        base.CreateLayout(ad);
        if (ad.App is not { } app)
            return;
        m_UIIcon.Live?.ButtonTapped += OnButtonClicked;
        m_AppLogo.Live?.ButtonTapped += OnButtonClicked;
        m_UIIcon.Live?.SetupIcon(
            IconPicture.Load(app, IconUnits),
            app.StoreKey,
            app.AppNameLine1,
            app.AppNameLine2,
            app.Name,
            app.IconURI,
            1
        );
        // Saved when the game is shown as well as when its download fails, so the campaign's
        // position is kept in both cases.
        ad.CurrentServingRequest?.SaveAppCyclePosition();
        SetupButtons(app.Url.Length > 0);
        UserActivity.CreativesDisplayed(app.Name, UrisOf(app)?.WeightSelectedURI ?? "", Kind == TappableHubAsset.eType.Vid);
    }

    /// <summary>Of picture and icon only one takes the finger, unless the game has an address of its own.</summary>
    void SetupButtons(bool hasOwnAddress)
    {
        // With an address of its own, the game loses the icon's UI but keeps its touch, and the
        // picture can be tapped too. Without one the icon takes no touch, and the picture takes it
        // only while the download button is active.
        if (hasOwnAddress)
            m_UIIcon.Live?.DisableUI();
        if (m_DownloadButton == null)
            return;
        // Has to precede the lines below: it switches the button off when the game has no store
        // key, and the picture's touch depends on that. With neither store key nor own address,
        // neither picture nor icon can be tapped.
        SetDownloadButtonStatus(m_DownloadButton);
        m_UIIcon.Live?.ToggleTouch(hasOwnAddress);
        TapableButton.Live?.Enabled = m_DownloadButton.Active || hasOwnAddress;
    }

    /// <summary>The buttons over the picture and beside it.</summary>
    [Callable]
    public void OnPictureTapped() => OnButtonClicked(m_UIIcon.Live?.Metadata);

    public override void OnButtonClicked(UIIcon.IconMetadata? icon)
    {
        // Without a game the tap ends here and ButtonTapped is not raised.
        if (CachedAdvertisement?.App is not { } app)
            return;
        string creative = UrisOf(app)?.WeightSelectedURI ?? "";
        UserActivity.CreativesTapped(app.Name, creative);
        UserActivity.AddToHubTelemery(UserActivity.StoreActionType, Kind.ToString());
        AgeGateTelemetry.AddProperty(AgeGateTelemetry.CreativeName, creative);
        UserActivity.AddToHubTelemery(UserActivity.AppName, app.Name);
        // Raised last, so the telemetry properties are already in place when listeners act on the
        // tap.
        base.OnButtonClicked(icon);
    }

    public override bool ShouldTurnOffCorvelBranding() => CachedAdvertisement?.App is { HiziZoradaBranding: true };
}
