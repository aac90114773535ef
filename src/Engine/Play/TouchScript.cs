using System.Collections;
using System.Diagnostics;
using System.Globalization;

namespace Corvel.Engine;

/// <summary>
/// Plays the game as a child would: touches things by their names, waits, expects, takes pictures. One line, one doing; a line
/// that begins with "and" goes on together with the one before it, with a finger of its own.
/// </summary>
/// <remarks>
/// wait 1.5 | wait [not] QUESTION [within 10] | expect [not] QUESTION | touch TARGET | hold TARGET 1 | drag TARGET to TARGET [to ...] in 0.5 |
/// circle TARGET radius 80 turns 2 in 1 | key Escape [for 1] | type "text" | type value OBJECT Component.Member | picture NAME | film [without OBJECT] ... cut: a row of pictures |
/// repeat 3 ... end | play OTHER.touches |
/// allow "part of an error" | content FOLDER: its files win over the game's | start --options of the program | restart: the game is closed and starts anew with what it has saved
/// </remarks>
public sealed class TouchScript
{
    readonly record struct Line(string File, int Number, string Text);

    const float Patience = 10;
    internal static float RealPatience = 5;
    const int TapFrames = 5;
    const int StillFrames = 3;
    const int FramesPerFilmPicture = 3;

    static long lastFinger = 1000;

    readonly List<Line> lines = [];
    readonly List<IEnumerator> doing = [];
    readonly Stack<(int From, int Left)> loops = [];
    readonly int run;
    int restarts;
    int next;
    bool isFilming;
    string notFilmed = "";
    int filmFrames;

    TouchScript(int run = 0) => this.run = run;

    /// <summary>Of a script that starts the game several times each run is a script of its own; the first is 0.</summary>
    public static TouchScript FromFile(string file, int run = 0)
    {
        var script = new TouchScript(run) { Name = Path.GetFileNameWithoutExtension(file) };
        script.Read(file, File.ReadAllText(file), 0);
        return script;
    }

    public static TouchScript FromText(string text, string name = "script")
    {
        var script = new TouchScript { Name = name };
        script.Read(name, text, 0);
        return script;
    }

    public string Name { get; private init; } = "";

    /// <summary>The game shall be started once more, for the next run.</summary>
    public bool HasNextRun => restarts > run;

    /// <summary>Options that the program shall be started with.</summary>
    public List<string> StartOptions { get; } = [];

    /// <summary>Folders with files that shall win over the game's content.</summary>
    public List<string> Content { get; } = [];

    /// <summary>Errors with these texts may be logged meanwhile.</summary>
    public List<string> Allowed { get; } = [];

    /// <summary>Where pictures go; without it none are taken.</summary>
    public string? PictureFolder { get; set; }

    /// <summary>Why and where it failed.</summary>
    public string? Fault { get; private set; }

    /// <summary>Where a finger would touch it, in screen points; none while nothing shows it.</summary>
    public static Vector2? PlaceOf(SceneObject o) => ScriptTarget.PlaceOf(o, default, o.Name, out _);

    void Read(string file, string text, int depth)
    {
        if (depth > 8)
            throw new ScriptException($"{file}: the scripts play each other without end");
        int number = 0;
        foreach (string raw in text.ReplaceLineEndings("\n").Split('\n'))
        {
            number++;
            var words = new ScriptWords(raw);
            if (words.IsAtEnd)
                continue;
            if (words.Take("play"))
            {
                string other = Path.Combine(Path.GetDirectoryName(file) ?? "", words.Next("a file"));
                Read(other, File.ReadAllText(other), depth + 1);
            }
            else if (words.Take("content"))
                Content.Add(Path.Combine(Path.GetDirectoryName(file) ?? "", words.Next("a folder")));
            else if (words.Take("start"))
                while (!words.IsAtEnd)
                    StartOptions.Add(words.Next("an option"));
            else if (words.Take("allow"))
                Allowed.Add(words.Next("a text"));
            else if (words.Take("restart"))
                restarts++;
            else if (restarts == run)
                lines.Add(new Line(file, number, raw.Trim()));
        }
    }

    /// <summary>Call it before each frame. False when it is over; then `Fault` tells whether it failed.</summary>
    public bool Step()
    {
        if (Fault is not null)
            return false;
        if (isFilming && filmFrames++ % FramesPerFilmPicture == 0)
            Film($"{filmFrames / FramesPerFilmPicture:0000}.webp");
        try
        {
            while (true)
            {
                for (int i = 0; i < doing.Count; i++)
                    if (!doing[i].MoveNext())
                        doing.RemoveAt(i--);
                if (doing.Count > 0)
                    return true;
                if (next >= lines.Count)
                    return false;
                Begin(lines[next++]);
                while (next < lines.Count && lines[next].Text.StartsWith("and ", StringComparison.Ordinal))
                    Begin(lines[next++]);
            }
        }
        catch (ScriptException e)
        {
            var line = lines[next - 1];
            Fault = $"{line.File}({line.Number}): {line.Text}: {e.Message}";
            return false;
        }
    }

    void Begin(Line line)
    {
        var words = new ScriptWords(line.Text);
        words.Take("and");
        string verb = words.Next("what to do");
        if (verb == "repeat")
        {
            loops.Push((next, (int)words.LastNumber("times", 2) - 1));
            return;
        }
        if (verb == "end")
        {
            if (!loops.TryPop(out var loop))
                throw new ScriptException("nothing is repeated here");
            if (loop.Left <= 0)
                return;
            loops.Push((loop.From, loop.Left - 1));
            next = loop.From;
            return;
        }
        if (verb is "film" or "cut")
        {
            isFilming = verb == "film";
            notFilmed = words.Take("without") ? words.Next("what") : "";
            return;
        }
        doing.Add(
            verb switch
            {
                "wait" => Wait(words),
                "expect" => Expect(words),
                "touch" => Hold(words, TapFrames / 60f),
                "hold" => Hold(words, words.LastNumber("for", 1)),
                "drag" => Drag(words),
                "circle" => Circle(words),
                "key" => Press(words),
                "type" => Type(words),
                "picture" => TakePicture(words),
                _ => throw new ScriptException($"'{verb}' is not understood"),
            }
        );
    }

    // --- waiting and expecting

    /// <summary>Loading takes real time, however fast the frames run.</summary>
    sealed class Deadline(float seconds)
    {
        readonly int frames = Time.FrameCount + (int)(seconds * 60);
        readonly Stopwatch real = Stopwatch.StartNew();
        public bool IsOver => Time.FrameCount > frames && real.Elapsed.TotalSeconds > MathF.Min(seconds, RealPatience);
    }

    static IEnumerator Wait(ScriptWords words)
    {
        float limit = words.LastNumber("within", Patience, true);
        bool not = words.Take("not");
        string question = words.Next("what to wait for");
        string rest = words.Rest();
        if (float.TryParse(question, CultureInfo.InvariantCulture, out float seconds))
        {
            for (int frames = (int)MathF.Round(seconds * 60); frames > 0; frames--)
                yield return null;
            yield break;
        }
        for (var deadline = new Deadline(limit); ; )
        {
            string? instead = ScriptQuestions.Ask(question, rest);
            if (instead is null != not)
                yield break;
            if (deadline.IsOver)
                throw new ScriptException($"not within {limit} s{(instead is null ? "" : ": " + instead)}");
            yield return null;
        }
    }

    static IEnumerator Expect(ScriptWords words)
    {
        bool not = words.Take("not");
        string? instead = ScriptQuestions.Ask(words.Next("what to expect"), words.Rest());
        if (instead is null == not)
            throw new ScriptException(instead ?? "it is so");
        yield break;
    }

    // --- fingers

    /// <summary>Over when the target can be touched and has come to rest, or at least after a second.</summary>
    sealed class Search(ScriptTarget target)
    {
        readonly Deadline deadline = new(Patience);
        Vector2 last;
        int still;
        int seen;

        /// <summary>To be asked in each frame.</summary>
        public bool IsOver(out Vector2 at)
        {
            at = last;
            if (target.Place(out string why) is not { } now)
                return deadline.IsOver ? throw new ScriptException(why) : false;
            still = seen > 0 && (now - last).Length < 1 ? still + 1 : 0;
            at = last = now;
            return still >= StillFrames || ++seen > 60;
        }
    }

    static IEnumerator Hold(ScriptWords words, float seconds)
    {
        var target = words.Take("value") ? ReadTarget(words) : words.Target();
        int times = (int)words.Number("times", 1);
        words.End();
        for (; times > 0; times--)
        {
            Vector2 at;
            for (var search = new Search(target); !search.IsOver(out at); )
                yield return null;
            long finger = ++lastFinger;
            Inputs.ReportDown(finger, at);
            for (int i = (int)(seconds * 60); i > 0; i--)
                yield return null;
            Inputs.ReportUp(finger, at);
            for (int i = 0; i < StillFrames; i++)
                yield return null;
        }
    }

    /// <summary>What chance has chosen: a member holds its name.</summary>
    static ScriptTarget ReadTarget(ScriptWords words) =>
        ScriptQuestions.Read(words.Rest(), out string name) is { } missing
            ? throw new ScriptException(missing)
            : new ScriptTarget(name, 1, default);

    static IEnumerator Drag(ScriptWords words)
    {
        List<ScriptTarget> way = [words.Target()];
        while (words.Take("to"))
            way.Add(words.Target());
        float seconds = words.Number("in", 0.5f);
        words.End();
        if (way.Count < 2)
            throw new ScriptException("where to?");
        Vector2 at;
        for (var search = new Search(way[0]); !search.IsOver(out at); )
            yield return null;
        long finger = ++lastFinger;
        Inputs.ReportDown(finger, at);
        for (int i = 0; i < StillFrames; i++)
            yield return null;
        foreach (var target in way.Skip(1))
        {
            Vector2 from = at;
            Vector2 to;
            for (var search = new Search(target); !search.IsOver(out to); )
                yield return null; // it may appear only now
            int frames = Math.Max(1, (int)(seconds * 60 / (way.Count - 1)));
            for (int i = 1; i <= frames; i++)
            {
                Inputs.ReportMove(finger, at = Vector2.Lerp(from, to, i / (float)frames));
                yield return null;
            }
        }
        for (int i = 0; i < StillFrames; i++)
            yield return null;
        Inputs.ReportUp(finger, at);
        for (int i = 0; i < StillFrames; i++)
            yield return null;
    }

    static IEnumerator Circle(ScriptWords words)
    {
        bool clockwise = words.Take("clockwise");
        var target = words.Target();
        float radius = words.Number("radius", 80);
        float turns = words.Number("turns", 1);
        float seconds = words.Number("in", turns);
        words.End();
        Vector2 middle;
        for (var search = new Search(target); !search.IsOver(out middle); )
            yield return null;
        long finger = ++lastFinger;
        int frames = Math.Max(1, (int)(seconds * 60));
        Vector2 At(int frame)
        {
            var (sin, cos) = MathF.SinCos((clockwise ? -frame : frame) * turns * MathF.Tau / frames);
            return middle + new Vector2(cos, sin) * radius;
        }
        Inputs.ReportDown(finger, At(0));
        for (int i = 1; i <= frames; i++)
        {
            yield return null;
            Inputs.ReportMove(finger, At(i));
        }
        yield return null;
        Inputs.ReportUp(finger, At(frames));
        for (int i = 0; i < StillFrames; i++)
            yield return null;
    }

    // --- the rest

    static IEnumerator Press(ScriptWords words)
    {
        float seconds = words.LastNumber("for", TapFrames / 60f);
        string name = words.Next("a key");
        words.End();
        if (!Enum.TryParse(name, out Key key))
            throw new ScriptException($"there is no key '{name}'");
        Inputs.ReportKey(key, true);
        for (int i = (int)(seconds * 60); i > 0; i--)
            yield return null;
        Inputs.ReportKey(key, false);
        yield return null;
    }

    static IEnumerator Type(ScriptWords words)
    {
        bool isRead = words.Take("value");
        string text = words.Rest();
        if (isRead && ScriptQuestions.Read(text, out text) is { } missing)
            throw new ScriptException(missing);
        Inputs.ReportText(text);
        yield return null;
    }

    IEnumerator TakePicture(ScriptWords words)
    {
        SavePicture(words.Rest() + ".png");
        yield break;
    }

    void Film(string file)
    {
        var hidden = SceneObject.Find(notFilmed)?.GetAllInChildren<Renderer>() ?? [];
        foreach (var painter in hidden)
            painter.Enabled = false;
        SavePicture(file);
        foreach (var painter in hidden)
            painter.Enabled = true;
    }

    void SavePicture(string file)
    {
        if (PictureFolder is not null && Graphics.Device.IsReal)
            GameWindow.SavePicture(Path.Combine(PictureFolder, file));
    }
}
