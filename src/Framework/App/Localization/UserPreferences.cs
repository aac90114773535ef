/*
 * Stores the preferred locale in the save data as its ID and parses it again at each read.
 */
using Corvel.Localization.Locales;
using Corvel.Saving;

namespace Corvel.Localization.Configurations;

/// <summary>The language that a parent chose.</summary>
public sealed class UserPreferences
{
    /// <summary>
    /// Holds the full type name, so renaming the class or its namespace would lose stored choices.
    /// </summary>
    static readonly string s_key = typeof(UserPreferences).FullName + ".PreferredLocale";

    public Locale? PreferredLocale
    {
        get => Load(s_key, null);
        set => Save(s_key, value);
    }

    /// <summary>
    /// Without a save manager the default is returned, and Save does nothing.
    /// </summary>
    public static Locale? Load(string key, Locale? defaultValue) =>
        SaveManager.Present?.Load(key, "") is { Length: > 0 } id ? Locale.Parse(id) : defaultValue;

    public static void Save(string key, Locale? value) => SaveManager.Present?.Save(key, value?.ID ?? "");
}
