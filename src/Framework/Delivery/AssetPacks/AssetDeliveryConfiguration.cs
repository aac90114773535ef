/*
 * Reads two JSON documents in the constructor and answers from memory afterwards. One gives the
 * packs with their delivery modes, which the worker asks for by mode; the other gives the group
 * names that decide whether a location lies in an asset pack.
 */
using System.Collections;
using Corvel.Json;

namespace Corvel.AssetDelivery.Configuration;

/// <summary>Which asset packs there are, and which groups of addressable content lie in them.</summary>
public sealed class AssetDeliveryConfiguration
{
    const string PacksPath = "Configs/PlayAssetPackConfig";
    const string GroupsPath = "Configs/PlayAddressableAssets";

    readonly Dictionary<string, BundleMode> _assetPacks = [];
    readonly List<string> _addressableGroupPacks = [];

    public AssetDeliveryConfiguration()
    {
        // A missing document leaves an empty table, hence no packs, and is not an error.
        var packs = Assets.ByPath<TextAsset>(PacksPath)?.Text.HashtableFromJson() ?? [];
        // Both lists fill one dictionary, so a name that stands in both keeps the mode from
        // "assetBundles".
        foreach (string kind in (string[])["assetBundles", "assetPacks"])
        foreach (var pack in (packs[kind] as ArrayList ?? []).OfType<Hashtable>())
            Add(pack);
        // Names are kept in lower case and later compared exactly: "UI" in the document is found
        // as "ui".
        if (CorvelJson.JSONDecode(Assets.ByPath<TextAsset>(GroupsPath)?.Text) is ArrayList groups)
            _addressableGroupPacks.AddRange(groups.OfType<string>().Select(g => g.ToLowerInvariant()));
    }

    /// <summary>In the order of the document.</summary>
    public IReadOnlyDictionary<string, BundleMode> AssetPacks => _assetPacks;

    void Add(Hashtable pack)
    {
        // TryAdd comes last, so a pack without a name or a known mode never enters the dictionary.
        if (
            pack["name"] is not string { Length: > 0 } name
            || !Enum.TryParse(pack["deliveryMode"] as string, out BundleMode mode)
            || !_assetPacks.TryAdd(name, mode)
        )
            Log.Error($"{PacksPath}: the asset pack '{pack["name"]}' is there twice, or without a known delivery mode.");
    }

    public List<string> GetPacksOfDeliveryMode(BundleMode mode) => [.. _assetPacks.Where(p => p.Value == mode).Select(p => p.Key)];

    public bool IsAddressableGroup(string groupName) => _addressableGroupPacks.Contains(groupName);
}
