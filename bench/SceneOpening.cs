/*
 * Measures in a temporary folder how long it takes to look up a first class, to open a big scene
 * and to copy a template. Measure writes template and scene as files, points the engine at them
 * and times the work with Time, the openings and copies over 20 rounds each. Only the very first
 * opening decides the result, which has to stay under 300 ms; the other numbers are just printed.
 */
using System.Diagnostics;
using System.Text;
using Corvel.Engine;

/// <summary>A scene as full as the cafeteria: 250 copies of a template of six objects, and 500 plain ones.</summary>
static class SceneOpening
{
    const string Cup = """
        <object name="Cup">
          <ClipPlayer PlayOnWake="false"/>
          <object name="Handle" at="10 20 -1"><BoxShape Size="160 420 10"/></object>
          <object name="Picture" scale="0.9"><MeshPainter/><object name="Top" at="0 150"/></object>
          <object name="Steam" active="false"><Particles Rate="6" Lifetime="2" Speed="40" Size="30"/></object>
          <object name="Voice"><SoundSource/></object>
        </object>
        """;

    public static int Run()
    {
        string folder = Directory.CreateTempSubdirectory("scenes").FullName;
        try
        {
            return Measure(folder);
        }
        finally
        {
            Directory.Delete(folder, true);
        }
    }

    static int Measure(string folder)
    {
        MainThread.Adopt();
        Directory.CreateDirectory(Path.Combine(folder, "Scenes"));
        File.WriteAllText(Path.Combine(folder, "Cup.template.xml"), Cup);
        var text = new StringBuilder("<scene><object name='Full'>");
        // Each turn adds eight objects, six from the copy and two plain ones, which makes 2,000
        // under Full.
        for (int i = 0; i < 250; i++)
            text.Append(
                $"<copy of='Cup' name='Cup{i}' at='{i} 20 3'><BoxShape Size='1 2 3'/><on at='Handle' turn='5'><BoxShape Size='{i} 2 3'/></on></copy><object name='A{i}'><ClipPlayer/></object><object name='B{i}' at='1 {i}'><BoxShape/></object>"
            );
        File.WriteAllText(Path.Combine(folder, "Scenes", "Full.scene.xml"), text + "</object></scene>");
        Paths.Use(folder);

        // Timed before the scene is opened, which would otherwise have made the first lookup
        // itself.
        double classes = Time(() => Classes.Find("BoxShape"));
        Assets.AddRoot(folder);
        Scenes.Source = new SceneFiles();
        double first = 0;
        double best = double.MaxValue;
        for (int round = 0; round < 20; round++)
        {
            // Preparing is waited for outside the timing, so only the opening counts.
            Scenes.Source.Prepare("Full")!.Wait();
            double open = Time(() => Scenes.Load("Full"));
            if (round == 0)
                first = open;
            best = Math.Min(best, open);
        }
        var cup = Assets.ByPath<SceneObject>("Cup")!;
        double copies = double.MaxValue;
        for (int round = 0; round < 20; round++)
            copies = Math.Min(
                copies,
                Time(() =>
                {
                    for (int i = 0; i < 250; i++)
                        EngineObject.Copy(cup);
                })
            );
        // copies is the time for 250 copies in ms: 5 ms are 5 * 1000 / 250 = 20 µs for one, hence
        // the factor 4.
        Console.WriteLine(
            $"class register {classes:0.0} ms; scene of 2,000 objects: first {first:0} ms, again {best:0.0} ms; a copy of 6 objects {copies * 4:0.0} µs"
        );
        return first < 300 ? 0 : 1;
    }

    static double Time(Action work)
    {
        long start = Stopwatch.GetTimestamp();
        work();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }
}
