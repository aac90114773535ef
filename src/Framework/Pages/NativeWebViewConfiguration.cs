/*
 * Reads two optional lists of domains from a JSON document and hands them out joined by commas,
 * the form in which NativeWebViewWorker splits them again.
 */
using System.Collections;
using Corvel.Configurations.Filtering;
using Corvel.Json;

namespace Corvel.WebViews;

/// <summary>Which domains may be led to. Pages of the game itself are always allowed.</summary>
public sealed class NativeWebViewConfiguration : FilterableConfiguration
{
    const string WhitelistKey = "Whitelist";
    const string BlacklistKey = "Blacklist";

    string[]? _whitelist;
    string[]? _blacklist;

    public override string Key => "NativeWebView";
    public string Whitelist => string.Join(',', _whitelist ?? []);
    public string Blacklist => string.Join(',', _blacklist ?? []);
    public bool HasWhitelist => _whitelist is { Length: > 0 };
    public bool HasBlacklist => _blacklist is { Length: > 0 };

    protected override void LoadFromJsonFile(JsonFile document)
    {
        if (document == null)
            return;
        Read(document, WhitelistKey, ref _whitelist);
        Read(document, BlacklistKey, ref _blacklist);
    }

    /// <summary>
    /// A missing key keeps the list it had; a value that is not an array sets it to null. Entries
    /// that are not strings are dropped: ["a", 5, "b"] is later handed out as "a,b".
    /// </summary>
    static void Read(JsonFile document, string key, ref string[]? list)
    {
        if (!document.Values.ContainsKey(key))
            return;
        list = (document.Values[key] as ArrayList)?.OfType<string>().ToArray();
        if (list is not null)
            Zizorada.Log(nameof(NativeWebViewConfiguration), $"Loading NativeWebView {key} from Config.");
    }
}
