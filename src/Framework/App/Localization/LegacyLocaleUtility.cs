using Corvel.Extensions;

namespace Corvel.Localization.Locales;

using Alpha2 = LanguageCodes.ISO6391.Alpha2;

/// <summary>Language texts of an older form.</summary>
public static class LegacyLocaleUtility
{
    public static string? GetProperLanguageString(string? oldLanguageId)
    {
        if (string.IsNullOrWhiteSpace(oldLanguageId))
            return null;
        string value = oldLanguageId.ToLowerInvariant();
        if (value.Contains("es") && value.Contains("la"))
            return "es-419";
        if (value.Contains("zh"))
            return value.Contains("hans") ? "zh-Hans"
                : value.Contains("hant") ? "zh-Hant"
                : "zh";
        return value.Split('_') is [var language, var region, ..] ? language + "-" + region.ToUpperInvariant() : value;
    }

    public static bool IsLegacyLanguageCode(string? language) =>
        language is not null && Enum.GetNames<Alpha2>().Contains(language.Split('_')[0]);
}
