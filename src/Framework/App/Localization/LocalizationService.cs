/*
 * Picks the locale the game runs in, merges its texts from the content providers and the
 * downloaded overrides into one table, and answers requests for texts and fonts. Configuration
 * updates and a finished cloud read lead to Refresh, which tries the candidate locales and passes
 * the first usable one to SetLocale; callers reach SetLocale through the Locale property too.
 * SetLocale replaces `_locale` and `_content` and then raises LocaleUpdated, so listeners already
 * read the new texts. GetText works from that merged table, while GetFont walks the fallbacks of
 * the locale it is given.
 */
using Corvel.Localization.Assets;
using Corvel.Localization.Configurations;
using Corvel.Localization.Interop;
using Corvel.Localization.IO;
using Corvel.Localization.Locales;
using Corvel.Localization.Processors;
using Corvel.Saving.Cloud;

namespace Corvel.Localization.Services;

public interface ILocalizationService
{
    event Action<Locale>? LocaleUpdated;
    Locale? Locale { get; set; }
    Locale? DefaultLocale { get; }
    Locale? PreferredLocale { set; }
    IReadOnlyList<Locale?>? SupportedLocales { get; }
    Locale? SystemLocale { get; }
    string? FormatCurrency(Locale locale, decimal amount);
    List<Locale> GetFallbacks(Locale locale);
    LocalizedFont? GetFont(Locale locale, Font? font);
    string? GetText(string key, string? defaultValue = null);
}

/// <summary>The current locale and its texts. Later and more exact tables win.</summary>
public sealed class LocalizationService : ILocalizationService
{
    const string Tag = "Localization";
    const string StringsTable = "strings";

    readonly LocalizationConfiguration _configuration;
    readonly Localized<LocalizedFont> _fonts = new();
    readonly IInterop? _platform = new SystemInterop();
    readonly List<ITextProcessor> _processors = [new SegmentationProcessor()];
    readonly List<IContentProvider> _contentProviders = [new XmlContentProvider(), new JsonContentProvider()];
    readonly UserPreferences _userPreferences = new();
    Dictionary<string, string>? _content;
    Locale? _locale;

    public LocalizationService(IEnumerable<LocalizedFont?>? fonts)
    {
        _configuration = DataAsset.Create<LocalizationConfiguration>();
        // Subscribed before Load, so that an update raised while loading already sets the locale.
        _configuration.Updated += _ => Refresh(false);
        _configuration.Load();
        if (_locale is null)
            Refresh(false); // no document that could be read: the texts are there all the same
        // Fonts are stored by locale, so where two fonts name the same locale, the one later in
        // the list is kept.
        foreach (var font in fonts ?? [])
            if (font is not null)
                foreach (var locale in font.Locales)
                    if (locale is not null)
                        _fonts[locale] = font;
        // The stored preference is read anew once the cloud save has arrived. Passing true lets
        // Refresh write the found locale as the preference if none is stored by then.
        CoreServices.Get<ICloudSaving>()?.ReadComplete += () => Refresh(true);
    }

    public event Action<Locale>? LocaleUpdated;
    public Locale? Locale
    {
        get => _locale;
        set => SetLocale(value!);
    }
    public Locale? DefaultLocale => _configuration.DefaultLocale;
    public Locale? PreferredLocale
    {
        set => _userPreferences.PreferredLocale = value;
    }
    public IReadOnlyList<Locale?>? SupportedLocales => _configuration.SupportedLocales;
    public Locale? SystemLocale => _platform?.CurrentLocale;

    public List<Locale> GetFallbacks(Locale locale) => _configuration.GetFallbacks(locale);

    /// <summary>
    /// The first supported entry in the fallback list wins, so the order of that list decides; null
    /// if none is supported.
    /// </summary>
    Locale? GetSupportedLocale(Locale locale) => _configuration.GetFallbacks(locale).Find(_configuration.IsSupported);

    void SetLocale(Locale locale)
    {
        ArgumentNullException.ThrowIfNull(locale);
        if (GetSupportedLocale(locale) is not { } supported)
        {
            // The early return leaves the former locale and its texts in place, and LocaleUpdated
            // is not raised.
            Zizorada.LogError(Tag, $"Locale unsupported: \"{locale.ID}\". Fallback cannot be determined.");
            return;
        }
        if (!ReferenceEquals(supported, locale))
            Zizorada.LogWarning(Tag, $"Locale unsupported: \"{locale.ID}\". Using fallback: \"{supported.ID}\".");
        // Locale and texts must both be in place before the event below, because its handlers may
        // call GetText at once.
        _locale = new Locale(supported);
        _content = LoadContent(_locale, _configuration, _contentProviders);
        Zizorada.Log(Tag, $"Locale set: \"{_locale.ID}\".");
        LocaleUpdated.InvokeEach(_locale);
    }

    void Refresh(bool setPreferredLocal)
    {
        var preferred = _userPreferences.PreferredLocale;
        // Order of choice: the stored preference, the system's locale, the configured default.
        // With no preference, a system locale without a supported fallback is passed over and the
        // default is tried. If none fits, the locale stays as it was, which may be null.
        foreach (var candidate in (Locale?[])[preferred, SystemLocale, _configuration.DefaultLocale])
        {
            if (candidate is null || GetSupportedLocale(candidate) is not { } supported)
                continue;
            // A stored preference is not overwritten, even when it is unsupported and another
            // candidate is used.
            if (preferred is null && setPreferredLocal)
                _userPreferences.PreferredLocale = supported;
            SetLocale(supported);
            return;
        }
    }

    static Dictionary<string, string> LoadContent(Locale locale, LocalizationConfiguration configuration, List<IContentProvider> providers)
    {
        Dictionary<string, string> content = [];
        void Add(Dictionary<string, string>? table)
        {
            foreach (var (key, text) in table ?? [])
                content[key] = text;
        }
        // Reversed, so that the entries at the front of the fallback list are written last and
        // win. With fallbacks [A, B], a key found in both ends with A's text, and a key found just
        // in B keeps B's.
        foreach (var entry in Enumerable.Reverse(configuration.GetFallbacks(locale)))
        foreach (var provider in providers)
        {
            Add(provider.GetStrings(entry, null));
            Add(provider.GetStrings(entry, StringsTable));
            // Added after each provider's tables, so an override beats both providers for the same
            // entry. A text from an entry nearer the front of the fallback list still replaces it.
            Add(configuration.GetOverrides(entry));
        }
        return content;
    }

    public string? GetText(string key, string? defaultValue = null)
    {
        ArgumentNullException.ThrowIfNull(key);
        // Before the first locale is set there is no table, and the default is returned. Defaults
        // are handed back as given, without passing through the processors.
        if (_content?.GetValueOrDefault(key) is not { } text)
            return defaultValue;
        foreach (var processor in _processors)
            if (processor.IsSupported(_locale!))
                text = processor.Process(text);
        return text;
    }

    public LocalizedFont? GetFont(Locale locale, Font? font)
    {
        // A font that lists replaced fonts matches when the requested one is among them; a font
        // with an empty list matches any request, null included. If the entry's font does not
        // match, the search goes on with the next fallback.
        foreach (var entry in GetFallbacks(locale))
            if (
                _fonts[entry] is { } found
                && (found.ReplacedFonts is not { Count: > 0 } replaced || font != null && replaced.Contains(font))
            )
                return found;
        return null;
    }

    public string? FormatCurrency(Locale locale, decimal amount)
    {
        ArgumentNullException.ThrowIfNull(locale);
        return _platform?.FormatCurrency(locale, amount);
    }
}
