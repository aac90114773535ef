/*
 * Decides whether a content file must be fetched again, by comparing a description of it with the
 * one kept beside the content. LoadFromDisk reads either; OverwriteAssetManifest then copies the
 * new one over the kept one. Copy only once the content is in place, because from then on
 * RequiresContentDownload answers false.
 */
using Corvel.Downloads.FileIO;
using Corvel.Json;

namespace Corvel.Downloads.Manifest;

/// <summary>The description of one content file, fetched before the file itself.</summary>
public sealed class ManifestEntry(string? relativePath, string? assetFileHash, string? engineVersion) : IEquatable<ManifestEntry>
{
    public const string RequestExtension = ".manifest";
    public const string AssetExtension = ".asset_manifest";
    const int HashStart = 84696351;
    const int HashFactor = 16777619;

    public string RelativePath = relativePath ?? "";
    public string AssetFileHash = assetFileHash ?? "";

    /// <summary>Empty when the host does not say what built the content.</summary>
    public string? EngineVersion = engineVersion;

    /// <summary>Where the entry was read.</summary>
    public string FilePath = "";

    /// <summary>None when there is no readable entry at that path.</summary>
    public static ManifestEntry? LoadFromDisk(string relativePath)
    {
        if (!Files.PersistentAssets.TryResolve(relativePath, out string file) || !File.Exists(file))
            return null;
        var members = File.ReadAllText(file).HashtableFromJson();
        if (members.Count == 0)
            return null;
        // A missing engine version becomes empty, which Equals takes as unknown.
        return new ManifestEntry(
            members[nameof(RelativePath)] as string ?? file,
            members[nameof(AssetFileHash)] as string,
            members[nameof(EngineVersion)] as string ?? ""
        )
        {
            FilePath = file,
        };
    }

    /// <summary>
    /// Only the last extension is replaced: "Bundles/a.bundle" leads to "Bundles/a.asset_manifest".
    /// </summary>
    string AssetManifestPath => Path.ChangeExtension(RelativePath, AssetExtension);

    /// <summary>The entry that stands beside the content on the device.</summary>
    public ManifestEntry? GetAssetManifest() => RelativePath.Length == 0 ? null : LoadFromDisk(AssetManifestPath);

    /// <summary>
    /// The operator compares members, not references, so a freshly loaded entry can match.
    /// </summary>
    public bool RequiresContentDownload() => GetAssetManifest() is not { } known || known != this;

    /// <summary>This entry now stands beside the content.</summary>
    public void OverwriteAssetManifest()
    {
        // Copies the file's bytes, so members that this class does not read survive. FilePath must
        // be set, as LoadFromDisk does.
        if (Files.PersistentAssets.TryResolve(AssetManifestPath, out string place))
            SafeFile.Write(place, File.ReadAllBytes(FilePath));
    }

    public bool Equals(ManifestEntry? other)
    {
        if (other is null || RelativePath != other.RelativePath || AssetFileHash != other.AssetFileHash)
            return false;
        // Versions count only when both are known: "1" equals "" but not "2".
        return string.IsNullOrEmpty(EngineVersion) || string.IsNullOrEmpty(other.EngineVersion) || EngineVersion == other.EngineVersion;
    }

    public override bool Equals(object? obj) => Equals(obj as ManifestEntry);

    /// <summary>
    /// Tests with "is null", as "==" would call this operator again without end.
    /// </summary>
    public static bool operator ==(ManifestEntry? a, ManifestEntry? b) => a is null ? b is null : a.Equals(b);

    public static bool operator !=(ManifestEntry? a, ManifestEntry? b) => !(a == b);

    public override int GetHashCode()
    {
        // The products exceed an int and must wrap, even in a checked build.
        unchecked
        {
            int hash = (HashStart ^ RelativePath.GetHashCode()) * HashFactor;
            hash = (hash ^ AssetFileHash.GetHashCode()) * HashFactor;
            return hash ^ (EngineVersion ?? "").GetHashCode();
        }
    }
}
