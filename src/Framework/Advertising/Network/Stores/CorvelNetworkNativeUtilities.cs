using Corvel.WebViews;

namespace Corvel.CorvelNetwork;

/// <summary>What phones do by themselves. On a computer a page that comes with the game stands for every store.</summary>
public static class CorvelNetworkNativeUtilities
{
    public static string GetAndroidDeviceArchitecture() => Device.Architecture;

    public static float GetDeviceVolume() => 0;

    public static void OpenGoogleStore(string? url) => OpenStore(url);

    public static void OpenAmazonStore(string? url) => OpenStore(url);

    static void OpenStore(string? url)
    {
        if (!string.IsNullOrEmpty(url))
            Browser.Open(CorvelNetworkCrossPromotionSettings.Current.StorePage);
    }

    /// <summary>The page is a window of its own: the player closes it.</summary>
    public static void CloseStore() { }
}
