using Corvel.Downloads.Requests.Configurations;
using Corvel.Images;
using Corvel.Sprites;

namespace Corvel.CorvelNetwork;

/// <summary>Icons come much larger than they are shown: drawn so, their lines would break.</summary>
static class IconPicture
{
    /// <summary>A newly drawn icon of the game; none when it never came.</summary>
    public static Texture? Load(CorvelNetworkCreativesConfiguration.AppMetadata app, float units)
    {
        string? address = CorvelNetworkCreativesConfiguration.AppMetadata.SetWeightSelectedURI(app.IconURIInfo);
        string uri = string.IsNullOrEmpty(address) ? "" : UriExtensions.BuildAssetUri(address);
        return uri.Length == 0 ? null : Fit(CoreServices.Get<ICrossPromotionService>()?.MediaProvider?.GetTextureForUri(uri), units);
    }

    /// <summary>Of the size on the screen, given in units. The large one goes.</summary>
    public static Texture? Fit(Texture? icon, float units)
    {
        if (icon == null)
            return null;
        float pixels = units * CorvelSprite.ScreenScale;
        if (icon.PixelWidth <= pixels)
            return icon;
        var fitting = BicubicTexture2DProcessor.SampleBicubic(icon, new Vector2(pixels, pixels * icon.PixelHeight / icon.PixelWidth));
        fitting.Name = icon.Name;
        EngineObject.Destroy(icon);
        return fitting;
    }
}
