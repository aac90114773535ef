using Corvel.Localization.Locales;

namespace Corvel.Localization.Interop;

public interface IInterop
{
    Locale? CurrentLocale { get; }
    string? FormatCurrency(Locale locale, decimal amount);
}
