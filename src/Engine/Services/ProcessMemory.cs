using System.Diagnostics;

namespace Corvel.Engine;

/// <summary>What the whole program takes of the machine, in bytes.</summary>
static class ProcessMemory
{
    const string Statistics = "/proc/self/statm"; // in pages: size, resident, shared, code, 0, data

    /// <summary>Without what other programs use too.</summary>
    public static long Own() => Read(pages => pages[1] - pages[2], process => process.PrivateMemorySize64);

    /// <summary>Asked of the system, whether used or not.</summary>
    public static long Reserved() => Read(pages => pages[5], process => process.PagedMemorySize64);

    static long Read(Func<long[], long> onLinux, Func<Process, long> elsewhere)
    {
        if (OperatingSystem.IsLinux())
            return onLinux([.. File.ReadAllText(Statistics).Split(' ').Select(long.Parse)]) * Environment.SystemPageSize;
        using var process = Process.GetCurrentProcess();
        return elsewhere(process);
    }
}
