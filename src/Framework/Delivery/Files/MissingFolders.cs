namespace Corvel.Downloads.FileIO;

/// <summary>Looks for each folder once, so that nobody looks for thousands of files in folders that are not there.</summary>
sealed class MissingFolders
{
    readonly Dictionary<string, bool> known = [];

    /// <summary>True when the file can't be there, as its folder was missing when that was asked first.</summary>
    public bool HoldFile(AssetDirectory place, string path)
    {
        var folder = Path.GetDirectoryName(path.AsSpan());
        var byFolder = known.GetAlternateLookup<ReadOnlySpan<char>>();
        if (byFolder.TryGetValue(folder, out bool isMissing))
            return isMissing;
        isMissing = !place.FolderExists(folder.ToString());
        byFolder[folder] = isMissing;
        return isMissing;
    }
}
