/*
 * Supplies the still picture for the fetch and display steps of MoreCorvelPopupView. Keep loads
 * the downloaded file as a texture into the ad, IsFetched judges it, and CreateLayout puts it on
 * the image as a sprite.
 */
using Corvel.Downloads.Requests;
using Corvel.Downloads.Requests.Configurations;
using Corvel.UI;

namespace Corvel.CorvelNetwork;

/// <summary>One game with a still picture.</summary>
public class MoreCorvelImagePopupView : MoreCorvelPopupView
{
    [Authored]
    WidgetImage? m_StaticImage;

    [Authored]
    CUIButton? m_ImageTapableButton;

    protected override TappableHubAsset.eType Kind => TappableHubAsset.eType.Img;
    protected override CUIButton? TapableButton => m_ImageTapableButton;

    protected override ConfigURIs? UrisOf(CorvelNetworkCreativesConfiguration.AppMetadata app) => app.ImageURIInfo;

    /// <summary>A file that is no picture gives a single point.</summary>
    protected override bool IsFetched(CorvelNetworkHubAdService.CachedAd ad) => ad.Image.Texture is { IsDestroyed: false, Width: > 1 };

    protected override void Keep(CorvelNetworkHubAdService.CachedAd ad, CachedDownloadRequest request, ContentProvider media)
    {
        // The texture is stored before it is judged: the base class calls IsFetched right after
        // Keep, and a width of 1 counts as a failed download.
        string path = request.LocalUri.LocalPath;
        ad.Image = new() { Path = path, Texture = media.LoadTexture(path) };
    }

    public override void CreateLayout(CorvelNetworkHubAdService.CachedAd ad)
    {
        base.CreateLayout(ad);
        // The texture lives in the ad and may have been destroyed since it was cached; the image
        // then keeps the sprite it has.
        if (m_StaticImage != null && ad.Image.Texture is { IsDestroyed: false } picture)
            m_StaticImage.Sprite = GraphicExtensions.SpriteFromTexture(picture);
    }
}
