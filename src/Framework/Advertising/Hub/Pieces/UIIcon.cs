/*
 * Shows a game's icon with its name on one line or two, and passes taps on. The long SetupIcon
 * switches the icon on, stores the metadata and calls the short one, which draws from it; a
 * subclass can override the short one to draw something else. OnIconClicked reads the same
 * metadata, reports the tap and raises ButtonTapped. The texture in the metadata is destroyed with
 * the component, so it must not be shared.
 */
using Corvel.Downloads.Requests.Configurations;
using Corvel.UI;

namespace Corvel.CorvelNetwork;

/// <summary>The icon of a game with its name. It owns the picture that it shows.</summary>
public class UIIcon : Component
{
    public sealed class IconMetadata
    {
        public string AppNameLine1 = "";
        public string AppNameLine2 = "";
        public string? StoreKey;
        public string AppAcronym = "";
        public string? AppAssetName;
        public Texture? IconTexture;
        public int AppPosition = 1;
    }

    /// <summary>
    /// Must be set before SetupIcon, which chooses the text fields by it.
    /// </summary>
    public bool SplitTitle = true;

    [Authored]
    protected CUIImage? m_IconImage;

    [Authored]
    protected TappableHubAsset.eType m_AssetType;

    [Authored]
    CUIText? m_AppNameLine1;

    [Authored]
    CUIText? m_AppNameLine2;

    [Authored]
    CUIText? m_SingleLineAppName;

    protected IconMetadata? m_IconMetadata;

    public event Action<IconMetadata>? ButtonTapped;

    /// <summary>None before the first set-up.</summary>
    public IconMetadata? Metadata => m_IconMetadata;

    protected override void OnDestroyed()
    {
        Destroy(m_IconMetadata?.IconTexture);
        m_IconImage.Live?.Sprite = null;
        ButtonTapped = null;
    }

    public virtual void SetupIcon(
        Texture? texture,
        string? storeKey,
        string appNameLine1,
        string appNameLine2,
        string appName,
        string? assetName,
        int iconPosition
    )
    {
        EnableUI();
        m_IconMetadata = new IconMetadata
        {
            IconTexture = texture,
            StoreKey = storeKey,
            AppNameLine1 = appNameLine1,
            AppNameLine2 = appNameLine2,
            AppAcronym = appName,
            AppAssetName = assetName,
            AppPosition = iconPosition,
        };
        // The metadata stays stored even if there is no picture to draw, so a tap still finds the
        // game.
        SetupIcon();
    }

    /// <summary>
    /// Switches the parent of the image, so whatever else hangs under that parent goes on and off
    /// with it.
    /// </summary>
    public virtual void EnableUI() => m_IconImage.Live?.Owner.Parent?.Active = true;

    public virtual void DisableUI() => m_IconImage.Live?.Owner.Parent?.Active = false;

    public virtual void ToggleTouch(bool isEnabled) => m_IconImage.Live?.TakesRays = isEnabled;

    /// <summary>Without a picture everything stays as it was.</summary>
    public virtual void SetupIcon()
    {
        if (m_IconMetadata is not { IconTexture: { IsDestroyed: false } texture } metadata)
            return;
        m_IconImage.Live?.Sprite = GraphicExtensions.SpriteFromTexture(texture);
        // With "Star" and "Quest" the single field reads "Star Quest".
        if (!SplitTitle)
            m_SingleLineAppName.Live?.Value = $"{metadata.AppNameLine1} {metadata.AppNameLine2}";
        else if (m_AppNameLine1 != null && m_AppNameLine2 != null)
        {
            m_AppNameLine1.Value = metadata.AppNameLine1;
            m_AppNameLine2.Value = metadata.AppNameLine2;
        }
    }

    /// <summary>A game without any page answers no tap.</summary>
    [Callable]
    public void OnIconClicked()
    {
        if (m_IconMetadata is not { } metadata)
            return;
        var app = CorvelNetworkCreativesConfiguration.GetAppMetadata(metadata.AppAcronym);
        // A store key or a URL is enough: with an empty key the app's own URL, looked up by
        // AppAcronym, still lets the tap through.
        if (string.IsNullOrEmpty(metadata.StoreKey) && string.IsNullOrEmpty(app?.Url))
            return;
        TappableHubAsset.ReportTap(m_AssetType, metadata);
        ButtonTapped?.Invoke(metadata);
    }
}
