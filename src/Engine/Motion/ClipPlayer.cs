/*
 * Plays clips on an object by advancing a ClipState for each and posing it through its
 * ClipBinding. Build copies the clips into states on first need; Start binds a state, stops those
 * that write the same members and marks it as playing. AdvanceAll then moves the enabled players
 * by the frame's time: Advance steps each playing state, poses it, and only then raises the events
 * passed on the way. When a clip ends, the next name in the queue is started. Event receivers run
 * in the middle of this and may start, stop or destroy things, so state is checked again after
 * them.
 */
namespace Corvel.Engine;

/// <summary>One clip of a player: time, speed and wrap can be read and written before and while it plays.</summary>
public sealed class ClipState
{
    internal readonly Clip Clip;
    internal readonly ClipPlayer Player;
    internal ClipBinding? Binding;
    /// <summary>
    /// JustStarted lasts until the next Advance, which then takes no time step. TimeSet tells Start
    /// to keep the time instead of choosing one.
    /// </summary>
    internal bool Playing, JustStarted, TimeSet;
    internal float Before, Fade, FadeTime;

    internal ClipState(ClipPlayer player, Clip clip) => (Player, Clip, Wrap) = (player, clip, clip.Wrap);

    public string Name => Clip.Name;
    public float Length => Clip.Length;
    public float Speed = 1;
    public ClipWrap Wrap;
    float time;
    /// <summary>
    /// Jumps without raising the events in between, since the next Advance counts from the new
    /// time. The player's own steps use SetTime, which does not mark the time as set.
    /// </summary>
    public float Time { get => time; set { (time, TimeSet, Before) = (value, true, value); } }
    /// <summary>0 to 1 over the clip.</summary>
    public float Share { get => Length > 0 ? time / Length : 0; set => Time = value * Length; }
    internal void SetTime(float value) => time = value;
    /// <summary>Calls during the clip; this player's own list.</summary>
    public List<ClipEvent> Events => Clip.Events;
    public bool IsPlaying => Playing;
}

/// <summary>
/// Plays named clips on its object and what lies below. Each player owns copies of its clips: curves are shared, event lists are not.
/// </summary>
public sealed class ClipPlayer : Component
{
    static readonly List<ClipPlayer> running = [];

    public List<Clip> Clips = [];
    /// <summary>None is the first.</summary>
    public string Default = "";
    public bool PlayOnWake;
    /// <summary>Overrides the clips' own when set.</summary>
    public ClipWrap Wrap;

    readonly List<ClipState> states = [];
    readonly List<string> queue = [];
    /// <summary>
    /// Once this is set, changes to Clips have no effect; later clips come in through Add.
    /// </summary>
    bool built;

    static ClipPlayer() => Statics.OnReset(running.Clear);

    /// <summary>The clips in order.</summary>
    public IReadOnlyList<ClipState> States { get { Build(); return states; } }
    public ClipState? this[string name] => Find(name);
    public ClipState? DefaultState => Default.Length > 0 ? Find(Default) : States is [var first, ..] ? first : null;

    void Build()
    {
        if (built) return;
        built = true;
        foreach (var clip in Clips) if (clip != null) states.Add(new ClipState(this, (Clip)clip.Duplicate()));
    }

    public void Add(Clip clip, string? name = null)
    {
        // Has to come first: a later Build would append the clips of the list behind this one, and
        // none of them would be replaced by it.
        Build();
        // Copied before renaming, so that the caller's clip keeps its name.
        var own = (Clip)clip.Duplicate();
        if (name is not null) own.Name = name;
        states.RemoveAll(s => s.Name == own.Name);
        states.Add(new ClipState(this, own));
    }

    ClipState? Find(string name)
    {
        Build();
        foreach (var state in states) if (state.Name == name) return state;
        return null;
    }

    public bool Has(string name) => Find(name) is not null;

    protected internal override void OnWake() { if (PlayOnWake) Play(); }
    protected internal override void OnEnabled() => running.Add(this);
    protected internal override void OnDisabled() => running.Remove(this);

    [Callable] public void Play() { if (DefaultState is { } state) Start(state, 0); }

    /// <summary>From its start, or from the time set before. False for an unknown name.</summary>
    public bool Play(string name)
    {
        if (Find(name) is not { } state) return false;
        Start(state, 0);
        return true;
    }

    [Callable] public void PlayClip(string name) => Play(name);

    /// <summary>Blends over from what plays.</summary>
    public bool FadeTo(string name, float seconds = 0.3f)
    {
        if (Find(name) is not { } state) return false;
        Start(state, seconds);
        return true;
    }

    /// <summary>After the current one.</summary>
    public bool PlayNext(string name)
    {
        if (!Has(name)) return false;
        // The queue moves on only when a clip ends, so behind a lone Loop, PingPong or
        // ClampForever it waits.
        if (IsPlaying()) queue.Add(name);
        else Play(name);
        return true;
    }

    void Start(ClipState state, float fade)
    {
        queue.Clear();
        state.Binding ??= new ClipBinding(Owner, state.Clip);
        // Clips that write other members play on beside this one. A stopped clip leaves its pose,
        // from which a fade sets out.
        foreach (var other in states)
            if (other.Playing && other != state && other.Binding!.Shares(state.Binding)) other.Playing = false;
        // Played backwards, a clip starts at its end.
        if (!state.TimeSet) state.SetTime(state.Speed < 0 ? state.Length : 0);
        (state.Playing, state.JustStarted, state.TimeSet, state.Fade, state.FadeTime, state.Before) = (true, true, false, fade, 0, state.Time);
        // Shows the start pose at once, without waiting for Advance; a fade leaves that to
        // Advance, which knows the weight.
        if (IsRunning && fade <= 0) state.Binding.Pose(state.Time);
    }

    /// <summary>Keeps the pose.</summary>
    [Callable] public void Stop()
    {
        queue.Clear();
        foreach (var state in States) Stop(state);
    }
    public void Stop(string name) { if (Find(name) is { } state) Stop(state); }
    static void Stop(ClipState state)
    {
        state.Playing = false;
        state.SetTime(0);
        // Forgets a time that was set, so that the next Start chooses the beginning by the sign of
        // Speed.
        state.TimeSet = false;
    }

    public void Rewind() { foreach (var state in States) state.Time = 0; }
    public void Rewind(string name) { if (Find(name) is { } state) state.Time = 0; }

    /// <summary>Applies the times that are set, now.</summary>
    public void Pose()
    {
        foreach (var state in States)
            if (state.Playing || state.TimeSet) (state.Binding ??= new ClipBinding(Owner, state.Clip)).Pose(state.Time);
    }

    /// <summary>Shows one time of a clip without playing it.</summary>
    public void Pose(string name, float time)
    {
        if (Find(name) is { } state) (state.Binding ??= new ClipBinding(Owner, state.Clip)).Pose(time);
    }

    public bool IsPlaying() { foreach (var state in States) if (state.Playing) return true; return false; }
    public bool IsPlaying(string name) => Find(name) is { Playing: true };

    internal static void AdvanceAll()
    {
        // Walks by index because receivers may enable or disable players meanwhile, which would
        // break a foreach. An exception ends only the turn of its own player.
        for (int i = 0; i < running.Count; i++)
            try { running[i].Advance(Engine.Time.Delta); }
            catch (Exception e) { Log.Exception(e, running[i]); }
    }

    void Advance(float delta)
    {
        Build();
        for (int i = 0; i < states.Count; i++)
        {
            var state = states[i];
            if (!state.Playing) continue;
            bool first = state.JustStarted;
            state.JustStarted = false;
            // The first step has no length, so the start pose stands for a frame and events at the
            // start time are raised.
            float way = first ? 0 : delta * state.Speed, length = state.Length;
            float from = state.Time, to = from + way;
            var wrap = Wrap != ClipWrap.Default ? Wrap : state.Wrap;
            bool ends = false;
            float weight = 1;
            if (state.Fade > 0)
            {
                // The fade counts from the first frame on. With Fade 0.5 and a delta of 0.125 the
                // weights are 0.25, 0.5, 0.75 and 1; then Fade is cleared.
                state.FadeTime += delta;
                weight = Numbers.Clamp01(state.FadeTime / state.Fade);
                if (weight >= 1) state.Fade = 0;
            }
            // FireLooped divides by the length, so an empty clip must take the other way, where it
            // ends in its first frame.
            if (wrap is ClipWrap.Loop or ClipWrap.PingPong && length > 0)
            {
                state.SetTime(to);
                float shown = wrap == ClipWrap.Loop ? Numbers.Repeat(to, length) : Numbers.PingPong(to, length);
                state.Binding!.Pose(shown, weight);
                FireLooped(state, from, to, first, wrap);
                // Folded back only after the events, which need the unfolded range. PingPong's
                // time runs on, because the number of the pass tells its direction.
                if (wrap == ClipWrap.Loop && (to >= length || to < 0)) state.SetTime(shown);
                continue;
            }
            // Clamps to the end that the speed leads to. A clip started right at that end still
            // shows for one frame, unless its length is 0.
            if (state.Speed > 0 && to >= length - 1e-5f) (to, ends) = (length, !first || length == 0);
            else if (state.Speed < 0 && to <= 1e-5f) (to, ends) = (0, !first || length == 0);
            state.SetTime(to);
            state.Binding!.Pose(to, weight);
            Fire(state, from, to, first, ends);
            // A receiver may have stopped or restarted this very clip during Fire; its end is then
            // no longer dealt with here.
            if (!ends || !state.Playing || state.JustStarted || wrap == ClipWrap.ClampForever) continue;
            state.Playing = false; // the last pose stays
            state.SetTime(0);
            if (queue.Count == 0 || IsDestroyed) continue;
            string next = queue[0];
            // Play empties the queue through Start, so the remaining names are saved before and
            // put back after.
            var rest = queue.Skip(1).ToArray();
            Play(next);
            queue.AddRange(rest);
        }
    }

    /// <summary>Events between two times, the first one's own included at a start, the last one's always.</summary>
    void Fire(ClipState state, float from, float to, bool first, bool ends)
    {
        var events = state.Events;
        if (events.Count == 0 || from == to && !first && !ends) return;
        float length = state.Length;
        bool back = to < from || state.Speed < 0;
        using var lease = Pooled<ClipEvent>.Borrow(out var due);
        foreach (var e in events)
        {
            // An event placed behind the end counts as standing at the end.
            float at = MathF.Min(e.Time, length);
            // The range leaves out where the step began and includes where it arrives, so that
            // successive steps do not raise an event twice: of the steps 0 to 0.5 and 0.5 to 1,
            // only the first raises one at 0.5. At a start the beginning is included as well.
            bool within = back ? at < from && at >= to || first && at == from : at > from && at <= to || first && at == from;
            if (within) due.Add(e);
        }
        Raise(state, due, back);
    }

    void FireLooped(ClipState state, float from, float to, bool first, ClipWrap wrap)
    {
        float length = state.Length;
        var events = state.Events;
        if (events.Count == 0) return;
        using var lease = Pooled<ClipEvent>.Borrow(out var due);
        bool back = to < from;
        float low = MathF.Min(from, to), high = MathF.Max(from, to);
        // Goes through each pass that the step touches. With length 2, a step from 1.5 to 4.25
        // touches passes 0, 1 and 2; a looped event at 1 then stands at 1, 3 and 5, and only 3
        // lies in the range.
        for (int pass = (int)MathF.Floor(low / length); pass <= (int)MathF.Floor(high / length); pass++)
        {
            due.Clear();
            // Odd passes of PingPong run backwards: with length 2, an event at 0.5 stands at 3.5
            // in pass 1. The bit test holds for negative passes too.
            bool mirrored = wrap == ClipWrap.PingPong && (pass & 1) != 0;
            foreach (var e in events)
            {
                float own = MathF.Min(e.Time, length), at = pass * length + (mirrored ? length - own : own);
                bool atStart = first && at == from;
                if (atStart || (back ? at < from && at >= to : at > from && at <= to) || wrap == ClipWrap.Loop && !back && own == 0 && pass > 0 && at > from && at <= to) due.Add(e);
            }
            // In a mirrored pass the clip's own time falls while the running time rises, so the
            // order of the events turns round.
            Raise(state, due, back ^ mirrored);
        }
    }

    void Raise(ClipState state, List<ClipEvent> due, bool back)
    {
        // Sorts the borrowed list, not the player's own. Events of equal time keep their order in
        // either direction.
        if (due.Count > 1)
            for (int i = 1; i < due.Count; i++) // stable and without garbage: few events
                for (int j = i; j > 0 && (back ? due[j - 1].Time < due[j].Time : due[j - 1].Time > due[j].Time); j--) (due[j - 1], due[j]) = (due[j], due[j - 1]);
        foreach (var e in due)
        {
            // A receiver may destroy the player; the remaining events are then dropped.
            if (IsDestroyed) return;
            e.Clip ??= state.Clip;
            if (!Operations.CallAll(Owner, e.Operation, null, e.PassesItself ? e : e.Argument)) Log.Warning($"'{Name}' has no receiver for the event '{e.Operation}' of the clip '{state.Name}'.", this);
        }
    }

    /// <summary>
    /// Makes the copy build states of its own from its Clips on first need.
    /// </summary>
    protected internal override void OnCopied(Component original) => built = false;
}
