/*
 * Keeps the shop's current locale and tells listeners when it changes. `Initialize` stores the
 * interop and takes the country from it, while `Refresh` asks it for country and currency. Both
 * end in `UpdateLocale`, which replaces `Locale` and raises `LocaleChanged` only if one of the
 * codes differs.
 */
using Corvel.Localization.Services;

namespace Corvel.Platforms;

public delegate string CurrencyStringFormatter(decimal amount);

public static class StoreLocalization
{
    public const string UnknownCountryCode = "XX";
    public const string UnknownCurrencyCode = "XXX";
    static ILocalizationInterop? s_localizationInterop;
    static CurrencyStringFormatter? s_formatter;

    public static event Action<StoreLocale>? LocaleChanged;
    public static StoreLocale Locale { get; private set; } = new(UnknownCountryCode, UnknownCurrencyCode);

    public static void Initialize() => Initialize(new DesktopLocalizationInterop());

    public static void Initialize(ILocalizationInterop interop)
    {
        s_localizationInterop = interop;
        interop.Initialize();
        // The currency stays as it was, so after a first start it is "XXX" until `Refresh` or
        // `UpdateLocale` brings another.
        UpdateLocale(GetCurrentCountryCode(), Locale.CurrencyCode);
    }

    public static void Refresh() => UpdateLocale(GetCurrentCountryCode(), GetCurrentCurrencyCode());

    /// <summary>
    /// No interop, null and an empty code all give "XX". Upper case makes "us" equal to "US", so a
    /// mere change of case is not reported as a new locale.
    /// </summary>
    static string GetCurrentCountryCode() =>
        s_localizationInterop?.GetCountryCode() is { Length: > 0 } code ? code.ToUpperInvariant() : UnknownCountryCode;

    static string GetCurrentCurrencyCode() =>
        s_localizationInterop?.GetCurrencyCode() is { Length: > 0 } code ? code.ToUpperInvariant() : UnknownCurrencyCode;

    public static bool IsLocaleDifferent(string countryCode, string currencyCode) =>
        countryCode != Locale.CountryCode || currencyCode != Locale.CurrencyCode;

    /// <summary>
    /// One delegate serves all locales. It reads the interop field at each call, so it follows a
    /// later `Initialize`; without an interop it gives an empty text.
    /// </summary>
    static CurrencyStringFormatter GetCurrencyStringFormatter() =>
        s_formatter ??= amount => s_localizationInterop?.FormatCurrencyString((double)amount) ?? "";

    public static void UpdateLocale(string newCountryCode, string newCurrencyCode)
    {
        if (!IsLocaleDifferent(newCountryCode, newCurrencyCode))
            return;
        // Replaced before the event, so a listener that reads `Locale` sees the new one.
        Locale = new StoreLocale(newCountryCode, newCurrencyCode, GetCurrencyStringFormatter());
        LocaleChanged?.Invoke(Locale);
    }

    public static string? GetLocalizedText(string key, string? defaultValue) =>
        CoreServices.Get<ILocalizationService>() is { } service ? service.GetText(key, defaultValue) : defaultValue;
}
