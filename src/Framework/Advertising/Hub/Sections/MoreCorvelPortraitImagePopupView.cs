/*
 * Shows the still picture in portrait, after moving the panel height and blurb of the parent's
 * content container by a fixed amount.
 */
namespace Corvel.CorvelNetwork;

public class MoreCorvelPortraitImagePopupView : MoreCorvelImagePopupView
{
    const float Lower = -308;

    [Authored]
    UIContentContainer? m_UIContentContainer;

    public override void CreateLayout(CorvelNetworkHubAdService.CachedAd ad)
    {
        m_UIContentContainer = Owner.Parent?.Get<UIContentContainer>();
        m_UIContentContainer.Live?.AdjustPanelHeight(Lower);
        m_UIContentContainer.Live?.AdjustBlurbPosition(Lower);
        base.CreateLayout(ad);
    }
}
