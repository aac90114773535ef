using Corvel.Downloads.Requests.Configurations;
using Corvel.Images;
using Corvel.Sprites;

namespace Corvel.CorvelNetwork;

/// <summary>
/// Icons come much larger than they are shown: drawn so, their lines would break. They are brought to size on another thread, once in
/// a run, if somebody knows early that they will be needed. Sizes are in units of the screen.
/// </summary>
static class IconPicture
{
    static readonly Dictionary<(string File, int Pixels), Task<Texture?>> s_fitted = [];

    /// <summary>One after the other: the screen that just opens needs the other threads.</summary>
    static Task s_last = Task.CompletedTask;

    public static void ReadAhead(CorvelNetworkCreativesConfiguration.AppMetadata app, float units)
    {
        foreach (var icon in app.IconURIInfo?.Creatives ?? [])
            ReadAhead(UriExtensions.BuildAssetUri(icon.URI), units);
    }

    public static void ReadAhead(string uri, float units) => Read(uri, units);

    /// <summary>A newly drawn icon of the game; none when it never came.</summary>
    public static Texture? Load(CorvelNetworkCreativesConfiguration.AppMetadata app, float units)
    {
        string? address = CorvelNetworkCreativesConfiguration.AppMetadata.SetWeightSelectedURI(app.IconURIInfo);
        return string.IsNullOrEmpty(address) ? null : Load(UriExtensions.BuildAssetUri(address), units);
    }

    /// <summary>Belongs to the caller.</summary>
    public static Texture? Load(string uri, float units) => Read(uri, units)?.Result is { } fitted ? EngineObject.Copy(fitted) : null;

    static Task<Texture?>? Read(string uri, float units)
    {
        string file = CoreServices.Get<ICrossPromotionService>()?.MediaProvider?.LocalPath(uri) ?? "";
        int pixels = (int)(units * CorvelSprite.ScreenScale);
        if (file.Length == 0)
            return null;
        if (!s_fitted.TryGetValue((file, pixels), out var reading))
            s_last = s_fitted[(file, pixels)] = reading = s_last.ContinueWith(_ => Fit(file, pixels), TaskScheduler.Default);
        return reading;
    }

    static Texture? Fit(string file, int pixels)
    {
        try
        {
            return Shrink(Texture.FromBytes(File.ReadAllBytes(file)), pixels);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null; // the game plays without it
        }
    }

    static Texture? Shrink(Texture? icon, int pixels) =>
        icon is null || icon.PixelWidth <= pixels
            ? icon
            : BicubicTexture2DProcessor.SampleBicubic(icon, new Vector2(pixels, pixels * icon.PixelHeight / icon.PixelWidth));
}
