namespace Corvel.Engine;

/// <summary>Starts values on their way: `Tweens.Move(transform, to, 0.5f).Ease(Ease.OutBack).Done(Next)`.</summary>
public static class Tweens
{
    static readonly List<Tween> running = [];
    static int next;
    static int last; // of the walk in `Advance`, which callbacks may shorten

    static Tweens() => Statics.OnReset(running.Clear);

    /// <summary>Those on their way, paused ones too. A sequence counts as one.</summary>
    public static IReadOnlyList<Tween> Running => running;

    static T Start<T>(T tween, EngineObject? target, float seconds)
        where T : Tween
    {
        tween.Target = target;
        tween.Seconds = seconds;
        tween.Life ??= target;
        running.Add(tween);
        if (seconds <= 0)
            tween.ShowEnd();
        return tween;
    }

    // --- values

    static Tween Start<T>(T from, T to, float seconds, Action<T> set, EngineObject? target, Mixing<T> mixing) =>
        Start(
            new ValueTween<Action<T>, T>(set, null, static (set, value) => set(value), mixing, from, to)
            {
                Life = target ?? set.Target as EngineObject,
            },
            target,
            seconds
        );

    public static Tween Value(float from, float to, float seconds, Action<float> set, EngineObject? target = null) =>
        Start(from, to, seconds, set, target, Mixing.Number);

    public static Tween Value(Vector3 from, Vector3 to, float seconds, Action<Vector3> set, EngineObject? target = null) =>
        Start(from, to, seconds, set, target, Mixing.Space);

    // --- transforms

    static Tween Start<T>(Transform t, Func<Transform, T> read, Action<Transform, T> write, T to, float seconds, Mixing<T> mixing) =>
        Start(new ValueTween<Transform, T>(t, read, write, mixing, default!, to), t, seconds);

    public static Tween Move(Transform t, Vector3 to, float seconds) =>
        Start(t, static t => t.Position, static (t, v) => t.Position = v, to, seconds, Mixing.Space);

    /// <summary>To where this place is now, as seen from what it hangs on: that may leave, and takes it along.</summary>
    public static Tween MoveWithin(Transform t, Vector3 to, float seconds) => MoveLocally(t, t.Parent?.ToLocal(to) ?? to, seconds);

    public static Tween MoveX(Transform t, float to, float seconds) =>
        Start(t, static t => t.Position.X, static (t, v) => t.Position = t.Position.WithX(v), to, seconds, Mixing.Number);

    public static Tween MoveY(Transform t, float to, float seconds) =>
        Start(t, static t => t.Position.Y, static (t, v) => t.Position = t.Position.WithY(v), to, seconds, Mixing.Number);

    public static Tween MoveLocally(Transform t, Vector3 to, float seconds) =>
        Start(t, static t => t.LocalPosition, static (t, v) => t.LocalPosition = v, to, seconds, Mixing.Space);

    public static Tween MoveLocallyX(Transform t, float to, float seconds) =>
        Start(t, static t => t.LocalPosition.X, static (t, v) => t.LocalPosition = t.LocalPosition.WithX(v), to, seconds, Mixing.Number);

    public static Tween MoveLocallyY(Transform t, float to, float seconds) =>
        Start(t, static t => t.LocalPosition.Y, static (t, v) => t.LocalPosition = t.LocalPosition.WithY(v), to, seconds, Mixing.Number);

    public static Tween Scale(Transform t, Vector3 to, float seconds) =>
        Start(t, static t => t.LocalScale, static (t, v) => t.LocalScale = v, to, seconds, Mixing.Space);

    public static Tween Scale(Transform t, float to, float seconds) => Scale(t, new Vector3(to, to, to), seconds);

    /// <summary>To angles by the short way, or with full turns as the numbers say.</summary>
    public static Tween Turn(Transform t, Vector3 degrees, float seconds, bool fullTurns = false) =>
        fullTurns
            ? Start(t, static t => t.Euler, static (t, v) => t.Euler = v, degrees, seconds, Mixing.Space)
            : Turn(t, Quaternion.Euler(degrees), seconds);

    public static Tween Turn(Transform t, Quaternion to, float seconds) =>
        Start(t, static t => t.Rotation, static (t, v) => t.Rotation = v, to, seconds, Mixing.Turn);

    public static Tween TurnLocally(Transform t, Vector3 degrees, float seconds, bool fullTurns = false) =>
        fullTurns
            ? Start(t, static t => t.LocalEuler, static (t, v) => t.LocalEuler = v, degrees, seconds, Mixing.Space)
            : TurnLocally(t, Quaternion.Euler(degrees), seconds);

    public static Tween TurnLocally(Transform t, Quaternion to, float seconds) =>
        Start(t, static t => t.LocalRotation, static (t, v) => t.LocalRotation = v, to, seconds, Mixing.Turn);

    static readonly Func<Transform, Vector3> place = static t => t.Position;
    static readonly Func<Transform, Vector3> localPlace = static t => t.LocalPosition;
    static readonly Action<Transform, Vector3> setPlace = static (t, v) => t.Position = v;
    static readonly Action<Transform, Vector3> setLocalPlace = static (t, v) => t.LocalPosition = v;

    /// <summary>From where it is through all points in straight lines.</summary>
    public static Tween Path(Transform t, Vector3[] points, float seconds, bool local = false) =>
        points.Length == 0
            ? Move(t, t.Position, 0)
            : Start(new PathTween(t, local ? localPlace : place, local ? setLocalPlace : setPlace, [.. points]), t, seconds);

    /// <summary>Out by an amount and back to where it was.</summary>
    public static Tween PunchScale(Transform t, Vector3 amount, float seconds, float vibrato = 10, float elasticity = 1) =>
        Start(new PunchTween(t, static t => t.LocalScale, static (t, v) => t.LocalScale = v, amount, vibrato, elasticity), t, seconds);

    public static Tween PunchPosition(
        Transform t,
        Vector3 amount,
        float seconds,
        float vibrato = 10,
        float elasticity = 1,
        bool local = true
    ) => Start(new PunchTween(t, local ? localPlace : place, local ? setLocalPlace : setPlace, amount, vibrato, elasticity), t, seconds);

    public static Tween ShakePosition(
        Transform t,
        float seconds,
        Vector3 strength,
        float vibrato = 10,
        float randomness = 90,
        bool fadesOut = true
    ) => Start(new ShakeTween(t, localPlace, setLocalPlace, strength, vibrato, randomness, fadesOut), t, seconds);

    // --- looks

    public static Tween Fade(Material m, float alpha, float seconds) =>
        Start(
            new ValueTween<Material, float>(
                m,
                static m => m.Color.A,
                static (m, v) => m.Color = m.Color.WithAlpha(v),
                Mixing.Number,
                0,
                alpha
            ),
            m,
            seconds
        );

    // --- calls and sequences

    /// <summary>A call after some time; it can be killed by its id without being made.</summary>
    public static Tween Call(float seconds, Action call, object? id = null, bool real = false) =>
        Start(new Tween(), null, seconds).Done(call).Id(id).InRealTime(real);

    /// <summary>Add parts first, options last: `Tweens.Sequence().Append(up).Append(down).Loop(2)`.</summary>
    public static TweenSequence Sequence(EngineObject? target = null) => Start(new TweenSequence(), target, 0);

    // --- all together

    /// <summary>
    /// Stops by target or id. A transform or scene object also finds the tweens of its renderers' materials, and a sequence is
    /// found by each of its parts. Answers how many there were.
    /// </summary>
    public static int Kill(object? targetOrId, bool complete = false)
    {
        if (targetOrId is null)
            return 0;
        int count = 0;
        for (int i = 0, end = running.Count; i < end && i < running.Count; i++) // not what completions start
            if (!running[i].IsOver && running[i].Concerns(targetOrId))
            {
                running[i].Kill(complete);
                count++;
            }
        return count;
    }

    public static bool IsTweening(object targetOrId)
    {
        foreach (var tween in running)
            if (tween.IsActive && tween.Concerns(targetOrId))
                return true;
        return false;
    }

    internal static void Advance()
    {
        last = running.Count; // what callbacks start moves in the next step
        for (next = 0; next < last; )
            running[next++].Advance();
        last = 0;
        running.RemoveAll(static tween => tween.IsOver);
    }

    /// <summary>A sequence takes it over.</summary>
    internal static void Release(Tween part)
    {
        int at = running.LastIndexOf(part);
        if (at < 0)
            return;
        running.RemoveAt(at);
        if (at < next)
            next--;
        if (at < last)
            last--;
    }
}
