namespace Corvel.Engine;

/// <summary>
/// A value on its way, or a call that waits. Options may be set until its first step, which comes with the next motion step.
/// The completion comes once, never inside the call that starts it; with nothing to do it comes in the next frame.
/// </summary>
public class Tween : IWaiting
{
    enum Phase
    {
        Waiting,
        Running,
        Ending,
        Done,
        Killed,
    }

    private protected const double Slack = 1e-5; // sums of frame times miss round numbers by less

    readonly int birth = Time.FrameCount;
    Phase phase;
    float delay;
    float speed;
    int loops = 1;
    int pass;
    bool isReal;
    bool isPaused;
    object? id;
    double clock;
    Action? started;
    Action? updated;
    Action? completed;

    /// <summary>The object by which `Tweens.Kill` finds it, besides its id.</summary>
    internal EngineObject? Target;

    /// <summary>The object with which it ends, silently.</summary>
    internal EngineObject? Life;
    internal float Seconds;
    internal bool IsPart;
    private protected Ease Shape;

    internal Tween() { }

    public Tween Ease(Ease ease)
    {
        Shape = ease;
        return this;
    }

    public Tween Delay(float seconds)
    {
        delay = seconds;
        if (seconds > 0)
            TakeBackEnd();
        return this;
    }

    /// <summary>Units or degrees per second in place of a time.</summary>
    public Tween BySpeed(float unitsPerSecond)
    {
        speed = unitsPerSecond;
        TakeBackEnd();
        return this;
    }

    /// <summary>How often it runs, each time from its beginning; -1 is without end.</summary>
    public Tween Loop(int times = -1)
    {
        loops = times == 0 ? 1 : times;
        return this;
    }

    /// <summary>Runs in real time, whatever the time scale.</summary>
    public Tween InRealTime(bool real = true)
    {
        isReal = real;
        return this;
    }

    /// <summary>Goes on while the game pauses all that moves.</summary>
    public Tween ThroughPauses()
    {
        IsPausable = false;
        return this;
    }

    /// <summary>A further handle to stop it by, any object or text; the target always is one.</summary>
    public Tween Id(object? id)
    {
        this.id = id;
        return this;
    }

    /// <summary>It is found by this object, and ends silently when that goes.</summary>
    public Tween With(EngineObject target)
    {
        Target = Life = target;
        return this;
    }

    public Tween OnStart(Action call)
    {
        started += call;
        return this;
    }

    public Tween OnUpdate(Action call)
    {
        updated += call;
        return this;
    }

    public Tween Done(Action? call)
    {
        completed += call;
        return this;
    }

    /// <summary>False once it has ended, was killed or lost its target.</summary>
    public bool IsActive => !IsOver && !IsEmpty;
    public bool IsPausable { get; private set; } = true;
    bool IWaiting.KeepWaiting => IsActive;
    internal bool IsOver => phase >= Phase.Done || Life is { IsDestroyed: true };

    public void Pause() => isPaused = true;

    public void Resume() => isPaused = false;

    /// <summary>Jumps to the end; the completion runs inside this call.</summary>
    public void Complete() => Kill(true);

    /// <summary>Ends it now. Unless `complete` is set, the value stays where it is.</summary>
    public void Kill(bool complete = false)
    {
        if (IsOver)
            return;
        if (complete)
            Finish();
        else
            Stop();
    }

    private protected virtual double Length => Seconds;
    private protected virtual float Distance => 0;
    private protected virtual bool IsEmpty => false;

    private protected virtual void ReadStart() { }

    /// <summary>Shows a share of the time; 1 is the end itself.</summary>
    private protected virtual void Move(float time) { }

    private protected virtual void MoveBack() { }

    private protected virtual void Stop() => phase = Phase.Killed;

    /// <summary>A tween without any time shows its end inside the starting call.</summary>
    internal virtual void ShowEnd() { }

    internal virtual void TakeBackEnd() { }

    internal void Advance()
    {
        if (isPaused)
            return;
        if (Life is { IsDoomed: true }) // it goes at the end of this frame: whoever let it go expects no more of it
        {
            Stop();
            return;
        }
        clock += isReal ? Time.UnscaledDelta : Time.Delta;
        Show(clock);
    }

    /// <summary>Brings it to a moment, in seconds since its start.</summary>
    internal void Show(double now)
    {
        double since = now - delay;
        if (IsOver || since < -Slack || !Begin())
            return;
        double length = Length;
        if (delay + length <= 0 && !IsPart && birth == Time.FrameCount)
            return;
        int passes = length > 0 ? (int)((since + Slack) / length) : int.MaxValue;
        bool ends = length <= 0 || loops > 0 && passes >= loops;
        for (int last = ends ? loops - 1 : passes; pass < last && !IsOver; pass++)
        {
            Move(1);
            MoveBack();
        }
        if (ends)
            Finish();
        else if (!IsOver)
        {
            Move((float)Math.Clamp(since / length - pass, 0, 0.999999));
            if (!IsOver)
                Guarded.Call(updated, Target);
        }
    }

    /// <summary>Start values are read as late as possible: others may still have moved the target.</summary>
    bool Begin()
    {
        if (phase != Phase.Waiting)
            return !IsOver;
        phase = Phase.Running;
        ReadStart();
        if (speed > 0)
            Seconds = Distance / speed;
        if (!IsOver)
            Guarded.Call(started, Target);
        return !IsOver;
    }

    void Finish()
    {
        if (phase == Phase.Ending || !Begin())
            return;
        phase = Phase.Ending;
        Move(1);
        if (!IsOver)
            Guarded.Call(updated, Target);
        if (IsOver)
            return;
        phase = Phase.Done;
        Guarded.Call(completed, Target);
    }

    private protected void Fail(Exception e)
    {
        Log.Exception(e, Target);
        phase = Phase.Killed;
    }

    // --- as a part of a sequence

    /// <summary>Delay and all passes; a speed becomes a time, measured from where the target stands.</summary>
    internal double Settle()
    {
        IsPart = true;
        TakeBackEnd();
        if (speed > 0)
        {
            ReadStart();
            Seconds = Distance / speed;
            speed = 0;
        }
        return delay + Length * Math.Max(1, loops);
    }

    /// <summary>For the next pass of its sequence.</summary>
    internal void Rewind()
    {
        if (phase is Phase.Waiting or Phase.Killed || Life is { IsDestroyed: true })
            return;
        phase = Phase.Running;
        pass = 0;
        MoveBack();
    }

    /// <summary>Whether stopping this object or id means this tween.</summary>
    internal virtual bool Concerns(object wanted)
    {
        if (ReferenceEquals(Target, wanted) || id is not null && id.Equals(wanted))
            return true;
        var place = wanted as SceneObject ?? (wanted as Transform)?.owner;
        if (place is null)
            return false;
        if (Target is Material material)
        {
            foreach (var renderer in material.Users)
                if (ReferenceEquals(renderer.owner, place))
                    return true;
            return false;
        }
        return ReferenceEquals(Target, place) || Target is Transform other && ReferenceEquals(other.owner, place);
    }
}
