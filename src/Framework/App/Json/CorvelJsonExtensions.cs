using System.Collections;

namespace Corvel.Json;

public static class CorvelJsonExtensions
{
    /// <summary>An empty table for anything that is no object.</summary>
    public static Hashtable HashtableFromJson(this string? json) => CorvelJson.JSONDecode(json) as Hashtable ?? [];

    public static string? ToJson(this Hashtable table, bool sortKeysAlphabetically = false) =>
        CorvelJson.JSONEncode(table, false, sortKeysAlphabetically);

    public static string? ToJson(this Dictionary<string, string> map) => CorvelJson.JSONEncode(map);
}
