/*
 * Reads the app's version and keeps, in the preferences, the one that SerializationUpgrader
 * compares with it.
 */
namespace Corvel.Serialization;

public static class SerializationVersionInfo
{
    /// <summary>
    /// The key contains the full name of the class: renaming or moving it loses the stored version,
    /// and the upgrades run again.
    /// </summary>
    static readonly string s_installVersionKey = typeof(SerializationVersionInfo).FullName + ".InstallVersion";

    public static Version? AppVersion => Parse(App.Version);

    /// <summary>The version of the app at which the upgrades last ran.</summary>
    public static Version? InstallVersion
    {
        get => Parse(Preferences.GetText(s_installVersionKey));
        set => Preferences.Set(s_installVersionKey, value?.ToString() ?? "");
    }

    /// <summary>
    /// A text that is no version, such as "1" without a second number, counts as none.
    /// </summary>
    static Version? Parse(string text) => Version.TryParse(text, out var version) ? version : null;
}
