/*
 * Turns elapsed seconds into a share of a pass, and that share into a Vector4. Advance collects
 * time, waits out the delay, lets Begin read the start, and then has Apply work out the value and
 * pass it to Write. A sequence instead brings its parts to its own moment through AdvanceParts.
 * Finish is the common end for the last step and for Complete. Callbacks may end the tween while a
 * step is running, so IsOver is looked at again after calls that can run them.
 */
namespace Corvel.Engine;

/// <summary>
/// A value on its way, or a sequence of such. Options may be set until its first step. It first moves in the next motion step;
/// its completion never comes inside the call that starts it.
/// </summary>
public sealed class Tween : IWaiting
{
    internal enum Kind { Value, Call, Punch, Shake, Path, Sequence }

    internal Kind What;
    internal EngineObject? Target;
    internal bool HadTarget;
    internal object? TheId;
    internal Func<Vector4>? Read;
    internal Action<Vector4>? Write;
    internal Func<Vector4, Vector4, float, Vector4>? Mix;
    /// <summary>
    /// Begin settles both: From is read if there is a Read, and an offset in To is added to it.
    /// Punch and Shake use To as the size of the swing, not as an end value.
    /// </summary>
    internal Vector4 From, To;
    internal bool ToIsOffset;
    internal float Seconds, Speed, DelaySeconds, Vibrato, Elasticity, Randomness;
    internal bool FadesOut = true;
    internal Ease TheEase;
    internal Curve? TheCurve;
    internal int Loops = 1;
    internal LoopMode Mode;
    internal bool Real;
    internal Action? Started, Updated, Completed;
    internal Vector3[]? Points;
    /// <summary>
    /// Way from the first point to each point, so the last entry is the whole path.
    /// </summary>
    internal float[]? Lengths;
    internal List<(float At, Tween Part)>? Parts;
    internal float End; // of a sequence's last appended part

    /// <summary>
    /// Includes the delay. A pass that another one follows is taken off again, so the delay is
    /// waited out only once.
    /// </summary>
    internal float Time;
    internal bool HasBegun, IsPaused, IsOver, IsPart;
    int loop;
    float shakenAt = -1, shakeAngle;
    Vector4 shake;

    public bool IsPlaying => !IsOver && !IsPaused;
    public bool IsActive => !IsOver;
    bool IWaiting.KeepWaiting => !IsOver;

    public Tween Ease(Ease ease) { TheEase = ease; return this; }
    public Tween Ease(Curve curve) { TheCurve = curve; return this; }
    public Tween Delay(float seconds) { DelaySeconds = seconds; return this; }
    /// <summary>Units or degrees per second in place of a time.</summary>
    public Tween BySpeed(float speed) { Speed = speed; return this; }
    /// <summary>-1 is without end.</summary>
    public Tween Loop(int times, LoopMode mode = LoopMode.Restart) { (Loops, Mode) = (times, mode); return this; }
    /// <summary>Ignores the time scale.</summary>
    public Tween InRealTime(bool real = true) { Real = real; return this; }
    /// <summary>A further handle to stop it by; the target always is one.</summary>
    public Tween Id(object? id) { TheId = id; return this; }
    /// <summary>It ends silently when this goes.</summary>
    public Tween With(EngineObject target) { (Target, HadTarget) = (target, true); return this; }
    public Tween OnStart(Action call) { Started += call; return this; }
    public Tween OnUpdate(Action call) { Updated += call; return this; }
    public Tween Done(Action? call) { Completed += call; return this; }

    public void Pause() => IsPaused = true;
    public void Resume() => IsPaused = false;

    /// <summary>Without completing the value stays where it is; with, it jumps to the end and the completion runs.</summary>
    public void Kill(bool complete = false)
    {
        if (IsOver) return;
        if (complete) { Finish(); return; }
        IsOver = true;
    }

    public void Complete() => Kill(true);

    /// <summary>
    /// A sequence lasts until End or until its latest part is through, whichever is later: a part
    /// at 1 with a delay of 0.5 and two passes of 1 second ends at 3.5. An endless part counts as
    /// one pass.
    /// </summary>
    internal float Length => What == Kind.Sequence ? Parts!.Count == 0 ? End : MathF.Max(End, Parts.Max(p => p.At + p.Part.DelaySeconds + p.Part.Length * Math.Max(1, p.Part.Loops))) : Seconds;

    internal void Begin()
    {
        if (HasBegun) return;
        // Set before the Started callback runs, so that completing the tween in there does not
        // begin it a second time.
        HasBegun = true;
        if (Read is not null) From = Read();
        if (ToIsOffset) To = From + To;
        if (What == Kind.Path) MeasurePath();
        // The distance is known only once From is read and the path measured: 10 units at 5 per
        // second take 2 seconds.
        if (Speed > 0) Seconds = What == Kind.Path ? Lengths![^1] / Speed : Distance() / Speed;
        Call(Started);
    }

    /// <summary>
    /// With Mix the vectors hold quaternions, so the angle between them counts, not the difference
    /// of their components.
    /// </summary>
    float Distance() => Mix is not null && What == Kind.Value ? Quaternion.Angle(Of(From), Of(To)) : (To - From).Length;
    internal static Quaternion Of(Vector4 v) => new(v.X, v.Y, v.Z, v.W);

    void MeasurePath()
    {
        var all = new Vector3[Points!.Length + 1];
        all[0] = From;
        Points.CopyTo(all, 1);
        if (all.Length > 1 && all[0] == all[1]) all = all[1..];
        Points = all;
        Lengths = new float[all.Length];
        for (int i = 1; i < all.Length; i++) Lengths[i] = Lengths[i - 1] + Vector3.Distance(all[i - 1], all[i]);
        To = all[^1];
    }

    /// <summary>
    /// HadTarget tells a tween that never had a target, which runs on, from one whose target is
    /// gone.
    /// </summary>
    internal bool IsOrphaned => HadTarget && (Target is null || Target.IsDestroyed);

    internal void Advance(float delta)
    {
        if (IsOver || IsPaused) return;
        if (IsOrphaned) { IsOver = true; return; }
        Time += delta;
        if (Time < DelaySeconds) return;
        Begin();
        if (IsOver) return;
        // Read after Begin, which may just have worked out Seconds from a speed.
        float length = Length, since = Time - DelaySeconds;
        // One long step can close several passes: with 3 loops of 1 second and since at 2.5, two
        // passes are closed, loop becomes 2 and 0.5 is left for the third.
        if (Loops != 1 && length > 0)
            while (since >= length - 1e-5f && !IsOver)
            {
                // The last pass is left to Finish, which also runs the completion. With Loops at 0
                // or below there is no last pass.
                if (Loops > 0 && loop + 1 >= Loops) break;
                Apply(1);
                loop++;
                Time -= length;
                since -= length;
                if (Parts is not null) foreach (var (_, part) in Parts) part.Rewind();
            }
        // The small slack keeps rounding in the summed frame times from costing one more step.
        if (since >= length - 1e-5f) { Finish(); return; }
        if (What == Kind.Sequence) AdvanceParts(since);
        else Apply(length <= 0 ? 1 : since / length);
        Call(Updated);
    }

    /// <summary>
    /// After an offset has been added, To is a fixed end. Such a tween stays begun and keeps From
    /// and To, as a second Begin would add From again.
    /// </summary>
    void Rewind() => (Time, HasBegun, IsOver, loop) = (0, What != Kind.Sequence && HasBegun && ToIsOffset, false, 0);

    void AdvanceParts(float now)
    {
        for (int i = 0; i < Parts!.Count; i++)
        {
            var (at, part) = Parts[i];
            if (part.IsOver || now < at - 1e-5f) continue;
            // A part gets the time up to the sequence's moment, not the frame's delta: with now
            // 2.5, at 1 and a part's Time of 1.2 it gets 0.3. The floor of 0 covers a now that
            // lies within the slack before at.
            part.Advance(MathF.Max(0, now - at - part.Time));
            if (IsOver) return;
        }
    }

    /// <summary>Last value, then the completion, once.</summary>
    internal void Finish()
    {
        if (IsOver) return;
        // A tween completed before its first step still needs its start value and its final To.
        Begin();
        if (IsOver) return;
        if (What == Kind.Sequence)
        {
            // Goes by start time, so that where parts write the same value the one that starts
            // last wins. If a callback of a part kills the sequence, its own completion does not
            // run.
            foreach (var (_, part) in Parts!.OrderBy(p => p.At)) if (!part.IsOver && !part.IsOrphaned) { part.Finish(); if (IsOver) return; }
        }
        else Apply(1);
        // Set before the callbacks, so that Kill or Complete called from them returns at once.
        IsOver = true;
        Call(Updated);
        Call(Completed);
    }

    internal void Apply(float time)
    {
        if (Write is null) return;
        // Every second pass runs backwards: at loop 1 a time of 0.25 is eased as 0.75, and the
        // pass ends at From. Punch and Shake use the plain time.
        bool back = Mode == LoopMode.PingPong && loop % 2 == 1;
        float share = TheCurve?.At(back ? 1 - time : time) ?? TheEase.At(back ? 1 - time : time);
        var value = What switch
        {
            Kind.Punch => From + To * Swing(time),
            Kind.Shake => From + Shaken(time),
            Kind.Path => AlongPath(share),
            _ => Mix is not null ? Mix(From, To, share) : share == 1 ? To : From + (To - From) * share,
        };
        // A failing write is logged and ends this tween; the exception does not reach the caller.
        try { Write(value); }
        catch (Exception e)
        {
            Log.Exception(e, Target);
            IsOver = true;
        }
    }

    /// <summary>Starts and ends at 0; swings between 1 and minus the elasticity, and dies away.</summary>
    float Swing(float t)
    {
        if (t >= 1) return 0;
        // A whole number of half waves, at least one: a Vibrato of 10 over 0.5 seconds gives 5,
        // alternately to either side.
        float wave = MathF.Sin(t * MathF.Max(1, MathF.Round(Vibrato * Seconds)) * MathF.PI);
        return (1 - t) * (wave < 0 ? wave * Elasticity : wave);
    }

    Vector4 Shaken(float t)
    {
        // Without FadesOut nothing else would bring the offset back to 0 at the end.
        if (t >= 1) return default;
        float at = t * Seconds, every = 1 / MathF.Max(1, Vibrato);
        // An offset is held for at least 1 / Vibrato seconds, 0.1 for a Vibrato of 10, and only
        // then replaced.
        if (shakenAt < 0 || at - shakenAt >= every)
        {
            shakeAngle += 180 + Random.Range(-Randomness, Randomness);
            shakenAt = at;
            var (sin, cos) = MathF.SinCos(shakeAngle * Numbers.ToRadians);
            shake = new Vector4(cos * To.X, sin * To.Y, MathF.Cos(shakeAngle * 0.7f) * To.Z);
        }
        return shake * (FadesOut ? 1 - t : 1);
    }

    Vector4 AlongPath(float share)
    {
        float way = share * Lengths![^1];
        // Finds the segment that holds the way: with Lengths 0, 3, 7 and a way of 5, i becomes 2
        // and the point lies halfway along it. A segment without length yields its end, which
        // avoids dividing by 0.
        int i = 1;
        while (i < Lengths.Length - 1 && Lengths[i] < way) i++;
        float length = Lengths[i] - Lengths[i - 1];
        return Vector3.Lerp(Points![i - 1], Points[i], length <= 0 ? 1 : (way - Lengths[i - 1]) / length);
    }

    void Call(Action? call)
    {
        try { call?.Invoke(); }
        catch (Exception e) { Log.Exception(e, Target); }
    }

    // --- sequences

    Tween Take(float at, Tween part)
    {
        Tweens.Release(part);
        part.IsPart = true;
        Parts!.Add((at, part));
        return this;
    }

    /// <summary>After all that was appended so far.</summary>
    public Tween Append(Tween part)
    {
        float at = End;
        // Counts the part's delay and loops as they are now; changing them later does not move
        // End.
        End = at + part.DelaySeconds + part.Length * Math.Max(1, part.Loops);
        return Take(at, part);
    }

    /// <summary>Together with the part appended last.</summary>
    public Tween Join(Tween part) => Insert(Parts!.Count == 0 ? 0 : Parts[^1].At, part);
    public Tween Insert(float at, Tween part)
    {
        // Only a part that reaches further moves End: with End at 2, one of 0.5 seconds at 1
        // leaves it, one of 3 seconds makes it 4.
        End = MathF.Max(End, at + part.DelaySeconds + part.Length * Math.Max(1, part.Loops));
        return Take(at, part);
    }

    public Tween AppendPause(float seconds) { End += seconds; return this; }
    public Tween AppendCall(Action call) => InsertCall(End, call);
    public Tween InsertCall(float at, Action call)
    {
        End = MathF.Max(End, at);
        // Without seconds or a Write, the part's first step goes straight to Finish, which runs
        // the call as its completion.
        Parts!.Add((at, new Tween { What = Kind.Call, IsPart = true, Completed = call }));
        return this;
    }
}

public enum LoopMode { Restart, PingPong }
