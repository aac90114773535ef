namespace Corvel.Engine;

/// <summary>
/// Memory that a driver finds ready when it suddenly needs some, as for a canvas: every second this thread takes it, another has the
/// system fetch its pages, and it is given back.
/// </summary>
static class MemoryReserve
{
    const int Bytes = 8 << 20;
    const int Pause = 60; // frames

    static RawMemory? taken;
    static Task? touching;
    static int frame;

    static MemoryReserve() => Statics.OnReset(() => frame = 0);

    public static void Advance()
    {
        if (touching is { IsCompleted: true })
        {
            taken!.Dispose();
            touching = null;
        }
        if (touching is not null || frame++ % Pause != 0 || !Graphics.Device.IsReal)
            return;
        taken = new RawMemory(Bytes, isForDriver: true);
        touching = Task.Run(taken.Touch);
    }
}
