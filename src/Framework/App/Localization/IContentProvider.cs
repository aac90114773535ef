using Corvel.Localization.Locales;

namespace Corvel.Localization.IO;

public interface IContentProvider
{
    Dictionary<string, string> GetStrings(Locale locale, string? fileName);
}
