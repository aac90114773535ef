namespace Corvel.Downloads.FileIO;

/// <summary>Looks for each folder once, so that nobody looks for thousands of files in folders that are not there.</summary>
sealed class MissingFolders
{
    /// <summary>Where a file can't be, as its folder was missing when that was asked first.</summary>
    public readonly record struct Places(bool Own, bool Shipped, bool Half);

    readonly Dictionary<string, Places> _known = [];

    public Places Around(string relativePath)
    {
        var folder = Path.GetDirectoryName(relativePath.AsSpan());
        var byFolder = _known.GetAlternateLookup<ReadOnlySpan<char>>();
        if (!byFolder.TryGetValue(folder, out var places))
            byFolder[folder] = places = LookFor(folder.ToString());
        return places;
    }

    static Places LookFor(string folder) =>
        new(
            IsMissing(Files.PersistentAssets, folder),
            IsMissing(Files.StreamingAssets, folder),
            IsMissing(Files.PersistentAssets, Path.Combine(AssetDownloadHandler.WorkingDirectory, folder))
        );

    static bool IsMissing(AssetDirectory place, string folder) => !place.FolderExists(place.RelativeToAbsolutePath(folder));
}
