/*
 * Moves the layers of a state graph through their states and poses the object from the clips of
 * those states. AdvanceAll steps the enabled players once per call; Advance moves clip time on,
 * fires clip events, poses, tells the behaviours and then looks for a passage to take. Rebind,
 * Play, FadeTo and passages all change state through Enter, which also makes the clip bindings and
 * behaviour copies. Parameters are floats kept by name hash and shared by passages, state speeds
 * and state times. Rebind has to run before anything else has an effect, since it fills the layers
 * and parameters; waking does that.
 */
namespace Corvel.Engine;

/// <summary>Where a layer is: short and full hash of its state, time in passes, and whether it loops. Hash 0 is no state.</summary>
public readonly record struct StateInfo(int Hash, int FullHash, float NormalizedTime, bool Loops, float Length, float Speed)
{
    /// <summary>
    /// Short and full names both match. HashOf never gives 0, so the info of an empty layer matches
    /// no name.
    /// </summary>
    public bool IsName(string name) => StateGraph.HashOf(name) is var hash && (Hash == hash || FullHash == hash);
}

/// <summary>Plays a state graph on its object and what lies below.</summary>
public sealed class StatePlayer : Component
{
    /// <summary>
    /// One visit to a state. Enter makes a new one even for a state that is already playing, so its
    /// time starts over.
    /// </summary>
    sealed class Playing
    {
        public GraphState State = null!;
        public Clip? Clip;
        public ClipBinding? Binding;
        public float Time; // in passes
        /// <summary>
        /// True until the first Step, which leaves Time as it is and lets events exactly at the
        /// start time fire.
        /// </summary>
        public bool Fresh;
        /// <summary>
        /// The same list as in the player's behaviours, not a copy for this visit.
        /// </summary>
        public List<StateBehaviour> Behaviours = [];
    }

    sealed class Layer
    {
        public GraphLayer Graph = null!;
        public float Weight;
        /// <summary>
        /// Next is set only during a fade; Current is then still the old state. Both are null in a
        /// layer without states.
        /// </summary>
        public Playing? Current, Next;
        /// <summary>
        /// Whole length of the fade and the part of it that has passed, in the unit of Advance's
        /// delta.
        /// </summary>
        public float Fade, FadeTime;
    }

    static readonly List<StatePlayer> running = [];

    [Authored("Graph")] StateGraph? graph;
    readonly List<Layer> layers = [];
    /// <summary>
    /// Flags, ints and triggers are floats here too, with 0 as off. Rebind adds a key for every
    /// parameter of the graph and SetFloat refuses others.
    /// </summary>
    readonly Dictionary<int, float> values = [];
    /// <summary>
    /// This player's own copies, made when a state is first entered or first asked for through
    /// Behaviours.
    /// </summary>
    readonly Dictionary<GraphState, List<StateBehaviour>> behaviours = [];
    readonly Dictionary<Clip, ClipBinding> bindings = new(ReferenceEqualityComparer.Instance);
    /// <summary>
    /// Halts Advance altogether. Playing or fading to a state ends it, and so does Rebind.
    /// </summary>
    bool stopped;

    public float Speed = 1;

    static StatePlayer() => Statics.OnReset(running.Clear);

    public StateGraph? Graph
    {
        get => graph == null ? null : graph;
        set
        {
            // Setting the same graph again must not throw the running states back to their start.
            if (ReferenceEquals(graph, value)) return;
            graph = value;
            // Before waking the graph is only stored; OnWake then does the Rebind.
            if (Woken) Rebind();
        }
    }

    public bool IsInitialized => Woken && graph != null;
    public IReadOnlyList<StateParameter> Parameters => graph?.Parameters ?? [];
    public int LayerCount => graph?.Layers.Count ?? 0;

    protected internal override void OnWake() => Rebind();
    protected internal override void OnEnabled() => running.Add(this);
    protected internal override void OnDisabled() => running.Remove(this);

    /// <summary>Begins anew: default states, parameters as authored.</summary>
    public void Rebind()
    {
        // Cleared before the test for a graph, so that a player without one keeps no layers or
        // parameters of the last.
        layers.Clear();
        values.Clear();
        behaviours.Clear();
        bindings.Clear();
        stopped = false;
        if (graph == null) return;
        // Filled before any state is entered, because Enter may already read them for the speed or
        // time of a state.
        foreach (var p in graph.Parameters) values[p.Hash] = p.Default;
        foreach (var l in graph.Layers)
        {
            var layer = new Layer { Graph = l, Weight = l.Weight };
            // Added before Enter, which looks up the layer's index in this list.
            layers.Add(layer);
            // The first state is the default. A layer without states keeps Current null and is
            // passed over by Advance.
            if (l.States.Count > 0) Enter(layer, l.States[0], 0, 0);
        }
    }

    // --- parameters

    public bool HasParameter(string name) => values.ContainsKey(StateGraph.HashOf(name));
    public float GetFloat(string name) => GetFloat(StateGraph.HashOf(name));
    /// <summary>
    /// An unknown parameter reads as 0, and so as a flag that is off.
    /// </summary>
    public float GetFloat(int hash) => values.GetValueOrDefault(hash);
    public int GetInt(string name) => (int)GetFloat(name);
    /// <summary>
    /// The cast cuts towards zero: 2.9 gives 2 and -2.9 gives -2.
    /// </summary>
    public int GetInt(int hash) => (int)GetFloat(hash);
    public bool GetFlag(string name) => GetFloat(name) != 0;
    public bool GetFlag(int hash) => GetFloat(hash) != 0;
    public void SetFloat(string name, float value) => SetFloat(StateGraph.HashOf(name), value);
    public void SetFloat(int hash, float value)
    {
        if (values.ContainsKey(hash)) values[hash] = value;
        else Log.Warning($"'{Name}' has no such parameter.", this);
    }
    public void SetInt(string name, int value) => SetFloat(name, value);
    public void SetInt(int hash, int value) => SetFloat(hash, value);
    public void SetFlag(string name, bool value) => SetFloat(name, value ? 1 : 0);
    public void SetFlag(int hash, bool value) => SetFloat(hash, value ? 1 : 0);
    /// <summary>Stays set until a passage takes it.</summary>
    [Callable] public void SetTrigger(string name) => SetFloat(name, 1);
    public void SetTrigger(int hash) => SetFloat(hash, 1);
    public void ResetTrigger(string name) => SetFloat(name, 0);
    public void ResetTrigger(int hash) => SetFloat(hash, 0);

    // --- states

    GraphState? Find(int hash, int layer) => layers[layer].Graph.States.Find(s => s.FullHash == hash || s.Hash == hash);

    /// <summary>
    /// As uint a negative layer becomes a huge number, so one comparison covers both ends of the
    /// range.
    /// </summary>
    public bool HasState(int layer, int hash) => (uint)layer < layers.Count && Find(hash, layer) is not null;
    public bool HasState(string name, int layer = -1)
    {
        int hash = StateGraph.HashOf(name);
        for (int i = 0; i < layers.Count; i++) if ((layer < 0 || layer == i) && Find(hash, i) is not null) return true;
        return false;
    }

    /// <summary>The pose shows in this frame. Without a layer the first that holds the state.</summary>
    public bool Play(string state, int layer = -1, float normalizedTime = 0) => Play(StateGraph.HashOf(state), layer, normalizedTime);
    public bool Play(int hash, int layer = -1, float normalizedTime = 0) => Go(hash, layer, normalizedTime, 0);
    public bool FadeTo(string state, float seconds, int layer = -1, float normalizedTime = 0) => Go(StateGraph.HashOf(state), layer, normalizedTime, seconds);
    public bool FadeTo(int hash, float seconds, int layer = -1, float normalizedTime = 0) => Go(hash, layer, normalizedTime, seconds);

    /// <summary>
    /// Searches the layers in order and enters the first match only, even if later layers hold the
    /// state too. A negative layer means all; time is in passes, and a fade of 0 changes at once.
    /// </summary>
    bool Go(int hash, int layer, float time, float fade)
    {
        for (int i = 0; i < layers.Count; i++)
            if ((layer < 0 || layer == i) && Find(hash, i) is { } state)
            {
                stopped = false;
                Enter(layers[i], state, time, fade);
                return true;
            }
        return false;
    }

    void Enter(Layer layer, GraphState state, float time, float fade)
    {
        var clip = graph!.ClipOf(state);
        ClipBinding? binding = null;
        // One binding per clip serves all states that play it, until Rebind clears them.
        if (clip is not null && !bindings.TryGetValue(clip, out binding)) bindings[clip] = binding = new ClipBinding(Owner, clip);
        if (!behaviours.TryGetValue(state, out var own)) behaviours[state] = own = [.. state.Behaviours.Select(b => (StateBehaviour)b.Duplicate())];
        var next = new Playing { State = state, Clip = clip, Binding = binding, Time = time, Fresh = true, Behaviours = own };
        var before = layer.Current;
        // A fade needs a state to fade from. Without one, or without a fade, the new state takes
        // over at once and a fade under way is dropped.
        if (fade > 0 && before is not null) (layer.Next, layer.Fade, layer.FadeTime) = (next, fade, 0);
        else (layer.Current, layer.Next) = (next, null);
        int index = layers.IndexOf(layer);
        // Moves within one machine tell nothing here. An empty machine name means the state lies
        // in none, so that side gets no call.
        if (before?.State.Machine != state.Machine)
        {
            if (before is { State.Machine.Length: > 0 }) foreach (var b in before.Behaviours) Guard(() => b.OnMachineExit(this, StateGraph.HashOf(before.State.Machine)));
            if (state.Machine.Length > 0) foreach (var b in own) Guard(() => b.OnMachineEnter(this, StateGraph.HashOf(state.Machine)));
        }
        // With a fade the old state still plays, so Advance tells its exit when the fade ends.
        if (layer.Next is null && before is not null) foreach (var b in before.Behaviours) Guard(() => b.OnStateExit(this, InfoOf(before), index));
        foreach (var b in own) Guard(() => b.OnStateEnter(this, InfoOf(next), index));
        // Posed now so that the new state shows without waiting for the next Advance. That Advance
        // does not move the time yet, because the visit is still fresh.
        if (fade <= 0 && IsRunning) Pose(next, 1);
    }

    /// <summary>
    /// Logs what a behaviour throws, so that the other behaviours are still told and Enter runs to
    /// its end.
    /// </summary>
    void Guard(Action call)
    {
        try { call(); }
        catch (Exception e) { Log.Exception(e, this); }
    }

    StateInfo InfoOf(Playing? p)
    {
        // The default has Hash 0, which stands for no state.
        if (p is null) return default;
        return new StateInfo(p.State.Hash, p.State.FullHash, TimeOf(p), p.Clip?.Wrap is ClipWrap.Loop or ClipWrap.PingPong, p.Clip?.Length ?? 0, SpeedOf(p));
    }

    public StateInfo Current(int layer = 0) => (uint)layer < layers.Count ? InfoOf(layers[layer].Current) : default;
    public StateInfo Next(int layer = 0) => (uint)layer < layers.Count ? InfoOf(layers[layer].Next) : default;
    public bool IsInPassage(int layer = 0) => (uint)layer < layers.Count && layers[layer].Next is not null;
    public float GetWeight(int layer) => layers[layer].Weight;
    public void SetWeight(int layer, float weight) => layers[layer].Weight = weight;
    public int LayerIndex(string name) => layers.FindIndex(l => l.Graph.Name == name);
    public string LayerName(int layer) => layers[layer].Graph.Name;
    public Clip? CurrentClip(int layer = 0) => (uint)layer < layers.Count ? layers[layer].Current?.Clip : null;
    public T? Behaviour<T>() where T : StateBehaviour => Behaviours<T>().FirstOrDefault();
    /// <summary>
    /// Makes the copies of states not yet entered as well. Enter later uses the same copies, so
    /// what a caller sets on them holds when the state plays.
    /// </summary>
    public IEnumerable<T> Behaviours<T>() where T : StateBehaviour
    {
        foreach (var layer in layers)
            foreach (var state in layer.Graph.States)
            {
                if (!behaviours.TryGetValue(state, out var own)) behaviours[state] = own = [.. state.Behaviours.Select(b => (StateBehaviour)b.Duplicate())];
                foreach (var b in own) if (b is T found) yield return found;
            }
    }

    public void StopPlayback() => stopped = true;

    /// <summary>
    /// The three factors multiply: state speed 2, parameter 0.5 and player speed 1 give 1. A
    /// negative product plays backwards.
    /// </summary>
    float SpeedOf(Playing p) => p.State.Speed * (p.State.SpeedParameter is { } name ? GetFloat(name) : 1) * Speed;
    /// <summary>
    /// With a time parameter its value is the position in passes, and the visit's own Time is not
    /// read.
    /// </summary>
    float TimeOf(Playing p) => p.State.TimeParameter is { } name ? GetFloat(name) : p.Time;

    internal static void AdvanceAll()
    {
        // The try stands inside the loop, so a player that throws loses the rest of its own step
        // but does not end the loop for those after it.
        for (int i = 0; i < running.Count; i++)
            try { running[i].Advance(Time.Delta); }
            catch (Exception e) { Log.Exception(e, running[i]); }
    }

    /// <summary>One step of time, as the frame makes it.</summary>
    public void Advance(float delta)
    {
        if (stopped || graph == null) return;
        for (int i = 0; i < layers.Count; i++)
        {
            var layer = layers[i];
            if (layer.Current is null) continue;
            Step(layer.Current, delta);
            if (layer.Next is { } next)
            {
                Step(next, delta);
                layer.FadeTime += delta;
                // Share of the new state: 0.1 passed of a fade of 0.4 gives 0.25. A fade of 0
                // counts as done instead of dividing by zero.
                float share = layer.Fade <= 0 ? 1 : Numbers.Clamp01(layer.FadeTime / layer.Fade);
                Pose(layer.Current, layer.Weight);
                Pose(next, share * layer.Weight);
                // Events fired in Step may have played another state, so the fade is finished only
                // if its target is still the layer's Next.
                if (share >= 1 && ReferenceEquals(layer.Next, next))
                {
                    // The layers change over before the callbacks, so a behaviour that asks for
                    // Current gets the new state.
                    var old = layer.Current;
                    (layer.Current, layer.Next) = (next, null);
                    foreach (var b in old.Behaviours) b.OnStateExit(this, InfoOf(old), i);
                }
            }
            else Pose(layer.Current, layer.Weight);
            // Held in a local because a callback may change the layer's state. During a fade this
            // is the old state; in the step that ends the fade it is the new one.
            var playing = layer.Current;
            foreach (var b in playing.Behaviours)
            {
                var info = InfoOf(playing);
                b.OnStateUpdate(this, info, i);
                b.OnStateMove(this, info, i);
                b.OnStateIK(this, info, i);
            }
            // No passage is taken during a fade, nor when a callback has just changed the state.
            if (layer.Next is null && ReferenceEquals(layer.Current, playing)) TryPassages(layer);
        }
    }

    void Step(Playing p, float delta)
    {
        float before = TimeOf(p);
        bool fresh = p.Fresh;
        p.Fresh = false;
        float length = p.Clip?.Length ?? 0;
        // Time counts passes, so seconds are divided by the clip's length: 0.1 s at speed 2 in a
        // clip of 0.5 s adds 0.4. Without a length one second is one pass.
        if (!fresh) p.Time += length > 0 ? delta * SpeedOf(p) / length : delta * SpeedOf(p);
        if (p.Clip is { Events.Count: > 0 } clip) Fire(clip, before, TimeOf(p), fresh, SpeedOf(p) < 0);
    }

    /// <summary>
    /// Calls the events between two times given in passes, in the order in which playing meets
    /// them.
    /// </summary>
    void Fire(Clip clip, float from, float to, bool first, bool back)
    {
        if (clip.Length <= 0 || from == to && !first) return;
        bool loops = clip.Wrap is ClipWrap.Loop or ClipWrap.PingPong;
        using var lease = Pooled<ClipEvent>.Borrow(out var due);
        float low = MathF.Min(from, to), high = MathF.Max(from, to);
        // A looping clip may cross into another pass within a step: 0.9 to 1.2 looks at passes 0
        // and 1. Other clips have only pass 0.
        int last = loops ? (int)MathF.Floor(high) : 0;
        for (int pass = loops ? (int)MathF.Floor(low) : 0; pass <= last; pass++)
        {
            due.Clear();
            foreach (var e in clip.Events)
            {
                // Place of the event in passes. An event at 0.5 s of a 2 s clip lies at 0.25, 1.25
                // and so on; one written past the end counts as at the end.
                float at = pass + MathF.Min(e.Time, clip.Length) / clip.Length;
                // The start is left out and the end included, so an event exactly between two
                // steps fires once. Only the first step includes its start. Playing backwards
                // mirrors this.
                if (first && at == from || (back ? at < from && at >= to : at > from && at <= to)) due.Add(e);
            }
            due.Sort((a, b) => back ? b.Time.CompareTo(a.Time) : a.Time.CompareTo(b.Time));
            foreach (var e in due)
            {
                e.Clip ??= clip;
                // An operation may destroy the player; the events left are then dropped.
                if (IsDestroyed) return;
                Operations.CallAll(Owner, e.Operation, null, e.PassesItself ? e : e.Argument);
            }
        }
    }

    void Pose(Playing p, float weight)
    {
        if (p.Binding is null || p.Clip is null || weight <= 0) return;
        float passes = TimeOf(p), length = p.Clip.Length;
        // Brings the passes to a place from 0 to 1. A loop takes 0 to 1 as it is, so exactly 1
        // poses the clip's full length; clips that do not repeat hold their first or last pose.
        float share = p.Clip.Wrap switch
        {
            ClipWrap.Loop => passes is >= 0 and <= 1 ? passes : Numbers.Repeat(passes, 1),
            ClipWrap.PingPong => Numbers.PingPong(passes, 1),
            _ => Numbers.Clamp01(passes),
        };
        p.Binding.Pose(share * length, weight);
    }

    void TryPassages(Layer layer)
    {
        var current = layer.Current!;
        // Order decides: the first passage that fits is taken, and the layer takes no more in this
        // step.
        foreach (var passage in layer.Graph.Passages)
        {
            // A passage from any state does not lead to the state already playing, or it could
            // enter it again and again.
            if (passage.From is not null && passage.From != current.State.Name || passage.From is null && passage.To == current.State.Name) continue;
            // The small margin lets a time that rounding left just under the mark count as
            // reached. A passage with neither time nor conditions is passed over.
            if (passage.At is { } at && TimeOf(current) < at - 1e-5f || passage.At is null && passage.Conditions.Count == 0) continue;
            bool all = true;
            foreach (var (parameter, test, value) in passage.Conditions)
            {
                float now = GetFloat(parameter);
                all &= test switch { "" => now != 0, "!" => now == 0, ">" => now > value, "<" => now < value, "==" or "=" => now == value, "!=" => now != value, _ => false };
            }
            if (!all) continue;
            // Triggers are used up only by the passage that is taken; one that failed on another
            // condition leaves them set. It happens before Enter, so callbacks already see them
            // off.
            foreach (var (parameter, _, _) in passage.Conditions)
                if (graph!.Parameters.Find(p => p.Name == parameter)!.Kind == ParameterKind.Trigger) values[StateGraph.HashOf(parameter)] = 0;
            Enter(layer, layer.Graph.States.Find(s => s.Name == passage.To)!, 0, passage.Fade);
            return;
        }
    }
}
