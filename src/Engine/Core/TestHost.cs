namespace Corvel.Engine;

/// <summary>
/// Runs the game without a window. Static state is fresh when it is made. When it is disposed, errors that were logged and not
/// expected raise an exception. One at a time per process.
/// </summary>
public sealed class TestHost : IDisposable
{
    sealed class Rooms(TestHost host) : ISceneSource
    {
        public IReadOnlyList<string> Names => [.. host.scenes.Keys];

        public Task? Prepare(string name) => null;

        public SceneObject? Read(string name)
        {
            if (!host.scenes.TryGetValue(name, out var build))
                return null;
            var root = new SceneObject(name, (SceneObject?)null);
            build(root);
            return root;
        }
    }

    public sealed class FakeClock : IClock
    {
        public DateTime UtcNow { get; set; } = new(2026, 3, 14, 9, 26, 53, DateTimeKind.Utc);
        public double Seconds { get; set; }
    }

    readonly Dictionary<string, Action<SceneObject>> scenes = [];
    readonly List<string> expected = [];

    readonly bool keepsData;

    /// <summary>A game may begin with what another has stored; then the folder stays when it ends.</summary>
    public TestHost(int seed = 1, string? dataFolder = null)
    {
        System.Globalization.CultureInfo.CurrentCulture = System.Globalization.CultureInfo.InvariantCulture;
        MainThread.Adopt();
        Statics.Reset();
        Log.ToConsole = false;
        Log.Written += (text, trace, level) =>
        {
            Lines.Add((level, text));
            if (level is LogLevel.Error or LogLevel.Exception or LogLevel.Assertion)
                Errors.Add(level == LogLevel.Exception ? $"{text}\n{trace}" : text);
        };
        Random.Seed(seed);
        Time.Clock = Clock;
        Scenes.Source = new Rooms(this);
        Web.Opened = _ => true; // no browser comes up that nobody closes
        App.LocaleOverride = ""; // whatever this desktop speaks
        keepsData = dataFolder is not null;
        DataFolder = dataFolder ?? Directory.CreateTempSubdirectory("kitchen").FullName;
        Paths.Use(DataFolder);
    }

    /// <summary>The game's clock, which moves with the frames.</summary>
    public FakeClock Clock { get; } = new();

    /// <summary>Holds everything the game stores; a fresh one is deleted at the end.</summary>
    public string DataFolder { get; }
    public List<(LogLevel Level, string Text)> Lines { get; } = [];
    public List<string> Errors { get; } = [];

    /// <summary>Plays the build with the developers' windows.</summary>
    public void BecomeDevelopmentBuild() => App.IsDevelopmentBuild = true;

    /// <summary>A file of the test's own, with the folders that it needs.</summary>
    public static void Write(string file, string text)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }

    /// <summary>Gives a field what a document would give it.</summary>
    public static void Author(object thing, string field, object? value) => Fields.Find(thing.GetType(), field)!.Set(thing, value);

    /// <summary>A scene whose root is filled in code before anything wakes.</summary>
    public void AddScene(string name, Action<SceneObject> build) => scenes[name] = build;

    /// <summary>An error with this text may be logged, once or more.</summary>
    public void Expect(string part) => expected.Add(part);

    public void Frame() => Frames(1);

    public void Frames(int count)
    {
        // The test framework counts what waits in its own context, and would wait for ever for what only another frame continues.
        var outside = SynchronizationContext.Current;
        MainThread.Adopt();
        try
        {
            for (int i = 0; i < count; i++)
            {
                Clock.Seconds += Time.Step;
                Clock.UtcNow += TimeSpan.FromSeconds(Time.Step);
                FrameLoop.Run(false);
            }
        }
        finally
        {
            SynchronizationContext.SetSynchronizationContext(outside);
        }
    }

    /// <summary>As many frames as fill the time.</summary>
    public void Seconds(float seconds) => Frames((int)MathF.Ceiling(seconds * 60 - 0.001f));

    /// <summary>Runs until something holds; false when it does not within the time.</summary>
    public bool Until(Func<bool> condition, float seconds = 10)
    {
        for (int left = (int)(seconds * 60); left > 0; left--)
        {
            if (condition())
                return true;
            Frame();
        }
        return condition();
    }

    /// <summary>One finger goes from place to place, a frame for each, and is lifted at the last. With one place it is a tap.</summary>
    public void Drag(params Vector2[] way)
    {
        Inputs.ReportDown(0, way[0]);
        Frame();
        foreach (var point in way[1..])
        {
            Inputs.ReportMove(0, point);
            Frame();
        }
        Inputs.ReportUp(0, way[^1]);
        Frame();
    }

    /// <summary>Plays a script of touches, given as a file or as its lines, to its end.</summary>
    public void Play(string script) => Play(script.EndsWith(".touches") ? TouchScript.FromFile(script) : TouchScript.FromText(script));

    public void Play(TouchScript play)
    {
        expected.AddRange(play.Allowed);
        while (play.Step())
            Frame();
        if (play.Fault is { } fault)
            throw new InvalidOperationException(fault);
    }

    public void Dispose()
    {
        App.Shutdown();
        var unexpected = Errors.FindAll(e => !expected.Exists(e.Contains));
        Statics.Reset();
        try
        {
            if (!keepsData)
                Directory.Delete(DataFolder, true);
        }
        catch (IOException) { }
        if (unexpected.Count > 0)
            throw new InvalidOperationException("Errors were logged:\n" + string.Join("\n", unexpected));
    }
}
