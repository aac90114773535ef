/*
 * Turns a clip's track names into direct writes on scene objects. The constructor resolves each
 * track to an object and either a built-in place or a setter for a component's member; Pose then
 * evaluates the tracks at one time and writes the results. Setters are built from reflection once
 * per component type and member path and kept in static tables, so bindings share them. Each
 * binding also remembers the last step key it wrote, and so belongs to one ClipState. ClipPlayer
 * asks Shares to find out which clips would write the same members.
 */
using System.Linq.Expressions;
using System.Reflection;
using System.Collections.Concurrent;

namespace Corvel.Engine;

/// <summary>Leads the tracks of a clip to the members they set, looked up once. Missing parts and members are passed over.</summary>
sealed class ClipBinding
{
    enum Place { AtX, AtY, AtZ, TurnX, TurnY, TurnZ, ScaleX, ScaleY, ScaleZ, Scale, Alpha, Color, Active, Number, Text }

    struct Bound
    {
        public Place Place;
        public ClipTrack Track;
        public SceneObject Object;
        public Component? Component;
        public Action<object, float>? SetNumber;
        public Action<object, string>? SetText;
        /// <summary>
        /// Index of the step key written last. It starts at -1, which no key has, so that the first
        /// Pose writes.
        /// </summary>
        public int Step;
    }

    /// <summary>
    /// The delegates take their target as an argument, so one serves all components of a type. A
    /// null is kept too, which spares a second search for a member that is missing or of an unfit
    /// type.
    /// </summary>
    static readonly ConcurrentDictionary<(Type, string), Action<object, float>?> numbers = [];
    static readonly ConcurrentDictionary<(Type, string), Action<object, string>?> texts = [];

    readonly Bound[] bound;

    public ClipBinding(SceneObject root, Clip clip)
    {
        List<Bound> all = [];
        foreach (var track in clip.Tracks)
        {
            if ((track.At.Length == 0 ? root : root.Child(track.At)) is not { } target) continue;
            var b = new Bound { Track = track, Object = target, Step = -1 };
            switch (track.Member)
            {
                case "at.x": b.Place = Place.AtX; break;
                case "at.y": b.Place = Place.AtY; break;
                case "at.z": b.Place = Place.AtZ; break;
                case "turn.x": b.Place = Place.TurnX; break;
                case "turn.y": b.Place = Place.TurnY; break;
                case "turn" or "turn.z": b.Place = Place.TurnZ; break;
                case "scale.x": b.Place = Place.ScaleX; break;
                case "scale.y": b.Place = Place.ScaleY; break;
                case "scale.z": b.Place = Place.ScaleZ; break;
                case "scale": b.Place = Place.Scale; break;
                case "active": b.Place = Place.Active; break;
                case "alpha":
                    b.Place = Place.Alpha;
                    b.Component = target.Get<Renderer>();
                    if (b.Component is null) continue;
                    break;
                default:
                    int dot = track.Member.IndexOf('.');
                    // The first dot ends the class name, the rest is the path within it:
                    // "Renderer.Color.A" looks for the class "Renderer" and the path "Color.A".
                    if (dot < 0 || Classes.Find(track.Member[..dot]) is not { } type || target.Get(type) is not { } component) continue;
                    string member = track.Member[(dot + 1)..];
                    b.Component = component;
                    if (track.Steps is not null) (b.Place, b.SetText) = (Place.Text, texts.GetOrAdd((component.GetType(), member), static k => TextSetter(k.Item1, k.Item2)));
                    else (b.Place, b.SetNumber) = (Place.Number, numbers.GetOrAdd((component.GetType(), member), static k => NumberSetter(k.Item1, k.Item2)));
                    if (b.SetText is null && b.SetNumber is null) continue;
                    break;
            }
            all.Add(b);
        }
        bound = [.. all];
    }

    /// <summary>A public property runs its code; an authored field is written silently. "Color.A" reaches into structures.</summary>
    static (MemberInfo Member, string Inner)? Find(Type type, string path)
    {
        int dot = path.IndexOf('.');
        string name = dot < 0 ? path : path[..dot], inner = dot < 0 ? "" : path[(dot + 1)..];
        // Climbs from the component's own type to its bases with DeclaredOnly, because reflection
        // does not return private members of a base class when asked through a derived one. The
        // nearest declaration wins, and a property without a setter is passed by.
        for (var t = type; t is not null; t = t.BaseType)
        {
            const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
            if (t.GetProperty(name, Own) is { CanWrite: true } p) return (p, inner);
            if (t.GetField(name, Own) is { } f) return (f, inner);
        }
        return null;
    }

    static Action<object, float>? NumberSetter(Type type, string path)
    {
        if (Find(type, path) is not var (member, inner)) return null;
        ParameterExpression target = Expression.Parameter(typeof(object)), value = Expression.Parameter(typeof(float));
        Expression place = Expression.MakeMemberAccess(Expression.Convert(target, member.DeclaringType!), member);
        // A bool becomes true above 0.5. Numbers and enums are converted, which cuts off the
        // fraction: 2.9 gives an int of 2. Another type without an inner part yields null, and the
        // constructor then leaves the track out.
        Expression body;
        if (inner.Length > 0)
        {
            // A property returns a structure by value, so setting a part of it directly would
            // change only a temporary. The whole is read into a copy, the part is set there, and
            // the copy is written back.
            var copy = Expression.Variable(place.Type);
            var part = Expression.PropertyOrField(copy, inner);
            body = Expression.Block([copy], Expression.Assign(copy, place), Expression.Assign(part, Expression.Convert(value, part.Type)), Expression.Assign(place, copy));
        }
        else if (place.Type == typeof(bool)) body = Expression.Assign(place, Expression.GreaterThan(value, Expression.Constant(0.5f)));
        else if (place.Type.IsPrimitive || place.Type.IsEnum) body = Expression.Assign(place, Expression.Convert(value, place.Type));
        else return null;
        return Expression.Lambda<Action<object, float>>(body, target, value).Compile();
    }

    static Action<object, string>? TextSetter(Type type, string path)
    {
        if (Find(type, path) is not var (member, _)) return null;
        var kind = member is PropertyInfo p ? p.PropertyType : ((FieldInfo)member).FieldType;
        return (target, text) =>
        {
            // A text that cannot be parsed for the member's type leaves the member as it was.
            if (!FieldValue.TryParse(kind, text, static (Type t, string r, out string? f) => { f = "no references"; return null; }, out object? value, out _)) return;
            if (member is PropertyInfo property) property.SetValue(target, value);
            else ((FieldInfo)member).SetValue(target, value);
        };
    }

    /// <summary>
    /// The weight acts on position, turn and scale only; steps, alpha and component numbers are
    /// written in full from the first frame of a fade.
    /// </summary>
    public void Pose(float time, float weight = 1)
    {
        for (int i = 0; i < bound.Length; i++)
        {
            // Must be a reference: Bound is a structure, and Step set on a copy would be
            // forgotten.
            ref var b = ref bound[i];
            if (b.Object.IsDestroyed || b.Component is { IsDestroyed: true }) continue;
            if (b.Track.Steps is { } steps)
            {
                // Finds the last key at or before the time; before the first key the first one
                // holds. With keys at 0, 0.5 and 1, time 0.7 gives index 1. The small margin lets
                // a time that rounding left just short of a key still reach it.
                int step = 0;
                while (step + 1 < steps.Length && steps[step + 1].Time <= time + 1e-5f) step++;
                // A step is written once on reaching it, so changes made by other code last until
                // the next key. Active is written again at each Pose.
                if (step == b.Step && b.Place != Place.Active) continue;
                b.Step = step;
                if (b.Place == Place.Active) b.Object.Active = steps[step].Value is "1" or "true";
                else b.SetText!(b.Component!, steps[step].Value);
                continue;
            }
            float v = b.Track.Curve!.At(time);
            var t = b.Object.transform;
            switch (b.Place)
            {
                case Place.AtX: t.LocalPosition = t.LocalPosition.WithX(Mix(t.LocalPosition.X, v, weight)); break;
                case Place.AtY: t.LocalPosition = t.LocalPosition.WithY(Mix(t.LocalPosition.Y, v, weight)); break;
                case Place.AtZ: t.LocalPosition = t.LocalPosition.WithZ(Mix(t.LocalPosition.Z, v, weight)); break;
                case Place.TurnX: t.LocalEuler = t.LocalEuler.WithX(Turned(t.LocalEuler.X, v, weight)); break;
                case Place.TurnY: t.LocalEuler = t.LocalEuler.WithY(Turned(t.LocalEuler.Y, v, weight)); break;
                case Place.TurnZ: t.LocalEuler = t.LocalEuler.WithZ(Turned(t.LocalEuler.Z, v, weight)); break;
                case Place.ScaleX: t.LocalScale = t.LocalScale.WithX(Mix(t.LocalScale.X, v, weight)); break;
                case Place.ScaleY: t.LocalScale = t.LocalScale.WithY(Mix(t.LocalScale.Y, v, weight)); break;
                case Place.ScaleZ: t.LocalScale = t.LocalScale.WithZ(Mix(t.LocalScale.Z, v, weight)); break;
                // Mixes from X alone, gives X and Y the same result and leaves Z untouched.
                case Place.Scale: v = Mix(t.LocalScale.X, v, weight); t.LocalScale = new Vector3(v, v, t.LocalScale.Z); break;
                case Place.Alpha: if (((Renderer)b.Component!).OwnMaterial is { } m) m.Color = m.Color.WithAlpha(v); break;
                default: b.SetNumber!(b.Component!, v); break;
            }
        }
    }

    /// <summary>
    /// The old value is what the member holds now, not the pose at the start of the fade. From 0
    /// towards 10, weight 0.25 gives 2.5, and 0.5 in the next frame gives 6.25.
    /// </summary>
    static float Mix(float old, float value, float weight) => weight >= 1 ? value : old + (value - old) * weight;
    /// <summary>
    /// Angles need DeltaAngle for the difference: Mix at half weight from 350 to 10 would give 180,
    /// the opposite side.
    /// </summary>
    static float Turned(float old, float value, float weight) => weight >= 1 ? value : old + Numbers.DeltaAngle(old, value) * weight;

    public bool Shares(ClipBinding other)
    {
        foreach (ref readonly var a in bound.AsSpan())
            foreach (ref readonly var b in other.bound.AsSpan())
                if (ReferenceEquals(a.Object, b.Object) && a.Place == b.Place && a.Track.Member == b.Track.Member) return true;
        return false;
    }
}
