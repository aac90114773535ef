using System.Buffers.Binary;

namespace Corvel.Engine;

/// <summary>
/// How long a Vorbis file is, from its first and its last page: a hundredth of the work of opening it with the decoder, for which
/// a frame has no time.
/// </summary>
static class OggLength
{
    const int PageHeader = 27;
    const int LongestPage = 65307;
    static ReadOnlySpan<byte> Page => "OggS"u8;
    static ReadOnlySpan<byte> Identification => "\u0001vorbis"u8;

    /// <summary>False for a file that only the decoder can judge.</summary>
    public static bool TryRead(string file, out int channels, out int frequency, out long samples)
    {
        channels = 0;
        frequency = 0;
        samples = 0;
        using var stream = File.OpenRead(file);
        Span<byte> start = stackalloc byte[PageHeader + 1 + 16];
        if (stream.ReadAtLeast(start, start.Length, throwOnEndOfStream: false) < start.Length)
            return false;
        var packet = start[(PageHeader + 1)..]; // the first page holds one short packet
        if (!start.StartsWith(Page) || start[PageHeader - 1] != 1 || !packet.StartsWith(Identification))
            return false;
        channels = packet[11];
        frequency = BinaryPrimitives.ReadInt32LittleEndian(packet[12..]);
        var end = new byte[Math.Min(stream.Length, LongestPage)];
        stream.Seek(-end.Length, SeekOrigin.End);
        stream.ReadExactly(end);
        int last = end.AsSpan().LastIndexOf(Page);
        if (last < 0 || last + PageHeader > end.Length)
            return false;
        samples = BinaryPrimitives.ReadInt64LittleEndian(end.AsSpan(last + 6));
        return channels > 0 && frequency > 0 && samples >= 0;
    }
}
