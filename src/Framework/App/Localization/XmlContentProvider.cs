/*
 * Collects the texts of a locale from the XML assets in its folder. GetCorvelLocaleID names the
 * folder, Read turns one asset into a table, and GetStrings merges the tables, a later asset
 * winning for the same key.
 */
using System.Xml;
using System.Xml.Linq;
using Corvel.Localization.Locales;

namespace Corvel.Localization.IO;

/// <summary>Tables of `LocalizedString` elements, a folder for each locale.</summary>
public sealed class XmlContentProvider : IContentProvider
{
    public Dictionary<string, string> GetStrings(Locale locale, string? fileName)
    {
        Dictionary<string, string> all = [];
        foreach (var text in Engine.Assets.AllAt<TextAsset>($"XML/LocalizedStrings/{GetCorvelLocaleID(locale)}/{fileName}"))
            try
            {
                // Read finishes its table before anything is copied, so a malformed asset adds
                // none of its texts, and the loop goes on with the next.
                foreach (var (key, value) in Read(text.Text))
                    all[key] = value;
            }
            catch (XmlException e)
            {
                Log.Error($"The texts '{text.Path}' cannot be read: {e.Message}");
            }
        return all;
    }

    static Dictionary<string, string> Read(string xml)
    {
        Dictionary<string, string> table = new(StringComparer.OrdinalIgnoreCase);
        // Entries with an empty key or no Value element are skipped; an empty Value is kept. Keys
        // that differ just in case count as one here, and the last text wins.
        foreach (var e in XDocument.Parse(xml).Descendants("LocalizedString"))
            if (e.Element("Key") is { Value.Length: > 0 } key && e.Element("Value") is { } value)
                table[key.Value] = value.Value.Replace("\\n", "\n");
        return table;
    }

    /// <summary>
    /// Chinese in Hans script and Spanish with region 419 have folder names of their own, so they
    /// are tested first. Otherwise the ID is rewritten: "pt-BR" gives "PT_BR".
    /// </summary>
    public static string GetCorvelLocaleID(Locale locale)
    {
        if (locale.Language.Alpha2 == LanguageCodes.ISO6391.Alpha2.ZH && locale.Script.Alpha4 == ScriptCodes.ISO15924.Alpha4.HANS)
            return "ZH";
        if (locale.Language.Alpha2 == LanguageCodes.ISO6391.Alpha2.ES && locale.Region.Numeric == RegionCodes.Unm49.Numeric._419)
            return "ES_LA";
        return locale.ID.Replace('-', '_').ToUpperInvariant();
    }
}
