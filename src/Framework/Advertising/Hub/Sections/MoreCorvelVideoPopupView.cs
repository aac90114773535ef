/*
 * Supplies the film for the fetch and display steps of MoreCorvelPopupView and pauses it when
 * something covers it. Keep wraps the downloaded file in a looping video resource, and
 * CreateLayout hands the ad to the video player. The store view, the age gate and a loss of focus
 * all lead to Pause; closing the store view or the age gate leads to Resume.
 */
using Corvel.Downloads.Requests;
using Corvel.Downloads.Requests.Configurations;
using Corvel.Flow;
using Corvel.UI;
using Corvel.Video;

namespace Corvel.CorvelNetwork;

/// <summary>One game with a film that runs until the hub closes, and stands while something lies over it.</summary>
public class MoreCorvelVideoPopupView : MoreCorvelPopupView
{
    [Authored]
    CorvelNetworkVideoPlayer? m_VideoPlayer;

    [Authored]
    CUIButton? m_VideoTapableButton;

    IAppDistributor? _store;

    protected override TappableHubAsset.eType Kind => TappableHubAsset.eType.Vid;
    protected override CUIButton? TapableButton => m_VideoTapableButton;
    CorvelVideoPlayer? Player => m_VideoPlayer.Live?.Player.Live;

    protected override ConfigURIs? UrisOf(CorvelNetworkCreativesConfiguration.AppMetadata app) => app.VideoURIInfo;

    protected override void OnStart()
    {
        base.OnStart();
        // Kept in a field, so that Forget unsubscribes from the same distributor even if the
        // service has another by then.
        _store = CorvelNetworkService.Distributor;
        _store?.StoreViewOpened += OnStoreViewOpened;
    }

    protected override void Forget()
    {
        base.Forget();
        _store?.StoreViewOpened -= OnStoreViewOpened;
        // These events belong to the type, not to an instance, so handlers left on them would keep
        // this view reachable after its end. Removing them is harmless when CreateLayout never
        // ran.
        CorvelNetworkHubAdService.OnAgeGateSuccess -= Pause;
        CorvelNetworkHubAdService.OnAgeGateClosed -= Resume;
    }

    protected override bool IsFetched(CorvelNetworkHubAdService.CachedAd ad) => ad.Video.IsReady;

    protected override void Keep(CorvelNetworkHubAdService.CachedAd ad, CachedDownloadRequest request, ContentProvider media)
    {
        var film = DataAsset.Create<VideoResource>();
        film.Source = FilmSource.Url;
        // The player gets the address of the local copy; the remote one is only kept as Path.
        film.Url = request.LocalUri.AbsoluteUri;
        film.IsLooping = true;
        ad.Video = new()
        {
            Path = request.RemoteUri.OriginalString,
            VideoResource = film,
            IsReady = true,
        };
    }

    public override void CreateLayout(CorvelNetworkHubAdService.CachedAd ad)
    {
        CorvelNetworkHubAdService.OnAgeGateSuccess += Pause;
        CorvelNetworkHubAdService.OnAgeGateClosed += Resume;
        base.CreateLayout(ad);
        // Comes after the base layout and throws if the video player has no screen.
        m_VideoPlayer.Live?.ShowVideoAd(ad);
    }

    public override bool ShouldTurnOffInGameCameras() => true;

    // ---- pauses ----

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        // Other subjects and states are ignored.
        if (subject is View { State: ViewStateId.FocusLost })
            Pause();
    }

    void OnStoreViewOpened(bool isOpening)
    {
        if (isOpening)
            Pause();
        else
            Resume();
    }

    void Pause() => Player?.Pause();

    void Resume()
    {
        // Only a paused film is resumed. An age gate that closes without having paused anything
        // leaves the film as it is.
        if (Player is { IsPaused: true } player)
            player.Resume();
    }
}
