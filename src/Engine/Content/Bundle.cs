using System.Buffers.Binary;
using System.IO.Compression;

namespace Corvel.Engine;

/// <summary>An archive of built content. While it is open its files stand beside the game's own, behind them in order.</summary>
public sealed class Bundle
{
    public static readonly byte[] Signature = "CorvelB\0"u8.ToArray();
    public const int HeaderLength = 34, Format = 6;
    static readonly List<Bundle> open = [];
    static Bundle() => Statics.OnReset(open.Clear);

    readonly ResourceRoot root;
    readonly Dictionary<string, string> paths = new(StringComparer.OrdinalIgnoreCase);

    Bundle(string name, ResourceRoot root)
    {
        (Name, this.root) = (name, root);
        foreach (var file in root.Files) paths.TryAdd(file.Name, file.Path);
    }

    public string Name { get; }
    public static IReadOnlyList<Bundle> AllOpen => open;
    public bool Contains(string name) => paths.ContainsKey(name);
    public T? Load<T>(string name) where T : class => paths.TryGetValue(name, out string? path) ? Assets.ByPath<T>(path) : null;

    /// <summary>None, with a message, when the file is cut short or no bundle.</summary>
    public static Bundle? Open(string file)
    {
        try
        {
            using var stream = File.OpenRead(file);
            var header = new byte[HeaderLength];
            if (stream.ReadAtLeast(header, HeaderLength, false) < HeaderLength || !header.AsSpan(0, 8).SequenceEqual(Signature) || BinaryPrimitives.ReadInt64BigEndian(header.AsSpan(26)) != stream.Length)
            {
                Log.Error($"'{file}' is no bundle.");
                return null;
            }
            string folder = Path.Combine(Paths.Cache, "Bundles", $"{Path.GetFileName(file)}-{stream.Length}-{File.GetLastWriteTimeUtc(file).Ticks}");
            if (!Directory.Exists(folder)) Extract(stream, folder);
            var bundle = new Bundle(Path.GetFileName(file), new ResourceRoot(folder));
            Assets.AddRoot(bundle.root);
            open.Add(bundle);
            return bundle;
        }
        catch (Exception e) when (e is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Exception(e);
            return null;
        }
    }

    static void Extract(Stream stream, string folder)
    {
        string unfinished = folder + ".part";
        if (Directory.Exists(unfinished)) Directory.Delete(unfinished, true);
        using var archive = new ZipArchive(new Part(stream, HeaderLength), ZipArchiveMode.Read);
        foreach (var entry in archive.Entries)
        {
            if (entry.Name.Length == 0) continue;
            string path = Paths.Join(unfinished, entry.FullName);
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            entry.ExtractToFile(path);
        }
        Directory.CreateDirectory(unfinished);
        Directory.Move(unfinished, folder);
    }

    /// <summary>Packs a folder of built content.</summary>
    public static void Write(string folder, string file)
    {
        using var packed = new MemoryStream();
        using (var archive = new ZipArchive(packed, ZipArchiveMode.Create, true))
            foreach (string path in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
                archive.CreateEntryFromFile(path, Path.GetRelativePath(folder, path).Replace('\\', '/'));
        var header = new byte[HeaderLength];
        Signature.CopyTo(header, 0);
        BinaryPrimitives.WriteInt32BigEndian(header.AsSpan(8), Format);
        BinaryPrimitives.WriteInt64BigEndian(header.AsSpan(26), packed.Length + HeaderLength);
        SafeFile.Write(file, [.. header, .. packed.ToArray()]);
    }

    /// <summary>With its objects, or leaving those that are in use.</summary>
    public void Unload(bool withObjects)
    {
        if (!open.Remove(this)) return;
        if (withObjects) foreach (var file in root.Files) Assets.Forget(file.Path);
        Assets.RemoveRoot(root);
    }

    /// <summary>The rest of a stream as one of its own.</summary>
    sealed class Part(Stream inner, long start) : Stream
    {
        long position;
        public override bool CanRead => true;
        public override bool CanSeek => true;
        public override bool CanWrite => false;
        public override long Length => inner.Length - start;
        public override long Position { get => position; set => position = value; }
        public override int Read(byte[] buffer, int offset, int count)
        {
            inner.Position = start + position;
            int read = inner.Read(buffer, offset, count);
            position += read;
            return read;
        }
        public override long Seek(long offset, SeekOrigin origin) => position = origin switch { SeekOrigin.Begin => offset, SeekOrigin.Current => position + offset, _ => Length + offset };
        public override void Flush() { }
        public override void SetLength(long value) => throw new NotSupportedException();
        public override void Write(byte[] buffer, int offset, int count) => throw new NotSupportedException();
    }
}
