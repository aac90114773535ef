/*
 * Maps locales to values by their IDs. The indexer works on the object's own dictionary through
 * the static methods, which also accept a dictionary held by the caller.
 */
using Corvel.Localization.Locales;

namespace Corvel.Localization.Assets;

/// <summary>One value for each locale.</summary>
public sealed class Localized<T>
{
    /// <summary>
    /// IDs match regardless of case: a value set for "pt-BR" is found under "PT-br". Dictionaries
    /// passed to the static methods follow their own comparer.
    /// </summary>
    readonly Dictionary<string, T> _content = new(StringComparer.OrdinalIgnoreCase);

    public T? this[Locale locale]
    {
        get => GetValue(_content, locale);
        set => SetValue(_content, locale, value!);
    }

    /// <summary>None, or 0, for a locale without a value.</summary>
    public static T? GetValue(Dictionary<string, T> content, Locale locale)
    {
        ArgumentNullException.ThrowIfNull(content);
        ArgumentNullException.ThrowIfNull(locale);
        return content.GetValueOrDefault(locale.ID);
    }

    public static void SetValue(Dictionary<string, T> content, Locale locale, T value)
    {
        ArgumentNullException.ThrowIfNull(content);
        ArgumentNullException.ThrowIfNull(locale);
        content[locale.ID] = value;
    }
}
