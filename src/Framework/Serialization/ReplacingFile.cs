namespace Corvel.Serialization;

/// <summary>A new file beside an old one that takes its place when it is complete, and vanishes otherwise.</summary>
sealed class ReplacingFile : IDisposable
{
    readonly string path;
    readonly string beside;

    public ReplacingFile(string path)
    {
        this.path = path;
        beside = $"{path}.{Path.GetRandomFileName()}";
        Stream = new FileStream(beside, FileMode.CreateNew, FileAccess.Write, FileShare.None, 1 << 16, FileOptions.Asynchronous);
    }

    public FileStream Stream { get; }

    public void Complete()
    {
        Stream.Flush(true);
        Stream.Dispose();
        File.Move(beside, path, true);
    }

    public void Dispose()
    {
        Stream.Dispose();
        File.Delete(beside);
    }
}
