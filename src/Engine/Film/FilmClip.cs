/*
 * Opens a film from a file or a byte array, checks its layout once, then hands out single pictures
 * and whole sounds on request. Both Open methods run the constructor inside Guard; it reads the
 * mark, header and table through Read and fixes where each picture and sound lies. ReadPicture and
 * ReadSound look up that place, fetch the bytes and decode them. They keep no result and share no
 * reading position, so calls may come in any order.
 */
using System.Buffers.Binary;
using System.Text;
using System.Text.Json;
using NVorbis;
using SkiaSharp;

namespace Corvel.Engine;

/// <summary>One sound of a film, in one language.</summary>
public sealed record FilmTrack(string Language, int Channels, int Frequency)
{
    /// <summary>
    /// Counted from the start of the film. The header gives only sizes, so the constructor works
    /// this out.
    /// </summary>
    internal long Start;
    internal long Size;
}

/// <summary>
/// Pictures with sounds, in a form of our own: "FILM1", the length of the header, the header as JSON, the place of every picture, the
/// pictures, the sounds. Any thread may read from it.
/// </summary>
public sealed class FilmClip : Asset
{
    public const string Mark = "FILM1";
    const int MostHeader = 1 << 20;
    const int LargestSide = 8192;

    /// <summary>
    /// Only one of the two is set; Read takes the array when there is one.
    /// </summary>
    readonly string? file;
    readonly byte[]? bytes;
    /// <summary>
    /// Picture i fills the bytes from places[i] up to places[i + 1]. Values never descend, so no
    /// size is negative, but two equal ones make an empty picture.
    /// </summary>
    readonly long[] places; // of the pictures, and of what follows the last

    FilmClip(string name, string? file, byte[]? bytes)
    {
        Name = name;
        this.file = file;
        this.bytes = bytes;
        long size = bytes?.LongLength ?? new FileInfo(file!).Length;
        var start = Read(0, Mark.Length + 4);
        int headerSize = BinaryPrimitives.ReadInt32LittleEndian(start.AsSpan(Mark.Length));
        // The length is checked before a buffer of that size is made for the header.
        if (!start.AsSpan(0, Mark.Length).SequenceEqual(Encoding.ASCII.GetBytes(Mark)) || headerSize is <= 0 or > MostHeader)
            throw new InvalidDataException("this is no film");
        using var document = JsonDocument.Parse(Read(start.Length, headerSize));
        var header = document.RootElement;
        Width = header.GetProperty("width").GetInt32();
        Height = header.GetProperty("height").GetInt32();
        Rate = header.GetProperty("rate").GetDouble();
        PictureCount = header.GetProperty("pictures").GetInt32();
        string codec = header.GetProperty("codec").GetString() ?? "";
        if (codec is not ("jpeg" or "webp"))
            throw new InvalidDataException($"pictures of the kind '{codec}' are not read");
        long table = start.Length + headerSize;
        // Each picture needs 8 bytes in the table, so the file's size limits the count before
        // arrays are made from it: with 1000 bytes and the table at 109, at most 111 pictures
        // pass.
        if (
            Width is <= 0 or > LargestSide
            || Height is <= 0 or > LargestSide
            || !(Rate is > 0 and <= 240)
            || PictureCount <= 0
            || PictureCount > (size - table) / 8
        )
            throw new InvalidDataException("the film's header is damaged");

        List<FilmTrack> tracks = [];
        foreach (var track in header.GetProperty("sounds").EnumerateArray())
            tracks.Add(
                new FilmTrack(
                    track.GetProperty("language").GetString() ?? "",
                    track.GetProperty("channels").GetInt32(),
                    track.GetProperty("frequency").GetInt32()
                )
                {
                    Size = track.GetProperty("size").GetUInt32(),
                }
            );
        Tracks = tracks;
        long end = size;
        // Sounds lie at the very end in header order, so their starts are found backwards. In a
        // film of 1000 bytes with sounds of 100 and 200, the second starts at 800, the first at
        // 700, and the pictures end at 700.
        for (int i = tracks.Count - 1; i >= 0; i--)
            tracks[i].Start = end -= tracks[i].Size;

        places = new long[PictureCount + 1];
        var listed = Read(table, PictureCount * 8);
        for (int i = 0; i < PictureCount; i++)
            places[i] = BinaryPrimitives.ReadInt64LittleEndian(listed.AsSpan(i * 8));
        places[^1] = end;
        long last = table + listed.Length;
        // The end of the pictures is checked as well, which also catches sounds whose sizes add up
        // to more than the file has room for.
        foreach (long place in places)
        {
            if (place < last || place > size)
                throw new InvalidDataException("the film's table is damaged");
            last = place;
        }
    }

    public int Width { get; }
    public int Height { get; }

    /// <summary>Pictures a second.</summary>
    public double Rate { get; }
    public int PictureCount { get; }
    public IReadOnlyList<FilmTrack> Tracks { get; }

    /// <summary>Seconds.</summary>
    public double Length => PictureCount / Rate;

    public static FilmClip Open(string file) => Guard(() => new FilmClip(System.IO.Path.GetFileNameWithoutExtension(file), file, null));

    /// <summary>
    /// The array is kept, not copied, so it must stay unchanged while the clip is in use.
    /// </summary>
    public static FilmClip Open(string name, byte[] bytes) => Guard(() => new FilmClip(name, null, bytes));

    /// <summary>All damage is of one kind for the caller.</summary>
    static FilmClip Guard(Func<FilmClip> open)
    {
        // Missing or mistyped header entries and early ends become InvalidDataException; other IO
        // errors, such as a missing file, pass through as they are.
        try
        {
            return open();
        }
        catch (Exception e)
            when (e
                    is JsonException
                        or KeyNotFoundException
                        or InvalidOperationException
                        or FormatException
                        or EndOfStreamException
                        or UnauthorizedAccessException
            )
        {
            throw new InvalidDataException(e.Message, e);
        }
    }

    internal static FilmClip? FromFile(AssetFile source)
    {
        try
        {
            return Open(source.File);
        }
        catch (Exception e) when (e is IOException or InvalidDataException)
        {
            Faults.Report(source.File, null, $"this is no film: {e.Message}");
            return null;
        }
    }

    byte[] Read(long from, int count)
    {
        var result = new byte[count];
        Read(from, result);
        return result;
    }

    void Read(long from, Span<byte> into)
    {
        if (bytes is not null)
        {
            if (from + into.Length > bytes.Length)
                throw new EndOfStreamException("it ends too early");
            bytes.AsSpan((int)from, into.Length).CopyTo(into);
            return;
        }
        // Each call opens its own handle and reads at explicit offsets. A read may bring fewer
        // bytes than asked, hence the loop; zero means the file has ended.
        using var handle = File.OpenHandle(file!);
        for (int read = 0, n; read < into.Length; read += n)
            if ((n = RandomAccess.Read(handle, into[read..], from + read)) == 0)
                throw new EndOfStreamException("it ends too early");
    }

    /// <summary>As a texture wants its pixels. False when it is damaged.</summary>
    internal unsafe bool ReadPicture(int index, byte[] into)
    {
        int size = (int)(places[index + 1] - places[index]);
        if (size == 0)
            return false;
        using var data = SKData.Create(size);
        Read(places[index], new Span<byte>((void*)data.Data, size));
        using var codec = SKCodec.Create(data);
        // Decode writes the codec's width × height × 4 bytes through a bare pointer, so the
        // caller's array must hold Width × Height × 4.
        if (codec is null || codec.Info.Width != Width || codec.Info.Height != Height)
            return false;
        fixed (byte* p = into)
            return Texture.Decode(codec, SKAlphaType.Opaque, p);
    }

    /// <summary>Ready for the mixer.</summary>
    internal short[] ReadSound(int track)
    {
        using var reader = new VorbisReader(new MemoryStream(Read(Tracks[track].Start, (int)Tracks[track].Size)), true);
        var data = new float[reader.TotalSamples * reader.Channels];
        int read = 0;
        int n;
        // One call may fill only part of the array. The count really read goes on to ToMix, as the
        // stream may end before its stated total.
        while (read < data.Length && (n = reader.ReadSamples(data, read, data.Length - read)) > 0)
            read += n;
        return SoundClip.ToMix(data, read, reader.Channels, reader.SampleRate);
    }

    /// <summary>
    /// What was read at opening stays fixed, so the clip serves as its own copy.
    /// </summary>
    protected internal override Asset Duplicate() => this;
}
