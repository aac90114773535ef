using System.Globalization;
using Corvel.Localization.Locales;

namespace Corvel.Localization.Interop
{
    /// <summary>The system's locale and culture data.</summary>
    public sealed class SystemInterop : IInterop
    {
        static readonly (string Old, string New)[] substitutions = [("in-", "id-"), ("iw-", "he-"), ("ji-", "yi-")];

        public Locale? CurrentLocale
        {
            get
            {
                string id = App.Locale;
                if (id.Length == 0)
                    return null;
                foreach (var (old, now) in substitutions)
                    if (id.StartsWith(old))
                    {
                        id = id.Replace(old, now);
                        break;
                    }
                return Locale.Parse(id);
            }
        }

        public string? FormatCurrency(Locale locale, decimal amount)
        {
            if (locale.ID.Length == 0)
                return null;
            try
            {
                return string.Format(CultureInfo.GetCultureInfo(locale.ID), "{0:C}", amount);
            }
            catch (CultureNotFoundException)
            {
                return null;
            }
        }
    }
}
