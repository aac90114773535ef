/*
 * Packs a folder of built content into one file, a fixed header followed by a zip archive, and
 * makes such a file usable as a resource root. Opening has two halves: Read checks the header and
 * unpacks into a cache folder, which may happen on a worker, then Enter puts the root into Assets
 * and the bundle into the list of open ones. OpenLater posts that second half to the main thread.
 * Unload undoes Enter but leaves the unpacked folder for the next opening.
 */
using System.Buffers.Binary;
using System.IO.Compression;

namespace Corvel.Engine;

/// <summary>An archive of built content. While it is open its files stand beside the game's own, behind them in order.</summary>
public sealed class Bundle
{
    public static readonly byte[] Signature = "CorvelB\0"u8.ToArray();
    /// <summary>
    /// The signature takes bytes 0 to 7, the format 8 to 11 and the total length 26 to 33, all
    /// numbers big-endian. Write leaves the bytes between at zero.
    /// </summary>
    public const int HeaderLength = 34;
    public const int Format = 6;

    /// <summary>Several times as much as a whole game holds.</summary>
    const long MostBytes = 500_000_000;
    static readonly DateTimeOffset noTime = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero); // the same files give the same bundle
    static readonly List<Bundle> open = [];

    static Bundle() => Statics.OnReset(open.Clear);

    static readonly Lock extracting = new();

    readonly ResourceRoot root;
    readonly ILookup<string, string> paths; // by file name or whole path

    Bundle(string name, ResourceRoot root)
    {
        Name = name;
        this.root = root;
        // A resource at "ui/Panel" is found by "Panel" and by "ui/Panel", in any case. One name
        // may lead to several paths; Distinct drops pairs that repeat, as when name and path are
        // equal.
        paths = root
            .Files.SelectMany(f => new[] { (Name: f.Name, f.Path), (Name: f.Path, f.Path) })
            .Distinct()
            .ToLookup(f => f.Name, f => f.Path, StringComparer.OrdinalIgnoreCase);
    }

    /// <summary>The file's name with its ending.</summary>
    public string Name { get; }
    public static IReadOnlyList<Bundle> AllOpen => open;

    public bool Contains(string name) => paths.Contains(name);

    public T? Load<T>(string name)
        where T : class => (T?)Load(typeof(T), name);

    public object? Load(Type type, string name)
    {
        // An unknown name gives an empty sequence here, not an exception. Where several paths
        // share the name, the first that yields an object of the type wins.
        foreach (string path in paths[name])
            if (Assets.ByPath(type, path, root) is { } found)
                return found;
        return null;
    }

    /// <summary>From a file, or from a place inside of one. None, with a message, when it is cut short, no bundle or open already.</summary>
    public static Bundle? Open(string file, long offset = 0) => Enter(Read(file, offset));

    /// <summary>Reads on another thread.</summary>
    public static Operation<Bundle> OpenLater(string file, long offset = 0)
    {
        var operation = new Operation<Bundle>();
        Workers.Run(() =>
        {
            var read = Read(file, offset);
            // The list of open bundles and the roots of Assets have no lock, so they are changed
            // on the main thread and not on the worker.
            MainThread.Post(() =>
            {
                if (Enter(read) is { } bundle)
                    operation.Finish(bundle);
                else
                    operation.Fail($"The bundle '{file}' was not opened.");
            });
        });
        return operation;
    }

    static Bundle? Enter(Bundle? bundle)
    {
        if (bundle is null)
            return null;
        // The folder name is made of file name, offset, length and write time, so a changed
        // version of an open file counts as another bundle.
        if (open.Exists(b => b.root.Folder == bundle.root.Folder))
        {
            Log.Error($"The bundle '{bundle.Name}' is open already.");
            return null;
        }
        Assets.AddRoot(bundle.root);
        open.Add(bundle);
        // Has to follow `open.Add`, since it deletes each sibling folder that no open bundle uses,
        // and would take this one too.
        ForgetOlder(bundle.root.Folder);
        return bundle;
    }

    /// <summary>What was taken out of former versions of the file.</summary>
    static void ForgetOlder(string folder)
    {
        foreach (string other in Directory.GetDirectories(Path.GetDirectoryName(folder)!))
            if (!open.Exists(b => b.root.Folder == other))
                try
                {
                    Directory.Delete(other, true);
                }
                catch (IOException) { } // next time
    }

    static Bundle? Read(string file, long offset)
    {
        try
        {
            using var stream = File.OpenRead(file);
            stream.Position = offset;
            var header = new byte[HeaderLength];
            // A file shorter than the header gets the length 0, which the check below turns down.
            long length =
                stream.ReadAtLeast(header, HeaderLength, false) < HeaderLength ? 0 : BinaryPrimitives.ReadInt64BigEndian(header.AsSpan(26));
            // At offset 0 the stated length must be that of the whole file, which shows up a file
            // cut short. Inside another file it must cover the header and fit the rest: at offset
            // 1000 of 5000 bytes, 34 to 4000 pass.
            if (
                !header.AsSpan(0, 8).SequenceEqual(Signature)
                || (offset == 0 ? length != stream.Length : length < HeaderLength || length > stream.Length - offset)
            )
            {
                Log.Error($"'{file}' is no bundle.");
                return null;
            }
            string family = Path.Combine(Paths.Cache, "Bundles", $"{Path.GetFileName(file)}-{offset}");
            // A changed length or write time leads to a new folder; an unchanged file finds its
            // old one and is not unpacked again.
            string folder = Path.Combine(family, $"{length}-{File.GetLastWriteTimeUtc(file).Ticks}");
            // The check and the unpacking share one lock, so two threads that open the same file
            // do not both unpack it.
            lock (extracting)
                if (!Directory.Exists(folder))
                    Extract(new Part(stream, offset + HeaderLength, length - HeaderLength), folder);
            return new Bundle(Path.GetFileName(file), new ResourceRoot(folder) { IsDelivered = true });
        }
        catch (Exception e) when (e is IOException or InvalidDataException or UnauthorizedAccessException or ArgumentException)
        {
            Log.Exception(e);
            return null;
        }
    }

    static void Extract(Stream content, string folder)
    {
        // Unpacked under another name and moved at the end, so a folder with the final name is a
        // complete one. What an interrupted run left behind is deleted first.
        string unfinished = folder + ".part";
        if (Directory.Exists(unfinished))
            Directory.Delete(unfinished, true);
        Directory.CreateDirectory(unfinished);
        ExtractInto(content, unfinished);
        Directory.Move(unfinished, folder);
    }

    static void ExtractInto(Stream content, string folder)
    {
        using var archive = new ZipArchive(content, ZipArchiveMode.Read);
        long bytes = archive.Entries.Sum(entry => entry.Length); // no entry unpacks to more than it says
        // The limit is the smaller of MostBytes and half the free space: with 600 MB free, 300 MB.
        // If no drive is known, MostBytes alone counts.
        if (bytes > Math.Min(MostBytes, Drives.Data is { } drive ? drive.FreeBytes / 2 : MostBytes))
            throw new InvalidDataException($"A bundle would take {bytes} bytes.");
        foreach (var entry in archive.Entries)
        {
            // An entry without a name stands for a folder; folders are made from the paths of the
            // files instead.
            if (entry.Name.Length == 0)
                continue;
            string path = Paths.Join(folder, entry.FullName);
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            entry.ExtractToFile(path, true);
        }
    }

    /// <summary>Takes the files out of a bundle without opening it.</summary>
    public static void Unpack(string file, string folder)
    {
        // Expects the bundle at the start of the file. Unlike Open it throws when the signature
        // differs, and it writes straight into `folder`, replacing files of the same name.
        using var stream = File.OpenRead(file);
        var signature = new byte[Signature.Length];
        stream.ReadAtLeast(signature, signature.Length, false);
        if (!signature.AsSpan().SequenceEqual(Signature))
            throw new InvalidDataException($"'{file}' is no bundle.");
        ExtractInto(new Part(stream, HeaderLength, stream.Length - HeaderLength), folder);
    }

    /// <summary>Packs a folder of built content.</summary>
    public static void Write(string folder, string file)
    {
        using var packed = new MemoryStream();
        // The archive writes its directory when disposed, so this block must end before `packed`
        // is measured; `true` keeps the stream open for that.
        using (var archive = new ZipArchive(packed, ZipArchiveMode.Create, true))
            foreach (string path in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
            {
                var entry = archive.CreateEntry(Path.GetRelativePath(folder, path).Replace('\\', '/'));
                entry.LastWriteTime = noTime;
                using var from = File.OpenRead(path);
                using var into = entry.Open();
                from.CopyTo(into);
            }
        var header = new byte[HeaderLength];
        Signature.CopyTo(header, 0);
        BinaryPrimitives.WriteInt32BigEndian(header.AsSpan(8), Format);
        // Counts the header too, as Read expects: an archive of 1000 bytes gives 1034.
        BinaryPrimitives.WriteInt64BigEndian(header.AsSpan(26), packed.Length + HeaderLength);
        SafeFile.Write(file, [.. header, .. packed.ToArray()]);
    }

    /// <summary>
    /// Closes the bundle. What came from it is destroyed if `withObjects` is set, else it lives on for those who hold it.
    /// </summary>
    public void Unload(bool withObjects)
    {
        // A second Unload finds nothing to remove and does nothing.
        if (open.Remove(this))
            Assets.RemoveRoot(root, withObjects);
    }

    /// <summary>Like `Unload`, in a later frame.</summary>
    public Operation UnloadLater(bool withObjects)
    {
        var operation = new Operation();
        MainThread.Post(() =>
        {
            Unload(withObjects);
            operation.Finish();
        });
        return operation;
    }

    /// <summary>A piece of a stream as one of its own.</summary>
    sealed class Part(Stream inner, long start, long length) : Stream
    {
        /// <summary>
        /// Counted from the start of the piece, not of the inner stream.
        /// </summary>
        long position;
        public override bool CanRead => true;
        public override bool CanSeek => true;
        public override bool CanWrite => false;
        public override long Length => length;
        public override long Position
        {
            get => position;
            set => position = value;
        }

        public override int Read(byte[] buffer, int offset, int count)
        {
            // Set before each read, because the inner stream's own position may be anywhere.
            inner.Position = start + position;
            // Cut at the end of the piece: with length 100 and position 90, a request for 4096
            // asks for 10. From the end on it asks for 0, which readers take as the end of the
            // stream.
            int read = inner.Read(buffer, offset, (int)Math.Min(count, Math.Max(0, length - position)));
            position += read;
            return read;
        }

        /// <summary>
        /// ZipArchive needs this, as a zip's directory stands at its end. Offsets from the end are
        /// negative to point into the piece.
        /// </summary>
        public override long Seek(long offset, SeekOrigin origin) =>
            position = origin switch
            {
                SeekOrigin.Begin => offset,
                SeekOrigin.Current => position + offset,
                _ => Length + offset,
            };

        public override void Flush() { }

        public override void SetLength(long value) => throw new NotSupportedException();

        public override void Write(byte[] buffer, int offset, int count) => throw new NotSupportedException();
    }
}
