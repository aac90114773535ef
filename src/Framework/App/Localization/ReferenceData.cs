/*
 * Loads tables of languages, regions and scripts from JSON assets and completes values of which
 * just some codes are known. Load must run before the lookups can add anything; until then they
 * return their argument unchanged. Parse reads one list, Text and Code read the single fields, and
 * the Get methods search the results.
 */
using System.Collections;
using Corvel.Json;

namespace Corvel.Localization.Locales;

using Alpha2 = LanguageCodes.ISO6391.Alpha2;
using Alpha3B = LanguageCodes.ISO6392.Alpha3B;
using Alpha3T = LanguageCodes.ISO6392.Alpha3T;
using Alpha4 = ScriptCodes.ISO15924.Alpha4;
using Area = RegionCodes.Unm49.Numeric;
using Country2 = RegionCodes.ISO31662.Alpha2;
using Country3 = RegionCodes.ISO31662.Alpha3;

/// <summary>Lists of languages, regions and scripts with all their codes.</summary>
public sealed class ReferenceData
{
    readonly List<Language> _languages = [];
    readonly List<Region> _regions = [];
    readonly List<Script> _scripts = [];

    /// <summary>
    /// True when all three lists hold something; one missing or empty asset keeps it false.
    /// </summary>
    public bool IsLoaded => _languages.Count > 0 && _regions.Count > 0 && _scripts.Count > 0;

    internal void Clear()
    {
        _languages.Clear();
        _regions.Clear();
        _scripts.Clear();
    }

    public void Load()
    {
        // Makes a second Load replace the entries instead of doubling them.
        Clear();
        const string Folder = "Configs/Localization/";
        _languages.AddRange(Parse(Folder + "ISO-639", "ISO-639", e => new Language
            {
                Name = Text(e, "Name"),
                Alpha2 = Code<Alpha2>(e, "Alpha2"),
                Alpha3B = Code<Alpha3B>(e, "Alpha3B"),
                Alpha3T = Code<Alpha3T>(e, "Alpha3T"),
            }));
        static Region ReadRegion(Hashtable e) =>
            new(Code<Country2>(e, "Alpha2"), Code<Country3>(e, "Alpha3"), Code<Area>(e, "Numeric"), Text(e, "Name"));
        _regions.AddRange(Parse(Folder + "ISO-3166", "ISO-3166", ReadRegion));
        _scripts.AddRange(Parse(Folder + "ISO-15924", "ISO-15924", e => new Script(Code<Alpha4>(e, "Alpha4"), Text(e, "Name"))));
        // Countries are read first, and an area from the UN list joins them when its number is not
        // among theirs. A country found in both lists thus keeps its ISO entry with the letter
        // codes.
        var known = _regions.Select(r => r.Numeric).ToHashSet();
        foreach (var area in Parse(Folder + "UN-M49", "UN-M.49", ReadRegion))
            if (!known.Contains(area.Numeric))
                _regions.Add(area);
    }

    static string Text(Hashtable e, string key) => e[key] as string ?? "";

    /// <summary>
    /// Accepts a name in any case or a number: "de" gives the member DE, and 276.0 gives the member
    /// with value 276. A missing or unknown code becomes 0, which the value types treat as not set.
    /// </summary>
    static T Code<T>(Hashtable e, string key)
        where T : struct, Enum =>
        e[key] switch
        {
            string name when Enum.TryParse(name, true, out T code) => code,
            double number => (T)Enum.ToObject(typeof(T), (int)number),
            _ => default,
        };

    /// <summary>
    /// A missing asset or member gives an empty list, and items that are not tables are skipped.
    /// </summary>
    public static List<T> Parse<T>(string path, string member, Func<Hashtable, T> read) =>
        Engine.Assets.ByPath<TextAsset>(path)?.Text.HashtableFromJson()[member] is ArrayList items
            ? [.. items.OfType<Hashtable>().Select(read)]
            : [];

    /// <summary>The last equal entry brings its name and all its codes.</summary>
    public static T Get<T>(List<T> values, T value)
        where T : struct, IEquatable<T>
    {
        ArgumentNullException.ThrowIfNull(values);
        // Equality decides what is found: a region with nothing but Alpha2 matches the full entry
        // and comes back with its Alpha3, number and name. Without a match the argument itself is
        // returned.
        int at = values.FindLastIndex(v => v.Equals(value));
        return at < 0 ? value : values[at];
    }

    public Language GetLanguage(Language value) => value.IsEmpty ? value : Get(_languages, value);

    /// <summary>
    /// Two empty regions count as equal, so an empty one is returned early; otherwise it could pick
    /// up a listed entry without codes.
    /// </summary>
    public Region GetRegion(Region value) => value.IsEmpty ? value : Get(_regions, value);

    public Script GetScript(Script value) => value.IsEmpty ? value : Get(_scripts, value);
}
