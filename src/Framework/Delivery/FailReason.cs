namespace Corvel.Downloads;

public enum FailReason
{
    None,
    Cancelled,
    CannotConnectToInternet,
    DiskFull,
    InvalidResponse,
    InvalidRequest,
    ManifestOfflineRequiresDownload,
    TimeOut,
}
