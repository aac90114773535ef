using System.Collections;
using System.Globalization;
using System.Net;
using System.Xml;
using System.Xml.Linq;
using Corvel.Json;
using Corvel.Localization.Locales;

namespace Corvel.Localization.IO
{
    public interface IContentProvider
    {
        Dictionary<string, string> GetStrings(Locale locale, string? fileName);
    }

    /// <summary>Tables of `LocalizedString` elements, a folder for each locale.</summary>
    public sealed class XmlContentProvider : IContentProvider
    {
        public Dictionary<string, string> GetStrings(Locale locale, string? fileName)
        {
            Dictionary<string, string> all = [];
            foreach (var text in Engine.Assets.AllAt<TextAsset>($"XML/LocalizedStrings/{GetCorvelLocaleID(locale)}/{fileName}"))
                try
                {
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
            foreach (var e in XDocument.Parse(xml).Descendants("LocalizedString"))
                if (e.Element("Key") is { Value.Length: > 0 } key && e.Element("Value") is { } value)
                    table[key.Value] = value.Value.Replace("\\n", "\n");
            return table;
        }

        public static string GetCorvelLocaleID(Locale locale)
        {
            if (locale.Language.Alpha2 == LanguageCodes.ISO6391.Alpha2.ZH && locale.Script.Alpha4 == ScriptCodes.ISO15924.Alpha4.HANS)
                return "ZH";
            if (locale.Language.Alpha2 == LanguageCodes.ISO6391.Alpha2.ES && locale.Region.Numeric == RegionCodes.Unm49.Numeric._419)
                return "ES_LA";
            return locale.ID.Replace('-', '_').ToUpperInvariant();
        }
    }

    /// <summary>Flat tables of key and text.</summary>
    public sealed class JsonContentProvider : IContentProvider
    {
        public Dictionary<string, string> GetStrings(Locale locale, string? fileName)
        {
            Dictionary<string, string> all = [];
            foreach (
                var text in Engine.Assets.AllAt<TextAsset>(
                    string.Create(CultureInfo.InvariantCulture, $"Configs/Localization/{locale.ID}/{fileName}")
                )
            )
            foreach (DictionaryEntry e in text.Text.HashtableFromJson())
                if (e is { Key: string key, Value: string value })
                    all[key] = WebUtility.HtmlDecode(value);
            return all;
        }
    }
}

namespace Corvel.Localization.Interop
{
    public interface IInterop
    {
        Locale? CurrentLocale { get; }
        string? FormatCurrency(Locale locale, decimal amount);
    }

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

namespace Corvel.Localization.Processors
{
    public interface ITextProcessor
    {
        bool IsSupported(Locale locale);
        string? Process(string? value);
    }

    /// <summary>Turns the translators' break marks into invisible ones, for languages without spaces.</summary>
    public sealed class SegmentationProcessor : ITextProcessor
    {
        const char BreakMark = '\u2420';
        const char ZeroWidthSpace = '\u200B';

        public bool IsSupported(Locale locale)
        {
            ArgumentNullException.ThrowIfNull(locale);
            return locale.Language.Alpha2
                is LanguageCodes.ISO6391.Alpha2.JA
                    or LanguageCodes.ISO6391.Alpha2.KO
                    or LanguageCodes.ISO6391.Alpha2.TH
                    or LanguageCodes.ISO6391.Alpha2.ZH;
        }

        public string? Process(string? value) => string.IsNullOrEmpty(value) ? value : value.Replace(BreakMark, ZeroWidthSpace);
    }
}

namespace Corvel.Localization.Assets
{
    /// <summary>A font that stands in for others in some locales.</summary>
    [Authored]
    public sealed class LocalizedFont : IBeforeWrite, IAfterRead
    {
        [Authored]
        string _name = "";

        [Authored]
        Font? _font;

        [Authored]
        Vector3 _offset = Vector3.One;

        [Authored]
        float _scale = 1;

        [Authored]
        List<Locale> _locales = [];

        [Authored]
        List<Font> _replacedFonts = [];

        public LocalizedFont() { }

        public LocalizedFont(Font font, params Locale[] locales)
        {
            _font = font == null ? throw new ArgumentNullException(nameof(font)) : font;
            _locales.AddRange(locales);
        }

        public Font? Font
        {
            get => _font;
            set => _font = value;
        }
        public List<Locale> Locales => _locales;
        public string Name => _name;
        public Vector3 Offset
        {
            get => _offset;
            set => _offset = value;
        }
        public List<Font> ReplacedFonts => _replacedFonts;
        public float Scale
        {
            get => _scale;
            set => _scale = value;
        }

        public void BeforeWrite()
        {
            foreach (var locale in _locales)
                locale?.BeforeWrite();
            _name = GetName();
            if (_scale == 0)
                _scale = 1;
        }

        public void AfterRead() { }

        string GetName()
        {
            string locales = string.Join(", ", _locales.Where(l => l is { ID.Length: > 0 }).Select(l => l.ID));
            string replaced = string.Join(", ", (_replacedFonts ?? []).Where(f => f != null).Select(f => f.Name));
            return (locales.Length > 0 ? locales + ": " : "")
                + (replaced.Length > 0 ? replaced : "*")
                + " "
                + (_font != null ? "→ " + _font.Name : "");
        }
    }
}
