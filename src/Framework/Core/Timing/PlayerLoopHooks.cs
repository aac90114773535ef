namespace Corvel.Timing;

/// <summary>Adds systems of one's own to a phase of the frame, known only by their type.</summary>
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

/// <summary>The clock of the timers that tick themselves, at the front of the update phase.</summary>
public static class TimingPlayerLoop
{
    static readonly List<Action?> handlers = []; // a long list must stay cheap to join and leave
    static readonly Dictionary<Action, int> places = [];
    static int gaps;
    static bool installed;

    static TimingPlayerLoop() =>
        Statics.OnReset(() =>
        {
            handlers.Clear();
            places.Clear();
            gaps = 0;
            installed = false;
        });

    /// <summary>A handler is held at most once however often it is added.</summary>
    public static event Action Updated
    {
        add
        {
            Install();
            Remove(value);
            places[value] = handlers.Count;
            handlers.Add(value);
        }
        remove => Remove(value);
    }

    static void Remove(Action handler)
    {
        if (!places.Remove(handler, out int place))
            return;
        handlers[place] = null;
        gaps++;
    }

    static void Install()
    {
        if (installed)
            return;
        installed = true;
        if (PlayerLoopHooks.GetSubsystemIndex<FrameLoop.Update>(FrameLoop.Current) < 0)
            Log.Error(
                $"[TimingPlayerLoop] Could not find type '{typeof(FrameLoop.Update)}' in DefaultPlayerLoop. AutoTimer will not work."
            );
        PlayerLoopHooks.InsertSubsystem<FrameLoop.Update>(typeof(TimingPlayerLoop), 0, OnUpdated);
    }

    public static void OnUpdated()
    {
        for (int i = 0, count = handlers.Count; i < count; i++)
            handlers[i]?.Invoke();
        if (gaps <= handlers.Count / 2)
            return;
        handlers.RemoveAll(static h => h is null);
        for (int i = 0; i < handlers.Count; i++)
            places[handlers[i]!] = i;
        gaps = 0;
    }
}

/// <summary>Hands the frame's callbacks to plain objects.</summary>
public sealed class UpdateRunner : Component
{
    static UpdateRunner? s_instance;

    static UpdateRunner() =>
        Statics.OnReset(() =>
        {
            s_instance = null;
            UpdateCallback = null;
            LateUpdateCallback = null;
        });

    public static event Action? UpdateCallback;
    public static event Action? LateUpdateCallback;

    public static UpdateRunner Instance
    {
        get
        {
            CreateInstance();
            return s_instance!;
        }
    }

    public static void CreateInstance()
    {
        if (s_instance != null)
            return;
        s_instance = SceneObject.FindFirst<UpdateRunner>();
        if (s_instance != null)
            return;
        var o = new SceneObject("UpdateRunner") { HideFlags = HideFlags.HideInHierarchy };
        s_instance = o.Add<UpdateRunner>();
        o.Keep();
    }

    protected override void OnFrame() => UpdateCallback?.Invoke();

    protected override void OnLateFrame() => LateUpdateCallback?.Invoke();
}
