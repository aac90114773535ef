namespace Corvel.Engine;

/// <summary>Tweens, pauses and calls one after the other or together; itself a tween, also inside other sequences.</summary>
public sealed class TweenSequence : Tween
{
    readonly List<(double At, Tween Part)> parts = []; // by time, equal ones as they were added
    double end;
    double last;

    internal TweenSequence() => Shape = Engine.Ease.Linear;

    /// <summary>Adds a part that begins after all others.</summary>
    public TweenSequence Append(Tween part) => Put(end, part);

    /// <summary>Adds a part that begins together with the one added last.</summary>
    public TweenSequence Join(Tween part) => Put(last, part);

    public TweenSequence Insert(float at, Tween part) => Put(at, part);

    public TweenSequence AppendPause(float seconds)
    {
        end += seconds;
        return this;
    }

    public TweenSequence AppendCall(Action call) => Put(end, new Tween().Done(call));

    public TweenSequence InsertCall(float at, Action call) => Put(at, new Tween().Done(call));

    TweenSequence Put(double at, Tween part)
    {
        Tweens.Release(part);
        last = at;
        end = Math.Max(end, at + part.Settle());
        int place = parts.Count;
        while (place > 0 && parts[place - 1].At > at)
            place--;
        parts.Insert(place, (at, part));
        return this;
    }

    private protected override double Length => end;
    private protected override bool IsEmpty => parts.Count == 0 && end <= 0;

    private protected override void Move(float time)
    {
        double now = Shape.At(time) * end;
        for (int i = 0; i < parts.Count && !IsOver; i++)
        {
            var (at, part) = parts[i];
            if (time >= 1)
                part.Complete();
            else if (now >= at - Slack)
                part.Show(now - at);
        }
    }

    private protected override void MoveBack()
    {
        for (int i = parts.Count - 1; i >= 0; i--)
            parts[i].Part.Rewind(); // so that the first of several on one value wins
    }

    private protected override void Stop()
    {
        base.Stop();
        foreach (var (_, part) in parts)
            part.Kill();
    }

    internal override bool Concerns(object wanted)
    {
        if (base.Concerns(wanted))
            return true;
        foreach (var (_, part) in parts)
            if (part.Concerns(wanted))
                return true;
        return false;
    }
}
