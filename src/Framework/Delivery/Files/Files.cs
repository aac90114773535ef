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

    /// <summary>Makes the folder when it turns out to be missing: to look for it each time costs as much as the file.</summary>
    internal static T InFolderOf<T>(string path, Func<T> write)
    {
        try
        {
            return write();
        }
        catch (IOException e) when (e is DirectoryNotFoundException or FileNotFoundException) // the latter when another thread makes it
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            return write();
        }
    }

    internal static void InFolderOf(string path, Action write) => InFolderOf(path, () =>
        {
            write();
            return true;
        });

    public static bool Exists(string relativePath) => GetAssetLocationOnDisk(relativePath) != DownloadAssetLocation.None;

    public static DownloadAssetLocation GetAssetLocationOnDisk(string relativePath)
    {
        if (PersistentAssets.Exists(relativePath))
            return DownloadAssetLocation.PersistentData;
        return StreamingAssets.Exists(relativePath) ? DownloadAssetLocation.StreamingAssets : DownloadAssetLocation.None;
    }
}
