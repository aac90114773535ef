using System.Collections;
using Corvel.Extensions;
using Corvel.Json;

namespace Corvel.Localization.Locales;

using Alpha2 = LanguageCodes.ISO6391.Alpha2;
using Alpha3B = LanguageCodes.ISO6392.Alpha3B;
using Alpha3T = LanguageCodes.ISO6392.Alpha3T;
using Alpha4 = ScriptCodes.ISO15924.Alpha4;
using Area = RegionCodes.Unm49.Numeric;
using Country2 = RegionCodes.ISO31662.Alpha2;
using Country3 = RegionCodes.ISO31662.Alpha3;

[Authored]
public struct Language : IEquatable<Language>
{
    public string Name;
    public Alpha2 Alpha2;
    public Alpha3B Alpha3B;
    public Alpha3T Alpha3T;

    public Language(Alpha2 alpha2, Alpha3B alpha3B = default, Alpha3T alpha3T = default, string name = "")
    {
        if (alpha2 == 0 && alpha3B == 0 && alpha3T == 0)
            throw new ArgumentException("A language has a code.");
        Alpha2 = alpha2;
        Alpha3B = alpha3B;
        Alpha3T = alpha3T;
        Name = name;
    }

    public readonly bool IsEmpty => Alpha2 == 0 && Alpha3B == 0 && Alpha3T == 0;

    public readonly string? GetTag() =>
        Alpha2 != 0 ? Alpha2.ToString().ToLowerInvariant()
        : Alpha3B != 0 ? Alpha3B.ToString().ToLowerInvariant()
        : Alpha3T != 0 ? Alpha3T.ToString().ToLowerInvariant()
        : null;

    /// <summary>One shared code is enough.</summary>
    public static bool operator ==(Language a, Language b) =>
        a.IsEmpty && b.IsEmpty
        || a.Alpha2 != 0 && a.Alpha2 == b.Alpha2
        || a.Alpha3B != 0 && a.Alpha3B == b.Alpha3B
        || a.Alpha3T != 0 && a.Alpha3T == b.Alpha3T;

    public static bool operator !=(Language a, Language b) => !(a == b);

    public readonly bool Equals(Language other) => this == other;

    public override readonly bool Equals(object? other) => other is Language l && this == l;

    public override readonly int GetHashCode() =>
        Alpha2 != 0 ? Alpha2.GetHashCode()
        : Alpha3B != 0 ? Alpha3B.GetHashCode()
        : Alpha3T.GetHashCode();

    public override readonly string ToString() => $"Language (Alpha2={Alpha2}, Alpha3B={Alpha3B}, Alpha3T={Alpha3T}, Name=\"{Name}\")";
}

[Authored]
public struct Region(Country2 alpha2, Country3 alpha3 = default, Area numeric = default, string name = "") : IEquatable<Region>
{
    public string Name = name;
    public Country2 Alpha2 = alpha2;
    public Country3 Alpha3 = alpha3;
    public Area Numeric = numeric;

    public readonly bool IsEmpty => Alpha2 == 0 && Alpha3 == 0 && Numeric == 0;

    public readonly string? GetTag() =>
        Alpha2 != 0 ? Alpha2.ToString()
        : Alpha3 != 0 ? Alpha3.ToString()
        : Numeric != 0 ? Numeric.ToString()[1..]
        : null;

    public static bool operator ==(Region a, Region b) =>
        a.IsEmpty && b.IsEmpty
        || a.Alpha2 != 0 && a.Alpha2 == b.Alpha2
        || a.Alpha3 != 0 && a.Alpha3 == b.Alpha3
        || a.Numeric != 0 && a.Numeric == b.Numeric;

    public static bool operator !=(Region a, Region b) => !(a == b);

    public readonly bool Equals(Region other) => this == other;

    public override readonly bool Equals(object? other) => other is Region r && this == r;

    public override readonly int GetHashCode() =>
        Alpha2 != 0 ? Alpha2.GetHashCode()
        : Alpha3 != 0 ? Alpha3.GetHashCode()
        : Numeric.GetHashCode();

    public override readonly string ToString() => $"Region (Alpha2={Alpha2}, Alpha3={Alpha3}, Name=\"{Name}\", Numeric={Numeric})";
}

[Authored]
public struct Script(Alpha4 alpha4, string name = "") : IEquatable<Script>
{
    public string Name = name;
    public Alpha4 Alpha4 = alpha4;

    public readonly bool IsEmpty => Alpha4 == 0;

    public readonly string? GetTag() => Alpha4 != 0 ? Alpha4.ToString().ToTitleCaseInvariant() : null;

    public static bool operator ==(Script a, Script b) => a.Alpha4 == b.Alpha4;

    public static bool operator !=(Script a, Script b) => !(a == b);

    public readonly bool Equals(Script other) => this == other;

    public override readonly bool Equals(object? other) => other is Script s && this == s;

    public override readonly int GetHashCode() => Alpha4.GetHashCode();

    public override readonly string ToString() => $"Script (Alpha4={Alpha4}, Name=\"{Name}\")";
}

/// <summary>A language, perhaps in a script and of a region. Compare by `ID`, never by its parts.</summary>
[Authored]
public sealed class Locale : IBeforeWrite, IAfterRead
{
    static readonly ReferenceData reference = new();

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
        if (!reference.IsLoaded)
            reference.Load();
        this.language = reference.GetLanguage(language);
        this.region = reference.GetRegion(region);
        this.script = reference.GetScript(script);
        id = FormatLanguageTag(this.language, this.region, this.script);
    }

    public Locale(Locale locale)
        : this((locale ?? throw new ArgumentNullException(nameof(locale))).language, locale.region, locale.script) { }

    static Locale() => Statics.OnReset(reference.Clear);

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
            && !char.IsAsciiDigit(part[0])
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

/// <summary>Lists of languages, regions and scripts with all their codes.</summary>
public sealed class ReferenceData
{
    readonly List<Language> languages = [];
    readonly List<Region> regions = [];
    readonly List<Script> scripts = [];

    public bool IsLoaded => languages.Count > 0 && regions.Count > 0 && scripts.Count > 0;

    internal void Clear()
    {
        languages.Clear();
        regions.Clear();
        scripts.Clear();
    }

    public void Load()
    {
        Clear();
        const string Folder = "Configs/Localization/";
        languages.AddRange(Parse(Folder + "ISO-639", "ISO-639", e => new Language
            {
                Name = Text(e, "Name"),
                Alpha2 = Code<Alpha2>(e, "Alpha2"),
                Alpha3B = Code<Alpha3B>(e, "Alpha3B"),
                Alpha3T = Code<Alpha3T>(e, "Alpha3T"),
            }));
        static Region ReadRegion(Hashtable e) =>
            new(Code<Country2>(e, "Alpha2"), Code<Country3>(e, "Alpha3"), Code<Area>(e, "Numeric"), Text(e, "Name"));
        regions.AddRange(Parse(Folder + "ISO-3166", "ISO-3166", ReadRegion));
        scripts.AddRange(Parse(Folder + "ISO-15924", "ISO-15924", e => new Script(Code<Alpha4>(e, "Alpha4"), Text(e, "Name"))));
        var known = regions.Select(r => r.Numeric).ToHashSet();
        foreach (var area in Parse(Folder + "UN-M49", "UN-M.49", ReadRegion))
            if (!known.Contains(area.Numeric))
                regions.Add(area);
    }

    static string Text(Hashtable e, string key) => e[key] as string ?? "";

    static T Code<T>(Hashtable e, string key)
        where T : struct, Enum =>
        e[key] switch
        {
            string name when Enum.TryParse(name, true, out T code) => code,
            double number => (T)Enum.ToObject(typeof(T), (int)number),
            _ => default,
        };

    public static List<T> Parse<T>(string path, string member, Func<Hashtable, T> read) =>
        Engine.Assets.ByPath<TextAsset>(path)?.Text.HashtableFromJson()[member] is ArrayList items
            ? [.. items.OfType<Hashtable>().Select(read)]
            : [];

    /// <summary>The last equal entry brings its name and all its codes.</summary>
    public static T Get<T>(List<T> values, T value)
        where T : struct, IEquatable<T>
    {
        ArgumentNullException.ThrowIfNull(values);
        int at = values.FindLastIndex(v => v.Equals(value));
        return at < 0 ? value : values[at];
    }

    public Language GetLanguage(Language value) => value.IsEmpty ? value : Get(languages, value);

    public Region GetRegion(Region value) => value.IsEmpty ? value : Get(regions, value);

    public Script GetScript(Script value) => value.IsEmpty ? value : Get(scripts, value);
}

/// <summary>Language texts of an older form.</summary>
public static class LegacyLocaleUtility
{
    public static string? GetProperLanguageString(string? oldLanguageId)
    {
        if (string.IsNullOrWhiteSpace(oldLanguageId))
            return null;
        string value = oldLanguageId.ToLowerInvariant();
        if (value.Contains("es") && value.Contains("la"))
            return "es-419";
        if (value.Contains("zh"))
            return value.Contains("hans") ? "zh-Hans"
                : value.Contains("hant") ? "zh-Hant"
                : "zh";
        return value.Split('_') is [var language, var region, ..] ? language + "-" + region.ToUpperInvariant() : value;
    }

    public static bool IsLegacyLanguageCode(string? language) =>
        language is not null && Enum.GetNames<Alpha2>().Contains(language.Split('_')[0]);
}
