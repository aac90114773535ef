namespace Corvel.Serialization;

/// <summary>A new file beside an old one that takes its place when it is complete, and vanishes otherwise.</summary>
sealed class ReplacingFile : IDisposable
{
    readonly string _path;
    readonly string _beside;

    public ReplacingFile(string path)
    {
        _path = path;
        _beside = $"{path}.{Path.GetRandomFileName()}";
        Stream = new FileStream(_beside, FileMode.CreateNew, FileAccess.Write, FileShare.None, 1 << 16, FileOptions.Asynchronous);
    }

    public FileStream Stream { get; }

    public void Complete()
    {
        Stream.Flush(true);
        Stream.Dispose();
        File.Move(_beside, _path, true);
    }

    public void Dispose()
    {
        Stream.Dispose();
        File.Delete(_beside);
    }
}
