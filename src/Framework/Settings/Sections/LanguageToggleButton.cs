/*
 * Ties a toggle button to a locale, and takes over the font that the localization service offers
 * for it.
 */
using Corvel.Localization.Locales;
using Corvel.Localization.Services;
using Corvel.UI;

namespace Corvel.Settings.Sections;

public class LanguageToggleButton : CUIToggleButton
{
    Locale? _locale;

    public Locale? Locale
    {
        get => _locale;
        set
        {
            // A null throws and leaves the stored locale unchanged. Without an offered font the
            // button keeps its present one.
            _locale = value ?? throw new ArgumentNullException("locale");
            if (CoreServices.Get<ILocalizationService>()?.GetFont(value, Font)?.Font is { } font)
                Font = font;
        }
    }

    public void ConfigureTelemetry(string languageName)
    {
        if (Get<TelemetryButtonEffect>() is { } effect)
            effect.Parameters["Localization"] = languageName;
    }
}
