namespace Corvel.Advertising.Helpers;

/// <summary>The front of all promotions.</summary>
public static partial class AdvertisementHelper
{
    static AdvertisementHelper() => Statics.OnReset(() => AreAdvertisementsEnabled = true);

    /// <summary>A parent's choice.</summary>
    public static bool AreAdvertisementsEnabled { get; set; } = true;
}
