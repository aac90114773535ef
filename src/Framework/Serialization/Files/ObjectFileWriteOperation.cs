namespace Corvel.Serialization.IO;

/// <summary>The file is replaced when all is written; a failure is logged, leaves the old file and never completes.</summary>
public sealed class ObjectFileWriteOperation<T> : IObjectFileWriteOperation<T>
{
    readonly IAsyncSerializer _serializer;

    public ObjectFileWriteOperation(IAsyncSerializer serializer)
    {
        ArgumentNullException.ThrowIfNull(serializer);
        _serializer = serializer;
    }

    public event Action<IObjectFileWriteOperation<T>>? Completed;

    public void Execute(string path, T graph, CancellationToken cancellationToken = default)
    {
        ArgumentNullException.ThrowIfNull(path);
        ReplacingFile? file = null;
        try
        {
            if (Path.GetDirectoryName(path) is { Length: > 0 } folder)
                Directory.CreateDirectory(folder);
            file = new ReplacingFile(path);
            var replacing = Replace(_serializer.WriteObjectAsync(file.Stream, graph, cancellationToken), file);
            _ = FileOperation.Finish(replacing, () => Completed?.Invoke(this), cancellationToken);
        }
        catch (Exception e)
        {
            file?.Dispose();
            if (e is not (IOException or UnauthorizedAccessException))
                throw;
            Log.Exception(e);
        }
    }

    /// <summary>Away from the caller's thread: the disk may take its time to have it all.</summary>
    static async Task Replace(Task writing, ReplacingFile file)
    {
        using (file)
        {
            await writing.ConfigureAwait(ConfigureAwaitOptions.ForceYielding);
            file.Complete();
        }
    }
}
