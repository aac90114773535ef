namespace Corvel.Engine;

/// <summary>Calls the events that a clip passes, in the order in which it passes them.</summary>
static class ClipEvents
{
    /// <summary>
    /// From one moment to another, in seconds of a timeline that goes on over all passes of a looping clip. The first moment
    /// was called when it was reached, unless the clip begins there.
    /// </summary>
    public static void Fire(Component player, Clip clip, ClipWrap wrap, double from, double to, bool begins, bool back)
    {
        if (clip.Events.Count == 0 || from == to && !begins)
            return;
        double length = clip.Length;
        bool loops = length > 0 && wrap is ClipWrap.Loop or ClipWrap.PingPong;
        int pass = loops ? PassOf(from) : 0;
        int last = loops ? PassOf(to) : 0;
        using var lease = Pooled<(double At, ClipEvent Event)>.Borrow(out var due);
        for (; back ? pass >= last : pass <= last; pass += back ? -1 : 1)
        {
            bool mirrored = wrap == ClipWrap.PingPong && (pass & 1) != 0;
            double start = pass * length;
            double turn = back ? start : start + length;
            foreach (var e in clip.Events)
            {
                double own = Math.Min(e.Time, length);
                double at = mirrored ? start + length - own : start + own;
                if (wrap == ClipWrap.PingPong && at == turn && loops)
                    continue; // belongs to the pass that begins there
                if (!(back ? at >= to && (at < from || begins && at == from) : at <= to && (at > from || begins && at == from)))
                    continue;
                int place = due.Count;
                while (place > 0 && (back ? due[place - 1].At < at : due[place - 1].At > at))
                    place--;
                due.Insert(place, (at, e));
            }
        }
        foreach (var (_, e) in due)
        {
            if (player.IsDestroyed)
                return;
            e.Clip ??= clip;
            if (Operations.CallAll(player.Owner, e.Operation, null, e.PassesItself ? e : e.Argument) || e.IsUnheard)
                continue;
            e.IsUnheard = true;
            Log.Warning($"'{player.Name}' has no receiver for the event '{e.Operation}' of the clip '{clip.Name}'.", player);
        }

        int PassOf(double moment) => back ? (int)Math.Ceiling(moment / length) - 1 : (int)Math.Floor(moment / length);
    }
}
