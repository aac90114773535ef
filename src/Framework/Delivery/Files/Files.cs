namespace Corvel.Downloads.FileIO;

/// <summary>A content file by its relative path: a downloaded copy goes before the one that came with the game.</summary>
public static class Files
{
    public static readonly StreamingAssets StreamingAssets = new();
    public static readonly PersistentAssets PersistentAssets = new();

    /// <summary>Empty when there is no copy.</summary>
    public static string GetLocalPath(string relativePath)
    {
        if (PersistentAssets.TryResolve(relativePath, out string path) && PersistentAssets.FileExists(path))
            return path;
        return StreamingAssets.TryResolve(relativePath, out path) && StreamingAssets.FileExists(path) ? path : "";
    }

    public static bool Exists(string relativePath) => GetAssetLocationOnDisk(relativePath) != DownloadAssetLocation.None;

    public static DownloadAssetLocation GetAssetLocationOnDisk(string relativePath)
    {
        if (PersistentAssets.Exists(relativePath))
            return DownloadAssetLocation.PersistentData;
        return StreamingAssets.Exists(relativePath) ? DownloadAssetLocation.StreamingAssets : DownloadAssetLocation.None;
    }
}
