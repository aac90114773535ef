/*
 * Fixed pack names and library paths that the workers share; the paths are built from
 * Paths.Shipped at each read.
 */
namespace Corvel.AssetDelivery.Settings;

public static class AssetDeliverySettings
{
    /// <summary>Holds the bundles of the addressable groups.</summary>
    public const string AddressablePackName = "AddressableAssets";
    public const string AddressableAssetPackName = "AddressableAssetPack";
    public const bool IsAAB = true;

    /// <summary>
    /// Path.Combine keeps the ".." as written and does not resolve it.
    /// </summary>
    public static string AssetDeliveryLibraryPath => Path.Combine(Paths.Shipped, "..", "Library", "com.corvel.asset-delivery");
    public static string AssetDeliveryLibraryPlatformPath => Path.Combine(AssetDeliveryLibraryPath, "Android");
}
