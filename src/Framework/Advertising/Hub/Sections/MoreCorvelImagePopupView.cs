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

    protected override bool IsFetched(CorvelNetworkHubAdService.CachedAd ad) => ad.Image.Texture is { IsDestroyed: false };

    protected override bool Keep(CorvelNetworkHubAdService.CachedAd ad, CachedDownloadRequest request, ContentProvider media)
    {
        string path = request.LocalUri.LocalPath;
        ad.Image = new() { Path = path, Texture = media.LoadTexture(path) };
        return ad.Image.Texture.Width > 1; // a file that is no picture gives a single point
    }

    public override void CreateLayout(CorvelNetworkHubAdService.CachedAd ad)
    {
        base.CreateLayout(ad);
        if (m_StaticImage != null && ad.Image.Texture is { IsDestroyed: false } picture)
            m_StaticImage.Sprite = GraphicExtensions.SpriteFromTexture(picture);
    }
}
