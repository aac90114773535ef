using System.Collections;

namespace Corvel.Configurations.Json;

/// <summary>Picks an address by a key of the place where the game runs, else "DEFAULT".</summary>
public abstract class UrlMap
{
    public const string DefaultKey = "DEFAULT";
    public const string DefaultURL = "";

    protected UrlMap() { }

    protected UrlMap(Hashtable table) => Load(table);

    public Dictionary<string, string> Map { get; } = [];
    public string Url => GetUrl();
    public abstract string GetKey();

    public string GetUrl() => GetValue(GetKey()) ?? GetValue(DefaultKey) ?? DefaultURL;

    public string? GetValue(string key) => Map.GetValueOrDefault(key);

    public void Load(Hashtable? table)
    {
        Map.Clear();
        foreach (DictionaryEntry e in table ?? [])
            if (e is { Key: string { Length: > 0 } key, Value: string { Length: > 0 } value })
                Map[key] = value;
    }
}
