/*
 * Holds the values used for settings that are not stored.
 */
namespace Corvel.Downloads.Settings;

public static class SettingDefaults
{
    /// <summary>
    /// Qualified with Settings because the constant hides the enum's name here.
    /// </summary>
    public const BundleLocation BundleLocation = Settings.BundleLocation.Server;
    public const StepsLocation StepsLocation = Settings.StepsLocation.Bundle;
    public const string StepsLocationPath = "";
    public const string StepsName = "";
}
