/*
 * Exchanges each visible break mark for a zero-width space, at which a line may wrap.
 * LocalizationService asks IsSupported for the current locale before it calls Process.
 */
using Corvel.Localization.Locales;

namespace Corvel.Localization.Processors;

/// <summary>Turns the translators' break marks into invisible ones, for languages without spaces.</summary>
public sealed class SegmentationProcessor : ITextProcessor
{
    const char BreakMark = '\u2420';
    const char ZeroWidthSpace = '\u200B';

    public bool IsSupported(Locale locale)
    {
        ArgumentNullException.ThrowIfNull(locale);
        // The language alone decides; script and region are not looked at.
        return locale.Language.Alpha2
            is LanguageCodes.ISO6391.Alpha2.JA
                or LanguageCodes.ISO6391.Alpha2.KO
                or LanguageCodes.ISO6391.Alpha2.TH
                or LanguageCodes.ISO6391.Alpha2.ZH;
    }

    public string? Process(string? value) => string.IsNullOrEmpty(value) ? value : value.Replace(BreakMark, ZeroWidthSpace);
}
