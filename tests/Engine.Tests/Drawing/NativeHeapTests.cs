namespace Corvel.Engine.Tests.Drawing;

/// <summary>It weighs the whole process, so nothing else may run in it.</summary>
[CollectionDefinition(nameof(NativeHeapTests), DisableParallelization = true)]
[Collection(nameof(NativeHeapTests))]
public sealed class NativeHeapTests
{
    const int Count = 96;
    const int Bytes = 1 << 20;

    /// <summary>As between the pictures of a scene that has gone lie those that stay.</summary>
    [PictureFact]
    public void Gaps_between_what_stays_return_to_the_system()
    {
        if (!OperatingSystem.IsLinux())
            return;
        NativeHeap.Keep();
        RawMemory[] gone = new RawMemory[Count];
        RawMemory[] staying = new RawMemory[Count];
        for (int i = 0; i < Count; i++)
        {
            gone[i] = new RawMemory(Bytes, isForDriver: true);
            gone[i].Touch();
            staying[i] = new RawMemory(Bytes / 16, isForDriver: true);
        }
        long enough = Environment.WorkingSet - Count * Bytes / 4; // not all: the rest of the process may grow meanwhile
        foreach (var memory in gone)
            memory.Dispose();
        NativeHeap.NoteFreed((long)Count * Bytes);
        for (int i = 0; i < 1000 && Environment.WorkingSet > enough; i++)
        {
            NativeHeap.Advance(); // as with each picture: while an earlier trim still runs, none begins
            Thread.Sleep(10);
        }
        Assert.InRange(Environment.WorkingSet, 0, enough);
        foreach (var memory in staying)
            memory.Dispose();
    }
}
