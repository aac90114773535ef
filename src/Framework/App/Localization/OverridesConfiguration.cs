/*
 * Keeps replacement texts from a JSON document in one table per locale ID. Each load builds the
 * tables afresh, and Get hands out a decoded copy that the caller may change.
 */
using System.Collections;
using System.Net;
using Corvel.Configurations.Filtering;
using Corvel.Extensions;
using Corvel.Json;

namespace Corvel.Localization.Configurations;

/// <summary>Texts from afar, by locale.</summary>
public sealed class OverridesConfiguration : FilterableConfiguration
{
    public static class Keys
    {
        public const string DefaultEntry = "en";
    }

    Dictionary<string, Dictionary<string, string>>? _content;

    public override string Key => "LocalizationOverrides";

    protected override void LoadFromJsonFile(JsonFile document)
    {
        _content = [];
        // Takes entries whose value is itself a table and skips the document's own hash entry.
        // Inside a table, values that are not strings are dropped.
        foreach (DictionaryEntry e in document.Values)
            if (e is { Key: string id, Value: Hashtable texts } && id != JsonFile.HashKey)
                _content[id] = texts
                    .Cast<DictionaryEntry>()
                    .Where(t => t is { Key: string, Value: string })
                    .ToDictionary(t => (string)t.Key, t => (string)t.Value!);
    }

    public Dictionary<string, string>? Get(string localeID)
    {
        ArgumentNullException.ThrowIfNull(localeID);
        // Null for an empty ID, before the first load and for an unknown locale. IDs must match in
        // case. HTML entities are decoded at each call, so "&amp;" comes out as "&".
        return localeID.Length > 0 && _content?.GetValueOrDefault(localeID) is { } own
            ? own.ToDictionary(t => t.Key, t => WebUtility.HtmlDecode(t.Value))
            : null;
    }
}
