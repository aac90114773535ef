/*
 * Reads a clip from an XML document and holds what playing it needs. FromFile walks the children
 * of the root, hands events to ReadEvent and tracks to ReadTrack, and works out the length last,
 * because it may depend on the finished tracks. Faults are reported as they are met: a bad
 * document gives no clip, a bad track is left out, and a bad event stays with what could be read.
 * ReadTrack keeps the keys as text and, where they allow it, also builds one curve for numbers or
 * four for colours, which ClipBinding later chooses between.
 */
using System.Globalization;
using System.Xml.Linq;

namespace Corvel.Engine;

public enum ClipWrap
{
    /// <summary>
    /// Stays first, so that a field nobody has set, such as ClipPlayer.Wrap, holds this value.
    /// </summary>
    Default,
    Once,
    Loop,
    PingPong,
    ClampForever,
}

/// <summary>A call at a time of a clip, to operations of the player's object. Times beyond the end count as the end.</summary>
public sealed class ClipEvent
{
    public float Time;
    public string Operation = "";

    /// <summary>Nothing, a whole number, a float or a text.</summary>
    public object? Argument;

    /// <summary>Hands over the event itself in place of the argument.</summary>
    public bool PassesItself;
    /// <summary>
    /// Filled by ClipEvents.Fire at the first call and kept from then on. Duplicates of a clip have
    /// their own lists but the same event objects, so they see the same value.
    /// </summary>
    public Clip? Clip;
    /// <summary>
    /// Set once a call has found no receiver. Later calls are still tried, but the warning is not
    /// logged again.
    /// </summary>
    internal bool IsUnheard;
}

/// <summary>One member of one part over time.</summary>
public sealed class ClipTrack
{
    /// <summary>
    /// Looked up from the player's object; empty means that object itself.
    /// </summary>
    public string At = "";
    public string Member = "";

    /// <summary>The keys as written; members that are no numbers hold each until the next.</summary>
    public (float Time, string Value)[] Steps = [];

    /// <summary>The values, for numbers.</summary>
    public Curve? Curve;

    /// <summary>The values, for colours: red, green, blue, alpha.</summary>
    public Curve[]? Colors;
}

/// <summary>A named movement: tracks and events.</summary>
public sealed class Clip : Asset
{
    public float Length;
    public ClipWrap Wrap = ClipWrap.Once;
    public ClipTrack[] Tracks = [];
    public List<ClipEvent> Events = [];

    /// <summary>Shares the tracks; the list of events is its own.</summary>
    protected internal override Asset Duplicate() =>
        new Clip
        {
            Name = Name,
            Length = Length,
            Wrap = Wrap,
            Tracks = Tracks,
            Events = [.. Events],
            Path = Path,
        };

    internal static Clip? FromFile(AssetFile file)
    {
        if (Documents.Parse(file.File, file.ReadText()) is not { } root)
            return null;
        if (root.Name != "clip")
        {
            Faults.Report(file.File, root, "this is no clip");
            return null;
        }
        var clip = new Clip { Name = file.Name };
        List<ClipTrack> tracks = [];
        foreach (var e in root.Elements())
            if (e.Name == "event")
                clip.Events.Add(ReadEvent(file.File, e));
            else if (e.Name == "track")
            {
                if (ReadTrack(file.File, e) is { } track)
                    tracks.Add(track);
            }
            else
                Faults.Report(file.File, e, $"a clip has no '{e.Name}'");
        clip.Tracks = [.. tracks];
        // Without a written length the clip ends at the latest last key: tracks ending at 0.5 and
        // 1.2 give 1.2. Events do not lengthen it. Steps[^1] cannot fail, since ReadTrack returns
        // no track without keys.
        if (root.Attribute("length") is { } length)
        {
            if (!Numbers.TryParse(length.Value, out clip.Length))
                Faults.Report(file.File, length, $"'{length.Value}' is no time");
        }
        else
            foreach (var t in clip.Tracks)
                clip.Length = MathF.Max(clip.Length, t.Steps[^1].Time);
        // Without the attribute the parse is not reached and Once stays. Case counts: 'Loop' is
        // read, 'loop' is reported.
        if (root.Attribute("wrap") is { } wrap && !Enum.TryParse(wrap.Value, out clip.Wrap))
            Faults.Report(file.File, wrap, $"'{wrap.Value}' is no way to go on");
        return clip;
    }

    static ClipEvent ReadEvent(string file, XElement e)
    {
        var made = new ClipEvent { Operation = (string?)e.Attribute("call") ?? "", PassesItself = (string?)e.Attribute("self") == "true" };
        if (made.Operation.Length == 0)
            Faults.Report(file, e, "an event calls nothing");
        if (!Numbers.TryParse((string?)e.Attribute("time"), out made.Time))
            Faults.Report(file, e, "an event has no time");
        // The first attribute present wins, in the order text, float, int. With none of them, or
        // an unreadable number, the argument stays null.
        if (e.Attribute("text") is { } text)
            made.Argument = text.Value;
        else if (e.Attribute("float") is { } number)
        {
            if (Numbers.TryParse(number.Value, out float f))
                made.Argument = f;
            else
                Faults.Report(file, number, $"'{number.Value}' is no number");
        }
        else if (e.Attribute("int") is { } whole)
        {
            if (int.TryParse(whole.Value, CultureInfo.InvariantCulture, out int i))
                made.Argument = i;
            else
                Faults.Report(file, whole, $"'{whole.Value}' is no whole number");
        }
        return made;
    }

    /// <summary>
    /// One bad key drops the whole track, and null tells FromFile to leave it out.
    /// </summary>
    static ClipTrack? ReadTrack(string file, XElement e)
    {
        var track = new ClipTrack { At = (string?)e.Attribute("at") ?? "", Member = (string?)e.Attribute("set") ?? "" };
        if (track.Member.Length == 0)
        {
            Faults.Report(file, e, "a track sets nothing");
            return null;
        }
        // A null separator splits at any white space, line breaks too, so a key such as '0.5:1'
        // must have no space inside.
        string[] keys = e.Value.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
        track.Steps = new (float, string)[keys.Length];
        for (int i = 0; i < keys.Length; i++)
        {
            int colon = keys[i].IndexOf(':');
            // A colon at 0 or missing means there is no time. The time is parsed before it is
            // compared with the one before: '0:1 0.5:2 0.5:3' passes, while 0.4 after 0.5 is
            // refused.
            if (
                colon <= 0
                || !Numbers.TryParse(keys[i].AsSpan(0, colon), out track.Steps[i].Time)
                || i > 0 && track.Steps[i].Time < track.Steps[i - 1].Time
            )
            {
                Faults.Report(file, e, $"'{keys[i]}' is no key, or comes too late");
                return null;
            }
            track.Steps[i].Value = keys[i][(colon + 1)..];
        }
        // Must come before the colour test, because TrueForAll holds for an empty array and would
        // make a colour track of nothing.
        if (keys.Length == 0)
        {
            Faults.Report(file, e, "a track has no keys");
            return null;
        }
        string ease = (string?)e.Attribute("ease") ?? "smooth";
        // An unknown ease is reported but the track is kept; Eased then treats it as linear.
        if (ease is not ("smooth" or "linear" or "step"))
            Faults.Report(file, e, $"'{ease}' is no ease: smooth, linear, step");
        // A single key without '#' sends the whole track to the number branch.
        if (Array.TrueForAll(track.Steps, s => s.Value.StartsWith('#')))
        {
            var colors = new Color[keys.Length];
            for (int i = 0; i < keys.Length; i++)
                if (!Color.TryParse(track.Steps[i].Value, out colors[i]))
                    Faults.Report(file, e, $"'{track.Steps[i].Value}' is no colour");
            // Each channel becomes a curve of its own over the same key times, so
            // ClipBinding.SetColor can read the four separately.
            track.Colors =
            [
                .. Enumerable
                    .Range(0, 4)
                    .Select(channel => Smooth(track.Steps.Select((s, i) => (s.Time, ((Vector4)colors[i])[channel])), ease)),
            ];
        }
        else if (FieldValue.TryCurve(string.Join(' ', keys), out var curve))
            track.Curve = Eased(curve, ease);
        else if (ClipBinding.NeedsNumbers(track.Member))
        {
            Faults.Report(file, e, $"'{track.Member}' needs numbers");
            return null;
        }
        return track;
    }

    /// <summary>
    /// Writes the keys of one channel back to text so that FieldValue.TryCurve can build the curve.
    /// The invariant culture keeps the decimal point that a local culture might turn into a comma.
    /// </summary>
    static Curve Smooth(IEnumerable<(float Time, float Value)> keys, string ease)
    {
        FieldValue.TryCurve(
            string.Join(' ', keys.Select(k => string.Create(CultureInfo.InvariantCulture, $"{k.Time}:{k.Value}"))),
            out var curve
        );
        return Eased(curve, ease);
    }

    static Curve Eased(Curve curve, string ease)
    {
        var keys = curve.Keys;
        // The slope of the stretch that begins at a key. Keys 0:0 and 2:4 give (4 - 0) / (2 - 0) =
        // 2, as Out of the first and In of the second; the outer sides, which have no neighbour,
        // get 0. Step is tested first, so it is infinite at the ends too.
        float Slope(int from) =>
            ease == "step" ? float.PositiveInfinity
            : from < 0 || from + 1 >= keys.Length ? 0
            : (keys[from + 1].Value - keys[from].Value) / (keys[from + 1].Time - keys[from].Time);
        // Smooth keeps the slopes that TryCurve gave the keys.
        if (ease != "smooth")
            for (int i = 0; i < keys.Length; i++)
                keys[i] = keys[i] with { In = Slope(i - 1), Out = Slope(i) };
        return curve;
    }
}
