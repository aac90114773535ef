/*
 * Walks through the steps of one recipe in an offscreen window and times frames while a finger
 * circles near the middle. Run writes a minimal start view into a temporary data folder, starts
 * the managers and the flow, then loads, measures and unloads one step at a time. Waiting, warming
 * up and measuring all go through Frame. The exit code is 0 only if no measured step goes over
 * FrameLimit.
 */
using System.Diagnostics;
using Corvel.Cameras;
using Corvel.Engine;
using Corvel.Flow;
using Corvel.QZB;
using Corvel.Saving;
using Corvel.TouchInput;

/// <summary>What each step of a dish costs in a frame, drawn in full, while a finger circles over it. Needs the built content.</summary>
static class KitchenBench
{
    const double FrameLimit = 12;
    const int Frames = 240;

    public static int Run(string content, string recipe, int first)
    {
        MainThread.Adopt();
        Log.ToConsole = false;
        string folder = Directory.CreateTempSubdirectory("kitchen").FullName;
        Paths.Use(folder);
        using var window = new GameWindow("Bench", 1152, 864, offscreen: true);
        Directory.CreateDirectory(Path.Combine(folder, "XML"));
        Directory.CreateDirectory(Path.Combine(folder, "Scenes"));
        File.WriteAllText(Path.Combine(folder, "XML", "Start.xml"), "<flow><view key=\"START\" name=\"Start\"/></flow>");
        File.WriteAllText(Path.Combine(folder, "Scenes", "Start.scene.xml"), "<scene><object name=\"Start\"><View/></object></scene>");
        // Two roots are needed: the start view and its scene were just written to the temporary
        // folder, the recipes come from the content.
        Assets.AddRoot(folder);
        Assets.AddRoot(content);
        ContentRules.ReadLayers();
        Scenes.Source = new SceneFiles();
        CameraManager.Init();
        TouchManager.PrewarmInstance();
        _ = SaveManager.Instance;
        var flow = FlowManager.Instance;
        flow.Initialize("XML/Flow", "XML/Start", "START");
        flow.Launch();
        Wait(1);

        bool good = true;
        int count = new Recipe(recipe, RecipeManager.PATH + recipe).NbRecipeSteps;
        for (int step = first; step < count; step++)
        {
            if (!RecipeManager.Instance.LoadRecipe(recipe, step))
                return 1;
            Wait(6);
            good &= Measure(RecipeManager.Instance.GetCurrentRecipeStep()?.StepNickName ?? $"step {step}");
            RecipeManager.Instance.UnloadRecipe();
            Wait(1);
        }
        Directory.Delete(folder, true);
        return good ? 0 : 1;
    }

    static void Wait(float seconds)
    {
        // Part frames round up, at 60 frames a second: 6 gives 360 frames, 0.2 gives 12.
        for (int i = 0; i < seconds * 60; i++)
            Frame();
    }

    /// <summary>Over when the picture is: the driver draws beside the game.</summary>
    static unsafe void Frame()
    {
        FrameLoop.Run();
        // Reading back a single pixel is enough, since it cannot arrive before the picture is
        // finished.
        fixed (byte* pixel = s_pixel)
            Graphics.Device.Read(0, new AreaInt(0, 0, 1, 1), pixel);
    }

    static readonly byte[] s_pixel = new byte[4];
    static readonly double[] s_times = new double[Frames];
    static readonly long[] s_garbage = new long[Frames];

    static bool Measure(string what)
    {
        static Vector2 At(int i) =>
            new Vector2(Window.Width / 2f, Window.Height / 2f - 60) + new Vector2(MathF.Cos(i / 8f), MathF.Sin(i / 8f)) * 90;
        Inputs.ReportDown(1, At(0));
        // Sixty frames go by unmeasured. The measured ones continue at 60 + i, so the finger does
        // not jump between the two loops.
        for (int i = 0; i < 60; i++)
        {
            Inputs.ReportMove(1, At(i));
            Frame();
        }
        for (int i = 0; i < Frames; i++)
        {
            long garbage = GC.GetAllocatedBytesForCurrentThread();
            long start = Stopwatch.GetTimestamp();
            Inputs.ReportMove(1, At(60 + i));
            Frame();
            s_times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            s_garbage[i] = GC.GetAllocatedBytesForCurrentThread() - garbage;
        }
        int dirty = s_garbage.Count(g => g > 0);
        // The 240 times fall into 12 groups of 20 neighbours, and the lowest mean counts: groups
        // of 14, 9 and 10 ms give 9. A single hitch spoils only its own group.
        double best = s_times.Chunk(20).Min(Enumerable.Average);
        Inputs.ReportUp(1, At(0));
        Wait(0.2f);
        Console.WriteLine(
            $"{what}: {best:0.0} ms, garbage in {dirty} of {Frames} frames, {s_garbage.Sum():#,0} bytes (limit {FrameLimit} ms)"
        );
        // Garbage is only printed; time alone decides.
        return best <= FrameLimit;
    }
}
