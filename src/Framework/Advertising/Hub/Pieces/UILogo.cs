/*
 * Draws a logo where UIIcon would draw the icon, and keeps UIIcon's handling of taps. The icon
 * texture still travels in the metadata, and both textures are destroyed with the component.
 */
namespace Corvel.CorvelNetwork;

/// <summary>The drawn name of a game.</summary>
public class UILogo : UIIcon
{
    Texture? _logoTexture;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Destroy(_logoTexture);
    }

    public virtual void SetupIcon(Texture? iconTexture, Texture? logoTexture, string? storeKey, string appName, string? assetName)
    {
        m_IconMetadata = new IconMetadata
        {
            IconTexture = iconTexture,
            StoreKey = storeKey,
            AppAcronym = appName,
            AppAssetName = assetName,
        };
        // Must be set before SetupIcon, which draws from it.
        _logoTexture = logoTexture;
        SetupIcon();
    }

    public override void SetupIcon()
    {
        if (_logoTexture != null)
            m_IconImage.Live?.Sprite = GraphicExtensions.SpriteFromTexture(_logoTexture);
    }
}
