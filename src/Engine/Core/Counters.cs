namespace Corvel.Engine;

/// <summary>What the engine can tell of itself, by name. Nothing is read unless somebody records it.</summary>
static class Counters
{
    const int FramesPerLook = 15; // memory changes slowly, and asking for it takes time
    const long IndexBytes = Batch.PerCall * 6 * sizeof(ushort);

    static readonly List<CounterRecorder> running = [];
    static int asked;

    static Counters() => Statics.OnReset(running.Clear);

    public static void Start(CounterRecorder recorder)
    {
        if (!running.Contains(recorder))
            running.Add(recorder);
    }

    public static void Stop(CounterRecorder recorder) => running.Remove(recorder);

    /// <summary>Frames without a picture draw next to nothing and would spoil the numbers.</summary>
    public static void Advance()
    {
        if (running.Count == 0 || !Window.IsWanted)
            return;
        for (int i = 0; i < running.Count; i++)
            running[i].Note();
    }

    public static Func<long>? Find(string name) =>
        name switch
        {
            "Draw Calls Count" => () => Graphics.Last.Calls,
            "Total Batches Count" => () => Graphics.Last.Batches,
            "Triangles Count" => () => Graphics.Last.Triangles,
            "Vertices Count" => () => Graphics.Last.Vertices,
            "SetPass Calls Count" => () => Graphics.Last.ProgramChanges,
            "Shadow Casters Count" => () => 0, // nothing casts any
            "Render Textures Changes Count" => () => Graphics.Last.TargetChanges,
            "Render Textures Count" => () => Graphics.TargetCount,
            "Render Textures Bytes" => () => Graphics.TargetBytes,
            "Used Textures Count" => () => Graphics.TextureCount,
            "Used Textures Bytes" => () => Graphics.TextureBytes,
            "Used Buffers Count" => () => Graphics.Last.Batches + 1, // each batch has a new one; the indices serve all
            "Used Buffers Bytes" => () => Graphics.Last.VertexBytes + IndexBytes,
            "Vertex Buffer Upload In Frame Count" => () => Graphics.Last.Batches,
            "Vertex Buffer Upload In Frame Bytes" => () => Graphics.Last.VertexBytes,
            "Index Buffer Upload In Frame Count" or "Index Buffer Upload In Frame Bytes" => () => 0, // they went up when the device was made
            "GC Used Memory" => () => GC.GetTotalMemory(false),
            "GC Reserved Memory" => Rarely(() => GC.GetGCMemoryInfo().TotalCommittedBytes),
            "Gfx Used Memory" or "Gfx Reserved Memory" => () => Graphics.TextureBytes + Graphics.Last.VertexBytes + IndexBytes,
            "Audio Used Memory" or "Audio Reserved Memory" => Rarely(Assets.SoundBytes),
            "Video Used Memory" or "Video Reserved Memory" => Rarely(() => SceneObject.FindAll<FilmPlayer>().Sum(p => p.PictureBytes)),
            "System Used Memory" => Rarely(() => Environment.WorkingSet),
            "Total Used Memory" => Rarely(ProcessMemory.Own),
            "Total Reserved Memory" => Rarely(ProcessMemory.Reserved),
            "Profiler Used Memory" or "Profiler Reserved Memory" => Rarely(OwnBytes),
            _ => null,
        };

    /// <summary>The memory that the recorders themselves take.</summary>
    static long OwnBytes()
    {
        long samples = 0;
        foreach (var recorder in running)
            samples += recorder.Capacity;
        return samples * sizeof(long);
    }

    /// <summary>Asks only now and then, and for each number at another time: all at once would make a picture late.</summary>
    static Func<long> Rarely(Func<long> read)
    {
        long known = read();
        int next = asked++ % FramesPerLook;
        return () =>
        {
            if (next-- > 0)
                return known;
            next = FramesPerLook - 1;
            return known = read();
        };
    }
}
