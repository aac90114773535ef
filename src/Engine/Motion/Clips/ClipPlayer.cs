namespace Corvel.Engine;

/// <summary>
/// Plays named clips on its object and what lies below. Each player owns copies of its clips: curves are shared, event lists are not.
/// Disabled it stands still, enabled it goes on from there.
/// </summary>
public sealed class ClipPlayer : Component, IChecked
{
    static readonly Running<ClipPlayer> running = new();

    public List<Clip> Clips = [];

    /// <summary>The clip that plays when none is named; empty is the first.</summary>
    public string Default = "";
    public bool PlayOnWake;

    /// <summary>What happens at a clip's end; when set, it replaces the clips' own setting.</summary>
    public ClipWrap Wrap;

    readonly List<ClipState> states = [];
    readonly List<(string Name, float Fade)> queue = [];
    bool isBuilt;

    static ClipPlayer() => Statics.OnReset(running.Clear);

    /// <summary>The clips in order.</summary>
    public IReadOnlyList<ClipState> States
    {
        get
        {
            Build();
            return states;
        }
    }
    public ClipState? this[string name] => Find(name);
    public ClipState? DefaultState =>
        Default.Length > 0 ? Find(Default)
        : States is [var first, ..] ? first
        : null;
    internal bool CanPlay => !IsDestroyed && owner.ActiveInScene;
    internal bool IsAdvancing;

    void Build()
    {
        if (isBuilt)
            return;
        isBuilt = true;
        foreach (var clip in Clips)
            if (clip != null)
                states.Add(new ClipState(this, (Clip)clip.Duplicate()));
    }

    /// <summary>One of the same name is replaced.</summary>
    public void Add(Clip clip, string? name = null)
    {
        Build();
        var own = (Clip)clip.Duplicate();
        if (name is not null)
            own.Name = name;
        Clips.RemoveAll(c => c != null && c.Name == own.Name);
        states.RemoveAll(s => s.Name == own.Name);
        Clips.Add(own);
        states.Add(new ClipState(this, (Clip)own.Duplicate()));
    }

    ClipState? Find(string name)
    {
        Build();
        foreach (var state in states)
            if (state.Name == name)
                return state;
        return null;
    }

    public bool Has(string name) => Find(name) is not null;

    protected internal override void OnWake()
    {
        if (PlayOnWake)
            Play();
    }

    protected internal override void OnEnabled() => running.Add(this);

    protected internal override void OnDisabled() => running.Remove(this);

    [Callable]
    public void Play()
    {
        if (DefaultState is { } state)
            Start(state, 0);
    }

    /// <summary>Plays a clip from its start, or from the time set before. False for an unknown name.</summary>
    public bool Play(string name) => FadeTo(name, 0);

    /// <summary>Plays a clip, and blends over to it from the present pose.</summary>
    public bool FadeTo(string name, float seconds = 0.3f)
    {
        if (Find(name) is not { } state)
            return false;
        Start(state, seconds);
        return true;
    }

    /// <summary>Plays a clip after the current one, and blends over to it from there.</summary>
    public bool PlayNext(string name, float seconds = 0)
    {
        if (!Has(name))
            return false;
        if (IsPlaying())
            queue.Add((name, seconds));
        else
            FadeTo(name, seconds);
        return true;
    }

    void Start(ClipState state, float fade)
    {
        queue.Clear();
        foreach (var other in states)
            if (other.Playing && other != state && other.Binding.Shares(state.Binding))
                other.Stop();
        state.Start(fade);
    }

    /// <summary>Stops playing; the pose stays.</summary>
    [Callable]
    public void Stop()
    {
        queue.Clear();
        foreach (var state in States)
            state.Stop();
    }

    public void Stop(string name) => Find(name)?.Stop();

    /// <summary>Shows the clips now, at the times that were set on them.</summary>
    public void Pose()
    {
        foreach (var state in States)
            state.Pose();
    }

    /// <summary>Shows one time of a clip without playing it.</summary>
    public void Pose(string name, float time) => Find(name)?.Pose(time);

    /// <summary>Also true at speed 0. False from the end of the last frame on, and while the object is inactive: nobody waits for ever.</summary>
    public bool IsPlaying()
    {
        foreach (var state in States)
            if (state.IsPlaying)
                return true;
        return false;
    }

    public bool IsPlaying(string name) => Find(name) is { IsPlaying: true };

    IEnumerable<string> IChecked.FindFaults() =>
        Clips
            .Where(c => c != null)
            .SelectMany(c => ClipBinding.FindFaults(owner, c))
            .Concat(Default.Length > 0 && !Has(Default) ? [$"there is no clip '{Default}'"] : []);

    internal static void AdvanceAll()
    {
        running.Begin();
        while (running.Next() is { } player)
            try
            {
                player.IsAdvancing = true;
                player.Advance(Time.Delta);
            }
            catch (Exception e)
            {
                Log.Exception(e, player);
            }
            finally
            {
                player.IsAdvancing = false;
            }
    }

    void Advance(float delta)
    {
        for (int i = 0; i < states.Count && IsRunning; i++)
        {
            var state = states[i];
            if (!state.IsDue || !state.Advance(delta))
                continue;
            state.Stop(); // the last pose stays
            if (queue.Count > 0 && !IsDestroyed)
                StartQueued();
        }
    }

    void StartQueued()
    {
        var next = queue.ToArray();
        FadeTo(next[0].Name, next[0].Fade);
        queue.AddRange(next.AsSpan(1));
    }
}
