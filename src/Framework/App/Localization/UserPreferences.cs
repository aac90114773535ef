using Corvel.Localization.Locales;
using Corvel.Saving;

namespace Corvel.Localization.Configurations;

/// <summary>The language that a parent chose.</summary>
public sealed class UserPreferences
{
    static readonly string key = typeof(UserPreferences).FullName + ".PreferredLocale";

    public Locale? PreferredLocale
    {
        get => Load(key, null);
        set => Save(key, value);
    }

    public static Locale? Load(string key, Locale? defaultValue) =>
        !SaveManager.IsInstanceNull && SaveManager.Instance.Load(key, "") is { Length: > 0 } id ? Locale.Parse(id) : defaultValue;

    public static void Save(string key, Locale? value)
    {
        if (!SaveManager.IsInstanceNull)
            SaveManager.Instance.Save(key, value?.ID ?? "");
    }
}
