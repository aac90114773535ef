namespace Corvel.Timing;

/// <summary>The clock of the timers that tick themselves, at the front of the update phase.</summary>
public static class TimingPlayerLoop
{
    static readonly List<Action?> s_handlers = []; // a long list must stay cheap to join and leave
    static readonly Dictionary<Action, int> s_places = [];
    static int s_gaps;
    static bool s_installed;

    /// <summary>A handler is held at most once however often it is added.</summary>
    public static event Action Updated
    {
        add
        {
            Install();
            Remove(value);
            s_places[value] = s_handlers.Count;
            s_handlers.Add(value);
        }
        remove => Remove(value);
    }

    static void Remove(Action handler)
    {
        if (!s_places.Remove(handler, out int place))
            return;
        s_handlers[place] = null;
        s_gaps++;
    }

    static void Install()
    {
        if (s_installed)
            return;
        s_installed = true;
        if (PlayerLoopHooks.GetSubsystemIndex<FrameLoop.Update>(FrameLoop.Current) < 0)
            Log.Error(
                $"[TimingPlayerLoop] Could not find type '{typeof(FrameLoop.Update)}' in DefaultPlayerLoop. AutoTimer will not work."
            );
        PlayerLoopHooks.InsertSubsystem<FrameLoop.Update>(typeof(TimingPlayerLoop), 0, OnUpdated);
    }

    public static void OnUpdated()
    {
        for (int i = 0, count = s_handlers.Count; i < count; i++)
            s_handlers[i]?.Invoke();
        if (s_gaps <= s_handlers.Count / 2)
            return;
        s_handlers.RemoveAll(static h => h is null);
        for (int i = 0; i < s_handlers.Count; i++)
            s_places[s_handlers[i]!] = i;
        s_gaps = 0;
    }
}
