/*
 * Shows the film in portrait, after adjusting the blurb and panel of the parent's content
 * container, and takes the closing delay from the ad entry.
 */
namespace Corvel.CorvelNetwork;

public class MoreCorvelPortraitVideoView : MoreCorvelVideoPopupView
{
    const float Lower = -268;

    [Authored]
    UIContentContainer? _container;

    public override int CloseButtonTimer() => CachedAdvertisement?.AdEntry.CloseButtonTimer ?? 0;

    public override void CreateLayout(CorvelNetworkHubAdService.CachedAd ad)
    {
        _container = Owner.Parent?.Get<UIContentContainer>();
        _container.Live?.AdjustBlurbPosition(Lower);
        _container.Live?.AdjustPanelHeight(Lower);
        base.CreateLayout(ad);
    }
}
