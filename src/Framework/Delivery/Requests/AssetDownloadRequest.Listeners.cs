using Corvel.Downloads.FileIO;

namespace Corvel.Downloads.Requests;

public abstract partial class AssetDownloadRequest
{
    const int NotFound = 404;
    const int Gone = 410;

    protected Action<AssetDownloadRequest>? OnCompletedAction;
    protected Action<AssetDownloadRequest>? OnFailedAction;
    protected Action<AssetDownloadRequest>? OnProgressUpdatedAction;
    protected Action<AssetDownloadRequest>? OnSucceededAction;

    /// <summary>Somebody who heard of its end wants it anew.</summary>
    internal Action<AssetDownloadRequest>? StartAgain { get; set; }

    /// <summary>The last of all, after success and after failure. Then the request forgets its listeners.</summary>
    public event Action<AssetDownloadRequest>? OnCompleted
    {
        add => OnCompletedAction += value;
        remove => OnCompletedAction -= value;
    }
    public event Action<AssetDownloadRequest>? OnFailed
    {
        add => OnFailedAction += value;
        remove => OnFailedAction -= value;
    }
    public event Action<AssetDownloadRequest>? OnProgressUpdated
    {
        add => OnProgressUpdatedAction += value;
        remove => OnProgressUpdatedAction -= value;
    }
    public event Action<AssetDownloadRequest>? OnSucceeded
    {
        add => OnSucceededAction += value;
        remove => OnSucceededAction -= value;
    }

    public static void CombineCallbacks(AssetDownloadRequest? combineInto, AssetDownloadRequest? combineFrom)
    {
        if (combineInto is null)
            throw new ArgumentNullException(
                nameof(combineInto),
                "You can't combine Asset Download Request delegates if combineInto target is null"
            );
        if (combineFrom is null)
            throw new ArgumentNullException(
                nameof(combineFrom),
                "You can't combine Asset Download Request delegates if combineFrom target is null"
            );
        combineInto.OnFailedAction += combineFrom.All(r => r.OnFailedAction);
        combineInto.OnSucceededAction += combineFrom.All(r => r.OnSucceededAction);
        combineInto.OnCompletedAction += combineFrom.All(r => r.OnCompletedAction);
        combineInto.OnProgressUpdatedAction += combineFrom.All(r => r.OnProgressUpdatedAction);
    }

    /// <summary>Also the listeners of those that joined it, which are then in the same state.</summary>
    private protected Action<AssetDownloadRequest>? All(Func<AssetDownloadRequest, Action<AssetDownloadRequest>?> kind)
    {
        UpdateJoined();
        return _joined.Aggregate(kind(this), (all, other) => all + kind(other));
    }

    protected virtual void OnDisposed()
    {
        OnFailedAction = null;
        OnSucceededAction = null;
        OnCompletedAction = null;
        OnProgressUpdatedAction = null;
    }

    /// <summary>Listeners may start the request again, or another one for the same file.</summary>
    protected virtual void OnComplete()
    {
        IsDownloading = false;
        var listeners = All(r => r.OnCompletedAction + r.StartAgain);
        Dispose();
        foreach (var other in _joined)
            other.Dispose();
        LetGo();
        Notify(listeners);
    }

    protected virtual void OnSuccess()
    {
        IsDownloading = false;
        Notify(All(r => r.OnSucceededAction));
    }

    protected virtual void OnFail(FailReason reason)
    {
        if (_webRequest is { } request)
            Zizorada.LogWarningFormat(Tag, "Download failed ({0}): {1}", request.Address, reason);
        else
            Zizorada.LogWarningFormat(Tag, "Download failed: {0}", reason);
        FailReason = reason;
        IsDownloading = false;
        ForgetWithdrawnFile();
        Notify(All(r => r.OnFailedAction));
    }

    /// <summary>Only a host that no longer has the file takes the device's copy away; no bad line and no full disk does.</summary>
    protected void ForgetWithdrawnFile()
    {
        if (_webRequest?.ResponseCode is NotFound or Gone && Files.PersistentAssets.Exists(RelativePath))
            Files.PersistentAssets.Delete(RelativePath);
    }

    private protected void Notify(Action<AssetDownloadRequest>? listeners)
    {
        foreach (Action<AssetDownloadRequest> listener in Delegate.EnumerateInvocationList(listeners))
            try
            {
                listener(this);
            }
            catch (DestroyedObjectException e)
            {
                Zizorada.LogWarningFormat(Tag, "An object that registered a delegate was destroyed before unregistering: {0}", e);
            }
            catch (Exception e)
            {
                Zizorada.LogError(Tag, e.ToString());
            }
    }
}
