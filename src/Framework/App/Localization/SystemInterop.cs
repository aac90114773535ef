/*
 * Reads the system's locale ID and turns it into a Locale, replacing outdated language codes
 * beforehand. LocalizationService uses the result as a candidate after the stored preference.
 */
using Corvel.Localization.Locales;

namespace Corvel.Localization.Interop;

/// <summary>The system's locale.</summary>
public sealed class SystemInterop : IInterop
{
    /// <summary>
    /// Former codes for Indonesian, Hebrew and Yiddish with their present ones: "iw-IL" becomes
    /// "he-IL". The hyphen keeps longer codes that begin with the same letters from matching.
    /// </summary>
    static readonly (string Old, string New)[] s_substitutions = [("in-", "id-"), ("iw-", "he-"), ("ji-", "yi-")];

    public Locale? CurrentLocale
    {
        get
        {
            string id = App.Locale;
            if (id.Length == 0)
                return null;
            foreach (var (old, now) in s_substitutions)
                if (id.StartsWith(old))
                {
                    id = id.Replace(old, now);
                    break;
                }
            return Locale.Parse(id);
        }
    }

    /// <summary>None: nothing is sold, so the game ships no culture data.</summary>
    public string? FormatCurrency(Locale locale, decimal amount) => null;
}
