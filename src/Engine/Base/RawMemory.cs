using System.Runtime.InteropServices;

namespace Corvel.Engine;

/// <summary>
/// A large piece of memory for a moment, outside the collected heap: pixels on their way to the graphics card, sounds before they are
/// mixed. It returns to the system at once, and leaves no gaps among what the driver keeps. `isForDriver` takes it from the heap that
/// drivers use.
/// </summary>
sealed unsafe class RawMemory : IDisposable
{
    const int PageBytes = 4096;
    const int LeastMapped = 64 * PageBytes;

    readonly int bytes;
    readonly bool isMapped;
    nint start;

    public RawMemory(int bytes, bool isForDriver = false)
    {
        this.bytes = bytes;
        if (!isForDriver && bytes >= LeastMapped)
            start = Pages.Take(bytes);
        isMapped = start != 0;
        if (!isMapped)
            start = (nint)NativeMemory.Alloc((nuint)bytes);
    }

    public void* Start => (void*)start;
    public Span<byte> Span => new((void*)start, bytes);

    /// <summary>None when the file cannot be read.</summary>
    public static RawMemory? FromFile(string file)
    {
        RawMemory? memory = null;
        try
        {
            using var handle = File.OpenHandle(file);
            memory = new RawMemory((int)RandomAccess.GetLength(handle));
            int read = 0;
            int more;
            while ((more = RandomAccess.Read(handle, memory.Span[read..], read)) > 0)
                read += more;
            return memory;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            memory?.Dispose();
            return null;
        }
    }

    /// <summary>Has the system fetch every page: the first touch of new memory costs more than all later work on it.</summary>
    public void Touch()
    {
        for (int at = 0; at < bytes; at += PageBytes)
            ((byte*)start)[at] = 0;
    }

    public void Dispose()
    {
        nint memory = Interlocked.Exchange(ref start, 0);
        if (isMapped && memory != 0)
            Pages.GiveBack(memory, bytes);
        else
            NativeMemory.Free((void*)memory);
        GC.SuppressFinalize(this);
    }

    ~RawMemory() => Dispose();
}
