using System.Runtime.InteropServices;

namespace Corvel.Engine;

/// <summary>Decoded pixels on their way to the card, outside the collected heap: a scene brings a hundred megabytes at once.</summary>
sealed unsafe class PixelMemory(int bytes) : IDisposable
{
    nint start = (nint)NativeMemory.Alloc((nuint)bytes);

    public void* Start => (void*)start;
    public Span<byte> Span => new((void*)start, bytes);

    public void Dispose()
    {
        NativeMemory.Free((void*)Interlocked.Exchange(ref start, 0));
        GC.SuppressFinalize(this);
    }

    ~PixelMemory() => Dispose();
}
