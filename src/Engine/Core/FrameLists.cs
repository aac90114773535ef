using System.Collections.Concurrent;

namespace Corvel.Engine;

[Flags]
enum Callbacks
{
    None,
    Frame = 1,
    Late = 2,
    Fixed = 4,
    Start = 8,
    Gui = 16,
    Quit = 32,
    Focus = 64,
    Pause = 128,
}

/// <summary>Who has which per-frame callback, in order of first enabling. Classes that override none cost nothing.</summary>
static class FrameLists
{
    static readonly ConcurrentDictionary<Type, Callbacks> kinds = [];
    static readonly List<Component> frames = [];
    static readonly List<Component> lates = [];
    static readonly List<Component> fixeds = [];
    static readonly List<Component> guis = [];
    static readonly List<Component> starts = [];
    static readonly List<Component> apps = [];

    public static int Dead;

    static FrameLists() =>
        Statics.OnReset(() =>
        {
            foreach (var list in (List<Component>[])[frames, lates, fixeds, guis, starts, apps])
                list.Clear();
            Dead = 0;
        });

    public static Callbacks Of(Type type) => kinds.GetOrAdd(type, static type =>
        {
            Callbacks found = 0;
            foreach (
                var (name, kind) in ((string, Callbacks)[])
                    [
                        (nameof(Component.OnFrame), Callbacks.Frame),
                        (nameof(Component.OnLateFrame), Callbacks.Late),
                        (nameof(Component.OnFixedStep), Callbacks.Fixed),
                        (nameof(Component.OnStart), Callbacks.Start),
                        (nameof(Component.OnDebugGui), Callbacks.Gui),
                        (nameof(Component.OnAppQuit), Callbacks.Quit),
                        (nameof(Component.OnAppFocus), Callbacks.Focus),
                        (nameof(Component.OnAppPaused), Callbacks.Pause),
                    ]
            )
                if (
                    type.GetMethod(name, System.Reflection.BindingFlags.Instance | System.Reflection.BindingFlags.NonPublic)!.DeclaringType
                    != typeof(Component)
                )
                    found |= kind;
            return found;
        });

    public static void Enter(Component c)
    {
        if (!c.Started && !c.InStarts)
        {
            if ((c.Kinds & (Callbacks.Start | Callbacks.Frame | Callbacks.Late | Callbacks.Fixed)) == 0)
                c.Started = true;
            else
            {
                c.InStarts = true;
                starts.Add(c);
            }
        }
        if (c.InFrames)
            return;
        c.InFrames = true;
        if ((c.Kinds & Callbacks.Frame) != 0)
            frames.Add(c);
        if ((c.Kinds & Callbacks.Late) != 0)
            lates.Add(c);
        if ((c.Kinds & Callbacks.Fixed) != 0)
            fixeds.Add(c);
        if ((c.Kinds & Callbacks.Gui) != 0)
            guis.Add(c);
        if ((c.Kinds & (Callbacks.Quit | Callbacks.Focus | Callbacks.Pause)) != 0)
            apps.Add(c);
    }

    public static void Start()
    {
        for (int i = 0; i < starts.Count; i++) // starts may add further ones
        {
            var c = starts[i];
            c.InStarts = false;
            if (!c.IsRunning || c.Started)
                continue;
            c.Started = true;
            try
            {
                double begun = Costs.Begin();
                c.OnStart();
                Costs.End(begun, c);
            }
            catch (Exception e)
            {
                Log.Exception(e, c);
            }
        }
        starts.Clear();
        if (Dead <= 64)
            return;
        foreach (var list in (ReadOnlySpan<List<Component>>)[frames, lates, fixeds, guis, apps])
            list.RemoveAll(static c => c.IsDestroyed);
        Dead = 0;
    }

    public static void Frame() => Run(frames, static c => c.OnFrame());

    public static void Late() => Run(lates, static c => c.OnLateFrame());

    public static void Fixed()
    {
        if (Time.Scale != 0)
            Run(fixeds, static c => c.OnFixedStep());
    }

    static void Run(List<Component> list, Action<Component> call)
    {
        for (int i = 0; i < list.Count; )
            try
            {
                while (i < list.Count)
                {
                    var c = list[i++];
                    if (!c.IsRunning || !c.Started)
                        continue;
                    double begun = Costs.Begin();
                    call(c);
                    Costs.End(begun, c);
                }
            }
            catch (Exception e)
            {
                Log.Exception(e, list[i - 1]);
            }
    }

    public static void Gui()
    {
        for (int i = 0; i < guis.Count; i++)
            if (guis[i].IsRunning)
                Guarded.Call(guis[i], static c => c.OnDebugGui());
    }

    /// <summary>An event of the whole program, for all components that listen and ever ran.</summary>
    public static void ForApp(Callbacks kind, Action<Component> call)
    {
        for (int i = 0, count = apps.Count; i < count; i++)
            if ((apps[i].Kinds & kind) != 0 && apps[i].IsRunning)
                Guarded.Call(apps[i], call);
    }
}
