namespace Corvel.Downloads.Requests;

public partial class ContentProvider
{
    /// <summary>Says that the file of an address is in use, and which folder may be swept of all that nobody uses.</summary>
    public class CleanupCacheRequestInfo(string baseUri)
    {
        public string? Uri;

        /// <summary>Names a folder with "/" at its end, else the folder that it lies in.</summary>
        public string BaseUri { get; } = baseUri;
    }

    readonly Queue<CleanupCacheRequestInfo> _queuedCleanupRequests = new();
    readonly HashSet<string> _cachedAssets = [];
    CleanupCacheRequestInfo? _currentCleanupCacheRequest;
    int _cleanupRequestsCount;
    int _cleanupRequestsRequired;

    /// <summary>Each owner that takes part in cleaning calls it once, at its start: nothing is swept before all have spoken.</summary>
    public void RequiresCachedAssetCleanup() => _cleanupRequestsRequired++;

    public void QueueCachedAssetsCleanup(CleanupCacheRequestInfo cleanupCacheRequestInfo)
    {
        ArgumentNullException.ThrowIfNull(cleanupCacheRequestInfo);
        _queuedCleanupRequests.Enqueue(cleanupCacheRequestInfo);
        if (_currentCleanupCacheRequest is null)
            DequeueAssetCleanup();
    }

    void DequeueAssetCleanup()
    {
        while (_queuedCleanupRequests.TryDequeue(out _currentCleanupCacheRequest))
        {
            if (!string.IsNullOrEmpty(_currentCleanupCacheRequest.Uri) && FindPlace(_currentCleanupCacheRequest.Uri) is { } used)
                _cachedAssets.Add(used);
            _cleanupRequestsCount++;
            if (_cleanupRequestsCount < _cleanupRequestsRequired)
                continue;
            CleanupCachedAssets(_currentCleanupCacheRequest.BaseUri);
            break;
        }
        _currentCleanupCacheRequest = null;
    }

    void CleanupCachedAssets(string baseUri)
    {
        if (FindPlace(baseUri) is not { } place)
            return;
        string folder = Path.GetDirectoryName(place)!;
        bool holdsTheSaves = Path.GetFullPath(folder) == Path.TrimEndingDirectorySeparator(Path.GetFullPath(Paths.Data));
        if (holdsTheSaves || !Directory.Exists(folder))
            return;
        foreach (string file in Directory.GetFiles(folder))
            if (!_cachedAssets.Contains(file))
                File.Delete(file);
    }

    /// <summary>None for what came with the game and for what leaves the data folder.</summary>
    static string? FindPlace(string address)
    {
        var uri = new Uri(address);
        bool isRemote = uri.Scheme != ShippedFiles.Scheme;
        return isRemote && Paths.TryJoin(Paths.Data, CachedDownloadRequest.PathOf(uri), out string path) ? path : null;
    }
}
