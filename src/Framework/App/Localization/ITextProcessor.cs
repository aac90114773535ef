using Corvel.Localization.Locales;

namespace Corvel.Localization.Processors;

public interface ITextProcessor
{
    bool IsSupported(Locale locale);
    string? Process(string? value);
}
