using Corvel.Analytics;
using Corvel.Hardware.Devices;
using Corvel.Hardware.Services;

namespace Corvel.Downloads.Requests;

/// <summary>
/// Remote pictures by their address: fetched once, kept on the device, handed out as textures. Every download ends in its
/// callback, whether it succeeded or not; for a file that is there already, that happens inside the call.
/// </summary>
public partial class ContentProvider
{
    const string Tag = "ContentProvider";
    const string DownloadFailedEvent = "CorvelNetworkHubImageDownloadFailed";
    const string DiskWriteFailedEvent = "CorvelNetworkHubImageDiskWriteFail";
    const long LeastFreeBytes = 1000000;

    sealed record RequestInfo(string Uri, Action? Completed);

    readonly List<RequestInfo> _activeRequestInfos = [];
    readonly Dictionary<string, string> _uriRequest = [];
    bool _canSaveToDevice = true;

    public event Action<CachedDownloadRequest>? DownloadCompleted;
    public event Action<CachedDownloadRequest>? DownloadFailed;

    /// <summary>Called when a success leaves nothing to wait for.</summary>
    public Action? RequestCompleted;

    /// <summary>How many addresses have a local file.</summary>
    public int TextureCount => _uriRequest.Count;

    public void Download(string uri, Action? callback = null, CleanupCacheRequestInfo? cleanupCacheRequestInfo = null)
    {
        ArgumentNullException.ThrowIfNull(uri);
        QueueRequest([uri], callback, cleanupCacheRequestInfo);
    }

    /// <summary>Downloads them all. The callback runs once for each.</summary>
    public void QueueRequest(IReadOnlyList<string> uris, Action? callback = null, CleanupCacheRequestInfo? cleanupCacheRequestInfo = null)
    {
        ArgumentNullException.ThrowIfNull(uris);
        CachedDownloadRequest[] requests = [.. uris.Select(uri => new CachedDownloadRequest(uri))];
        foreach (string uri in uris)
        {
            Mark(uri, cleanupCacheRequestInfo);
            _activeRequestInfos.Add(new RequestInfo(uri, callback));
        }
        foreach (var request in requests)
            Download(request);
    }

    void Mark(string uri, CleanupCacheRequestInfo? cleanup)
    {
        if (cleanup is null)
            return;
        cleanup.Uri = uri;
        QueueCachedAssetsCleanup(cleanup);
    }

    void Download(CachedDownloadRequest request)
    {
        request.Completed += OnRequestCompleted;
        request.Failed += OnRequestFailed;
        request.Send();
    }

    void OnRequestCompleted(CachedDownloadRequest request)
    {
        Unsubscribe(request);
        _uriRequest[request.RemoteUri.AbsoluteUri] = request.LocalUri.LocalPath;
        if (CanSaveToDevice(request))
            SaveToDisk(request);
        FinishOne(request);
        DownloadCompleted.InvokeEach(request);
        if (_activeRequestInfos.Count == 0)
            RequestCompleted.InvokeEach();
    }

    void OnRequestFailed(CachedDownloadRequest request)
    {
        Unsubscribe(request);
        FinishOne(request);
        Zizorada.LogWarning(Tag, request.RemoteUri.ToString());
        CorvelTelemetry.LogDebug(
            DownloadFailedEvent,
            new Dictionary<string, string>
            {
                ["Error"] = request.Error ?? "",
                ["ErrorCode"] = request.ResponseCode.ToString(System.Globalization.CultureInfo.InvariantCulture),
                ["Filename"] = request.RemoteUri.AbsoluteUri,
            }
        );
        DownloadFailed.InvokeEach(request);
    }

    void Unsubscribe(CachedDownloadRequest request)
    {
        request.Completed -= OnRequestCompleted;
        request.Failed -= OnRequestFailed;
    }

    void FinishOne(CachedDownloadRequest request)
    {
        int at = _activeRequestInfos.FindIndex(info => info.Uri == request.RemoteUri.OriginalString);
        if (at < 0)
            return;
        var finished = _activeRequestInfos[at];
        _activeRequestInfos.RemoveAt(at);
        finished.Completed.InvokeEach();
    }

    /// <summary>Once the disk was found full nothing is written any more.</summary>
    bool CanSaveToDevice(CachedDownloadRequest request)
    {
        if (!_canSaveToDevice)
            return false;
        long free = CoreServices.Get<IHardwareService>()?.GetDevice<IStorage>()?.AvailableFreeSpace ?? 0;
        if (free > LeastFreeBytes)
            return true;
        _canSaveToDevice = false;
        CorvelTelemetry.LogDebug(
            DiskWriteFailedEvent,
            new Dictionary<string, string> { ["Error"] = "DiskFull", ["Filename"] = request.RemoteUri.AbsoluteUri }
        );
        return false;
    }

    static void SaveToDisk(CachedDownloadRequest request)
    {
        if (request.DownloadedBytes is not { Length: > 0 } body)
            return;
        try
        {
            SafeFile.Write(request.LocalUri.LocalPath, body);
            Zizorada.LogFormat(Tag, "Saved {0}", request.RemoteUri);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Zizorada.LogErrorFormat(Tag, "Error writing to file '{0}': {1}", request.RemoteUri, e.Message);
        }
    }

    /// <summary>None when the address has no finished download.</summary>
    public Texture? GetTextureForUri(string uri)
    {
        if (string.IsNullOrEmpty(uri))
            throw new ArgumentNullException(nameof(uri));
        return _uriRequest.TryGetValue(uri, out string? path) ? LoadTexture(path) : null;
    }

    /// <summary>Like `GetTextureForUri`, but an empty address gives none, and a missing picture a warning.</summary>
    public Texture? GetTextureForRemoteUri(string? assetUri)
    {
        if (string.IsNullOrEmpty(assetUri))
            return null;
        var texture = GetTextureForUri(assetUri);
        if (texture is null)
            Zizorada.LogWarning(Tag, assetUri);
        return texture;
    }

    /// <summary>An empty texture when there is no picture, never none.</summary>
    public Texture LoadTexture(string filePath)
    {
        ArgumentNullException.ThrowIfNull(filePath);
        byte[] bytes = File.Exists(filePath) ? File.ReadAllBytes(filePath) : [];
        var texture = (bytes.Length > 0 ? Texture.FromBytes(bytes) : null) ?? new Texture(1, 1);
        texture.Name = Path.GetFileNameWithoutExtension(filePath);
        return texture;
    }

    public bool IsAssetAvailable(string assetUri) => File.Exists(LocalPath(assetUri));

    /// <summary>Empty when the address has no finished download.</summary>
    public string LocalPath(string assetUri) => _uriRequest.GetValueOrDefault(assetUri, "");
}
