/*
 * Keeps a country code, a currency code and the function that formats prices, all fixed at
 * construction.
 */
namespace Corvel.Platforms;

/// <summary>Country and currency of the player's shop.</summary>
public sealed class StoreLocale(string countryCode, string currencyCode, CurrencyStringFormatter? formatter = null)
{
    /// <summary>
    /// Uses the culture of the moment of the call, whatever `CurrencyCode` says: 1.5 gives "$1.50"
    /// under en-US.
    /// </summary>
    static readonly CurrencyStringFormatter DefaultCurrencyStringFormatter = amount =>
        string.Format(System.Globalization.CultureInfo.CurrentCulture, "{0:C}", amount);
    readonly CurrencyStringFormatter _currencyStringFormatter = formatter ?? DefaultCurrencyStringFormatter;
    public string CountryCode { get; } = countryCode;
    public string CurrencyCode { get; } = currencyCode;

    public string FormatCurrencyString(decimal amount) => _currencyStringFormatter(amount);
}
