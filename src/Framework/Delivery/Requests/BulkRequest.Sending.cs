/*
 * Runs the bulk download as one coroutine. Send walks RequestQueue in order, takes the request for
 * the path from FindOrCreate, starts it, waits while it is pending and then counts it. When a
 * child's failure does not end the run, SendAhead moves its own cursor through the same queue and
 * keeps later requests in _ahead, where FindOrCreate picks them up on their turn. Handlers on the
 * children turn their progress and failures into those of this request. OnComplete hands back what
 * is left in _ahead.
 */
using System.Collections;
using System.Diagnostics;
using Corvel.Downloads.FileIO;

namespace Corvel.Downloads.Requests;

public sealed partial class BulkRequest
{
    const int FewestAhead = 64;
    const int MostAhead = 1024;
    static readonly TimeSpan s_mostTimeInFrame = TimeSpan.FromMilliseconds(4);

    readonly WaitIfPaused _pause = new(true);
    readonly Dictionary<string, AssetDownloadRequest> _ahead = []; // sent before their turn, so that no line stands idle
    MissingFolders _missing = new();
    AssetDownloadRequest? _lastAhead;
    int _mostAhead = FewestAhead;

    protected override void ResetState()
    {
        base.ResetState();
        _activeRequest = null;
        _requestThatFailed = null;
        _requestsCompleted = 0;
        _missing = new MissingFolders();
    }

    protected override IEnumerator Send()
    {
        ResetState();
        IsDownloading = true;
        HasStarted = true;
        long frameBegan = Stopwatch.GetTimestamp();
        // A second cursor on the same list. Paths enqueued during the run are still reached
        // through node.Next, even when this cursor has already run to null.
        var nextAhead = RequestQueue.First;
        for (var node = RequestQueue.First; node is not null; node = node.Next)
        {
            yield return _pause;
            if (!AbortOnChildRequestFailed)
                SendAhead(ref nextAhead);
            var request = FindOrCreate(node.Value);
            ActiveRequest = request;
            if (!request.IsComplete)
            {
                // Listeners go on before the start, so that a failure during StartDownload or
                // Advance is heard too.
                request.OnProgressUpdated += OnRequestProgressUpdated;
                request.OnFailed += OnRequestFailed;
                request.StartDownload();
                AssetDownloader.Instance.Advance(request);
                if (request.IsPending)
                {
                    yield return request;
                    frameBegan = Stopwatch.GetTimestamp();
                }
                if (request.Failed && AbortOnChildRequestFailed)
                {
                    FailReason = request.FailReason;
                    IsDownloading = false;
                    OnComplete();
                    yield break;
                }
            }
            // A failed child counts as well when failures do not abort: with 3 files of which the
            // second fails, the count still reaches 3 and OnSuccess runs.
            _requestsCompleted++;
            OnChildRequestSucceeded?.Invoke(request);
            // Files that need no waiting are passed in the same frame until 4 ms are used up; then
            // one frame is yielded and the clock starts anew.
            if (Stopwatch.GetElapsedTime(frameBegan) < s_mostTimeInFrame)
                continue;
            yield return null;
            frameBegan = Stopwatch.GetTimestamp();
        }
        if (IsComplete)
            OnSuccess();
        IsDownloading = false;
        OnComplete();
    }

    AssetDownloadRequest FindOrCreate(string path)
    {
        if (!_ahead.Remove(path, out var request))
            request = RequestFactory.CreateRequest(path);
        // Looked up by the request's own path, which can differ from the queued one, as with
        // bundles. A request already held wins and keeps its IsChild as it is.
        if (AssetDownloader.Instance.GetRequest(request.RelativePath) is AssetDownloadRequest held)
            return held;
        request.IsChild = true;
        return request;
    }

    /// <summary>
    /// As many as keep the lines busy from one frame to the next, which fewer do in quick frames. Each one more is more for the garbage
    /// collector to carry along, and all transfers stand still meanwhile.
    /// </summary>
    void SendAhead(ref LinkedListNode<string>? next)
    {
        // The last request sent ahead no longer waits, so the supply has run low and the limit
        // doubles: 64, 128 and so on up to 1024.
        if (next is not null && _lastAhead is { IsWaitingForItsTurn: false })
            _mostAhead = Math.Min(2 * _mostAhead, MostAhead);
        while (next is not null && _ahead.Count < _mostAhead)
        {
            var request = RequestFactory.CreateRequest(next.Value);
            // A request that is turned down is not kept; the cursor moves on, and FindOrCreate
            // makes a new one on its turn.
            if (AssetDownloader.Instance.SendAhead(request, _missing))
                _ahead[next.Value] = _lastAhead = request;
            next = next.Next;
        }
    }

    void OnRequestProgressUpdated(AssetDownloadRequest? child)
    {
        // With 4 files, 1 finished and the present one at 0.5, this gives 0.25 + 0.125 = 0.375.
        float unit = 1f / RequestQueue.Count;
        Progress = unit * _requestsCompleted + unit * (child?.Progress ?? 0);
        Notify(OnProgressUpdatedAction);
    }

    void OnRequestFailed(AssetDownloadRequest child)
    {
        // Keeps the first failure as the cause; later ones do not overwrite it.
        if (Failed)
            return;
        _requestThatFailed = child;
        FailReason = child.FailReason;
        if (AbortOnChildRequestFailed)
            IsDownloading = false;
        Notify(OnFailedAction);
    }

    /// <summary>The abort of the present file has told of the same already.</summary>
    protected override void OnFail(FailReason reason)
    {
        if (reason != FailReason)
            base.OnFail(reason);
    }

    protected override void OnComplete()
    {
        // Matters when the run is broken off, since a full run has already taken its entries out
        // of _ahead.
        DropAhead();
        base.OnComplete();
    }

    void DropAhead()
    {
        foreach (var request in _ahead.Values)
            AssetDownloader.Instance.TakeBack(request);
        _ahead.Clear();
    }

    protected override bool OnRequestAborted(AssetDownloader owner)
    {
        // Read before the abort below, which can change the child's IsDownloading. Having no
        // active child counts as idle.
        bool wasIdle = _activeRequest is not AssetDownloadRequest { IsDownloading: true };
        if (_activeRequest is AssetDownloadRequest active)
            owner.AbortRequest(active);
        base.OnRequestAborted(owner);
        return wasIdle && RequestQueue.Any(FileIO.Files.Exists);
    }
}
