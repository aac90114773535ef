namespace Corvel.Serialization;

/// <summary>A new file beside an old one that takes its place when it is complete, and vanishes otherwise.</summary>
sealed class ReplacingFile : IDisposable
{
    [Lasts]
    static readonly Dictionary<string, long> s_newest = [];

    [Lasts]
    static long s_begun;

    readonly long _number = Interlocked.Increment(ref s_begun);
    readonly string _path;
    readonly string _beside;

    public ReplacingFile(string path)
    {
        _path = Path.GetFullPath(path);
        _beside = $"{_path}.{Path.GetRandomFileName()}";
        Stream = new FileStream(_beside, FileMode.CreateNew, FileAccess.Write, FileShare.None, 1 << 16, FileOptions.Asynchronous);
    }

    public FileStream Stream { get; }

    /// <summary>One that was begun later and complete sooner stays: it holds what is newer.</summary>
    public void Complete()
    {
        Stream.Flush(true);
        Stream.Dispose();
        lock (s_newest)
        {
            if (s_newest.GetValueOrDefault(_path) > _number)
                return;
            File.Move(_beside, _path, true);
            s_newest[_path] = _number;
        }
    }

    public void Dispose()
    {
        try
        {
            Stream.Dispose(); // tries once more to write what a full disk has refused
        }
        finally
        {
            File.Delete(_beside);
        }
    }
}
