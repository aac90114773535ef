using System.Collections;
using Corvel.Downloads.FileIO;

namespace Corvel.Downloads.Requests;

/// <summary>
/// One download of one file of the content host. A routine that waits on it goes on when the attempt has ended. Failures raise
/// no error: they stand in `FailReason`.
/// </summary>
public abstract partial class AssetDownloadRequest : IAssetRequest, IWaiting, IDisposable, ICloneable
{
    const string Tag = "AssetDownloadRequest";
    const float DefaultTimeoutDuration = 120;

    readonly HashSet<AssetDownloadRequest> _joined = []; // they want the same file
    string _relativePath = "";

    protected AssetDownloadRequest(string relativeBundlePath, int hashcode)
    {
        _relativePath = relativeBundlePath;
        HashCode = hashcode;
    }

    protected AssetDownloadRequest(string relativeBundlePath)
        : this(relativeBundlePath, relativeBundlePath.GetHashCode()) { }

    public int HashCode { get; }
    public bool IsChild { get; set; }
    public bool IsCancelled { get; private set; }
    public bool IsDownloading { get; protected set; }
    public bool HasStarted { get; protected set; }
    public FailReason FailReason { get; set; }

    /// <summary>The downloader has it. To start it again changes nothing before its end is told.</summary>
    internal bool IsHeld { get; private set; }

    /// <summary>It waits for its turn, or runs.</summary>
    internal bool IsPending => !IsCancelled && (!HasStarted || IsDownloading);
    public Routine? Routine { get; set; }

    /// <summary>Seconds without progress, or spent on a very slow line, that end an attempt.</summary>
    public float TimeoutDuration { get; set; } = DefaultTimeoutDuration;

    public virtual string RelativePath
    {
        get => _relativePath;
        set => _relativePath = value;
    }
    public virtual bool IsComplete => !IsDownloading && HasStarted && !Failed;

    /// <summary>From 0 to 1. A new attempt begins where the last one was.</summary>
    public virtual float Progress { get; set; }
    public bool Failed => FailReason != FailReason.None;
    public string RemoteUri => GetRemoteUri();
    public string PersistentUri => GetPersistentUri();

    bool IWaiting.KeepWaiting => IsPending;

    public static AssetDownloadRequest CreateRequest(string relativePath) => RequestFactory.CreateRequest(relativePath);

    /// <summary>Content bundles are there to be loaded once all of the request has come.</summary>
    public virtual void LoadAll()
    {
        if (!HasStarted)
            throw new InvalidOperationException("The bundle requests have not started so there is no bundles to load");
        if (IsDownloading)
            throw new InvalidOperationException("The bundle requests have not completed downloading so we are unable to load all");
    }

    public virtual AssetDownloadRequest? GetFailingRequest() => Failed ? this : null;

    /// <summary>Starts a new request, and one that failed or was aborted; a completed one stays as it is.</summary>
    public virtual AssetDownloadRequest StartDownload()
    {
        if (HasStarted && !Failed || IsDownloading)
            return this;
        AssetDownloader.Instance.Download(this);
        return this;
    }

    /// <summary>Nothing of an earlier attempt counts any more.</summary>
    internal void Hold()
    {
        ResetState();
        StartAgain = null;
        IsHeld = true;
    }

    /// <summary>The other wants the same file: what becomes of this one becomes of it.</summary>
    internal void Join(AssetDownloadRequest other)
    {
        other.Hold();
        other.HasStarted = true;
        other.IsDownloading = true;
        _joined.Add(other);
    }

    void UpdateJoined()
    {
        _joined.RemoveWhere(other => !other.IsHeld); // aborted meanwhile
        foreach (var other in _joined)
        {
            other.HasStarted = HasStarted;
            other.IsCancelled = IsCancelled;
            other.IsDownloading = IsDownloading;
            other.FailReason = FailReason;
            other.Progress = Progress;
        }
    }

    /// <summary>Before its end is told: who hears of it may start it again.</summary>
    internal void LetGo()
    {
        AssetDownloader.Instance.Remove(this);
        IsHeld = false;
        UpdateJoined();
        foreach (var other in _joined)
            other.IsHeld = false;
        _joined.Clear();
    }

    public IEnumerator ProcessRequest() => Send();

    /// <summary>True when it was downloading.</summary>
    public bool AbortRequest(AssetDownloader owner) => OnRequestAborted(owner);

    protected virtual bool OnRequestAborted(AssetDownloader owner)
    {
        bool wasDownloading = IsDownloading;
        Routine?.Stop();
        HasStarted = false;
        IsCancelled = true;
        IsDownloading = false;
        OnFail(FailReason.Cancelled);
        ClearTransfer();
        OnComplete();
        return wasDownloading;
    }

    protected virtual string GetRemoteUri() => AssetLocator.GetRemoteUri(RelativePath);

    protected virtual string GetPersistentUri() => Files.PersistentAssets.RelativeToAbsolutePath(RelativePath);

    protected virtual string GetStreamingUri() => Files.StreamingAssets.RelativeToAbsolutePath(RelativePath);

    /// <summary>A fresh request of the same kind for a path.</summary>
    public abstract AssetDownloadRequest Clone(string relativePath);

    public object Clone() => Clone(RelativePath);

    public void Dispose() => OnDisposed();

    public override int GetHashCode() => HashCode;

    public override string ToString() => string.Format("{0}, IsChild:{1} Current: {2}", GetType().Name, IsChild, RelativePath);
}
