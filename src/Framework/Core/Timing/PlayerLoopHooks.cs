namespace Corvel.Timing;

/// <summary>Adds calls to a phase of the frame and takes them out again, by the type that stands for them.</summary>
public static class PlayerLoopHooks
{
    public static void AddSubsystem<T>(Type type, Action updateDelegate)
    {
        ArgumentNullException.ThrowIfNull(type);
        Change(typeof(T), systems => [.. systems, new FrameSystem(type, updateDelegate)]);
    }

    public static void InsertSubsystem<T>(Type type, int index, Action updateDelegate)
    {
        ArgumentNullException.ThrowIfNull(type);
        ArgumentOutOfRangeException.ThrowIfNegative(index);
        Change(typeof(T), systems =>
        {
            var list = systems.ToList();
            list.Insert(index, new FrameSystem(type, updateDelegate));
            return [.. list];
        });
    }

    public static void RemoveSubsystem<T>(Type type)
    {
        ArgumentNullException.ThrowIfNull(type);
        Change(typeof(T), systems =>
        {
            int at = Array.FindIndex(systems, s => s.Id == type);
            return at < 0 ? systems : [.. systems[..at], .. systems[(at + 1)..]];
        });
    }

    public static int GetSubsystemIndex<T>(FrameSystem system) => GetSubsystemIndex(system, typeof(T));

    public static int GetSubsystemIndex(FrameSystem system, Type type) => Array.FindIndex(system.Children, s => s.Id == type);

    static void Change(Type phase, Func<FrameSystem[], FrameSystem[]> change)
    {
        var loop = FrameLoop.Current;
        int at = GetSubsystemIndex(loop, phase);
        if (at < 0)
            return;
        var before = loop.Children[at].Children;
        var after = change(before);
        if (ReferenceEquals(before, after))
            return;
        FrameSystem[] phases = [.. loop.Children];
        phases[at] = phases[at] with { Children = after };
        FrameLoop.Current = loop with { Children = phases };
    }
}
