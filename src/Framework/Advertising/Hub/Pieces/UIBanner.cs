/*
 * Shows a game's banner and icon and passes taps on. SetupBanner stores the textures and metadata
 * and makes sprites of them; OnIconClicked reports the tap and raises ButtonTapped with that
 * metadata. OnDestroyed destroys both textures, so a caller must hand over ones that nobody else
 * uses.
 */
using Corvel.UI;

namespace Corvel.CorvelNetwork;

/// <summary>A wide picture of a game beside its icon. It owns both pictures.</summary>
public class UIBanner : Component
{
    [Authored]
    CUIImage? m_IconImage;

    [Authored]
    CUIImage? m_BannerImage;

    [Authored]
    TappableHubAsset.eType m_AssetType = TappableHubAsset.eType.Ban;

    Texture? m_BannerTextureToAssign;
    UIIcon.IconMetadata? m_IconMetadata;

    public event Action<UIIcon.IconMetadata>? ButtonTapped;

    public void SetupBanner(Texture? iconTexture, Texture? bannerTexture, string? storeKey, string bannerName, string? assetName)
    {
        // Must be stored before the other overload runs, which reads it from the field.
        m_BannerTextureToAssign = bannerTexture;
        SetupBanner(
            new()
            {
                IconTexture = iconTexture,
                StoreKey = storeKey,
                AppAcronym = bannerName,
                AppAssetName = assetName,
            }
        );
    }

    void SetupBanner(UIIcon.IconMetadata metadata)
    {
        m_IconMetadata = metadata;
        Show(m_IconImage, metadata.IconTexture);
        Show(m_BannerImage, m_BannerTextureToAssign);
    }

    static void Show(CUIImage? image, Texture? texture)
    {
        // Without a texture the image keeps the sprite it has.
        if (texture != null)
            image.Live?.Sprite = GraphicExtensions.SpriteFromTexture(texture);
    }

    [Callable]
    public void OnIconClicked()
    {
        if (m_IconMetadata is not { } metadata)
            return;
        // Reported first, so the telemetry names the picture before a handler can open a gate.
        TappableHubAsset.ReportTap(m_AssetType, metadata);
        ButtonTapped?.Invoke(metadata);
    }

    protected override void OnDestroyed()
    {
        Destroy(m_IconMetadata?.IconTexture);
        Destroy(m_BannerTextureToAssign);
        m_IconImage.Live?.Sprite = null;
        m_BannerImage.Live?.Sprite = null;
        ButtonTapped = null;
    }
}
