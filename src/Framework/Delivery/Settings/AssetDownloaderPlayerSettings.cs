/*
 * Keeps the choice of bundle source in Preferences as an int, falls back to SettingDefaults, and
 * saves on each change.
 */
namespace Corvel.Downloads.Settings;

public static class AssetDownloaderPlayerSettings
{
    public static BundleLocation BundleLocation
    {
        get => (BundleLocation)Preferences.GetInt(SettingKeys.BundleLocation, (int)SettingDefaults.BundleLocation);
        set
        {
            Preferences.Set(SettingKeys.BundleLocation, (int)value);
            Preferences.Save();
        }
    }
}
