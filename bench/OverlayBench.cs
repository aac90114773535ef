/*
 * Measures the mean work of a frame three times: before the counters are shown, with all of them,
 * and after they are taken away. Run prepares a temporary data folder and an offscreen window on
 * the built content, and Measure does the timing. Only the difference between the first two
 * decides the exit code; the third is printed.
 */
using Corvel.Addressables;
using Corvel.Debugging.Dashboard.Statistics;
using Corvel.Debugging.Dashboard.Statistics.Profilers;
using Corvel.Engine;

/// <summary>All thirty counters on the screen, against a picture without them.</summary>
static class OverlayBench
{
    const int Frames = 600;
    const double Limit = 0.3;

    public static int Run(string content)
    {
        string folder = Directory.CreateTempSubdirectory("overlay").FullName;
        Paths.Use(folder);
        using var window = new GameWindow("Bench", 1024, 768, offscreen: true);
        Assets.AddRoot(content);
        SyncAddressables.Initialize();
        double without = Measure();
        // Reflection finds each concrete recorder in that assembly, so a new counter joins in by
        // itself.
        var kinds = typeof(CorvelProfilerRecorder)
            .Assembly.GetTypes()
            .Where(t => !t.IsAbstract && t.IsSubclassOf(typeof(CorvelProfilerRecorder)));
        Statistics.UpdateProfilerList([.. kinds.Select(kind => kind.FullName!)]);
        Statistics.SetupVisualOverlay();
        double with = Measure();
        Statistics.UpdateProfilerList([]);
        Statistics.DestroyVisuals();
        double after = Measure();
        App.Shutdown();
        Directory.Delete(folder, true);
        Console.WriteLine(
            $"{with - without:0.000} ms a frame for {kinds.Count()} counters (limit {Limit}); {after - without:0.000} ms when they are gone"
        );
        return with - without <= Limit ? 0 : 1;
    }

    /// <summary>Milliseconds of work in a frame.</summary>
    static double Measure()
    {
        var costs = new double[Frames];
        // The frames from -60 to -1 run without being recorded, so that a change just made can
        // settle.
        for (int i = -60; i < Frames; i++)
        {
            double begun = Costs.Worked;
            FrameLoop.Run();
            if (i >= 0)
                costs[i] = Costs.Worked - begun;
        }
        return costs.Average();
    }
}
