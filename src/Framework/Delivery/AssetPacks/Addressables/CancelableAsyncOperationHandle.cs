/*
 * Wraps a valid AssetHandle so that its holder hears either of its end or of a cancel. Cancel
 * releases the handle right away and raises Cancelled; a completion that still comes in afterwards
 * only makes sure of the release.
 */
namespace Corvel.Addressables.AsyncOperations;

/// <summary>A load by key that its holder may give up before it ends.</summary>
public sealed class CancelableAsyncOperationHandle<T>
    where T : class
{
    readonly AssetHandle _handle;
    bool _isCancelDestructive;
    bool _isCancelled;

    public CancelableAsyncOperationHandle(AssetHandle handle)
    {
        if (handle is not { IsValid: true })
            throw new ArgumentException("The handle is not valid.", nameof(handle));
        _handle = handle;
        _handle.Completed += OnCompleted;
    }

    /// <summary>Raised once.</summary>
    public event Action<AssetHandle>? Cancelled;

    /// <summary>Never raised after a cancel.</summary>
    public event Action<AssetHandle>? Completed;

    public T? Result => _handle.Result as T;

    public void Cancel(bool isDestructive)
    {
        // A second cancel is ignored, so the first choice of isDestructive stands.
        if (_isCancelled)
            return;
        _isCancelled = true;
        _isCancelDestructive = isDestructive;
        TryRelease(_handle, isDestructive);
        Cancelled?.Invoke(_handle);
    }

    public static void TryRelease(AssetHandle handle, bool isDestructive)
    {
        // Makes repeated calls harmless: a handle already released is skipped.
        if (!handle.IsValid)
            return;
        // The result is read and destroyed before the release, while the handle is still valid.
        if (isDestructive && handle.Result is EngineObject result)
            EngineObject.Destroy(result);
        handle.Release();
    }

    void OnCompleted(Operation operation)
    {
        _handle.Completed -= OnCompleted;
        if (_isCancelled)
            TryRelease(_handle, _isCancelDestructive);
        else
            Completed?.Invoke(_handle);
    }
}
