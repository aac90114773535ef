/*
 * Serves as the localization service with members that a test sets directly. Nothing is loaded,
 * and there are no fallback locales.
 */
using Corvel.Localization.Assets;
using Corvel.Localization.Locales;
using Corvel.Localization.Services;

namespace Corvel.Framework.Tests.Interface;

/// <summary>Texts in a language that a test chooses.</summary>
sealed class Texts : ILocalizationService
{
    Locale? locale;
    public Dictionary<string, string> Content = [];
    public event Action<Locale>? LocaleUpdated;
    public Locale? Locale
    {
        get => locale;
        set
        {
            locale = value;
            // Raised after the field is set, so a handler that reads Locale sees the new value.
            // Assigning the same value raises it again.
            LocaleUpdated?.Invoke(value!);
        }
    }
    public Locale? DefaultLocale => null;
    public Locale? PreferredLocale { get; set; }
    public IReadOnlyList<Locale?>? SupportedLocales { get; set; }
    public Locale? SystemLocale => null;

    public string? FormatCurrency(Locale locale, decimal amount) => null;

    public List<Locale> GetFallbacks(Locale locale) => [];

    public LocalizedFont? Font { get; set; }

    public LocalizedFont? GetFont(Locale locale, Font? font) => Font;

    /// <summary>
    /// A missing key gives the caller's default, which is null when none was passed.
    /// </summary>
    public string? GetText(string key, string? defaultValue = null) => Content.GetValueOrDefault(key, defaultValue!);
}
