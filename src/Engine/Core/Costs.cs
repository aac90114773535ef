using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Corvel.Engine;

/// <summary>Where the main thread's time went, by name. Nothing is noted unless somebody measures.</summary>
public static partial class Costs
{
    const double Least = 1; // milliseconds
    const int ThreadClock = 3;

    public readonly record struct Cost(object What, double Milliseconds, bool IsWait = false);

    static readonly List<Cost> noted = [];

    public static bool AreNoted { get; set; }

    /// <summary>Since the last `Clear`; an inner one stands before the one that holds it.</summary>
    public static IReadOnlyList<Cost> Noted => noted;

    /// <summary>Milliseconds that this thread has worked. Where the system tells, other programs on a busy machine do not count.</summary>
    public static unsafe double Worked
    {
        get
        {
            if (!OperatingSystem.IsLinux())
                return Stopwatch.GetTimestamp() * 1000.0 / Stopwatch.Frequency;
            long* time = stackalloc long[2];
            clock_gettime(ThreadClock, time);
            return time[0] * 1000.0 + time[1] / 1e6;
        }
    }

    [LibraryImport("libc")]
    private static unsafe partial int clock_gettime(int clock, long* time);

    public static void Clear() => noted.Clear();

    /// <summary>On the main thread; hand the answer to `End`.</summary>
    internal static double Begin() => AreNoted ? Worked : 0;

    internal static void End(double begun, object what)
    {
        if (begun > 0 && Worked - begun is >= Least and var spent)
            noted.Add(new Cost(what, spent));
    }

    /// <summary>Waits for another thread, and notes how long that took.</summary>
    internal static T Wait<T>(Task<T> task, object what)
    {
        if (!AreNoted || task.IsCompleted)
            return task.GetAwaiter().GetResult();
        long begun = Stopwatch.GetTimestamp();
        T result = task.GetAwaiter().GetResult();
        noted.Add(new Cost(what, Stopwatch.GetElapsedTime(begun).TotalMilliseconds, true));
        return result;
    }
}
