/*
 * Opens the file, starts the serializer on it and returns without waiting. Read closes the stream
 * when the serializer ends, and FileOperation.Finish then calls Complete, which sets Result before
 * it raises Completed.
 */
namespace Corvel.Serialization.IO;

/// <summary>A missing file completes at once and without a result; one that cannot be read is logged and never completes.</summary>
public sealed class ObjectFileReadOperation<T> : IObjectFileReadOperation<T>
{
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
            // Runs the handlers inside this call, so they have to be attached before Execute.
            Completed?.Invoke(this);
            return;
        }
        FileStream? stream = null;
        try
        {
            stream = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.Read, 1 << 16, FileOptions.Asynchronous);
            var reading = Read(_serializer.ReadObjectAsync<T>(stream, cancellationToken), stream);
            // Result does not block here: Finish calls the lambda only after the task has ended.
            _ = FileOperation.Finish(reading, () => Complete(reading.Result), cancellationToken);
        }
        catch (Exception e)
        {
            // Handles what fails before the task is handed over; later errors are logged by
            // Finish.
            stream?.Dispose();
            if (e is not (IOException or UnauthorizedAccessException))
                throw;
            Log.Exception(e);
        }
    }

    static async Task<T?> Read(Task<T?> reading, FileStream stream)
    {
        using (stream)
            return await reading.ConfigureAwait(false);
    }

    void Complete(T? read)
    {
        Result = read;
        Completed?.Invoke(this);
    }
}
