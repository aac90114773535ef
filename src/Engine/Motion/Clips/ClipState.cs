namespace Corvel.Engine;

/// <summary>One clip of a player: time, speed and wrap can be read and written before and while it plays.</summary>
public sealed class ClipState
{
    const double Slack = 1e-5; // sums of frame times miss round numbers by less

    readonly ClipPlayer player;
    ClipBinding? binding;
    double time;
    float fade;
    float faded;
    bool isSet; // the time, for the next start
    bool isFresh; // its pose is to be shown before it moves on
    int starts;
    int startFrame = -1;
    bool begins; // events at this very time are still to come

    internal readonly Clip Clip;
    internal bool Playing;

    internal ClipState(ClipPlayer player, Clip clip)
    {
        this.player = player;
        Clip = clip;
        Wrap = clip.Wrap;
    }

    public string Name => Clip.Name;
    public float Length => Clip.Length;
    public float Speed = 1;
    public ClipWrap Wrap;
    public bool IsPlaying => Playing && player.CanPlay;

    /// <summary>Calls during the clip; this player's own list.</summary>
    public List<ClipEvent> Events => Clip.Events;

    /// <summary>Seconds. What is set while it stands is where the next start begins.</summary>
    public float Time
    {
        get => (float)time;
        set
        {
            time = value;
            isSet = true;
            isFresh = true;
            begins = true;
        }
    }

    /// <summary>The time as a share of the clip, from 0 to 1.</summary>
    public float Share
    {
        get => Length > 0 ? Time / Length : 0;
        set => Time = value * Length;
    }

    /// <summary>What another clip's end or event starts moves from the next frame on.</summary>
    internal bool IsDue => Playing && startFrame != Engine.Time.FrameCount;

    internal ClipBinding Binding => binding is { IsStale: false } ? binding : binding = new ClipBinding(player.Owner, Clip);

    internal void Start(float fadeSeconds)
    {
        var drives = Binding;
        drives.Restart();
        if (!isSet)
            time = Speed < 0 ? Length : 0;
        Playing = true;
        isSet = false;
        isFresh = !player.IsAdvancing;
        begins = true;
        fade = fadeSeconds;
        faded = 0;
        starts = starts + 1;
        startFrame = player.IsAdvancing ? Engine.Time.FrameCount : -1;
        if (fadeSeconds <= 0 && player.IsRunning)
            drives.Pose(Time);
    }

    internal void Stop()
    {
        Playing = false;
        isSet = false;
        time = 0;
    }

    /// <summary>Shows the time that is set, or any other.</summary>
    internal void Pose(float? at = null)
    {
        if (at is null && !Playing && !isSet)
            return;
        var drives = Binding;
        drives.Restart();
        drives.Pose(at ?? Time);
    }

    /// <summary>Moves on by a frame, shows the pose and calls the events; true when the clip ends with it.</summary>
    internal bool Advance(float delta)
    {
        var wrap = player.Wrap != ClipWrap.Default ? player.Wrap : Wrap;
        int run = starts;
        double length = Length;
        double from = time;
        double to = from + (isFresh ? 0 : delta * Speed);
        bool loops = length > 0 && wrap is ClipWrap.Loop or ClipWrap.PingPong;
        bool ends = false;
        if (!loops && (Speed > 0 && to >= length - Slack || Speed < 0 && to <= Slack))
        {
            to = Speed > 0 ? length : 0;
            ends = !isFresh || length <= 0;
        }
        isFresh = isSet = false;
        time =
            !loops || to >= 0 && to <= length ? to
            : wrap == ClipWrap.Loop ? Wrapped(to, length)
            : Wrapped(to, length * 2);
        binding!.Pose((float)(time > length && wrap == ClipWrap.PingPong ? length * 2 - time : time), Weight(delta));
        if (to != from || ends)
        {
            bool first = begins;
            begins = false;
            ClipEvents.Fire(player, Clip, wrap, from, to, first, Speed < 0);
        }
        return ends && Playing && starts == run && wrap != ClipWrap.ClampForever;
    }

    static double Wrapped(double time, double length) => time - Math.Floor(time / length) * length;

    /// <summary>Each frame of a fade covers its share of what is left of the way, which makes the whole even.</summary>
    float Weight(float delta)
    {
        if (faded >= fade)
            return 1;
        float before = faded / fade;
        faded += delta;
        return faded >= fade ? 1 : (faded / fade - before) / (1 - before);
    }
}
