namespace Corvel.Serialization.IO;

/// <summary>A missing file completes at once and without a result; one that cannot be read is logged and never completes.</summary>
public sealed class ObjectFileReadOperation<T> : IObjectFileReadOperation<T>
{
    /// <summary>Handlers run where the operation was started, but never inside that call.</summary>
    const ConfigureAwaitOptions Later = ConfigureAwaitOptions.ContinueOnCapturedContext | ConfigureAwaitOptions.ForceYielding;

    readonly IAsyncSerializer _serializer;

    public ObjectFileReadOperation(IAsyncSerializer serializer)
    {
        ArgumentNullException.ThrowIfNull(serializer);
        _serializer = serializer;
    }

    public event Action<IObjectFileReadOperation<T>>? Completed;

    public T? Result { get; private set; }

    public void Execute(string path, CancellationToken cancellationToken = default)
    {
        ArgumentNullException.ThrowIfNull(path);
        if (!File.Exists(path))
        {
            Completed?.Invoke(this);
            return;
        }
        FileStream? stream = null;
        try
        {
            stream = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.Read, 1 << 16, FileOptions.Asynchronous);
            _ = Finish(_serializer.ReadObjectAsync<T>(stream, cancellationToken), stream, cancellationToken);
        }
        catch (Exception e)
        {
            stream?.Dispose();
            if (e is not (IOException or UnauthorizedAccessException))
                throw;
            Log.Exception(e);
        }
    }

    async Task Finish(Task<T?> reading, FileStream stream, CancellationToken cancellationToken)
    {
        try
        {
            T? read;
            using (stream)
                read = await reading.ConfigureAwait(Later);
            cancellationToken.ThrowIfCancellationRequested();
            Result = read;
            Completed?.Invoke(this);
        }
        catch (Exception e) when (e.GetBaseException() is OperationCanceledException)
        {
            // whoever cancelled knows, and may be gone
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }
}
