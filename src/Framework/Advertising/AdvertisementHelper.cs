namespace Corvel.Advertising.Helpers;

/// <summary>The front of all promotions. There is no service that could show one, so none ever comes.</summary>
public static partial class AdvertisementHelper
{
    static AdvertisementHelper() =>
        Statics.OnReset(() =>
        {
            AreAdvertisementsEnabled = true;
            CanShowAdvertisements = null;
        });

    /// <summary>A parent's choice.</summary>
    public static bool AreAdvertisementsEnabled { get; set; } = true;

    /// <summary>Asked before every full-screen promotion.</summary>
    public static Func<bool>? CanShowAdvertisements { get; set; }

    public static bool ShouldRemoveAdvertisementOnAgeGateFail() => false;

    public static bool CanToggleAdvertisement => false;

    public static void PreloadAdvertisement(string location, bool ignoreTimer = false) { }

    public static void ShowAdvertisement(string location, int reward = 0, string prefix = "", bool ignoreTimers = false) { }
}
