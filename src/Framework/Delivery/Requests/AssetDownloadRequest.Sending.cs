using System.Collections;
using Corvel.Downloads.FileIO;
using Corvel.Downloads.Manifest;

namespace Corvel.Downloads.Requests;

public abstract partial class AssetDownloadRequest
{
    const float SlowestSpeed = 5; // KB a second

    readonly WaitIfPaused WaitIfPaused = new(true);
    readonly AssetDownloadRequestHeaders _headers = new();
    AssetDownloadHandler? _downloadHandler;
    WebRequest? _webRequest;
    float _transferProgress; // of this attempt, while `Progress` keeps the best of all
    float LastProgressUpdateTime;
    float _timeElapsedUnderPoorConnection;

    internal bool IsWaitingForItsTurn => _webRequest is { HasBegun: false, IsDone: false };

    protected virtual void ResetState()
    {
        HasStarted = false;
        IsCancelled = false;
        IsDownloading = false;
        FailReason = FailReason.None;
        _hasSufficientFreeSpace = false;
        _hashMatchesServer = false;
    }

    /// <summary>One attempt.</summary>
    protected virtual IEnumerator Send()
    {
        ResetState();
        HasStarted = true;
        _timeElapsedUnderPoorConnection = 0;
        if (!ContentPath.IsAllowed(RelativePath))
        {
            OnFail(FailReason.InvalidRequest);
            OnComplete();
            yield break;
        }
        IsDownloading = true;
        LastProgressUpdateTime = Time.Now;
        while (IsWaitingForItsTurn && Reachability.IsInternetReachable)
            yield return null;
        if (IsCancelled)
            yield break;
        if (_downloadHandler is { IsNeedless: true })
            ClearTransfer();
        bool isOnItsWay = _webRequest is not null;
        if (!isOnItsWay)
        {
            yield return CheckFreeSpace();
            if (!IsKnownToDiffer && Files.Exists(RelativePath))
                yield return CheckUpToDate();
        }
        if (_hashMatchesServer)
        {
            Progress = DownloadProgress.Max;
            OnSuccess();
        }
        else if (!isOnItsWay && !_hasSufficientFreeSpace)
            OnFail(FailReason.DiskFull);
        else
            yield return Transfer();
        if (IsCancelled)
            yield break;
        IsDownloading = false;
        OnComplete();
    }

    /// <summary>Lets the file come before its turn; `Send` goes on with what is there by then.</summary>
    internal void SendAhead(MissingFolders folders)
    {
        if (!ContentPath.IsContent(RelativePath) || FreeSpace.Now <= LargestKnownSize)
            return;
        var missing = folders.Around(RelativePath);
        string? own = missing.Own || ManifestManager.IsSuperseded(RelativePath) ? null : GetPersistentUri();
        string? shipped = missing.Shipped ? null : GetStreamingUri();
        BeginTransfer(own is null && shipped is null ? null : IsNeitherThere(own, shipped), missing.Half);
    }

    static Func<bool> IsNeitherThere(string? own, string? shipped) =>
        () => !File.Exists(own) && (shipped is null || !Files.StreamingAssets.FileExists(shipped));

    /// <summary>Goes on with what another request for the same file has on its way.</summary>
    internal void TakeOver(AssetDownloadRequest other)
    {
        _webRequest = other._webRequest;
        _downloadHandler = other._downloadHandler;
        other._webRequest = null;
        other._downloadHandler = null;
    }

    IEnumerator Transfer()
    {
        if (_webRequest is null)
            BeginTransfer();
        FailReason? fault = null;
        while (!HasArrived())
        {
            if (!Reachability.IsInternetReachable)
            {
                fault = FailReason.CannotConnectToInternet;
                break;
            }
            yield return null;
            if (IsCancelled)
                yield break;
            fault = FindFault();
            if (fault is not null)
                break;
            yield return WaitIfPaused;
            if (_webRequest.IsDone && _downloadHandler!.MustStartOver)
                BeginTransfer();
        }
        if (fault is { } reason)
            OnFail(reason);
        else
            OnArrived();
        ClearTransfer();
    }

    [System.Diagnostics.CodeAnalysis.MemberNotNull(nameof(_webRequest), nameof(_downloadHandler))]
    void BeginTransfer(Func<bool>? isNeeded = null, bool isNew = false)
    {
        ClearTransfer();
        _transferProgress = 0;
        _downloadHandler = new AssetDownloadHandler(Files.PersistentAssets.Path, RelativePath, OnDownloadHandlerMoveAsset)
        {
            ExpectedHash = ManifestManager.ServerManifest?.GetHash(RelativePath) ?? "",
            IsGood = RelativePath == ServerManifest.Filename ? ServerManifest.IsManifest : null,
            Room = FreeSpace.Now,
            IsNeeded = isNeeded,
            IsNew = isNew,
        };
        _webRequest = Web.Send("GET", RemoteUri, _headers.GetHeaders(), receiver: _downloadHandler);
    }

    internal void ClearTransfer()
    {
        _webRequest?.Abort();
        _webRequest = null;
        _downloadHandler?.Dispose();
        _downloadHandler = null;
    }

    void OnArrived()
    {
        Zizorada.LogFormat("AssetDownloadRequestDetail", "Completed {0} in {1} seconds", RelativePath, _downloadHandler!.ElapsedTime);
        OnSuccess();
    }

    bool HasArrived()
    {
        if (_downloadHandler is { ReceivedContentLength: true })
            UpdateProgress(_downloadHandler.GetProgress());
        return _webRequest is { IsDone: true } && _downloadHandler is { HasArrived: true }; // none once a listener has aborted
    }

    void UpdateProgress(float progress)
    {
        if (progress > _transferProgress)
        {
            _transferProgress = progress;
            LastProgressUpdateTime = Time.Now;
        }
        if (progress <= Progress)
            return;
        Progress = progress;
        Notify(All(r => r.OnProgressUpdatedAction));
    }

    FailReason? FindFault()
    {
        var request = _webRequest!;
        var handler = _downloadHandler!;
        if (!request.HasBegun || handler.MustStartOver)
        {
            LastProgressUpdateTime = Time.Now;
            return null;
        }
        if (!ResponseCodes.IsAccepted(request.ResponseCode))
            return FailReason.InvalidResponse;
        if (handler.HasNoRoom)
            return FailReason.DiskFull;
        if (request.State == WebState.ConnectionError)
        {
            Zizorada.LogWarning(Tag, request.Error);
            return FailReason.TimeOut; // no more will come
        }
        bool isWrongFile = request.State == WebState.Success && handler.BytesReceived > 0 && !handler.HasArrived;
        if (isWrongFile)
            return FailReason.InvalidResponse;
        if (handler.GetEstimatedSpeed() < SlowestSpeed)
            _timeElapsedUnderPoorConnection += Time.Delta;
        bool isTooLate = Time.Now - LastProgressUpdateTime > TimeoutDuration || _timeElapsedUnderPoorConnection > TimeoutDuration;
        return isTooLate ? FailReason.TimeOut : null;
    }

    /// <summary>Puts the finished file in place of an older one. Runs on the thread that received it.</summary>
    protected virtual void OnDownloadHandlerMoveAsset(string source, string destination)
    {
        if (ManifestManager.LocalManifest is { IsAnnounced: false } manifest && File.Exists(destination))
            manifest.WaitForAnnouncement();
        Files.InFolderOf(destination, () => File.Move(source, destination, true));
        MainThread.Post(() => Record(destination)); // a kill before that costs a comparison at the next update, not a file
    }

    static void Record(string arrivedAt) =>
        ManifestManager.RecordArrival(Files.PersistentAssets.AbsoluteToRelativePath(arrivedAt).Replace('\\', '/').TrimStart('/'));
}
