namespace Corvel.Downloads.FileIO;

public enum DownloadAssetLocation
{
    None,
    PersistentData,
    StreamingAssets,
}
