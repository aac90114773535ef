using System.Buffers.Binary;
using K4os.Compression.LZ4;
using SkiaSharp;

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
        using var from = new SKPixmap(InfoOf(size.Width, size.Height), (nint)whole.Start);
        using var to = new SKPixmap(InfoOf(width, height), (nint)into);
        return from.ScalePixels(to, new SKSamplingOptions(SKCubicResampler.Mitchell));
    }

    static SKImageInfo InfoOf(int width, int height) => new(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
}
