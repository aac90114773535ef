using System.Buffers.Binary;
using System.Runtime.Intrinsics;
using K4os.Compression.LZ4;

namespace Corvel.Engine;

/// <summary>
/// Pixels as the card takes them, first row at the bottom, packed so that reading them takes a tenth of a PNG's time:
/// "CVPB", width, height, then bands of a few rows, each with the length of its packed RGBA bytes.
/// </summary>
public static class PackedPicture
{
    public const string Ending = ".pixels";
    const int HeaderLength = 12;
    const int LargestSide = 16384;
    const int BandRows = 64; // what is read smaller needs the memory of one band only

    static ReadOnlySpan<byte> Signature => "CVPB"u8;

    public static byte[] Pack(int width, int height, ReadOnlySpan<byte> pixels)
    {
        using var packed = new MemoryStream();
        Span<byte> number = stackalloc byte[4];
        void Write(int value, Span<byte> bytes)
        {
            BinaryPrimitives.WriteInt32LittleEndian(bytes, value);
            packed.Write(bytes);
        }
        packed.Write(Signature);
        Write(width, number);
        Write(height, number);
        int band = BandRows * width * 4;
        var room = new byte[LZ4Codec.MaximumOutputSize(band)];
        for (int at = 0; at < pixels.Length; at += band)
        {
            int length = LZ4Codec.Encode(pixels.Slice(at, Math.Min(band, pixels.Length - at)), room, LZ4Level.L03_HC);
            Write(length, number);
            packed.Write(room, 0, length);
        }
        return packed.ToArray();
    }

    /// <summary>Width and height; none when the file is no such picture.</summary>
    internal static (int Width, int Height)? SizeOf(string file)
    {
        using var stream = File.OpenRead(file);
        Span<byte> header = stackalloc byte[HeaderLength];
        return stream.ReadAtLeast(header, HeaderLength, false) == HeaderLength ? SizeOf(header) : null;
    }

    static (int Width, int Height)? SizeOf(ReadOnlySpan<byte> header)
    {
        int width = BinaryPrimitives.ReadInt32LittleEndian(header[4..]);
        int height = BinaryPrimitives.ReadInt32LittleEndian(header[8..]);
        return header.StartsWith(Signature) && width is > 0 and <= LargestSide && height is > 0 and <= LargestSide ? (width, height) : null;
    }

    /// <summary>Into as many pixels as asked for. False when the file is missing, cut off or another one.</summary>
    internal static unsafe bool Read(string file, int width, int height, byte* into)
    {
        using var packed = RawMemory.FromFile(file);
        if (packed is null || packed.Span.Length < HeaderLength || SizeOf(packed.Span) is not { } size)
            return false;
        var source = packed.Span[HeaderLength..];
        int row = size.Width * 4;
        if (size == (width, height))
        {
            for (int at = 0; at < height; at += BandRows)
                if (!Unpack(ref source, new Span<byte>(into + (long)at * row, Math.Min(BandRows, height - at) * row)))
                    return false;
            return true;
        }
        using var rows = new RawMemory((BandRows + 1) * row); // the last of the band before stands first
        var shrinker = new Shrinker(size.Width, size.Height, width, height, (uint*)into);
        for (int at = 0; at < size.Height; at += BandRows)
        {
            int count = Math.Min(BandRows, size.Height - at);
            if (at > 0)
                rows.Span[(BandRows * row)..].CopyTo(rows.Span);
            if (!Unpack(ref source, rows.Span.Slice(row, count * row)))
                return false;
            shrinker.Take((uint*)rows.Start, at - 1, count + 1);
        }
        return true;
    }

    static bool Unpack(ref Span<byte> source, Span<byte> into)
    {
        if (source.Length < 4 || BinaryPrimitives.ReadInt32LittleEndian(source) is not (>= 0 and var length) || length > source.Length - 4)
            return false;
        bool isWhole = LZ4Codec.Decode(source.Slice(4, length), into) == into.Length;
        source = source[(4 + length)..];
        return isWhole;
    }

    /// <summary>Mixes each pixel from the four around its place: enough down to half the size, where none is skipped.</summary>
    sealed unsafe class Shrinker(int fromWidth, int fromHeight, int width, int height, uint* to)
    {
        readonly (int At, int Next, short Share)[] columns = [.. Enumerable.Range(0, width).Select(x => Between(x, width, fromWidth))];
        uint* to = to;
        int y;

        /// <summary>Some rows of the larger picture, from the given one on; writes all that lie between them.</summary>
        public void Take(uint* rows, int first, int count)
        {
            var half = Vector128.Create((short)(One / 2));
            for (; y < height; y++, to += width)
            {
                var (row, nextRow, rowShare) = Between(y, height, fromHeight);
                if (nextRow >= first + count)
                    return;
                uint* low = rows + (long)(row - first) * fromWidth;
                uint* high = rows + (long)(nextRow - first) * fromWidth;
                var up = Vector128.Create(rowShare);
                for (int x = 0; x < width; x++)
                {
                    var (left, right, share) = columns[x];
                    var lower = Values(low[left], low[right]);
                    var upper = Values(high[left], high[right]);
                    var mixed = lower + ((upper - lower) * up + half >> Bits);
                    var other = Vector128.Shuffle(mixed.AsInt64(), Vector128.Create(1L, 1L)).AsInt16();
                    mixed += (other - mixed) * Vector128.Create(share) + half >> Bits;
                    to[x] = Vector128.Narrow(mixed, mixed).AsUInt32().ToScalar();
                }
            }
        }
    }

    const int Bits = 7;
    const int One = 1 << Bits;

    /// <summary>Where a pixel lies among those of the larger picture: between which two, and how far.</summary>
    static (int At, int Next, short Share) Between(int place, int count, int fromCount)
    {
        float at = Math.Clamp((place + 0.5f) * fromCount / count - 0.5f, 0, fromCount - 1);
        return ((int)at, Math.Min((int)at + 1, fromCount - 1), (short)((at - (int)at) * One));
    }

    static Vector128<short> Values(uint left, uint right) =>
        Vector128.WidenLower(Vector128.CreateScalarUnsafe(left | (ulong)right << 32).AsByte()).AsInt16();
}
