using System.Runtime.InteropServices;

namespace Corvel.Engine;

/// <summary>Memory straight from the system.</summary>
static partial class Pages
{
    const int ReadAndWrite = 3;
    const int PrivateAndEmpty = 0x22;

    [LibraryImport("libc")]
    private static partial nint mmap(nint at, nint length, int access, int kind, int file, nint offset);

    [LibraryImport("libc")]
    private static partial int munmap(nint at, nint length);

    /// <summary>Memory filled with 0; null on other systems than Linux, and when there is no more.</summary>
    public static nint Take(int bytes)
    {
        if (!OperatingSystem.IsLinux())
            return 0;
        nint start = mmap(0, bytes, ReadAndWrite, PrivateAndEmpty, -1, 0);
        return start == -1 ? 0 : start;
    }

    public static void GiveBack(nint start, int bytes) => munmap(start, bytes);
}
