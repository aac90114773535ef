namespace Corvel.Timing;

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
