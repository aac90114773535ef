namespace Corvel.Downloads.Debug;

public sealed partial class DebugWindow
{
    static class Labels
    {
        public const string WindowHeader = "Asset Downloader Debug Window";
        public const string DebugButton = "Asset\nDownloader\nDebug Window";
        public const string Hide = "Hide";
        public const string Overview = "Overview";
        public const string ServerManifest = "Server Manifest";
        public const string LocalManifest = "Local Manifest";
        public const string Console = "Console";
        public const string Update = "Update";
        public const string DownloadAll = "Download All";
        public const string ScrollFree = "Free Scroll";
        public const string ScrollFixed = "Fixed Scroll";
        public const string Pause = "Pause";
        public const string Resume = "Resume";
        public const string ClearAll = "Clear All Downloaded Assets";
        public const string Refresh = "Refresh Manifest";
        public const string Complete = "Complete";
        public const string None = "None";
        public const string DownloadingFormat = "Downloading file {0} of {1}";
        public const string Hash = "Hash";
        public const string Date = "Date";
        public const string Status = "Status";
        public const string StatusDownloading = "Downloading.";
        public const string StatusOutdated = "Out of Date.";
        public const string StatusUpToDate = "Up To Date.";
        public const string StatusWaiting = "Waiting to download.";
        public const string AddToLocal = "<color=green>Add to Local Manifest</color>";
        public const string RemoveFromLocal = "<color=red>Remove from Local Manifest</color>";
        public const string ConfirmRemove = "<color=red><b>Confirm Remove?</b></color>";
        public const string BoldLabelFormat = "<b>{0}</b>";
        public const string BoldPrefixFormat = "<b>{0}:</b> {1}";
    }
}
