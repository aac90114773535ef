/*
 * Reads a movement clip from an XML file and holds it as tracks, events, a length and a wrap.
 * FromFile walks the children of the root, hands "event" elements to ReadEvent and "track"
 * elements to ReadTrack, and works out the length last, because it may have to come from the
 * tracks. ReadTrack fills either Curve or Steps of a track, and ClipBinding.Pose goes by which of
 * the two is there. ClipPlayer works on results of Duplicate, not on the clip it was given.
 */
using System.Globalization;
using System.Xml.Linq;

namespace Corvel.Engine;

/// <summary>
/// Loop and PingPong need a length above 0; without one ClipPlayer lets the clip end as with Once.
/// ClampForever holds the end pose and still counts as playing.
/// </summary>
public enum ClipWrap { Default, Once, Loop, PingPong, ClampForever }

/// <summary>A call at a time of a clip, to operations of the player's object.</summary>
public sealed class ClipEvent
{
    public float Time;
    public string Operation = "";
    /// <summary>Nothing, a whole number, a float or a text.</summary>
    public object? Argument;
    /// <summary>Hands over the event itself.</summary>
    public bool PassesItself;
    /// <summary>
    /// Left null by the reader; ClipPlayer.Raise fills it when the event is first raised.
    /// </summary>
    public Clip? Clip;
}

/// <summary>One member of one part over time.</summary>
public sealed class ClipTrack
{
    public string At = "", Member = "";
    public Curve? Curve;
    /// <summary>For texts and flags: the value holds until the next key.</summary>
    public (float Time, string Value)[]? Steps;
}

/// <summary>A named movement: tracks and events.</summary>
public sealed class Clip : Asset
{
    public float Length;
    public ClipWrap Wrap = ClipWrap.Once;
    public ClipTrack[] Tracks = [];
    public List<ClipEvent> Events = [];

    internal static Clip? FromFile(AssetFile file)
    {
        if (Documents.Parse(file.File, file.ReadText()) is not { } root) return null;
        if (root.Name != "clip") { Faults.Report(file.File, root, "this is no clip"); return null; }
        var clip = new Clip { Name = file.Name };
        List<ClipTrack> tracks = [];
        foreach (var e in root.Elements())
            if (e.Name == "event") clip.Events.Add(ReadEvent(file.File, e));
            else if (e.Name == "track") { if (ReadTrack(file.File, e) is { } track) tracks.Add(track); }
            else Faults.Report(file.File, e, $"a clip has no '{e.Name}'");
        clip.Tracks = [.. tracks];
        // A written length wins, even over later keys. Otherwise the latest last key decides:
        // tracks ending at 1.5 and 2 give 2. Events do not count.
        if (root.Attribute("length") is { } length)
        {
            if (!float.TryParse(length.Value, CultureInfo.InvariantCulture, out clip.Length)) Faults.Report(file.File, length, $"'{length.Value}' is no time");
        }
        else foreach (var t in clip.Tracks) clip.Length = MathF.Max(clip.Length, t.Curve?.Length ?? t.Steps![^1].Time);
        if (root.Attribute("wrap") is { } wrap && !Enum.TryParse(wrap.Value, out clip.Wrap)) Faults.Report(file.File, wrap, $"'{wrap.Value}' is no way to go on");
        return clip;
    }

    static ClipEvent ReadEvent(string file, XElement e)
    {
        var made = new ClipEvent { Operation = (string?)e.Attribute("call") ?? "", PassesItself = (string?)e.Attribute("self") == "true" };
        if (made.Operation.Length == 0) Faults.Report(file, e, "an event calls nothing");
        if (!float.TryParse((string?)e.Attribute("time"), CultureInfo.InvariantCulture, out made.Time)) Faults.Report(file, e, "an event has no time");
        // The first of int, float and text that is present wins; with none of them Argument stays
        // null.
        if (e.Attribute("int") is { } i) made.Argument = (int)i;
        else if (e.Attribute("float") is { } f) made.Argument = (float)f;
        else if (e.Attribute("text") is { } t) made.Argument = t.Value;
        return made;
    }

    static ClipTrack? ReadTrack(string file, XElement e)
    {
        var track = new ClipTrack { At = (string?)e.Attribute("at") ?? "", Member = (string?)e.Attribute("set") ?? "" };
        string ease = (string?)e.Attribute("ease") ?? "smooth";
        if (track.Member.Length == 0) { Faults.Report(file, e, "a track sets nothing"); return null; }
        if (ease == "step" || track.Member == "active" || track.Member.EndsWith(".CurrentSprite"))
        {
            List<(float, string)> steps = [];
            // Whitespace parts the keys, so a value cannot contain any. The first colon ends the
            // time: "0.5:a:b" gives 0.5 and "a:b". One unreadable key drops the whole track.
            foreach (string part in e.Value.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries))
                if (part.IndexOf(':') is > 0 and var at && float.TryParse(part.AsSpan(0, at), CultureInfo.InvariantCulture, out float time)) steps.Add((time, part[(at + 1)..]));
                else { Faults.Report(file, e, $"'{part}' is no key"); return null; }
            if (steps.Count == 0) { Faults.Report(file, e, "a track has no keys"); return null; }
            track.Steps = [.. steps];
            return track;
        }
        if (!FieldValue.TryCurve(string.Join(' ', e.Value.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries)), out var curve)) { Faults.Report(file, e, "a track's keys cannot be read"); return null; }
        if (ease == "linear")
        {
            var keys = curve.Keys;
            // Each tangent becomes the slope to the neighbouring key, 0 at the outer ends. Values
            // 0, 10, 10 at times 0, 2, 3 give the middle key In 5 and Out 0. The slopes use only
            // Time and Value, so writing back on the way does not disturb them.
            for (int i = 0; i < keys.Length; i++)
            {
                float before = i == 0 ? 0 : (keys[i].Value - keys[i - 1].Value) / (keys[i].Time - keys[i - 1].Time), after = i == keys.Length - 1 ? 0 : (keys[i + 1].Value - keys[i].Value) / (keys[i + 1].Time - keys[i].Time);
                keys[i] = keys[i] with { In = before, Out = after };
            }
        }
        track.Curve = curve;
        return track;
    }

    /// <summary>
    /// The track array is shared. The event list is new but holds the same ClipEvent objects:
    /// adding an event touches one copy, altering one shows in all.
    /// </summary>
    protected internal override Asset Duplicate() => new Clip { Name = Name, Length = Length, Wrap = Wrap, Tracks = Tracks, Events = [.. Events], Path = Path };
}
