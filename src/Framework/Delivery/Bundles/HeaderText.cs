using System.Runtime.CompilerServices;
using System.Text;

namespace Corvel.Downloads;

/// <summary>Texts of fixed length in the headers of bundles: one byte, one character.</summary>
static class HeaderText
{
    [InlineArray(6)]
    public struct Six
    {
        byte _first;
    }

    [InlineArray(8)]
    public struct Eight
    {
        byte _first;
    }

    public static string Read(ReadOnlySpan<byte> bytes) => Encoding.Latin1.GetString(bytes);

    public static void Write(string text, Span<byte> bytes)
    {
        bytes.Clear();
        Encoding.Latin1.GetBytes(text.AsSpan(0, Math.Min(text.Length, bytes.Length)), bytes);
    }
}
