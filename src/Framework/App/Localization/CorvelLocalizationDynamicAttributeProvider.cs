using Corvel.Backtrace;
using Corvel.Localization.Services;

namespace Corvel.Localization.Debugging.Backtrace;

/// <summary>Tells crash reports the language of the game.</summary>
public sealed class CorvelLocalizationDynamicAttributeProvider : ICorvelDynamicAttributeProvider
{
    public IDictionary<string, string>? GetAttributes() =>
        CoreServices.Get<ILocalizationService>()?.Locale is { } locale
            ? new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase)
            {
                ["corvel.localization.app_language"] = locale.Language.Name,
            }
            : null;
}
