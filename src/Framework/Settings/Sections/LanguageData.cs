/*
 * Maps locale tags to localization keys and asks the localization service for the text behind
 * them. The result is null when the tag is unknown or the service is missing.
 */
using Corvel.Localization.Locales;
using Corvel.Localization.Services;

namespace Corvel.Settings.Sections;

/// <summary>Where each language's own name is found.</summary>
public static class LanguageData
{
    const string NamePrefix = "LANGUAGE_NAME_";
    /// <summary>
    /// A plain tag becomes the prefix plus its upper-case form, so "de" gives "LANGUAGE_NAME_DE".
    /// Tags must stay unique regardless of case, because ToDictionary throws on a duplicate.
    /// </summary>
    static readonly Dictionary<string, string> s_keys =
        "af ar be bg ca cs da de el en es et eu fi fo fr he hi hr hu id is it ja ko lt lv ms nb nl pl pt ro ru sk sl sr sv th tl tr uk vi zh"
            .Split(' ')
            .Select(tag => (tag, NamePrefix + tag.ToUpperInvariant()))
            .Concat([
                ("en-GB", "LANGUAGE_EN_GB"),
                ("en-US", "LANGUAGE_EN_US"),
                ("es-419", "LANGUAGE_ES_LA"),
                ("fr-FR", "LANGUAGE_FR_EU"),
                ("fr-CA", "LANGUAGE_FR_CA"),
                ("pt-BR", NamePrefix + "PT"),
                ("zh-Hans", NamePrefix + "ZH"),
                ("zh-Hant", NamePrefix + "ZH_HANT"),
            ])
            .ToDictionary(row => row.Item1, row => row.Item2, StringComparer.OrdinalIgnoreCase);

    /// <summary>The region counts only where the game has several kinds of one language.</summary>
    public static string? GetEndonym(Locale locale, bool qualified)
    {
        ArgumentNullException.ThrowIfNull(locale);
        // For pt-BR the qualified lookup uses the whole ID and finds "LANGUAGE_NAME_PT"; the
        // unqualified one uses only the language's tag.
        string? tag = qualified ? locale.ID : locale.Language.GetTag();
        return tag is not null && s_keys.TryGetValue(tag, out string? key) ? CoreServices.Get<ILocalizationService>()?.GetText(key) : null;
    }
}
