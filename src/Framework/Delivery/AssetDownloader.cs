/*
 * Decides when each download request runs and hands its work to a routine. Download merges a
 * request with a pending one for the same path or holds it, then Admit puts it aside while
 * yielding, queues it when the slots are full, or starts it. RequestWrapperRoutine counts the
 * slot, waits for the request to finish and then lets queued ones in. Child requests take no slot,
 * since their parent may be waiting for them. A file may also be sent ahead, before its request is
 * started; that transfer is taken over in Download.
 */
using System.Collections;
using Corvel.Downloads.FileIO;
using Corvel.Downloads.Manifest;
using Corvel.Downloads.Requests;
using Corvel.Downloads.Utilities;
using Corvel.Localization.Services;

namespace Corvel.Downloads;

/// <summary>
/// Runs all downloads. Two for the same file become one; those beyond the limit wait in order. In the background all of them are
/// aborted.
/// </summary>
public sealed class AssetDownloader : SingletonComponent<AssetDownloader>
{
    const int NoLimit = -1;

    readonly Dictionary<string, AssetDownloadRequest> _held = []; // all but bulk requests, by path
    readonly Dictionary<string, AssetDownloadRequest> _sentAhead = []; // their files come, though nobody has asked for them yet
    readonly HashSet<AssetDownloadRequest> _yieldedRequests = new(ReferenceEqualityComparer.Instance);
    readonly LinkedList<AssetDownloadRequest> _pendingRequestQueue = new();
    /// <summary>
    /// Running requests that are no child. Only RequestWrapperRoutine changes it, once up and once
    /// down.
    /// </summary>
    int _allocatedRequestSlots;
    int _maxConcurrentRequests = NoLimit;

    public HashSet<AssetDownloadRequest> ActiveDownloadRequests { get; } = new(ReferenceEqualityComparer.Instance);

    /// <summary>New requests are held back.</summary>
    public bool IsYieldingRequests { get; set; }

    /// <summary>At least one request runs that is nobody's child.</summary>
    public bool IsDownloading => _allocatedRequestSlots > 0;

    /// <summary>How many may run at once; below 1 any number.</summary>
    public int MaxConcurrentRequests
    {
        get => _maxConcurrentRequests;
        set
        {
            _maxConcurrentRequests = value;
            // A higher limit takes effect at once; a lower one stops nothing that already runs.
            StartQueued();
        }
    }

    /// <summary>
    /// Builds a new collection on each call, so callers can abort requests while looping over it.
    /// </summary>
    IEnumerable<AssetDownloadRequest> AllHeld => [.. ActiveDownloadRequests, .. _pendingRequestQueue, .. _yieldedRequests];

    public void SetMaxConcurrentRequests(int maxConcurrentRequests)
    {
        if (maxConcurrentRequests == 0)
            throw new ArgumentException(
                "The value for maxConcurrentRequests MUST be bigger then 0 or -1 for unlimited requests.",
                nameof(maxConcurrentRequests)
            );
        MaxConcurrentRequests = maxConcurrentRequests;
    }

    // --- requests

    public void Download(AssetDownloadRequest request)
    {
        if (request.IsHeld)
        {
            // A held request that is still pending needs nothing more. One that is just ending is
            // started again afterwards through StartAgain.
            if (!request.IsPending) // its listeners are hearing of its end
                request.StartAgain = _ => request.StartDownload();
            return;
        }
        // Bulk requests have no entry by path, so they are neither merged nor checked for one.
        if (request is not BulkRequest)
        {
            if (string.IsNullOrEmpty(request.RelativePath))
                throw new ArgumentException("You can't start a request without defining it's FilePath.", nameof(request));
            if (GetRequest(request.RelativePath) is AssetDownloadRequest other)
            {
                other.Join(request);
                return;
            }
            // May replace the entry of a request that is ending, as GetRequest returns only
            // pending ones.
            _held[request.RelativePath] = request;
            // When the request was itself the one sent ahead, leaving the table is enough;
            // otherwise it takes the transfer over from the other.
            if (_sentAhead.Remove(request.RelativePath, out var early) && !ReferenceEquals(early, request))
                request.TakeOver(early);
        }
        request.Hold();
        Admit(request);
    }

    /// <summary>Lets the file of a request come before that is started. False when it is on its way already.</summary>
    internal bool SendAhead(AssetDownloadRequest request, MissingFolders missing)
    {
        // TryAdd also reserves the path, so a second request for it gets false.
        if (GetRequest(request.RelativePath) is not null || !_sentAhead.TryAdd(request.RelativePath, request))
            return false;
        request.SendAhead(missing);
        return true;
    }

    /// <summary>The request will not be started.</summary>
    internal void TakeBack(AssetDownloadRequest request)
    {
        // Another request may hold the path by now; its entry has to stay.
        if (_sentAhead.TryGetValue(request.RelativePath, out var known) && ReferenceEquals(known, request))
            _sentAhead.Remove(request.RelativePath);
        request.ClearTransfer();
    }

    void Admit(AssetDownloadRequest request)
    {
        // With a limit of 2 and two running, a third request waits, while a child starts
        // regardless. Yielding comes first and holds back children too.
        bool isFull = _maxConcurrentRequests > 0 && _allocatedRequestSlots >= _maxConcurrentRequests;
        if (IsYieldingRequests)
            _yieldedRequests.Add(request);
        else if (isFull && !request.IsChild)
            _pendingRequestQueue.AddLast(request);
        else
            StartRoutine(RequestWrapperRoutine(request));
    }

    /// <summary>Somebody waits for it who may hold the slot that it waits for.</summary>
    internal void Advance(AssetDownloadRequest request)
    {
        // Only queued requests are moved up. With a limit of 1, a parent in the only slot would
        // otherwise wait forever for a request queued behind it.
        if (!_pendingRequestQueue.Remove(request))
            return;
        request.IsChild = true;
        Admit(request);
    }

    IEnumerator RequestWrapperRoutine(AssetDownloadRequest request)
    {
        // Read once, so a later change of IsChild cannot upset the slot count.
        bool takesSlot = !request.IsChild;
        if (takesSlot)
            _allocatedRequestSlots++;
        ActiveDownloadRequests.Add(request);
        // Cleared first, so that the assignment below keeps a newer routine if one was set in the
        // meantime.
        request.Routine = null;
        var routine = StartRoutine(request.ProcessRequest());
        request.Routine ??= routine; // a listener may have started it again by now
        if (routine is { IsDone: false })
            yield return routine;
        if (routine is { HasFailed: true })
            AbortRequest(request); // somebody may wait for its end
        if (!takesSlot)
            yield break;
        _allocatedRequestSlots--;
        StartQueued();
    }

    /// <summary>It has ended.</summary>
    internal void Remove(AssetDownloadRequest request)
    {
        ActiveDownloadRequests.Remove(request);
        // The path may already belong to a newer request, whose entry must survive.
        if (_held.TryGetValue(request.RelativePath, out var known) && ReferenceEquals(known, request))
            _held.Remove(request.RelativePath);
    }

    void StartQueued()
    {
        while (_pendingRequestQueue.First is { } first && (_maxConcurrentRequests < 1 || _allocatedRequestSlots < _maxConcurrentRequests))
        {
            // Taken out before Admit, which may put it elsewhere. While yielding, requests go to
            // the yielded set without using a slot, so one free slot lets the loop empty the
            // queue.
            _pendingRequestQueue.RemoveFirst();
            Admit(first.Value);
        }
    }

    /// <summary>
    /// Gives null for an unknown path and also for a request that is ending but still held.
    /// </summary>
    public IAssetRequest? GetRequest(string relativePath) =>
        _held.TryGetValue(relativePath, out var request) && request.IsPending ? request : null;

    /// <summary>
    /// Bulk requests are not stored by path, so this searches all held ones for the tag.
    /// </summary>
    public BulkRequest? GetBulkDownloadRequest(string tag) =>
        AllHeld.OfType<BulkRequest>().FirstOrDefault(request => request.Tag == tag && request.IsPending);

    public AssetDownloadState GetRequestState(string assetPath)
    {
        if (GetRequest(assetPath) is not AssetDownloadRequest request)
            return AssetDownloadState.NotStarted;
        // A request waiting in the queue counts as Downloading as well.
        return _yieldedRequests.Contains(request) ? AssetDownloadState.Yielded : AssetDownloadState.Downloading;
    }

    public void AbortRequest(IAssetRequest request)
    {
        if (request is AssetDownloadRequest known)
        {
            if (!known.IsHeld || known.IsCancelled)
                return; // what has come stays so
            // Out of both waiting places first, or it could still be admitted after the abort.
            _pendingRequestQueue.Remove(known);
            _yieldedRequests.Remove(known);
        }
        request.AbortRequest(this);
    }

    /// <summary>Their listeners are told in any case.</summary>
    public void AbortAllRequests(bool suppressUserNotifications)
    {
        foreach (var request in AllHeld)
            AbortRequest(request);
    }

    public void YieldNewRequests() => IsYieldingRequests = true;

    public void ResumeYieldedRequests()
    {
        // Flag and set are reset before admitting; with the flag still on, Admit would put each
        // request straight back.
        IsYieldingRequests = false;
        AssetDownloadRequest[] released = [.. _yieldedRequests];
        _yieldedRequests.Clear();
        foreach (var request in released)
            Admit(request);
    }

    /// <summary>Nobody is told.</summary>
    public void ClearRequestQueue()
    {
        // Ends because each call takes the first request out of the queue.
        while (_pendingRequestQueue.First is { } first)
            RemoveQueuedRequest(first.Value);
    }

    public bool RemoveQueuedRequest(AssetDownloadRequest request)
    {
        // False for a request that is running, yielded or unknown; those are left untouched.
        if (!_pendingRequestQueue.Remove(request))
            return false;
        request.ClearTransfer();
        request.LetGo();
        return true;
    }

    // --- questions to the host

    public void RequestServerHash(AssetDownloadRequest request, Action<string> callback) => RequestServerHashCoroutine(request, callback);

    public Routine? RequestServerHashCoroutine(AssetDownloadRequest request, Action<string> callback) =>
        StartRoutine(request.RequestServerHashAsync(callback));

    public void ValidateUpToDate(AssetDownloadRequest request, Action<bool> callback) =>
        StartRoutine(request.ValidateUpToDateAsync(callback));

    /// <summary>Whether the host answers for the request's file.</summary>
    public void ValidateServer(AssetDownloadRequest request, Action<bool> callback) => StartRoutine(ValidateServerAsync(request, callback));

    static IEnumerator ValidateServerAsync(AssetDownloadRequest request, Action<bool> callback)
    {
        var head = Web.Send("HEAD", request.RemoteUri, new AssetDownloadRequestHeaders().Headers);
        yield return head;
        // Any outcome other than Success is reported as false.
        callback(head.State == WebState.Success);
    }

    // --- files

    public static string GetDownloadFailureErrorMessage(FailReason reason) => ErrorMessages.GetDownloadFailureErrorMessage(reason);

    /// <summary>
    /// Puts the lower-case locale before the extension: "menu.bundle" with "de-DE" gives
    /// "menu_de-de.bundle", and "menu" gives "menu_de-de".
    /// </summary>
    public static string GetLocalizedBundleName(string bundleName, string locale)
    {
        string suffix = "_" + locale.ToLowerInvariant();
        string extension = Path.GetExtension(bundleName);
        return extension.Length == 0 ? bundleName + suffix : bundleName.Replace(extension, suffix) + extension;
    }

    /// <summary>For the player's language.</summary>
    public static string GetLocalizedBundleName(string bundleName) =>
        CoreServices.Get<ILocalizationService>()?.Locale is { } locale ? GetLocalizedBundleName(bundleName, locale.ID) : bundleName;

    public static bool FileExists(string filePath) => Files.Exists(filePath);

    public static void DeleteBundle(string bundleName) => Files.PersistentAssets.Delete(AssetLocator.GetBundlePath(bundleName));

    // --- the app's life

    protected override void OnAppPaused(bool isPaused)
    {
        // Only going into the background acts; coming back starts nothing again.
        if (isPaused)
            AbortAllRequests(false);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        ManifestManager.LocalManifest?.Save();
        // Transfers sent ahead are not among the held requests, so they are cleared separately.
        foreach (var request in _sentAhead.Values)
            request.ClearTransfer();
        foreach (var request in AllHeld)
        {
            request.ClearTransfer();
            request.Dispose();
        }
    }
}
