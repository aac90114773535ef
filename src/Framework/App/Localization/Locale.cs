namespace Corvel.Localization.Locales;

using Alpha2 = LanguageCodes.ISO6391.Alpha2;
using Alpha4 = ScriptCodes.ISO15924.Alpha4;
using Area = RegionCodes.Unm49.Numeric;
using Country2 = RegionCodes.ISO31662.Alpha2;

/// <summary>A language, perhaps in a script and of a region. Compare by `ID`, never by its parts.</summary>
[Authored]
public sealed class Locale : IBeforeWrite, IAfterRead
{
    static readonly ReferenceData s_reference = new();

    [Authored]
    string id = "";

    [Authored]
    Language language;

    [Authored]
    Region region;

    [Authored]
    Script script;

    Locale() { }

    public Locale(Language language, Region region, Script script)
    {
        if (!s_reference.IsLoaded)
            s_reference.Load();
        this.language = s_reference.GetLanguage(language);
        this.region = s_reference.GetRegion(region);
        this.script = s_reference.GetScript(script);
        id = FormatLanguageTag(this.language, this.region, this.script);
    }

    public Locale(Locale locale)
        : this((locale ?? throw new ArgumentNullException(nameof(locale))).language, locale.region, locale.script) { }

    public string ID => id;
    public Language Language => language;
    public Region Region => region;
    public Script Script => script;

    public void BeforeWrite() => id = FormatLanguageTag(language, region, script);

    public void AfterRead() { }

    public static string FormatLanguageTag(Language language, Region region, Script script) =>
        language.GetTag() + (script.GetTag() is { } s ? "-" + s : "") + (region.GetTag() is { } r ? "-" + r : "");

    static bool Match<T>(string part, out T code)
        where T : struct, Enum
    {
        code = default;
        return part.Length > 0
            && !part.Contains(',')
            && (char.IsAsciiLetter(part[0]) || part[0] == '_') // else a sign would make it a number
            && !part.Equals("None", StringComparison.OrdinalIgnoreCase)
            && Enum.TryParse(part.Trim(), true, out code);
    }

    /// <summary>None for a text that begins with no two-letter language.</summary>
    public static Locale? Parse(string value)
    {
        ArgumentNullException.ThrowIfNull(value);
        string[] parts = value.Split('-');
        if (!Match(parts[0], out Alpha2 language))
            return null;
        Script script = default;
        Region region = default;
        foreach (string raw in parts[1..])
        {
            string part = raw.Length > 0 && char.IsAsciiDigit(raw[0]) ? "_" + raw : raw;
            if (script.IsEmpty && Match(part, out Alpha4 found))
                script = new Script(found);
            else if (!region.IsEmpty)
                continue;
            else if (Match(part, out Country2 country))
                region = new Region(country);
            else if (Match(part, out Area area))
                region = new Region(default, default, area);
        }
        return new Locale(new Language(language), region, script);
    }

    public override string ToString() => $"Locale (ID=\"{ID}\", Language={Language}, Region={Region}, Script={Script})";
}
