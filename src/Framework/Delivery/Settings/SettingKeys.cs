/*
 * Keys of stored settings; renaming one loses sight of saved values.
 */
namespace Corvel.Downloads.Settings;

public static class SettingKeys
{
    public const string BundleLocation = "BundleLocation";
    public const string CancelBundlesWhenLosingFocus = "AssetDownloader:ClearBundlesOnLosingFocus";
}
