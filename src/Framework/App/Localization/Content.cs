using Corvel.Localization.Locales;

namespace Corvel.Localization.IO
{
    public interface IContentProvider
    {
        Dictionary<string, string> GetStrings(Locale locale, string? fileName);
    }
}

namespace Corvel.Localization.Interop
{
    public interface IInterop
    {
        Locale? CurrentLocale { get; }
        string? FormatCurrency(Locale locale, decimal amount);
    }
}

namespace Corvel.Localization.Processors
{
    public interface ITextProcessor
    {
        bool IsSupported(Locale locale);
        string? Process(string? value);
    }
}
