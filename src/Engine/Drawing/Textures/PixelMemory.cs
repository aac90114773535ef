using System.Runtime.InteropServices;

namespace Corvel.Engine;

/// <summary>Decoded pixels on their way to the card, outside the collected heap: a scene brings a hundred megabytes at once.</summary>
sealed unsafe class PixelMemory(int bytes) : IDisposable
{
    const int PageBytes = 4096;

    nint start = (nint)NativeMemory.Alloc((nuint)bytes);

    public void* Start => (void*)start;
    public Span<byte> Span => new((void*)start, bytes);

    /// <summary>Has the system fetch every page: the first touch of new memory costs more than all later work on it.</summary>
    public void Touch()
    {
        for (int at = 0; at < bytes; at += PageBytes)
            ((byte*)start)[at] = 0;
    }

    public void Dispose()
    {
        NativeMemory.Free((void*)Interlocked.Exchange(ref start, 0));
        GC.SuppressFinalize(this);
    }

    ~PixelMemory() => Dispose();
}
