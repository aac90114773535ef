using System.Runtime.InteropServices;

namespace Corvel.Engine;

/// <summary>
/// Where drivers without a card keep pictures. It holds on to what is freed, because new pages cost more than all later work on them;
/// when many pictures have gone, another thread gives the gaps between the others back to the system.
/// </summary>
static class NativeHeap
{
    const long MostFreed = 24 << 20;

    static bool canTrim = OperatingSystem.IsLinux();
    static Task trimming = Task.CompletedTask;
    static long freed;

    static NativeHeap() => Statics.OnReset(static () => freed = 0);

    [DllImport("libc")]
    static extern int mallopt(int what, int value);

    [DllImport("libc")]
    static extern int malloc_trim(nuint spare);

    /// <summary>Else each picture that comes or goes gives memory back to the system and takes it again, page by page.</summary>
    public static void Keep()
    {
        const int TrimThreshold = -1;
        const int MapThreshold = -3;
        const int MostArenas = -8;
        if (!canTrim)
            return;
        try
        {
            mallopt(TrimThreshold, 64 << 20);
            mallopt(MostArenas, 2);
            mallopt(MapThreshold, 32 << 20); // the most that it takes; to set one threshold stops the library from fitting the other
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException)
        {
            canTrim = false;
        }
    }

    public static void NoteFreed(long bytes) => freed += bytes;

    public static void Advance()
    {
        if (freed < MostFreed || !canTrim || !trimming.IsCompleted)
            return;
        freed = 0;
        Graphics.Device.LetGo();
        trimming = Task.Run(() => malloc_trim(0));
    }
}
