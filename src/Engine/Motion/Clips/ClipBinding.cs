/*
 * Connects the tracks of one clip to the transforms, renderers and component members under one
 * object, and writes their values. The constructor sends each track through Bind, which yields a
 * Drive or leaves the track in the missing list. Pose then runs over the drives in track order:
 * curves and colours are blended by weight, while steps are written whole and only when the key
 * changes. That last key is remembered in each Drive, so Restart must clear it when the values may
 * have been changed elsewhere. IsStale tells when a new binding is worth making.
 */
namespace Corvel.Engine;

/// <summary>Leads the tracks of a clip to what they set, looked up once. Missing parts and members are passed over.</summary>
sealed class ClipBinding
{
    /// <summary>
    /// The order carries meaning: everything up to Alpha is a built-in place that needs a curve,
    /// which NeedsNumbers and Bind test by comparing. A new numeric place belongs before Alpha, or
    /// both will miss it.
    /// </summary>
    enum Place
    {
        AtX,
        AtY,
        AtZ,
        TurnX,
        TurnY,
        TurnZ,
        ScaleX,
        ScaleY,
        ScaleZ,
        Scale,
        Alpha,
        Color,
        Active,
        Number,
        Tint,
        Step,
    }

    /// <summary>
    /// A mutable struct inside an array: loops that change it must take it by ref, or the change is
    /// lost with the copy.
    /// </summary>
    struct Drive
    {
        public Place Place;
        public ClipTrack Track;
        public Transform Transform;
        /// <summary>
        /// The renderer for Alpha and Color, the named component for Number, Tint and Step, and
        /// null for the rest.
        /// </summary>
        public Component? Component;
        public ClipMember? Member;
        public object?[]? Values; // of the steps, read once
        /// <summary>
        /// Index of the key written last; -1 when none is, which makes the next SetStep write.
        /// </summary>
        public int Step;
    }

    readonly Drive[] drives;
    /// <summary>
    /// Kept for FindFaults to report and for IsStale, which asks for a new look-up while any are
    /// left.
    /// </summary>
    readonly List<ClipTrack> missing = [];

    static Place? PlaceOf(string member) =>
        member switch
        {
            "at.x" => Place.AtX,
            "at.y" => Place.AtY,
            "at.z" => Place.AtZ,
            "turn.x" => Place.TurnX,
            "turn.y" => Place.TurnY,
            "turn.z" or "turn" => Place.TurnZ,
            "scale.x" => Place.ScaleX,
            "scale.y" => Place.ScaleY,
            "scale.z" => Place.ScaleZ,
            "scale" => Place.Scale,
            "alpha" => Place.Alpha,
            "color" => Place.Color,
            "active" => Place.Active,
            _ => null,
        };

    /// <summary>
    /// A name that PlaceOf does not know gives null, which fails the comparison, so
    /// 'Component.member' tracks may come without numbers.
    /// </summary>
    public static bool NeedsNumbers(string member) => PlaceOf(member) is <= Place.Alpha;

    public ClipBinding(SceneObject root, Clip clip)
    {
        List<Drive> found = [];
        foreach (var track in clip.Tracks)
            if (Bind(root, clip, track) is { } drive)
                found.Add(drive);
            else
                missing.Add(track);
        drives = [.. found];
    }

    /// <summary>
    /// Null puts the track among the missing. That covers an absent part, component or member, and
    /// keys that do not suit the place.
    /// </summary>
    static Drive? Bind(SceneObject root, Clip clip, ClipTrack track)
    {
        if ((track.At.Length == 0 ? root : root.Child(track.At)) is not { } target)
            return null;
        var drive = new Drive
        {
            Track = track,
            Transform = target.transform,
            Step = -1,
        };
        if (PlaceOf(track.Member) is { } place)
        {
            drive.Place = place;
            if (place is Place.Alpha or Place.Color && (drive.Component = target.Get<Renderer>()) is null)
                return null;
            // Active passes with neither curve nor colours, since SetStep reads its written keys.
            if (place == Place.Color && track.Colors is null || place < Place.Color && track.Curve is null)
                return null;
            return drive;
        }
        // Splits at the first dot: 'Lamp.Glow' looks for the class 'Lamp' and its member 'Glow'.
        int dot = track.Member.IndexOf('.');
        if (dot < 0 || Classes.Find(track.Member[..dot]) is not { } type || target.Get(type) is not { } component)
            return null;
        // Asks the component's actual type, so members that a derived class adds to the named one
        // are found too.
        if (ClipMember.Of(component.GetType(), track.Member[(dot + 1)..]) is not { } member)
            return null;
        drive.Component = component;
        drive.Member = member;
        // The setter and the matching values must both be there. A numeric member whose keys made
        // no curve therefore falls through to steps.
        if (member.SetNumber is not null && track.Curve is not null)
            drive.Place = Place.Number;
        else if (member.SetColor is not null && track.Colors is not null)
            drive.Place = Place.Tint;
        else
        {
            drive.Place = Place.Step;
            drive.Values = new object?[track.Steps.Length];
            // Parsing here leaves only the write for playing. One unreadable value drops the whole
            // track.
            for (int i = 0; i < track.Steps.Length; i++)
                if (!FieldValue.TryParse(member.Type, track.Steps[i].Value, NoReferences, out drive.Values[i], out string? fault))
                {
                    Log.Error($"The clip '{clip.Name}' sets '{track.Member}' of '{target.Name}': {fault}", target);
                    return null;
                }
        }
        return drive;
    }

    /// <summary>
    /// Given to FieldValue.TryParse to resolve references; it answers each with a fault, so such a
    /// value fails to parse.
    /// </summary>
    static object? NoReferences(Type type, string reference, out string? fault)
    {
        fault = $"a clip cannot refer to '{reference}'";
        return null;
    }

    /// <summary>What a clip of a document names and its player's object does not have.</summary>
    public static IEnumerable<string> FindFaults(SceneObject root, Clip clip)
    {
        // Makes a binding just to read its missing tracks, without posing anything. Events are
        // looked for on the components of the root alone, not on parts below it.
        foreach (var track in new ClipBinding(root, clip).missing)
            yield return $"the clip '{clip.Name}' finds no '{track.Member}' at '{track.At}'";
        foreach (var e in clip.Events)
            if (!root.components.Exists(c => Operations.Has(c.GetType(), e.Operation)))
                yield return $"the clip '{clip.Name}' calls '{e.Operation}', which '{root.Name}' does not offer";
    }

    /// <summary>Parts have come or gone since: the next start looks again.</summary>
    public bool IsStale
    {
        get
        {
            if (missing.Count > 0)
                return true;
            // A destroyed target counts as stale even though Pose can still run, because Pose
            // passes over it.
            foreach (ref readonly var d in drives.AsSpan())
                if (d.Transform.IsDestroyed || d.Component is { IsDestroyed: true })
                    return true;
            return false;
        }
    }

    /// <summary>Others may have written the same members meanwhile: steps are written again.</summary>
    public void Restart()
    {
        foreach (ref var d in drives.AsSpan())
            d.Step = -1;
    }

    /// <summary>Writes a moment of the clip, or only moves the present values towards it.</summary>
    public void Pose(float time, float weight = 1, bool steps = true)
    {
        foreach (ref var d in drives.AsSpan())
        {
            if (d.Transform.IsDestroyed || d.Component is { IsDestroyed: true })
                continue;
            // Steps cannot be blended, so weight does not count here; a caller that wants none
            // written passes steps as false.
            if (d.Place is Place.Active or Place.Step)
            {
                if (steps)
                    SetStep(ref d, time);
                continue;
            }
            if (d.Place is Place.Color or Place.Tint)
            {
                SetColor(in d, time, weight);
                continue;
            }
            // Bind lets no drive through to this line without a curve: built-in places are checked
            // there, and Number is chosen only with one.
            float v = d.Track.Curve!.At(time);
            var t = d.Transform;
            switch (d.Place)
            {
                case Place.AtX:
                    t.LocalPosition = t.LocalPosition.WithX(Mix(t.LocalPosition.X, v, weight));
                    break;
                case Place.AtY:
                    t.LocalPosition = t.LocalPosition.WithY(Mix(t.LocalPosition.Y, v, weight));
                    break;
                case Place.AtZ:
                    t.LocalPosition = t.LocalPosition.WithZ(Mix(t.LocalPosition.Z, v, weight));
                    break;
                case Place.TurnX:
                    t.LocalEuler = t.LocalEuler.WithX(MixAngle(t.LocalEuler.X, v, weight));
                    break;
                case Place.TurnY:
                    t.LocalEuler = t.LocalEuler.WithY(MixAngle(t.LocalEuler.Y, v, weight));
                    break;
                case Place.TurnZ:
                    t.LocalEuler = t.LocalEuler.WithZ(MixAngle(t.LocalEuler.Z, v, weight));
                    break;
                case Place.ScaleX:
                    t.LocalScale = t.LocalScale.WithX(Mix(t.LocalScale.X, v, weight));
                    break;
                case Place.ScaleY:
                    t.LocalScale = t.LocalScale.WithY(Mix(t.LocalScale.Y, v, weight));
                    break;
                case Place.ScaleZ:
                    t.LocalScale = t.LocalScale.WithZ(Mix(t.LocalScale.Z, v, weight));
                    break;
                // Drives x and y together and leaves z as it is.
                case Place.Scale:
                    t.LocalScale = new Vector3(Mix(t.LocalScale.X, v, weight), Mix(t.LocalScale.Y, v, weight), t.LocalScale.Z);
                    break;
                case Place.Alpha:
                    if (((Renderer)d.Component!).OwnMaterial is { } m)
                        m.Color = m.Color.WithAlpha(Mix(m.Color.A, v, weight));
                    break;
                case Place.Number:
                    // At full weight the old value is not needed, so the member's getter does not
                    // run.
                    d.Member!.SetNumber!(d.Component!, weight >= 1 ? v : Mix(d.Member.GetNumber!(d.Component!), v, weight));
                    break;
            }
        }
    }

    static void SetStep(ref Drive d, float time)
    {
        var keys = d.Track.Steps;
        int step = 0;
        // Searches from the first key each time, so time may also run backwards. With keys at 0,
        // 0.5 and 1, time 0.5 gives step 1, and so does 0.499995 thanks to the small margin.
        // Before the first key, step 0 holds; of keys at the same time the last wins.
        while (step + 1 < keys.Length && keys[step + 1].Time <= time + 1e-5f)
            step++;
        if (step == d.Step)
            return;
        // Noted before the write, so a setter that throws is not called again until the key
        // changes or Restart runs.
        d.Step = step;
        // Any text other than exactly '1' or 'true' switches the object off.
        if (d.Place == Place.Active)
            d.Transform.Owner.Active = keys[step].Value is "1" or "true";
        else
            d.Member!.Set(d.Component!, d.Values![step]);
    }

    static void SetColor(in Drive d, float time, float weight)
    {
        var c = d.Track.Colors!;
        var color = new Color(c[0].At(time), c[1].At(time), c[2].At(time), c[3].At(time));
        if (d.Place == Place.Tint)
            d.Member!.SetColor!(d.Component!, weight >= 1 ? color : Color.Lerp(d.Member.GetColor!(d.Component!), color, weight));
        else if (((Renderer)d.Component!).OwnMaterial is { } m)
            m.Color = Color.Lerp(m.Color, color, weight);
    }

    /// <summary>
    /// Old 2, value 10 and weight 0.25 give 2 + 8 * 0.25 = 4. Weights of 1 and more write the value
    /// exactly, free of rounding.
    /// </summary>
    static float Mix(float old, float value, float weight) => weight >= 1 ? value : old + (value - old) * weight;

    /// <summary>
    /// At full weight the angle is written as the curve has it, so 720 is passed on as 720;
    /// DeltaAngle only serves the blend.
    /// </summary>
    static float MixAngle(float old, float value, float weight) => weight >= 1 ? value : old + Numbers.DeltaAngle(old, value) * weight;

    /// <summary>Whether both drive the same thing.</summary>
    public bool Shares(ClipBinding other)
    {
        // ClipPlayer.Start stops a playing clip when this holds. The member's name must match as
        // well, since Number, Tint and Step each stand for many members.
        foreach (ref readonly var a in drives.AsSpan())
        foreach (ref readonly var b in other.drives.AsSpan())
            if (ReferenceEquals(a.Transform, b.Transform) && a.Place == b.Place && a.Track.Member == b.Track.Member)
                return true;
        return false;
    }
}
