/*
 * Creates tweens and steps them together. The factories for values, transforms and looks describe
 * a value as a read and a write over a `Vector4`, and `Make` enters the tween in `running`, which
 * stepping, killing and pausing share. Paths, punches, shakes and turns get their further fields
 * only after `Make` has registered them. `Advance` moves what is no part of another tween and then
 * drops the finished ones and the parts, while `Kill` and `IsTweening` choose by `Concerns`.
 */
namespace Corvel.Engine;

/// <summary>Starts values on their way: `Tweens.Move(transform, to, 0.5f).Ease(Ease.OutBack).Done(Next)`.</summary>
public static class Tweens
{
    static readonly List<Tween> running = [];

    static Tweens() => Statics.OnReset(running.Clear);

    public static IReadOnlyList<Tween> Running => running;

    internal static Tween Add(Tween tween)
    {
        running.Add(tween);
        return tween;
    }

    internal static void Release(Tween tween) => running.Remove(tween);

    /// <summary>
    /// Numbers, vectors, colors and rotations all travel in the four lanes of a `Vector4`; a single
    /// number uses X and leaves the rest at 0. With `seconds` at or below 0 the write happens here,
    /// before the caller holds the tween, so factories whose `to` is no end value must pass a
    /// positive time.
    /// </summary>
    static Tween Make(EngineObject? target, Vector4 to, float seconds, Func<Vector4>? read, Action<Vector4> write)
    {
        var tween = new Tween { Target = target, HadTarget = target is not null, To = to, Seconds = seconds, Read = read, Write = write };
        if (seconds <= 0) write(to); // the value is there at once, the completion follows in the next step
        return Add(tween);
    }

    // --- values

    public static Tween Value(float from, float to, float seconds, Action<float> set, EngineObject? target = null) => Make(target, new Vector4(to, 0), seconds, () => new Vector4(from, 0), v => set(v.X));
    public static Tween Value(Vector2 from, Vector2 to, float seconds, Action<Vector2> set, EngineObject? target = null) => Make(target, to, seconds, () => from, v => set(v));
    public static Tween Value(Vector3 from, Vector3 to, float seconds, Action<Vector3> set, EngineObject? target = null) => Make(target, to, seconds, () => from, v => set(v));
    public static Tween Value(Color from, Color to, float seconds, Action<Color> set, EngineObject? target = null) => Make(target, to, seconds, () => from, v => set(v));
    /// <summary>From the value that it has when the tween begins.</summary>
    public static Tween Value(Func<float> get, Action<float> set, float to, float seconds, EngineObject? target = null) => Make(target, new Vector4(to, 0), seconds, () => new Vector4(get(), 0), v => set(v.X));
    /// <summary>
    /// `get` is only wrapped here, not called, so the start is not fixed at creation.
    /// </summary>
    public static Tween Value(Func<Vector3> get, Action<Vector3> set, Vector3 to, float seconds, EngineObject? target = null) => Make(target, to, seconds, () => get(), v => set(v));
    public static Tween Value(Func<Color> get, Action<Color> set, Color to, float seconds, EngineObject? target = null) => Make(target, to, seconds, () => get(), v => set(v));

    // --- transforms

    public static Tween Move(Transform t, Vector3 to, float seconds) => Make(t, to, seconds, () => t.Position, v => t.Position = v);
    /// <summary>
    /// Each write takes the present position and replaces one coordinate, so a `MoveX` and a
    /// `MoveY` on the same transform can run side by side without undoing each other.
    /// </summary>
    public static Tween MoveX(Transform t, float to, float seconds) => Make(t, new Vector4(to, 0), seconds, () => new Vector4(t.Position.X, 0), v => t.Position = t.Position.WithX(v.X));
    /// <summary>
    /// The Y coordinate travels in the X lane, hence `WithY(v.X)`.
    /// </summary>
    public static Tween MoveY(Transform t, float to, float seconds) => Make(t, new Vector4(to, 0), seconds, () => new Vector4(t.Position.Y, 0), v => t.Position = t.Position.WithY(v.X));
    public static Tween MoveZ(Transform t, float to, float seconds) => Make(t, new Vector4(to, 0), seconds, () => new Vector4(t.Position.Z, 0), v => t.Position = t.Position.WithZ(v.X));
    public static Tween MoveLocally(Transform t, Vector3 to, float seconds) => Make(t, to, seconds, () => t.LocalPosition, v => t.LocalPosition = v);
    public static Tween MoveLocallyX(Transform t, float to, float seconds) => Make(t, new Vector4(to, 0), seconds, () => new Vector4(t.LocalPosition.X, 0), v => t.LocalPosition = t.LocalPosition.WithX(v.X));
    public static Tween MoveLocallyY(Transform t, float to, float seconds) => Make(t, new Vector4(to, 0), seconds, () => new Vector4(t.LocalPosition.Y, 0), v => t.LocalPosition = t.LocalPosition.WithY(v.X));
    public static Tween MoveLocallyZ(Transform t, float to, float seconds) => Make(t, new Vector4(to, 0), seconds, () => new Vector4(t.LocalPosition.Z, 0), v => t.LocalPosition = t.LocalPosition.WithZ(v.X));
    public static Tween Scale(Transform t, Vector3 to, float seconds) => Make(t, to, seconds, () => t.LocalScale, v => t.LocalScale = v);
    public static Tween Scale(Transform t, float to, float seconds) => Scale(t, new Vector3(to, to, to), seconds);

    /// <summary>To angles by the short way, or with full turns as the numbers say.</summary>
    public static Tween Turn(Transform t, Vector3 degrees, float seconds, bool fullTurns = false)
    {
        // The angles stay plain numbers here, so going from 0 to 720 passes through two full
        // turns. As a quaternion 720 degrees is the same rotation as 0, and the other way would
        // show no turn at all.
        if (fullTurns) return Make(t, degrees, seconds, () => t.Euler, v => t.Euler = v);
        return Turn(t, Quaternion.Euler(degrees), seconds);
    }
    public static Tween Turn(Transform t, Quaternion to, float seconds) => Turning(Make(t, As(to), seconds, () => As(t.Rotation), v => t.Rotation = Tween.Of(v)));
    public static Tween TurnLocally(Transform t, Vector3 degrees, float seconds, bool fullTurns = false) =>
        fullTurns ? Make(t, degrees, seconds, () => t.LocalEuler, v => t.LocalEuler = v) : TurnLocally(t, Quaternion.Euler(degrees), seconds);
    public static Tween TurnLocally(Transform t, Quaternion to, float seconds) => Turning(Make(t, As(to), seconds, () => As(t.LocalRotation), v => t.LocalRotation = Tween.Of(v)));

    static Vector4 As(Quaternion q) => new(q.X, q.Y, q.Z, q.W);
    /// <summary>
    /// Replaces the mix, because the four lanes hold a quaternion and have to be blended as a
    /// rotation, not lane by lane.
    /// </summary>
    static Tween Turning(Tween tween)
    {
        // At a share of exactly 1 the end is taken as it is, without the rounding of `Slerp`. A
        // share beyond 1 or below 0 still goes through `Slerp`.
        tween.Mix = static (a, b, share) => As(share == 1 ? Tween.Of(b) : Quaternion.Slerp(Tween.Of(a), Tween.Of(b), share));
        return tween;
    }

    /// <summary>Through points, at even speed.</summary>
    public static Tween Path(Transform t, Vector3[] points, float seconds, bool local = false)
    {
        // The lower bound keeps `Make` from jumping to the last point when `seconds` is 0; the
        // time that was asked for is put back right after. `points` must hold at least one point,
        // since the last one is read here.
        var tween = Make(t, points[^1], Math.Max(seconds, 1e-6f), () => local ? t.LocalPosition : t.Position, local ? v => t.LocalPosition = v : v => t.Position = v);
        (tween.What, tween.Points, tween.Seconds) = (Tween.Kind.Path, points, seconds);
        return tween;
    }

    /// <summary>
    /// For a punch `To` holds the amount and not an end value. That is why its factories raise the
    /// time to at least 0.001: with 0 seconds `Make` would write an amount of 0.2 as the scale
    /// itself. Unlike in `Path`, the raised time stays.
    /// </summary>
    static Tween Punched(Tween tween, float vibrato, float elasticity)
    {
        (tween.What, tween.Vibrato, tween.Elasticity) = (Tween.Kind.Punch, vibrato, elasticity);
        return tween;
    }
    /// <summary>Out by an amount and back to where it was.</summary>
    public static Tween PunchScale(Transform t, Vector3 amount, float seconds, float vibrato = 10, float elasticity = 1) => Punched(Make(t, amount, MathF.Max(seconds, 1e-3f), () => t.LocalScale, v => t.LocalScale = v), vibrato, elasticity);
    public static Tween PunchPosition(Transform t, Vector3 amount, float seconds, float vibrato = 10, float elasticity = 1, bool local = true) =>
        Punched(Make(t, amount, MathF.Max(seconds, 1e-3f), () => local ? t.LocalPosition : t.Position, local ? v => t.LocalPosition = v : v => t.Position = v), vibrato, elasticity);
    public static Tween ShakePosition(Transform t, float seconds, Vector3 strength, float vibrato = 10, float randomness = 90, bool fadesOut = true)
    {
        // `To` carries the strength here, so the time has the same lower bound as for a punch, or
        // the strength would be written as a position.
        var tween = Make(t, strength, MathF.Max(seconds, 1e-3f), () => t.LocalPosition, v => t.LocalPosition = v);
        (tween.What, tween.Vibrato, tween.Randomness, tween.FadesOut) = (Tween.Kind.Shake, vibrato, randomness, fadesOut);
        return tween;
    }

    // --- looks

    public static Tween Fade(Material m, float alpha, float seconds) => Make(m, new Vector4(alpha, 0), seconds, () => new Vector4(m.Color.A, 0), v => m.Color = m.Color.WithAlpha(v.X));
    public static Tween Tint(Material m, Color to, float seconds) => Make(m, to, seconds, () => m.Color, v => m.Color = v);
    public static Tween Float(Material m, string property, float to, float seconds)
    {
        // Looked up once and captured, so that the steps need no search by name.
        int id = Shaders.Property(property);
        return Make(m, new Vector4(to, 0), seconds, () => new Vector4(m.GetFloat(id), 0), v => m.SetFloat(id, v.X));
    }

    // --- calls and sequences

    /// <summary>A call after some time; it can be killed by its id without being made.</summary>
    public static Tween Call(float seconds, Action call, object? id = null, bool real = false) =>
        Add(new Tween { What = Tween.Kind.Call, Seconds = seconds, Completed = call, TheId = id, Real = real });
    /// <summary>
    /// Enters the list while still empty and without passing through `Make`, as it has no value of
    /// its own to read or write.
    /// </summary>
    public static Tween Sequence(EngineObject? target = null) => Add(new Tween { What = Tween.Kind.Sequence, Parts = [], Target = target, HadTarget = target is not null });

    // --- all together

    /// <summary>Stops by target or id; a transform also finds the tweens of its renderers' materials.</summary>
    public static int Kill(object? targetOrId, bool complete = false)
    {
        // Without this, null would match each tween that has no target and stop them all.
        if (targetOrId is null) return 0;
        int count = 0;
        // The count is taken beforehand, so with three tweens running a fourth that a completion
        // starts is left alone. The second test keeps the index inside the list should it shrink
        // meanwhile.
        for (int i = 0, end = running.Count; i < end && i < running.Count; i++)
            if (!running[i].IsOver && Concerns(running[i], targetOrId)) { running[i].Kill(complete); count++; }
        return count;
    }

    /// <summary>
    /// Paused tweens count too, as only finished ones are left out.
    /// </summary>
    public static bool IsTweening(object targetOrId) => running.Exists(t => !t.IsOver && Concerns(t, targetOrId));

    static bool Concerns(Tween tween, object id)
    {
        // Ids match by reference or by `Equals`, so an id of 7 that was boxed twice is still
        // found. If the tween's id is an engine object, only the same reference will do.
        if (ReferenceEquals(tween.Target, id) || tween.TheId is not null && (ReferenceEquals(tween.TheId, id) || tween.TheId is not EngineObject && tween.TheId.Equals(id))) return true;
        // Matching by owner needs both sides alive; a destroyed target is found only by the
        // comparisons above or through the parts below.
        if (tween.Target is { IsDestroyed: false } && id is Component { IsDestroyed: false } c)
        {
            // A transform stands for its whole object and finds tweens on each component there.
            // Another component given as the id does not find its neighbours this way.
            if (tween.Target is Component other && id is Transform && ReferenceEquals(other.owner, c.owner)) return true;
            // Any component on an object that uses the material will do here. A tween on a shared
            // material is therefore found from each object that uses it.
            if (tween.Target is Material m) foreach (var user in m.Users) if (ReferenceEquals(user.owner, c.owner)) return true;
        }
        // Goes down through nested sequences. A match on one part makes the whole sequence count,
        // so `Kill` stops all of it.
        if (tween.Parts is not null) foreach (var (_, part) in tween.Parts) if (Concerns(part, id)) return true;
        return false;
    }

    /// <summary>Touches those that exist now.</summary>
    public static void PauseAll() { foreach (var t in running) t.IsPaused = true; }
    /// <summary>Also wakes those paused one by one.</summary>
    public static void PlayAll() { foreach (var t in running) t.IsPaused = false; }

    internal static void Advance()
    {
        int count = running.Count; // what callbacks start moves in the next step
        // Goes by index because a callback may add to the list, which would break a `foreach`.
        for (int i = 0; i < count; i++)
        {
            var tween = running[i];
            if (!tween.IsPart) tween.Advance(tween.Real ? Time.UnscaledDelta : Time.Delta);
        }
        // Done after the loop, since removing inside it would shift the tweens still to come.
        // Parts leave the list here even when unfinished.
        running.RemoveAll(static t => t.IsOver || t.IsPart);
    }
}
