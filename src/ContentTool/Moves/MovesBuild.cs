/*
 * Turns an XML description of characters, poses and clips into one .clip.xml per clip and
 * character. Write has Read take the elements in document order, and Make builds a clip at once
 * from the poses and delays known by then, so these must stand before the clips that use them. A
 * clip under way is a Scene: curves by part and member, which hold offsets from the figure, and
 * sprites by time. When all is read, Swing replaces the turns of sprung parts by simulated ones,
 * and Text adds the figure's own places and writes the tracks.
 */
using System.Text;
using System.Xml.Linq;

namespace Corvel.ContentTool.Moves;

/// <summary>
/// Writes the clips of the characters from poses and the times at which they are reached. One pose serves all characters; leaves,
/// ears and tails swing by themselves, and feet stand still while they carry.
/// </summary>
sealed class MovesBuild(string file, string content, Action<object?, string> fault)
{
    /// <summary>
    /// The step at which springs are simulated and their carriers sampled.
    /// </summary>
    const float Frame = 1 / 60f;
    const float NearSteps = 100; // in a unit of depth

    /// <summary>
    /// Tip is the point, seen from the part's pivot, at which the pull acts; Pace is in swings a
    /// second, and Give scales how strongly the carrier's movement throws the part.
    /// </summary>
    sealed record Spring(string Part, Vector2 Tip, float Pace, float Give);

    sealed class Character(string name, Figure figure, float amount)
    {
        public readonly string Name = name;
        public readonly Figure Figure = figure;
        /// <summary>
        /// Scales the shifts in X and Y that poses ask for, so that one pose can move characters by
        /// different distances.
        /// </summary>
        public readonly float Amount = amount;
        public readonly Dictionary<string, Pose> Poses = [];
        public readonly List<Spring> Springs = [];
        public readonly List<Scene> Clips = [];
    }

    /// <summary>A clip while it is made.</summary>
    sealed class Scene(string name, float length, bool loops, string[] keeps)
    {
        public readonly string Name = name;
        public readonly float Length = length;
        public readonly bool Loops = loops;

        /// <summary>Parts that stay wherever another clip has led them.</summary>
        public readonly string[] Keeps = keeps;
        public readonly Dictionary<(string Part, Member), Way> Ways = [];
        public readonly Dictionary<string, SortedDictionary<float, string>> Shown = [];
        public readonly List<XElement> Events = [];

        /// <summary>
        /// Reading a missing way creates it. Code that must not add a track by asking, such as
        /// Swing, goes through TryGetValue instead.
        /// </summary>
        public Way this[string part, Member member] =>
            Ways.TryGetValue((part, member), out var way) ? way : Ways[(part, member)] = new Way(Pose.Rest(member), Length, Loops);

        public void Show(string part, float time, string sprite)
        {
            if (!Shown.TryGetValue(part, out var shown))
                Shown[part] = shown = [];
            // Rounding to milliseconds lets times that differ by float noise share a key, so that
            // the later picture replaces the earlier one.
            shown[MathF.Round(time, 3)] = sprite;
        }

        /// <summary>
        /// The last picture at or before the time counts; null means that the clip has shown none
        /// for this part so far.
        /// </summary>
        public string? ShownAt(string part, float time) =>
            Shown.TryGetValue(part, out var shown) ? shown.LastOrDefault(s => s.Key <= time + 1e-4f).Value : null;
    }

    /// <summary>
    /// Seconds by which a part lags behind the keys, by part name. The table is shared by all
    /// characters.
    /// </summary>
    readonly Dictionary<string, float> late = [];

    /// <summary>
    /// The templates belong to the inputs because places and sprites come from them. Missing ones
    /// are left out here and reported by Read.
    /// </summary>
    public static string[] Inputs(string file, string content) =>
        [
            file,
            .. XDocument
                .Load(file)
                .Root!.Elements("character")
                .Select(c => Template(content, (string?)c.Attribute("name") ?? ""))
                .Where(File.Exists),
        ];

    static string Template(string content, string name) => Path.Combine(content, "Prefabs/Characters", name + ".template.xml");

    public List<(string Path, string Ending, string Options)> Write(string to)
    {
        var root = XDocument.Load(file, LoadOptions.SetLineInfo).Root!;
        List<Character> all = [];
        foreach (var e in root.Elements())
            try
            {
                // A faulty element is reported and skipped, so that one run can name the faults of
                // several.
                Read(e, all);
            }
            catch (Exception x) when (x is InvalidDataException or FormatException or KeyNotFoundException)
            {
                fault(e, x.Message);
            }
        List<(string, string, string)> written = [];
        foreach (var character in all)
        {
            // This has to come before the moved parts are gathered, since Swing adds turns.
            // Springs work in their listed order: a part hanging on another sprung part feels that
            // one's swing if the other is listed first.
            foreach (var clip in character.Clips)
            foreach (var spring in character.Springs)
                Swing(character, clip, spring);
            // every clip leads all that any clip moves, so that none leaves something behind for the next
            var moved = character.Clips.SelectMany(c => c.Ways.Where(w => !w.Value.IsStill).Select(w => w.Key)).Distinct().ToArray();
            // Parts that show a picture other than the template's in at least one clip. They get a
            // picture track in the other clips too, unless a clip keeps them.
            var changed = character
                .Clips.SelectMany(c => c.Shown.Where(s => s.Value.Values.Any(v => v != character.Figure[s.Key]?.Sprite)).Select(s => s.Key))
                .Distinct()
                .ToArray();
            foreach (var clip in character.Clips)
            {
                string path = $"Clips/{character.Name}/{clip.Name}";
                string target = Path.Combine(to, path + ".clip.xml");
                Directory.CreateDirectory(Path.GetDirectoryName(target)!);
                File.WriteAllText(target, Text(character, clip, moved, changed));
                written.Add((path, ".clip.xml", ""));
            }
        }
        return written;
    }

    void Read(XElement e, List<Character> all)
    {
        switch (e.Name.LocalName)
        {
            case "character":
                string name = (string?)e.Attribute("name") ?? "";
                if (!File.Exists(Template(content, name)))
                    throw new InvalidDataException($"there is no template of '{name}'");
                var character = new Character(name, new Figure(Template(content, name)), (float?)e.Attribute("amount") ?? 1);
                // Present from the start, because Joined falls back on it; a pose element named
                // "rest" adds to it.
                character.Poses["rest"] = new Pose();
                foreach (var s in e.Elements("spring"))
                {
                    string[] tip = ((string?)s.Attribute("tip") ?? "0 50").Split(' ');
                    character.Springs.Add(
                        new Spring(
                            (string?)s.Attribute("part") ?? "",
                            new Vector2(float.Parse(tip[0]), float.Parse(tip[1])),
                            (float?)s.Attribute("pace") ?? 3,
                            (float?)s.Attribute("give") ?? 5
                        )
                    );
                }
                all.Add(character);
                break;
            case "late":
                // Each attribute names a part and gives its delay; a later element overrides an
                // earlier one for the same part.
                foreach (var a in e.Attributes())
                    late[a.Name.LocalName] = (float)a;
                break;
            case "pose":
                foreach (var c in Whose(e, all))
                {
                    string pose = (string?)e.Attribute("name") ?? "";
                    // Several elements may build up one pose, for instance a general one and then
                    // one with "of" for a single character.
                    if (!c.Poses.TryGetValue(pose, out var made))
                        c.Poses[pose] = made = new Pose();
                    // The other poses go in first, so that the element's own values are read on
                    // top of them.
                    if ((string?)e.Attribute("like") is { } like)
                        foreach (string other in like.Split(' '))
                            made.Take(Find(c, other));
                    foreach (var a in e.Attributes())
                        if (char.IsUpper(a.Name.LocalName[0]))
                            made.Read(a);
                }
                break;
            case "clip":
                foreach (var c in Whose(e, all))
                    c.Clips.Add(Make(c, e));
                break;
            default:
                throw new InvalidDataException($"moves have no '{e.Name}'");
        }
    }

    /// <summary>
    /// Without "of" the element applies to the characters read so far. ToArray brings up an unknown
    /// name before the caller has changed any character.
    /// </summary>
    static IEnumerable<Character> Whose(XElement e, List<Character> all) =>
        (string?)e.Attribute("of") is { } of
            ? of.Split(' ')
                .Select(n => all.Find(c => c.Name == n) ?? throw new InvalidDataException($"there is no character '{n}'"))
                .ToArray()
            : all;

    static Pose Find(Character c, string name) =>
        c.Poses.TryGetValue(name, out var pose) ? pose : throw new InvalidDataException($"there is no pose '{name}'");

    static Pose Joined(Character c, string? names)
    {
        // Poses are laid over one another from left to right in a fresh Pose, so the named ones
        // stay unchanged.
        var joined = new Pose();
        foreach (string name in (names ?? "rest").Split(' ', StringSplitOptions.RemoveEmptyEntries))
            joined.Take(Find(c, name));
        return joined;
    }

    /// <summary>
    /// The order of the steps matters: keys and walks lay the ground, delays shift the curves,
    /// "show" and then "blink" are laid over the pictures, and "at" moves the result.
    /// </summary>
    Scene Make(Character c, XElement e)
    {
        var clip = new Scene(
            (string?)e.Attribute("name") ?? "",
            (float)e.Attribute("length")!,
            (string?)e.Attribute("loops") == "true",
            ((string?)e.Attribute("keeps") ?? "").Split(' ')
        );
        float size = (float?)e.Attribute("size") ?? 1;
        float before = 0;
        // Parts that any pose of the character touches, not just the poses of this clip, so that
        // each key settles the same set. Parts the figure lacks are dropped.
        string[] parts =
        [
            .. c.Poses.Values.SelectMany(p => p.Values.Keys.Select(k => k.Part)).Distinct().Where(p => c.Figure[p] is not null),
        ];
        string[] pictures = [.. c.Poses.Values.SelectMany(p => p.Sprites.Keys).Distinct().Where(p => c.Figure[p] is not null)];
        foreach (var k in e.Elements())
            switch (k.Name.LocalName)
            {
                case "key":
                    float time = (float)k.Attribute("time")!;
                    var pose = Joined(c, (string?)k.Attribute("pose"));
                    // Each key sets each member of these parts, whether its pose names them or
                    // not. Depth changes early, together with the pictures.
                    foreach (string part in parts)
                        for (var m = Member.X; m <= Member.HighScale; m++)
                            clip[part, m]
                                .Add(
                                    m == Member.Near ? Early(time, before) : time,
                                    pose[part, m] * (m <= Member.Y && part != "Face" ? c.Amount : 1)
                                );
                    // Early moves the change ahead by 0.1 s or half the gap, whichever is less:
                    // after a key at 0.5, one at 1 changes pictures at 0.9, and one at 0.6 does so
                    // at 0.55. A part without a picture in the pose goes back to the figure's own.
                    foreach (string part in pictures)
                        clip.Show(part, Early(time, before), pose.Sprites.GetValueOrDefault(part, c.Figure[part]!.Sprite));
                    // x, y and scale lead the part Root directly and are not multiplied by Amount;
                    // an absent one adds no key.
                    if (k.Attribute("x") is { } x)
                        clip["Root", Member.X].Add(time, (float)x);
                    if (k.Attribute("y") is { } y)
                        clip["Root", Member.Y].Add(time, (float)y);
                    if (k.Attribute("scale") is { } scale)
                        foreach (var m in (Member[])[Member.WideScale, Member.HighScale])
                            clip["Root", m].Add(time, (float)scale);
                    before = time;
                    break;
                case "walk":
                    // A walk writes into the same ways and pictures through the two callbacks.
                    // What it returns counts as the time of the last key for the elements that
                    // follow.
                    before = new Walk(c.Figure, Joined(c, (string?)k.Attribute("pose") ?? "side"), c.Amount, size, k).Write(
                        (part, m) => clip[part, m],
                        clip.Show,
                        parts,
                        pictures
                    );
                    break;
                case "event":
                    clip.Events.Add(k);
                    break;
                // Both are handled after this loop, because they need to know which pictures the
                // keys have set.
                case "blink" or "show":
                    break;
                default:
                    throw new InvalidDataException($"a clip of a character has no '{k.Name}'");
            }
        // Depth is not delayed, so that it still changes along with the pictures. A clip's own
        // "late" scales the delays, and 0 turns them off. Parts the clip does not lead are left
        // alone.
        foreach (var (part, by) in late)
            for (var m = Member.X; m <= Member.HighScale; m++)
                if (m != Member.Near && clip.Ways.TryGetValue((part, m), out var way))
                    way.Delay(by * ((float?)e.Attribute("late") ?? 1));
        foreach (var k in e.Elements("show"))
        {
            string part = (string?)k.Attribute("part") ?? "Mouth";
            string[] sprites = ((string?)k.Attribute("pictures") ?? "").Split(' ');
            float from = (float)k.Attribute("from")!;
            float to = (float)k.Attribute("to")!;
            float every = (float)k.Attribute("every")!;
            // Has to be read before the loop, which would otherwise hide it behind its own
            // pictures.
            string? after = clip.ShownAt(part, to);
            int n = 0;
            // From 0 to 0.4 every 0.1 with "A B C" this shows A, B, C, A at 0, 0.1, 0.2 and 0.3.
            // The 0.01 keeps float noise from adding one more at 0.4.
            for (float t = from; t < to - 0.01f; t += every)
                clip.Show(part, t, sprites[n++ % sprites.Length]);
            // Goes back to the picture from before if the clip lasts longer than the show.
            if (to < clip.Length && after is not null)
                clip.Show(part, to, after);
        }
        foreach (var k in e.Elements("blink"))
        {
            float time = (float)k.Attribute("time")!;
            // Taken before the lids are set, so that the eyes open again to the look they had. A
            // blink at 1 has its pictures at 1, 1.05, 1.15 and 1.2.
            string open = clip.ShownAt("Eyes", time) ?? c.Figure["Eyes"]!.Sprite;
            clip.Show("Eyes", time, "EyesHalf");
            clip.Show("Eyes", time + 0.05f, "EyesClosed");
            clip.Show("Eyes", time + 0.15f, "EyesHalf");
            clip.Show("Eyes", time + 0.2f, open);
        }
        if (((string?)e.Attribute("at"))?.Split(' ') is [var right, var up, var far])
        {
            clip.Ways[("Root", Member.X)] = clip["Root", Member.X].Moved(float.Parse(right));
            clip.Ways[("Root", Member.Y)] = clip["Root", Member.Y].Moved(float.Parse(up));
            // Near counts against depth in hundredths: a far of 2 is stored as -200, and Text
            // writes z - (-200 / 100), which is z + 2.
            clip["Root", Member.Near].Add(0, float.Parse(far) * -NearSteps);
        }
        return clip;
    }

    /// <summary>Faces and turns change on the way to a pose, not when it is reached.</summary>
    static float Early(float time, float before) => time - MathF.Min(0.1f, (time - before) / 2);

    /// <summary>The part hangs on a spring and is thrown about by what carries it.</summary>
    static void Swing(Character c, Scene clip, Spring spring)
    {
        // A spring for a part the figure lacks does nothing.
        if (c.Figure[spring.Part] is not { } part)
            return;
        float Value(Figure.Part p, Member m, float t) => clip.Ways.TryGetValue((p.Name, m), out var way) ? way.At(t) : Pose.Rest(m);
        (Vector2 At, float Angle) Carrier(float t)
        {
            // Follows the part's pivot up through its parents to the figure's outermost space and
            // adds up their turns. The part's own turn is left out, since that is what the spring
            // decides.
            var at = new Vector2(part.At.X, part.At.Y);
            float angle = 0;
            for (var p = part.Parent; p is not null; p = p.Parent)
            {
                float turn = Value(p, Member.Turn, t) * Numbers.ToRadians;
                float wide = Value(p, Member.WideScale, t);
                float high = Value(p, Member.HighScale, t);
                var (sin, cos) = MathF.SinCos(turn);
                // Scale first, then turn, then shift, as nested objects do. A pivot at (10, 0)
                // under a parent at (5, 5) turned by 90 degrees lands at (5, 15).
                at = new Vector2(
                    at.X * wide * cos - at.Y * high * sin + p.At.X + Value(p, Member.X, t),
                    at.X * wide * sin + at.Y * high * cos + p.At.Y + Value(p, Member.Y, t)
                );
                angle += turn;
            }
            return (at, angle);
        }
        // Samples beyond the ends come from the other end of a loop; in other clips they hold the
        // first or last moment.
        float Wrapped(float t) => clip.Loops ? Numbers.Repeat(t, clip.Length) : Numbers.Clamp(t, 0, clip.Length);

        float pace = spring.Pace * 2 * MathF.PI;
        float reach = spring.Tip.Length;
        float rest = MathF.Atan2(spring.Tip.Y, spring.Tip.X);
        int count = (int)MathF.Round(clip.Length / Frame);
        // A loop is run three times beforehand, so that the swing has settled and its end fits its
        // start. A loop of 1 s has 60 frames and starts at -180.
        int first = clip.Loops ? -3 * count : 0;
        float turned = Value(part, Member.Turn, 0) * Numbers.ToRadians;
        float speed = 0;
        var angles = new float[count + 1];
        for (int i = first; i <= count; i++)
        {
            float t = i * Frame;
            // Stored before the step is taken, so angles[0] is the state at time 0. Frames before
            // 0 only settle the swing.
            if (i >= 0)
                angles[i] = turned * Numbers.ToDegrees;
            var (before, now, after) = (Carrier(Wrapped(t - Frame)), Carrier(Wrapped(t)), Carrier(Wrapped(t + Frame)));
            // The second difference of three places is the carrier's acceleration. At the ends of
            // a clip that does not loop, the held sample would look like a sudden stop or start,
            // so nothing pushes there.
            var push = clip.Loops || i > 0 && i < count ? (after.At - now.At * 2 + before.At) / (Frame * Frame) : Vector2.Zero;
            float spin = clip.Loops || i > 0 && i < count ? (after.Angle - now.Angle * 2 + before.Angle) / (Frame * Frame) : 0;
            // The direction of the tip as it stands now: its angle at rest, the carriers' turn and
            // the swing so far.
            var (sin, cos) = MathF.SinCos(rest + now.Angle + turned);
            // Just the push across the arm turns the part, and inertia turns it the other way;
            // dividing by the reach makes it an angular acceleration. The carrier's spin is taken
            // off because the turn is relative to the carrier. The limits keep jerky keys from
            // flinging the part round.
            float thrown = Numbers.Clamp(-(cos * push.Y - sin * push.X) / reach * spring.Give - spin, -400, 400);
            // The spring pulls towards the turn the keys ask for. That way is still the keyed one,
            // since it is replaced only at the end.
            float target = Value(part, Member.Turn, Wrapped(t)) * Numbers.ToRadians;
            const int Steps = 4; // a stiff spring needs smaller ones than a frame
            for (int step = 0; step < Steps; step++)
            {
                // A damped spring: pull towards the target, less a drag of half the pace, a
                // quarter of what would stop it from swinging past. Speed is updated before the
                // angle, which keeps the swing from growing by itself.
                speed += (thrown - pace * pace * (turned - target) - 0.5f * pace * speed) * Frame / Steps;
                turned += speed * Frame / Steps;
            }
        }
        if (!clip.Loops) // comes to rest with the clip
            for (int i = Math.Max(0, count - 12); i <= count; i++)
                angles[i] = Numbers.Lerp(angles[i], Value(part, Member.Turn, clip.Length), Numbers.Clamp01((i - count + 12) / 12f));
        var way = new Way(0, clip.Length, clip.Loops);
        way.Add(0, angles[0]);
        float last = angles[0];
        // Keeps a frame where the direction changes, if it lies more than 0.3 degrees from the
        // last one kept. Of 1, 3, 2 the 3 stays, since +2 times -1 is not above 0.
        for (int i = 1; i < count; i++)
            if ((angles[i] - angles[i - 1]) * (angles[i + 1] - angles[i]) <= 0 && MathF.Abs(angles[i] - last) > 0.3f)
                way.Add(i * Frame, last = angles[i]); // turning points say it all
        // A loop ends on its first angle, so that it repeats without a jump.
        way.Add(clip.Length, clip.Loops ? angles[0] : angles[count]);
        clip.Ways[(spring.Part, Member.Turn)] = way;
    }

    static string Text(Character c, Scene clip, (string Part, Member Member)[] moved, string[] changed)
    {
        var text = new StringBuilder($"<clip length=\"{Way.Number(clip.Length)}\" wrap=\"{(clip.Loops ? "Loop" : "Once")}\">\n");
        foreach (var part in c.Figure.Parts)
        {
            // A kept part gets no tracks at all, neither for its movement nor for its pictures.
            if (clip.Keeps.Contains(part.Name))
                continue;
            foreach (var (_, member) in moved.Where(m => m.Part == part.Name).OrderBy(m => m.Member))
            {
                // Null if another clip moves this member and this one does not; the track then
                // holds the value at rest.
                clip.Ways.TryGetValue((part.Name, member), out var way);
                string name = member switch
                {
                    Member.X => "at.x",
                    Member.Y => "at.y",
                    Member.Near => "at.z",
                    Member.Turn => "turn",
                    Member.WideScale => "scale.x",
                    _ => "scale.y",
                };
                // Ways hold offsets, while tracks set absolute places, so X and Y need the
                // template's place added. Depth gets its own from At.Z below.
                float rest = member switch
                {
                    Member.X => part.At.X,
                    Member.Y => part.At.Y,
                    _ => 0,
                };
                text.Append($"<track at=\"{part.Path}\" set=\"{name}\"");
                // Depth jumps instead of gliding. The value is divided by NearSteps and taken off
                // the part's z: Near 50 on a part at z 1 is written as 0.5.
                if (member == Member.Near)
                    text.Append(" ease=\"step\">")
                        .AppendJoin(
                            ' ',
                            (way?.Curve.Keys ?? [new CurveKey(0, 0)])
                                .Aggregate(new List<CurveKey>(), AddNew)
                                .Select(k => $"{Way.Number(k.Time)}:{Way.Number(part.At.Z - k.Value / NearSteps)}")
                        );
                else
                    text.Append('>').Append(way is null ? "0:" + Way.Number(rest + Pose.Rest(member)) : way.Moved(rest).Written());
                text.Append("</track>\n");
            }
            if (!changed.Contains(part.Name))
                continue;
            text.Append($"<track at=\"{part.Path}\" set=\"CorvelSprite.CurrentSprite\" ease=\"step\">");
            string? last = null;
            // A clip without pictures for this part gets the template's, which undoes what another
            // clip has shown.
            foreach (var (time, sprite) in clip.Shown.TryGetValue(part.Name, out var shown) ? shown : new() { [0] = part.Sprite })
            {
                if (sprite == last)
                    continue;
                // The first picture is written at 0 whatever its time, so that the track covers
                // the clip from its start; repeats are dropped. A at 0.4, A at 0.9 and B at 1.2
                // become "0:A 1.2:B".
                text.Append(last is null ? "0:" : $" {Way.Number(time)}:").Append(last = sprite);
            }
            text.Append("</track>\n");
        }
        // Events go into the clip as they stand in the source.
        foreach (var e in clip.Events)
            text.Append(e.ToString(SaveOptions.DisableFormatting)).Append('\n');
        return text.Append("</clip>\n").ToString();

        static List<CurveKey> AddNew(List<CurveKey> all, CurveKey k)
        {
            // In a stepped track a value holds until the next key, so the first of equal
            // neighbours is enough.
            if (all.Count == 0 || all[^1].Value != k.Value)
                all.Add(k);
            return all;
        }
    }
}
