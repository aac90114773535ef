namespace Corvel.Downloads.Requests;

/// <summary>
/// Fetches one remote file, unless the device has it already. Addresses that begin with "app:" name files that came with the
/// game and are never copied.
/// </summary>
public class CachedDownloadRequest
{
    const string Tag = "CachedDownloadRequest";
    const string UnknownServer = "NA";

    readonly DurationTracker _downloadDurationTracker = new();
    readonly DurationTracker _responseDurationTracker = new();
    readonly bool _isRefused;
    WebRequest? _currentProcessingRequest;
    Action? _poll;

    public CachedDownloadRequest(string uri, string? cachePath = null)
    {
        ArgumentNullException.ThrowIfNull(uri);
        RemoteUri = new Uri(uri);
        cachePath ??= Paths.Data;
        string? local = FindLocalPath(cachePath, RemoteUri);
        _isRefused = local is null;
        LocalUri = new Uri(local ?? cachePath);
    }

    /// <summary>Raised for a download and for a file that was there already.</summary>
    public event Action<CachedDownloadRequest>? Completed;
    public event Action<CachedDownloadRequest>? Failed;

    public Uri RemoteUri { get; }
    public Uri LocalUri { get; }
    public ulong KBsDownloaded { get; private set; }

    /// <summary>In kilobytes a second.</summary>
    public double DataTransferSpeed { get; private set; }
    public bool LoadedFromCache { get; private set; }

    /// <summary>Milliseconds to the first bytes; 0 when no frame saw them arrive.</summary>
    public double ResponseTime { get; private set; }

    /// <summary>In milliseconds.</summary>
    public double DownloadTime { get; private set; }
    public string SeverInfo { get; private set; } = UnknownServer;
    public string? Error { get; private set; }
    public bool IsIsHttpError { get; private set; }
    public bool IsNetworkError { get; private set; }
    public long ResponseCode { get; private set; } = -1;

    /// <summary>None for a file that was there already, and after a failure.</summary>
    public byte[]? DownloadedBytes { get; private set; }

    /// <summary>The place of a remote file below a folder. Host and query play no part.</summary>
    public static Uri ToLocalUri(string cachePath, Uri remoteUri)
    {
        ArgumentNullException.ThrowIfNull(cachePath);
        ArgumentNullException.ThrowIfNull(remoteUri);
        string path = FindLocalPath(cachePath, remoteUri)
            ?? throw new ArgumentException($"The address '{remoteUri}' leaves its folder.", nameof(remoteUri));
        return new Uri(path);
    }

    static string? FindLocalPath(string folder, Uri remote)
    {
        string path = PathOf(remote);
        string? file =
            remote.Scheme == ShippedFiles.Scheme ? ShippedFiles.Find(path)
            : Paths.TryJoin(folder, path, out string joined) ? joined
            : null;
        return file is not null && new Uri(file).LocalPath == file ? file : null; // some names a Uri reads as another file's
    }

    /// <summary>Relative, and encoded once, as `Paths` wants it.</summary>
    internal static string PathOf(Uri uri) => Uri.UnescapeDataString(uri.AbsolutePath).TrimStart('/').Replace("%", "%25");

    /// <summary>A file that is on the device completes inside the call.</summary>
    public void Send()
    {
        if (!_isRefused && File.Exists(LocalUri.LocalPath))
        {
            LoadedFromCache = true;
            Completed?.Invoke(this);
            return;
        }
        if (_isRefused)
        {
            Error = "The address leaves its folder.";
            MainThread.Post(() => Failed?.Invoke(this));
            return;
        }
        Zizorada.Log(Tag, $"Downloading {RemoteUri}");
        _downloadDurationTracker.BeginInMilliseconds();
        _responseDurationTracker.BeginInMilliseconds();
        _currentProcessingRequest = Web.Send("GET", RemoteUri.AbsoluteUri, checkCertificate: CertificateCheck);
        _currentProcessingRequest.Completed += _ => OnFinished(_currentProcessingRequest);
        _poll = PollFirstBytes;
        MainThread.Post(_poll);
    }

    static Func<System.Security.Cryptography.X509Certificates.X509Certificate2, bool>? CertificateCheck =>
        App.Platform == Platform.Android ? certificate => new CorvelCertificateHandler().ValidateCertificate(certificate.RawData) : null;

    /// <summary>Asks once a frame.</summary>
    void PollFirstBytes()
    {
        if (_poll is null)
            return;
        if (_currentProcessingRequest is { ReceivedBytes: > 0 })
        {
            ResponseTime = _responseDurationTracker.EndInMilliseconds();
            _poll = null;
            return;
        }
        MainThread.Post(_poll);
    }

    void OnFinished(WebRequest request)
    {
        _poll = null;
        Error = request.Error;
        IsIsHttpError = request.State == WebState.ProtocolError;
        IsNetworkError = request.State == WebState.ConnectionError;
        ResponseCode = request.ResponseCode;
        if (request.State != WebState.Success)
        {
            Failed?.Invoke(this);
            return;
        }
        KBsDownloaded = (ulong)request.ReceivedBytes / 1024;
        DownloadTime = Math.Max(1, _downloadDurationTracker.EndInMilliseconds());
        DataTransferSpeed = Math.Truncate(KBsDownloaded / (DownloadTime / 1000));
        SeverInfo = request.ResponseHeaders.GetValueOrDefault("Server", UnknownServer);
        DownloadedBytes = request.Bytes;
        Completed?.Invoke(this);
    }
}
