namespace Corvel.Downloads.Requests;

/// <summary>A download as the downloader and a bulk request see it.</summary>
public interface IAssetRequest
{
    event Action<AssetDownloadRequest>? OnCompleted;
    event Action<AssetDownloadRequest>? OnFailed;
    event Action<AssetDownloadRequest>? OnProgressUpdated;

    /// <summary>Started by another request, so that it takes no slot of its own.</summary>
    bool IsChild { get; set; }
    bool Failed { get; }
    FailReason FailReason { get; set; }
    bool IsComplete { get; }
    string RelativePath { get; }
    Routine? Routine { get; set; }

    bool AbortRequest(AssetDownloader owner);
    System.Collections.IEnumerator ProcessRequest();
    AssetDownloadRequest StartDownload();
}
