namespace Corvel.Downloads.FileIO;

/// <summary>The read-only place, which came with the game.</summary>
public class StreamingAssets : AssetDirectory
{
    static bool IsPackaged => AndroidFileHelper.PlugIn is not null;

    public override string PathDirectory => Paths.Shipped;

    public override bool FileExists(string relativePath) =>
        IsPackaged ? AndroidFileHelper.Exists(relativePath) : base.FileExists(relativePath);

    /// <summary>The package can only be asked for files.</summary>
    internal override bool FolderExists(string path) => IsPackaged || base.FolderExists(path);

    public override byte[]? FileReadAllBytes(string relativePath) =>
        IsPackaged ? AndroidFileHelper.ReadAllBytes(relativePath) : base.FileReadAllBytes(relativePath);

    public override string? FileReadAllText(string relativePath) =>
        IsPackaged ? AndroidFileHelper.ReadAllText(relativePath) : base.FileReadAllText(relativePath);
}
