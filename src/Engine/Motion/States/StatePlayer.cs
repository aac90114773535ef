/*
 * Plays the layers of a state graph frame by frame: it advances the visits to states, poses them,
 * tells their behaviours and takes passages between them. AdvanceAll drives the running players
 * through Advance, while Play, FadeTo, Rebind and passages change state through Enter. Parameter
 * values lie in an array in the order of the graph's parameters, so conditions read them by place
 * and the public methods find the place by hash. Rebind must have filled layers and values first,
 * and no behaviour is told anything until the first Advance has called Begin. Callbacks may change
 * states or rebind in the middle of a step, so the code looks at the layers again after them.
 */
namespace Corvel.Engine;

/// <summary>Plays a state graph on its object and what lies below. Disabled it stands still in its pose.</summary>
public sealed class StatePlayer : Component, IChecked
{
    sealed class Layer(GraphLayer graph)
    {
        public readonly GraphLayer Graph = graph;
        public float Weight = graph.Weight;
        public StateVisit? Current;
        /// <summary>
        /// Set only while a fade runs; Current is then the state being left.
        /// </summary>
        public StateVisit? Next;
        /// <summary>
        /// Whole length of the fade. Enter sets Next only for a fade above 0, so Advance can divide
        /// by it.
        /// </summary>
        public float Fade;
        public float Faded;
    }

    enum Moment
    {
        /// <summary>
        /// Update stands for three calls in a row: update, move and IK.
        /// </summary>
        Enter,
        Update,
        Exit,
    }

    static readonly Running<StatePlayer> running = new();

    [Authored("Graph")]
    StateGraph? graph;

    /// <summary>
    /// The player owns these copies. They outlive Rebind and are destroyed with the player.
    /// </summary>
    readonly Dictionary<GraphState, StateBehaviour[]> behaviours = [];
    readonly Dictionary<Clip, ClipBinding> bindings = new(ReferenceEqualityComparer.Instance);
    Layer[] layers = [];
    /// <summary>
    /// Same order and length as the graph's parameters at the last Rebind.
    /// </summary>
    float[] values = [];
    /// <summary>
    /// The graph's Version when the clips were last taken; a difference makes Advance take them
    /// again.
    /// </summary>
    int version;
    bool isStopped;
    bool isAdvancing;
    bool hasBegun; // who listens to the first states may wake after the player

    public float Speed = 1;

    static StatePlayer() => Statics.OnReset(running.Clear);

    public StateGraph? Graph
    {
        get => graph.Live;
        set
        {
            if (ReferenceEquals(graph, value))
                return;
            graph = value;
            if (Woken)
                Rebind();
        }
    }

    public bool IsInitialized => Woken && !IsDestroyed && graph != null;

    protected internal override void OnWake() => Rebind();

    protected internal override void OnEnabled() => running.Add(this);

    protected internal override void OnDisabled() => running.Remove(this);

    protected internal override void OnDestroyed()
    {
        // The copies were made by this player, so it has to destroy them itself.
        foreach (var all in behaviours.Values)
        foreach (var b in all)
            DestroyNow(b);
        behaviours.Clear();
    }

    /// <summary>Begins anew: default states, parameters as authored. Behaviours stay, with all who listen to them.</summary>
    public void Rebind()
    {
        // A new array rather than a cleared one: Advance compares the arrays to notice that a
        // callback began anew.
        layers = [];
        values = [];
        isStopped = false;
        // Holds back all calls to behaviours until the next Advance, which then tells the entries
        // into the first states.
        hasBegun = false;
        bindings.Clear();
        if (graph == null)
            return;
        version = graph.Version;
        // Has to come before Enter, because a visit may need the parameters as soon as it is
        // posed.
        values = [.. graph.Parameters.Select(p => p.Default)];
        layers = [.. graph.Layers.Select(l => new Layer(l))];
        foreach (var layer in layers)
            if (layer.Graph.States is [var first, ..])
                Enter(layer, first, 0, 0);
    }

    // --- parameters

    public IReadOnlyList<StateParameter> Parameters => graph == null ? [] : graph.Parameters;

    /// <summary>
    /// Place of the parameter in values and in the graph's list, or -1 if the graph has none with
    /// that hash.
    /// </summary>
    int PlaceOf(int hash)
    {
        for (int i = 0; i < values.Length; i++)
            if (graph!.Parameters[i].Hash == hash)
                return i;
        return -1;
    }

    internal float ValueAt(int parameter) => values[parameter];

    public bool HasParameter(string name) => PlaceOf(StateGraph.HashOf(name)) >= 0;

    public float GetFloat(string name) => GetFloat(StateGraph.HashOf(name));

    /// <summary>
    /// An unknown parameter reads as 0, without a warning.
    /// </summary>
    public float GetFloat(int hash) => PlaceOf(hash) is >= 0 and var place ? values[place] : 0;

    public bool GetFlag(string name) => GetFloat(name) != 0;

    public void SetFloat(string name, float value)
    {
        if (!Set(StateGraph.HashOf(name), value))
            Log.Warning($"'{Name}' has no parameter '{name}'.", this);
    }

    public void SetFloat(int hash, float value)
    {
        if (!Set(hash, value))
            Log.Warning($"'{Name}' has no parameter with the hash {hash}.", this);
    }

    public void SetInt(int hash, int value) => SetFloat(hash, value);

    public void SetFlag(string name, bool value) => SetFloat(name, value ? 1 : 0);

    public void SetFlag(int hash, bool value) => SetFloat(hash, value ? 1 : 0);

    /// <summary>Stays set until a passage takes it. It also ends a stop.</summary>
    [Callable]
    public void SetTrigger(string name)
    {
        SetFloat(name, 1);
        isStopped = false;
    }

    public void SetTrigger(int hash)
    {
        SetFloat(hash, 1);
        isStopped = false;
    }

    public void ResetTrigger(int hash) => SetFloat(hash, 0);

    /// <summary>
    /// False, with nothing changed, if there is no such parameter; the callers turn that into a
    /// warning.
    /// </summary>
    bool Set(int hash, float value)
    {
        int place = PlaceOf(hash);
        if (place >= 0)
            values[place] = value;
        return place >= 0;
    }

    // --- layers

    public int LayerCount => layers.Length;

    public void SetWeight(int layer, float weight) => layers[layer].Weight = weight;

    /// <summary>The state of a layer; during a passage the old one.</summary>
    public StateInfo Current(int layer = 0) => (uint)layer < layers.Length ? layers[layer].Current?.Info ?? default : default;

    /// <summary>During a passage the state that it leads to, else null.</summary>
    public StateInfo Next(int layer = 0) => (uint)layer < layers.Length ? layers[layer].Next?.Info ?? default : default;

    public bool IsInPassage(int layer = 0) => (uint)layer < layers.Length && layers[layer].Next is not null;

    // --- states

    static GraphState? Find(Layer layer, int hash)
    {
        foreach (var state in layer.Graph.States)
            if (state.FullHash == hash || state.Hash == hash)
                return state;
        return null;
    }

    /// <summary>
    /// Goes to a state; its pose shows in this frame. Without a layer it is the first that has the state; false when none does.
    /// </summary>
    public bool Play(string state, int layer = -1, float normalizedTime = 0) => Go(StateGraph.HashOf(state), layer, normalizedTime, 0);

    public bool Play(int hash, int layer = -1, float normalizedTime = 0) => Go(hash, layer, normalizedTime, 0);

    public bool FadeTo(string state, float seconds, int layer = -1, float normalizedTime = 0) =>
        Go(StateGraph.HashOf(state), layer, normalizedTime, seconds);

    bool Go(int hash, int layer, float time, float fade)
    {
        // A negative layer searches all in order. Only the first match is entered, and an index
        // past the end finds nothing.
        for (int i = 0; i < layers.Length; i++)
            if ((layer < 0 || layer == i) && Find(layers[i], hash) is { } state)
            {
                isStopped = false;
                Enter(layers[i], state, time, fade);
                return true;
            }
        return false;
    }

    /// <summary>Stands still until a state is played or a trigger set.</summary>
    public void StopPlayback() => isStopped = true;

    /// <summary>
    /// Puts a state into a layer and tells those concerned in a fixed order: exit of a broken-off
    /// target, machines left, exit of the old state, machines entered, entry of the new state.
    /// </summary>
    void Enter(Layer layer, GraphState state, float time, float fade)
    {
        // Next is set here only if this change breaks off a fade that was still running.
        var (before, broken) = (layer.Current, layer.Next);
        var next = new StateVisit(this, state, BehavioursOf(state), time, !isAdvancing);
        Take(next);
        // A fade keeps Current in place beside the new state. If one was under way, the new fade
        // starts from Current again and not from the target broken off.
        if (fade > 0 && before is not null)
        {
            layer.Next = next;
            layer.Fade = fade;
            layer.Faded = 0;
        }
        else
        {
            layer.Current = next;
            layer.Next = null;
        }
        // The target was told of its entry when its fade began, so it gets its exit although it
        // never became Current.
        if (broken is not null)
            Tell(broken, Moment.Exit, layer);
        if (before is not null)
        {
            TellMachines(before, state, false);
            // After a fade the exit is told by Advance, once the old state has stopped showing.
            if (layer.Next is null)
                Tell(before, Moment.Exit, layer);
        }
        TellMachines(next, before?.State, true);
        Tell(next, Moment.Enter, layer);
        // A callback may have gone on to another state, and then this one must not be posed over
        // it.
        if (fade <= 0 && IsRunning && layer.Current == next)
            next.Pose(layer.Weight, true);
    }

    /// <summary>The clip that the graph has for the state now.</summary>
    void Take(StateVisit visit)
    {
        var clip = graph!.ClipOf(visit.State);
        ClipBinding? binding = null;
        // One binding per clip serves all visits, but a stale one is replaced.
        if (clip is not null && (!bindings.TryGetValue(clip, out binding) || binding.IsStale))
            bindings[clip] = binding = new ClipBinding(Owner, clip);
        visit.Take(clip, binding);
    }

    // --- behaviours

    StateBehaviour[] BehavioursOf(GraphState state)
    {
        // Copied at the first need and then kept, so whoever got a copy from Behaviours holds the
        // one that will be told.
        if (!behaviours.TryGetValue(state, out var own))
            behaviours[state] = own = [.. state.Behaviours.Select(b => (StateBehaviour)b.Duplicate())];
        return own;
    }

    public IEnumerable<T> Behaviours<T>()
        where T : StateBehaviour => graph == null ? [] : graph.Layers.SelectMany(l => l.States).SelectMany(BehavioursOf).OfType<T>();

    void Tell(StateVisit visit, Moment moment, Layer layer)
    {
        // Before the first Advance nothing is told; Begin makes up for the entries of the visits
        // that are still there by then.
        if (visit.Behaviours.Length == 0 || !hasBegun)
            return;
        int index = Array.IndexOf(layers, layer);
        // The try stands inside the loop, so one behaviour that throws does not keep the next from
        // being told.
        foreach (var b in visit.Behaviours)
            try
            {
                if (moment == Moment.Enter)
                    b.OnStateEnter(this, visit.Info, index);
                else if (moment == Moment.Exit)
                    b.OnStateExit(this, visit.Info, index);
                else
                {
                    b.OnStateUpdate(this, visit.Info, index);
                    b.OnStateMove(this, visit.Info, index);
                    b.OnStateIK(this, visit.Info, index);
                }
            }
            catch (Exception e)
            {
                Log.Exception(e, this);
            }
    }

    /// <summary>For every machine around the state that the other state does not lie in.</summary>
    void TellMachines(StateVisit visit, GraphState? other, bool enters)
    {
        if (visit.Behaviours.Length == 0 || !hasBegun)
            return;
        foreach (int machine in visit.State.Machines)
        {
            // Going from a state in "Base.Move" to one in "Base.Move.Fast" enters only
            // "Base.Move.Fast", as the other machine lies around both. Without another state every
            // machine counts.
            if (other is not null && Array.IndexOf(other.Machines, machine) >= 0)
                continue;
            foreach (var b in visit.Behaviours)
                try
                {
                    if (enters)
                        b.OnMachineEnter(this, machine);
                    else
                        b.OnMachineExit(this, machine);
                }
                catch (Exception e)
                {
                    Log.Exception(e, this);
                }
        }
    }

    IEnumerable<string> IChecked.FindFaults() => graph == null ? [] : graph.Clips.SelectMany(c => ClipBinding.FindFaults(owner, c));

    // --- frames

    internal static void AdvanceAll()
    {
        running.Begin();
        while (running.Next() is { } player)
            Guarded.Call(player, static p => p.Advance(Time.Delta));
    }

    /// <summary>One step of time, as the frame makes it.</summary>
    public void Advance(float delta)
    {
        if (isStopped || graph == null)
            return;
        // An override graph raises its version when a clip is exchanged. Visits under way then get
        // the new clip without being entered again.
        if (version != graph.Version)
        {
            version = graph.Version;
            foreach (var layer in layers)
            {
                if (layer.Current is { } current)
                    Take(current);
                if (layer.Next is { } next)
                    Take(next);
            }
        }
        // The array this step began with. If Rebind puts another in its place the loop ends, so no
        // layer of the old run is advanced further.
        var all = layers;
        isAdvancing = true;
        try
        {
            if (!hasBegun)
                Begin();
            for (int i = 0; i < all.Length && all == layers && !IsDestroyed; i++)
                Advance(all[i], delta);
        } // callbacks may begin anew
        finally
        {
            // Reset even if a callback throws, or later visits would be made as if a step were
            // still running.
            isAdvancing = false;
        }
    }

    void Begin()
    {
        // Set before the calls, since Tell and TellMachines stay silent while it is false.
        hasBegun = true;
        // FadeTo may have been called before the first step, so a layer can already hold two
        // visits that have to hear of their entry.
        foreach (var layer in layers)
        foreach (var visit in (StateVisit?[])[layer.Current, layer.Next])
            if (visit is not null)
            {
                // The first state comes from outside all machines; the target of a fade enters
                // only those that do not lie around Current.
                TellMachines(visit, visit == layer.Next ? layer.Current!.State : null, true);
                Tell(visit, Moment.Enter, layer);
            }
    }

    void Advance(Layer layer, float delta)
    {
        layer.Current?.Advance(delta);
        layer.Next?.Advance(delta);
        // Current and Next are read only after both visits have advanced, so a state changed by an
        // event is posed as it now stands.
        if (IsDestroyed || layer.Current is not { } current)
            return; // events may have changed everything
        if (layer.Next is { } next)
        {
            layer.Faded += delta;
            current.Pose(layer.Weight, false);
            // With weight 0.5 and 0.1 passed of a fade of 0.4 the new state gets 0.125. The clamp
            // keeps a long last step from going above the layer's weight.
            next.Pose(layer.Weight * Numbers.Clamp01(layer.Faded / layer.Fade), true);
            if (layer.Faded >= layer.Fade)
            {
                // Changed over before the exit is told, so that a behaviour asking for Current
                // gets the new state.
                layer.Current = next;
                layer.Next = null;
                Tell(current, Moment.Exit, layer);
            }
            else
                Tell(current, Moment.Update, layer);
            // During a fade both states are updated; in its last step the old one gets its exit
            // instead.
            Tell(next, Moment.Update, layer);
        }
        else
        {
            current.Pose(layer.Weight, true);
            Tell(current, Moment.Update, layer);
        }
        // Asked again after the callbacks, which may have started a fade, destroyed the player or
        // taken the graph away.
        if (layer.Next is null && !IsDestroyed && graph != null)
            TakePassage(layer);
    }

    void TakePassage(Layer layer)
    {
        var current = layer.Current!;
        // Order decides: the first passage that fits is taken, at most one per layer and step.
        foreach (var passage in layer.Graph.Passages)
        {
            // A passage from any state may lead back into the playing state only with a trigger,
            // which is used up on the way. A plain condition would stay true and start the state
            // over in every step.
            if (passage.From is { } from ? from != current.State : passage.To == current.State && !passage.HasTrigger)
                continue;
            // The margin forgives rounding: with a time of 0.9, a visit at 0.899995 may go and one
            // at 0.89 waits.
            if (passage.At is { } at && current.Time < at - 1e-5 || !Holds(passage))
                continue;
            // Triggers are cleared only for the passage taken, and before Enter, so that callbacks
            // can set them again for a later one.
            foreach (var condition in passage.Conditions)
                if (graph!.Parameters[condition.Parameter].Kind == ParameterKind.Trigger)
                    values[condition.Parameter] = 0;
            Enter(layer, passage.To, 0, passage.Fade);
            return;
        }
    }

    /// <summary>
    /// No conditions count as fulfilled; such a passage is held back by its time alone.
    /// </summary>
    bool Holds(GraphPassage passage)
    {
        foreach (var condition in passage.Conditions)
            if (!condition.Holds(values[condition.Parameter]))
                return false;
        return true;
    }
}
