using System.Collections;
using Corvel.Downloads.FileIO;
using Corvel.Json;

namespace Corvel.Downloads.Manifest;

/// <summary>Content files by their relative paths. Paths that lead out of the content folder are left out.</summary>
public abstract class Manifest : IEnumerable<string>
{
    const string Tag = "Manifest";

    protected Dictionary<string, ManifestData?> ManifestInternal = [];
    List<string>? _keys;

    public abstract string LocalFileName { get; }
    public string FilePath => Path.Combine(ManifestManager.PersistentDataPath, LocalFileName);

    /// <summary>Sorted, without the bundles of other platforms.</summary>
    public IReadOnlyList<string> Keys =>
        _keys ??= [.. ManifestInternal.Keys.Where(ManifestManager.IsFileForCurrentPlatform).Order(StringComparer.Ordinal)];

    public ManifestData? this[string path] => ManifestInternal.GetValueOrDefault(path);

    public static T Create<T>()
        where T : Manifest, new() => new();

    public static T FromJSON<T>(string json)
        where T : Manifest, new()
    {
        var manifest = Create<T>();
        manifest.ParseJSON(json);
        return manifest;
    }

    /// <summary>Empty when the device has no such file.</summary>
    public static T CreateOrLoad<T>()
        where T : Manifest, new()
    {
        var manifest = Create<T>();
        string text = File.Exists(manifest.FilePath) ? File.ReadAllText(manifest.FilePath) : "";
        return text.Length > 0 ? FromJSON<T>(text) : manifest;
    }

    protected virtual ManifestData CreateData() => new();

    public void ParseJSON(string json)
    {
        ManifestInternal = [];
        foreach (DictionaryEntry entry in json.HashtableFromJson())
        {
            if (entry.Value is not Hashtable members)
                continue;
            string path = (string)entry.Key;
            if (!ContentPath.IsContent(path))
            {
                Zizorada.LogWarningFormat(Tag, "The manifest names '{0}', which is no content file.", path);
                continue;
            }
            var data = CreateData();
            data.ParseHashtable(members);
            ManifestInternal[path] = data;
        }
        ForgetKeys();
    }

    public string ToJson() => ToJson(Copy());

    /// <summary>Takes long enough for thousands of files to be another thread's work.</summary>
    private protected static string ToJson(List<KeyValuePair<string, object?>> all) => CorvelJson.JSONEncode(all, true, true) ?? "{}";

    /// <summary>All as it is now.</summary>
    private protected List<KeyValuePair<string, object?>> Copy()
    {
        List<KeyValuePair<string, object?>> all = new(ManifestInternal.Count);
        foreach (var (path, data) in ManifestInternal)
            if (data is null)
                Zizorada.Log(Tag, "ManifestData is null!");
            else
                all.Add(new(path, data.Copy()));
        return all;
    }

    public bool Contains(string path) => ManifestInternal.ContainsKey(path);

    /// <summary>Empty for a path that is not listed.</summary>
    public string GetHash(string path) => this[path]?.Hash ?? "";

    protected void ForgetKeys() => _keys = null;

    /// <summary>All keys, sorted, as they are now: entries may be removed meanwhile.</summary>
    public IEnumerator<string> GetEnumerator() => ManifestInternal.Keys.Order(StringComparer.Ordinal).ToList().GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
