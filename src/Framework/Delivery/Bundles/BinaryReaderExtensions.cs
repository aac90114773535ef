using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Corvel.Downloads.Extensions;

public static class BinaryReaderExtensions
{
    /// <summary>Where the stream ends too early, zeros follow.</summary>
    public static T ReadStructure<T>(this BinaryReader binaryReader)
        where T : unmanaged => BytesToStructure<T>(binaryReader.ReadBytes(Unsafe.SizeOf<T>()));

    public static T BytesToStructure<T>(byte[] bytes)
        where T : unmanaged
    {
        T structure = default;
        var into = MemoryMarshal.AsBytes(new Span<T>(ref structure));
        bytes.AsSpan(0, Math.Min(bytes.Length, into.Length)).CopyTo(into);
        return structure;
    }
}
