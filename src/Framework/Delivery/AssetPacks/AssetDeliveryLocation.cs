/*
 * Splits a bundle's path and key into group, folder and the rest below that folder, once in the
 * constructor. For "data/android/ui_assets_all.bundle" with the key "ui_assets_all.bundle" the
 * group is "ui", the folder "android" and the rest "ui_assets_all.bundle". The group decides
 * whether the bundle comes from an asset pack, the rest is what is sought in it.
 */
namespace Corvel.AssetDelivery.Settings;

/// <summary>Where a bundle of addressable content lies, as its path and name tell.</summary>
[Authored]
public sealed class AssetDeliveryLocation
{
    static readonly char[] s_splitChars = ['\\', '/'];
    static readonly string[] s_knownSuffixes = ["_assets", "_scenes"];

    [Authored("_InternalId")]
    string _internalId = "";

    [Authored("_PrimaryKey")]
    string _primaryKey = "";

    [Authored("_AddressableGroupName")]
    string _addressableGroupName = "";

    [Authored("_AssetPackFolderName")]
    string _assetPackFolderName = "";

    [Authored("_BundleLocationInAssetPack")]
    string _bundleLocationInAssetPack = "";

    [Authored("_EditorPath")]
    string _editorPath = "";

    public AssetDeliveryLocation() { }

    public AssetDeliveryLocation(string internalId, string primaryKey)
    {
        _internalId = internalId;
        _primaryKey = primaryKey;
        _addressableGroupName = FindGroup(primaryKey);
        _assetPackFolderName = FindFolder(internalId, _addressableGroupName);
        // The extra 1 skips the separator: in that example 5 + 7 + 1 = 13. When the folder is the
        // whole path, this lies past the end and the rest stays empty.
        int rest = internalId.IndexOf(_assetPackFolderName, StringComparison.Ordinal) + _assetPackFolderName.Length + 1;
        _bundleLocationInAssetPack = rest < internalId.Length ? internalId[rest..] : "";
        _editorPath = internalId;
    }

    public string InternalId => _internalId;
    public string PrimaryKey => _primaryKey;
    public string AddressableGroupName => _addressableGroupName;
    public string AssetPackFolderName => _assetPackFolderName;
    public string BundleLocationInAssetPack => _bundleLocationInAssetPack;
    public string EditorPath => _editorPath;

    public static string GetPlatform() => "Android";

    static string FindGroup(string key)
    {
        // IndexOf gives -1 for a suffix that is absent, so Max takes the one that is there, or the
        // later of two.
        int end = s_knownSuffixes.Max(s => key.IndexOf(s, StringComparison.OrdinalIgnoreCase));
        return end > 0 ? LastPart(key[..end]) : "";
    }

    static string FindFolder(string path, string group)
    {
        int at = path.IndexOf(group, StringComparison.Ordinal);
        // Cutting at - 1 drops the separator before the group. Without a group, or without a
        // parent above the folder, the whole path is returned.
        return at > 0 && path[..(at - 1)].LastIndexOfAny(s_splitChars) > 0 ? LastPart(path[..(at - 1)]) : path;
    }

    /// <summary>
    /// A separator at index 0 does not count: "/ui" stays as it is.
    /// </summary>
    static string LastPart(string path) => path.LastIndexOfAny(s_splitChars) is > 0 and var slash ? path[(slash + 1)..] : path;

    public override string ToString() => Fields.ToJson(this, true);
}
