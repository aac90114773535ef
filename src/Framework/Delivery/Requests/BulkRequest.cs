/*
 * Holds the identity and the work list of a bulk download. The constructor keeps the given paths
 * with their repeats and passes them through Enqueue, which puts each distinct path into
 * RequestQueue once. The tag and paths also give a hash, by which CreateOrGetRequest decides
 * whether a held request can be used again and on which equality rests. Completion compares
 * _requestsCompleted, which the sending coroutine raises, with the length of RequestQueue.
 */
using System.Collections;

namespace Corvel.Downloads.Requests;

/// <summary>Downloads a list of files, one after another, and reports them as one request.</summary>
public sealed partial class BulkRequest : AssetDownloadRequest, IEnumerable<string>, IEquatable<BulkRequest>
{
    /// <summary>
    /// Fixed at construction: a path enqueued later shows in RequestQueue but not here or in Count.
    /// For a, b, a this holds 3 entries and RequestQueue 2.
    /// </summary>
    readonly List<string> _bundleRelativePaths;
    /// <summary>
    /// Mirrors RequestQueue for quick lookup, as searching the linked list would take longer with
    /// each path; add to both together.
    /// </summary>
    readonly HashSet<string> _queued = [];
    AssetDownloadRequest? _requestThatFailed;
    IAssetRequest? _activeRequest;
    int _requestsCompleted;

    /// <summary>
    /// Nulls and empty strings are dropped and the rest copied, so later changes to the caller's
    /// collection have no effect here.
    /// </summary>
    public BulkRequest(string tag, IEnumerable<string?> paths)
        : this(tag, [.. paths.OfType<string>().Where(path => path.Length > 0)]) { }

    BulkRequest(string tag, List<string> paths)
        : base("", CalculateAssetHash(tag, paths))
    {
        Tag = tag;
        _bundleRelativePaths = paths;
        foreach (string path in paths)
            Enqueue(path);
    }

    /// <summary>Told which file is being worked on.</summary>
    public event Action<AssetDownloadRequest?>? OnFileStartDownload;

    /// <summary>Called with each request that is finished with, also with failed ones when these end nothing.</summary>
    public Action<AssetDownloadRequest>? OnChildRequestSucceeded;

    /// <summary>Each path once.</summary>
    public LinkedList<string> RequestQueue { get; } = new();
    public string Tag { get; }

    /// <summary>Of the paths that were given, repeats included.</summary>
    public int Count => _bundleRelativePaths.Count;
    public int ChildRequestCount => _bundleRelativePaths.Count;

    /// <summary>Whether the first failure ends all of it.</summary>
    public bool AbortOnChildRequestFailed { get; set; } = true;
    /// <summary>
    /// Measured against the distinct paths, because a repeat is fetched once. An empty queue is
    /// complete from the start, 0 == 0.
    /// </summary>
    public override bool IsComplete => RequestQueue.Count == _requestsCompleted;
    public override string RelativePath
    {
        get => "";
        set =>
            throw new InvalidOperationException(
                "You can't set the relative path of a bulk request. The path is controlled by the download process. To assign paths use the Constructor"
            );
    }
    public IAssetRequest? ActiveRequest
    {
        get => _activeRequest;
        private set
        {
            // Setting the same request again raises no event. ResetState writes the field directly
            // and so raises none either.
            if (ReferenceEquals(value, _activeRequest))
                return;
            _activeRequest = value;
            OnFileStartDownload?.Invoke(value as AssetDownloadRequest);
        }
    }

    /// <summary>The one that the downloader holds for the same tag and paths, or a new one.</summary>
    public static BulkRequest CreateOrGetRequest(string tag, IReadOnlyCollection<string?> paths)
    {
        var held = AssetDownloader.Instance.GetBulkDownloadRequest(tag);
        // The downloader finds by tag alone; the hash tells whether the paths are the same too.
        return held is not null && held.HashCode == CalculateAssetHash(tag, paths) ? held : new BulkRequest(tag, paths);
    }

    /// <summary>
    /// A wrapping sum, so the order of the paths does not matter but repeats count. String hashes
    /// differ from one process to the next, so the result must not be stored.
    /// </summary>
    public static int CalculateAssetHash(string tag, IEnumerable<string?> paths)
    {
        int hash = tag.GetHashCode();
        foreach (string? path in paths)
            if (!string.IsNullOrEmpty(path))
                hash = unchecked(hash + path.GetHashCode());
        return hash;
    }

    public void Enqueue(string? path)
    {
        // This test comes first, so a known path is ignored quietly even after the request has
        // finished.
        if (string.IsNullOrEmpty(path) || _queued.Contains(path))
            return;
        // HasStarted is needed because a new, empty request already counts as complete; without it
        // the constructor's first Enqueue would throw.
        if (HasStarted && IsComplete)
            throw new InvalidOperationException(
                "You are trying to enqueue a request to a bulk download request that has already finished."
            );
        _queued.Add(path);
        RequestQueue.AddLast(path);
    }

    public IReadOnlyList<string> GetRelativeBundlePaths() => _bundleRelativePaths;

    public IEnumerator<string> GetEnumerator() => _bundleRelativePaths.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>One step for each path; nothing is loaded.</summary>
    public IEnumerator GetBundleLoadEnumerator()
    {
        foreach (string _ in _bundleRelativePaths)
            yield return null;
    }

    public override AssetDownloadRequest? GetFailingRequest() => _requestThatFailed;

    protected override void OnDisposed()
    {
        base.OnDisposed();
        OnChildRequestSucceeded = null;
    }

    public override AssetDownloadRequest Clone(string relativePath) =>
        throw new NotImplementedException("You can clone an instance of BulkRequest just a relative path");

    public bool Equals(BulkRequest? other) => other is not null && Tag == other.Tag && Count == other.Count && HashCode == other.HashCode;

    public override bool Equals(object? obj) => Equals(obj as BulkRequest);

    public override int GetHashCode() => HashCode;

    /// <summary>
    /// Uses "is null" because == on these operands would call this operator again without end.
    /// </summary>
    public static bool operator ==(BulkRequest? a, BulkRequest? b) => a is null ? b is null : a.Equals(b);

    public static bool operator !=(BulkRequest? a, BulkRequest? b) => !(a == b);

    public override string ToString() =>
        string.Format(
            "{0}, IsChild:{1} Count:{2} Current: {3}",
            GetType().Name,
            IsChild,
            Count,
            ActiveRequest?.RelativePath ?? "No Active Request"
        );
}
