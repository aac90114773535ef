/*
 * Runs one measurement, chosen by the first word of the command line, and returns its result as
 * the exit code. The switch comes first and catches the commands for helper processes; then the
 * table is searched, and without a match it is printed as help. The methods below measure saving:
 * Kills starts this same program as a child that saves without pause, kills it and reads the file,
 * while Saves times large saves. Both prepare the save system through Open.
 */
using System.Diagnostics;
using System.Globalization;
using Corvel.Engine;
using Corvel.Saving;

(string Call, string Measures, Func<int> Run)[] measurements =
[
    ("kills [times]", "kills a program that saves without pause and looks whether its last completed save is there", () =>
        Kills(Number(1, 500))
    ),
    ("damages [times]", "damages the save file and looks what the next start finds", () => SaveDamages.Run(Number(1, 10_000))),
    ("child [games] [first seed]", "plays with random touches and looks for faults, places that let nobody go, steps without an end", () =>
        RandomChild.Run("build/content", Number(1, 60), Number(2, 1))
    ),
    ("waiting [dishes]", "rests before each touch, also after a mistake, and names the places where no help comes within 8 s", () =>
        WaitingChild.Run("build/content", args[1..])
    ),
    ("leaving [dishes]", "leaves each step in the middle of what sounds, and names what is still heard in the next place", () =>
        LeavingChild.Run("build/content", args[1..])
    ),
    ("returning [touches] [dishes]", "goes back from each step, at once or after touches, and names what looks otherwise then", () =>
        ReturningChild.Run("build/content", args[1..])
    ),
    (
        "hasty [games] [first seed] [dishes]",
        "reaches for the next thing too early, and names what is deaf, vanishes or ends otherwise than for a calm child",
        () => HastyChild.Run("build/content", Number(1, 60), Number(2, 1), args.Length > 3 ? args[3..] : [])
    ),
    ("jumps [dishes]", "names what vanishes, leaps or changes its size from one picture to the next", () =>
        JumpBench.Run("build/content", args[1..])
    ),
    ("play [scripts]", "names every picture that comes late while whole dishes are made in the shipped build", () =>
        PlayBench.Run(args[1..])
    ),
    ("saves", "how long 1,000 values take", Saves),
    ("touches", "what 5 fingers over 500 touchable things cost", FlowBench.Touches),
    ("screens", "how long the way from one small screen to the next takes", FlowBench.Screens),
    ("overlay", "what the developers' counters cost in a frame", () => DrawingBench.WithoutDriver("overlay-without-driver")),
    ("drawing", "what sprites, strokes and masks cost in a frame", DrawingBench.Run),
    ("motion", "what characters, tweens and fingers cost in a frame", MotionBench.Run),
    ("sprites", "how long atlases take to open, and what animated sprites cost in a frame", () => SpriteBench.Run("build/content")),
    ("core", "what 10,000 timers, observers and delayed calls, pools and state machines cost in a frame", CoreBench.Run),
    ("start", "how long the modules and configurations take to start; published with ReadyToRun, as the game is", () =>
        CoreBench.Start("build/content")
    ),
    ("sounds [file]", "measures what the mixer plays, and writes it to a file", () =>
        SoundBench.Run("build/content", args.ElementAtOrDefault(1) ?? "build/sounds.wav")
    ),
    ("trays", "what a tray of 200 things costs in a frame while it scrolls", () => TrayBench.Run("build/content")),
    ("strokes", "what painting on two large canvases costs in a frame", StrokeBench.Run),
    ("kitchen [recipe] [first step]", "what each step of a dish costs in a frame", () =>
        KitchenBench.Run("build/content", args.ElementAtOrDefault(1) ?? "Cupcake", Number(2, 0))
    ),
    ("cafeteria", "first picture, pictures a second and peak memory of the cafeteria in a window", () =>
        CafeteriaBench.Run("build/content")
    ),
    ("film", "how many pictures a second are seen of a film with its controls, in a window", () => FilmBench.Run("build/content")),
    ("scenes", "how long a scene of 2,000 objects takes to open, and how long copies take", SceneOpening.Run),
    (
        "objects",
        "how long compiled formatters take to write and read objects, against those that the library makes itself",
        ObjectBench.Run
    ),
    ("interruptions [times]", "kills a program in the middle of its updates and looks what the next start finds", () =>
        InterruptedUpdates.Run(Number(1, 200))
    ),
    (
        "downloads",
        "how long 10,000 small files take beside a client that only fetches and writes them, and what a file of 1 GB does to memory",
        DownloadBench.Run
    ),
];

// Place 0 is the command itself, so its first argument is place 1: "kitchen Cupcake 3" gives 3 for
// Number(2, 0). A missing argument gives the default, text that is no number throws.
int Number(int place, int otherwise) => args.Length > place ? int.Parse(args[place], CultureInfo.InvariantCulture) : otherwise;

// These commands do not appear in the printed help. Their patterns also fix the number of
// arguments; with another number the command falls through to the table.
switch (args)
{
    // what the measurements start beside themselves
    case ["drawing-without-driver"]:
        return DrawingBench.RunWithoutDriver();
    case ["overlay-without-driver"]:
        return OverlayBench.Run("build/content");
    case ["host"]:
        return DownloadBench.Serve();
    case ["update", var folder, var address]:
        return InterruptedUpdates.UpdateOnce(folder, address);
    case ["save-without-pause", var folder]:
        return SaveWithoutPause(folder);
}
// Only the word before the first space of Call counts, and it must match exactly, capitals
// included.
foreach (var measurement in measurements)
    if (args.Length > 0 && measurement.Call.Split(' ')[0] == args[0])
        return measurement.Run();
foreach (var measurement in measurements)
    Console.WriteLine($"bench {measurement.Call, -28} {measurement.Measures}");
// Having measured nothing counts as a failure, so a mistyped command does not pass in a script.
return 1;

// Has no end of its own: the parent kills it.
static int SaveWithoutPause(string folder)
{
    Open(folder);
    // Goes on after the last round found in the folder, so numbers keep rising from one kill to
    // the next: after 41 comes 42, and an empty folder starts with 1.
    for (int round = SaveManager.Instance.Load("value0", 0) + 1; ; round++)
    {
        // All fifty values carry the same round, which lets the parent recognize a file that mixes
        // two saves.
        for (int i = 0; i < 50; i++)
            SaveManager.Instance.Save("value" + i, round);
        SaveManager.Instance.Save();
        // The number goes out only after Save has returned, so each printed round is a save that
        // must survive. Printing earlier would make the parent report losses that are none.
        Console.WriteLine(round);
    }
}

static int Kills(int times)
{
    string folder = Directory.CreateTempSubdirectory("kills").FullName;
    // A fixed seed repeats the same series of delays in each run.
    var random = new System.Random(5);
    int lost = 0;
    int rounds = 0;
    for (int kill = 0; kill < times; kill++)
    {
        using var child = Process.Start(
            new ProcessStartInfo(Environment.ProcessPath!, ["save-without-pause", folder]) { RedirectStandardOutput = true }
        )!;
        // Waits for the first completed save, so that the kill meets the saving and not the start.
        // If the child ends without a line, the parse throws.
        int last = int.Parse(child.StandardOutput.ReadLine()!, CultureInfo.InvariantCulture);
        Thread.Sleep(random.Next(20));
        child.Kill();
        // Lines still in the pipe were printed before the kill and count as well. The last one may
        // be cut short, but 12 left of 1234 is not above the last round and is ignored.
        foreach (string line in child.StandardOutput.ReadToEnd().Split('\n'))
            if (int.TryParse(line, out int round) && round > last)
                last = round;
        child.WaitForExit();
        // The parent still holds the state of the kill before; it is reset so that Open begins
        // afresh and the values come from the file.
        Statics.Reset();
        Open(folder);
        int found = SaveManager.Instance.Load("value0", 0);
        bool whole = Enumerable.Range(0, 50).All(i => SaveManager.Instance.Load("value" + i, 0) == found);
        // With 41 as the last printed round, 42 is fine, since the kill may fall between saving
        // and printing. 40 is a lost save, and so are fifty values that do not agree.
        if (found < last || !whole)
            lost++;
        rounds = found;
    }
    Directory.Delete(folder, true);
    Console.WriteLine($"{times} kills within {rounds} saves: {lost} lost");
    return lost == 0 ? 0 : 1;
}

static int Saves()
{
    string folder = Directory.CreateTempSubdirectory("saves").FullName;
    Open(folder);
    // Open has registered the first fifty keys; these are the other 950.
    for (int i = 50; i < 1000; i++)
        SaveManager.Instance.AddEncryptedKey("value" + i);
    double best = double.MaxValue;
    for (int round = 0; round < 50; round++)
    {
        long start = Stopwatch.GetTimestamp();
        // The factor round changes every value but value0 from one round to the next, so a save
        // has new content to write.
        for (int i = 0; i < 1000; i++)
            SaveManager.Instance.Save("value" + i, round * i);
        SaveManager.Instance.Save();
        // The time covers setting the thousand values and the save together, and the best of 50
        // rounds counts.
        best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
    }
    Directory.Delete(folder, true);
    Console.WriteLine($"1000 values: {best:0.0} ms");
    return best < 5 ? 0 : 1;
}

partial class Program
{
    /// <summary>
    /// Child and parent both come through here and so register the same fifty keys. The folder is
    /// set before SaveManager is first touched, so that the saves belong to it.
    /// </summary>
    internal static void Open(string folder)
    {
        MainThread.Adopt();
        Log.ToConsole = false;
        Paths.Use(folder);
        for (int i = 0; i < 50; i++)
            SaveManager.Instance.AddEncryptedKey("value" + i);
    }
}
