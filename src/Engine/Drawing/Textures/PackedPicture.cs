using System.Buffers.Binary;
using System.Runtime.Intrinsics;
using K4os.Compression.LZ4;

namespace Corvel.Engine;

/// <summary>
/// Pixels as the card takes them, first row at the bottom, packed so that reading them takes a tenth of a PNG's time:
/// "CVPX", width, height, then the packed RGBA bytes.
/// </summary>
public static class PackedPicture
{
    public const string Ending = ".pixels";
    const int HeaderLength = 12;
    const int LargestSide = 16384;

    static ReadOnlySpan<byte> Signature => "CVPX"u8;

    public static byte[] Pack(int width, int height, ReadOnlySpan<byte> pixels)
    {
        var packed = new byte[HeaderLength + LZ4Codec.MaximumOutputSize(pixels.Length)];
        Signature.CopyTo(packed);
        BinaryPrimitives.WriteInt32LittleEndian(packed.AsSpan(4), width);
        BinaryPrimitives.WriteInt32LittleEndian(packed.AsSpan(8), height);
        int length = LZ4Codec.Encode(pixels, packed.AsSpan(HeaderLength), LZ4Level.L03_HC);
        return packed[..(HeaderLength + length)];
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

    /// <summary>Into as many pixels as asked for. False when the file is cut off or another one.</summary>
    internal static unsafe bool Read(string file, int width, int height, byte* into)
    {
        byte[] packed = File.ReadAllBytes(file);
        if (packed.Length < HeaderLength || SizeOf(packed) is not { } size)
            return false;
        int bytes = size.Width * size.Height * 4;
        var source = packed.AsSpan(HeaderLength);
        if (size == (width, height))
            return LZ4Codec.Decode(source, new Span<byte>(into, bytes)) == bytes;
        using var whole = new PixelMemory(bytes);
        if (LZ4Codec.Decode(source, whole.Span) != bytes)
            return false;
        Shrink((uint*)whole.Start, size.Width, size.Height, (uint*)into, width, height);
        return true;
    }

    /// <summary>Each pixel is mixed from the four around its place: enough down to half the size, where none is skipped.</summary>
    static unsafe void Shrink(uint* from, int fromWidth, int fromHeight, uint* to, int width, int height)
    {
        var half = Vector128.Create((short)(One / 2));
        var columns = new (int At, int Next, short Share)[width];
        for (int x = 0; x < width; x++)
            columns[x] = Between(x, width, fromWidth);
        for (int y = 0; y < height; y++)
        {
            var (row, nextRow, rowShare) = Between(y, height, fromHeight);
            uint* low = from + (long)row * fromWidth;
            uint* high = from + (long)nextRow * fromWidth;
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
            to += width;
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
