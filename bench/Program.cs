using System.Diagnostics;
using System.Globalization;
using Corvel.Engine;
using Corvel.Saving;

// bench kills [times]: kills a program that saves without pause and looks whether its last completed save is there
// bench damages [times]: damages the save file and looks what the next start finds
// bench touches: what 5 fingers over 500 touchable things cost
// bench screens: how long the way from one small screen to the next takes
// bench saves: how long 1,000 values take
// bench drawing: what sprites, strokes and masks cost in a frame
// bench motion: what characters, tweens and fingers cost in a frame
// bench sprites: how long atlases take to open, and what animated sprites cost in a frame
// bench core: what 10,000 timers, observers and delayed calls, pools and state machines cost in a frame
// bench start: how long the modules and configurations take to start; published with ReadyToRun, as the game is
// bench sounds [file]: measures what the mixer plays, and writes it to a file
// bench trays: what a tray of 200 things costs in a frame while it scrolls
// bench strokes: what painting on two large canvases costs in a frame
// bench kitchen: what each step of the cupcakes costs in a frame
// bench cafeteria: first picture, pictures a second and peak memory of the cafeteria in a window
// bench scenes: how long a scene of 2,000 objects takes to open, and how long copies take
// bench objects: how long compiled formatters take to write and read objects, against those that the library makes itself
return args switch
{
    ["kills", ..] => Kills(args.Length > 1 ? int.Parse(args[1], CultureInfo.InvariantCulture) : 500),
    ["saves"] => Saves(),
    ["damages", ..] => SaveDamages.Run(args.Length > 1 ? int.Parse(args[1], CultureInfo.InvariantCulture) : 10_000),
    ["touches"] => FlowBench.Touches(),
    ["screens"] => FlowBench.Screens(),
    ["motion"] => MotionBench.Run(),
    ["drawing"] => DrawingBench.Run(),
    ["drawing-without-driver"] => DrawingBench.RunWithoutDriver(),
    ["core"] => CoreBench.Run(),
    ["start"] => CoreBench.Start("build/content"),
    ["strokes"] => StrokeBench.Run(),
    ["scenes"] => SceneOpening.Run(),
    ["objects"] => ObjectBench.Run(),
    ["sounds", ..] => SoundBench.Run("build/content", args.Length > 1 ? args[1] : "build/sounds.wav"),
    ["trays"] => TrayBench.Run("build/content"),
    ["kitchen"] => KitchenBench.Run("build/content"),
    ["cafeteria"] => CafeteriaBench.Run("build/content"),
    ["sprites"] => SpriteBench.Run("build/content"),
    ["save-without-pause", var folder] => SaveWithoutPause(folder),
    _ => Help(),
};

static int Help()
{
    Console.WriteLine(
        "bench kills [times] | bench damages [times] | bench saves | bench touches | bench screens | bench drawing | bench motion | bench sprites | bench sounds [file] | bench trays | bench kitchen | bench strokes | bench scenes | bench objects | bench core | bench start | bench cafeteria"
    );
    return 1;
}

static int SaveWithoutPause(string folder)
{
    Open(folder);
    for (int round = SaveManager.Instance.Load("value0", 0) + 1; ; round++)
    {
        for (int i = 0; i < 50; i++)
            SaveManager.Instance.Save("value" + i, round);
        SaveManager.Instance.Save();
        Console.WriteLine(round);
    }
}

static int Kills(int times)
{
    string folder = Directory.CreateTempSubdirectory("kills").FullName;
    var random = new System.Random(5);
    int lost = 0;
    int rounds = 0;
    for (int kill = 0; kill < times; kill++)
    {
        using var child = Process.Start(
            new ProcessStartInfo(Environment.ProcessPath!, ["save-without-pause", folder]) { RedirectStandardOutput = true }
        )!;
        int last = int.Parse(child.StandardOutput.ReadLine()!, CultureInfo.InvariantCulture);
        Thread.Sleep(random.Next(20));
        child.Kill();
        foreach (string line in child.StandardOutput.ReadToEnd().Split('\n'))
            if (int.TryParse(line, out int round) && round > last)
                last = round;
        child.WaitForExit();
        Statics.Reset();
        Open(folder);
        int found = SaveManager.Instance.Load("value0", 0);
        bool whole = Enumerable.Range(0, 50).All(i => SaveManager.Instance.Load("value" + i, 0) == found);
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
    for (int i = 50; i < 1000; i++)
        SaveManager.Instance.AddEncryptedKey("value" + i);
    double best = double.MaxValue;
    for (int round = 0; round < 50; round++)
    {
        long start = Stopwatch.GetTimestamp();
        for (int i = 0; i < 1000; i++)
            SaveManager.Instance.Save("value" + i, round * i);
        SaveManager.Instance.Save();
        best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
    }
    Directory.Delete(folder, true);
    Console.WriteLine($"1000 values: {best:0.0} ms");
    return best < 5 ? 0 : 1;
}

partial class Program
{
    internal static void Open(string folder)
    {
        MainThread.Adopt();
        Log.ToConsole = false;
        Paths.Use(folder);
        for (int i = 0; i < 50; i++)
            SaveManager.Instance.AddEncryptedKey("value" + i);
    }
}
