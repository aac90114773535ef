/*
 * Runs the cafeteria in a window and turns three figures into an exit code, 0 if each keeps its
 * limit. A callback at the start of a frame does the timing: frame 1 gives the start-up time, a
 * PictureCounter joins the main camera once a second has passed, and five seconds later the rate
 * is taken and the loop told to quit.
 */
using System.Diagnostics;
using Corvel.Engine;
using Corvel.QZB;

/// <summary>The cafeteria as a player gets it, in a window: first picture, pictures a second, peak memory. Needs the built content.</summary>
static class CafeteriaBench
{
    const float Seconds = 5;
    const double FirstLimit = 1;
    const double RateLimit = 59.9;
    const double MemoryLimit = 250;

    public static int Run(string content)
    {
        using var self = Process.GetCurrentProcess();
        string folder = Directory.CreateTempSubdirectory("cafeteria").FullName;
        Paths.Use(folder);
        Log.ConsoleFilter = LogLevel.Warning;
        double first = 0;
        double rate = 0;
        double begin = 0;
        PictureCounter? pictures = null;
        var clock = new Stopwatch();
        using (var window = new GameWindow("Bench", 1024, 768))
        {
            Assets.AddRoot(content);
            GameStart.Run("Cafeteria");
            window.FrameStarting = () =>
            {
                if (Time.FrameCount == 1)
                {
                    // Counted from the start of the process, so the runtime's own start is in it.
                    first = (DateTime.Now - self.StartTime).TotalSeconds;
                    clock.Start();
                }
                double passed = clock.Elapsed.TotalSeconds;
                if (passed < 1 || Camera.Main == null)
                    return; // the first second still loads
                if (pictures == null)
                {
                    pictures = Camera.Main.Owner.Add<PictureCounter>();
                    begin = passed;
                    return;
                }
                if (passed < begin + Seconds)
                    return;
                // Divides by the time that really passed, as the closing frame comes a little
                // late: 303 pictures in 5.05 s are 60.0 a second.
                rate = pictures.Count / (passed - begin);
                App.Quit();
            };
            window.Run();
            App.Shutdown();
        }
        // Process keeps the figures it has read; without this the peak could be an old one.
        self.Refresh();
        double memory = self.PeakWorkingSet64 / 1024.0 / 1024.0;
        Directory.Delete(folder, true);
        Console.WriteLine(
            $"first picture after {first:0.00} s (limit {FirstLimit}); {rate:0.0} pictures a second (at least {RateLimit}); {memory:0} MB at most (limit {MemoryLimit})"
        );
        return first <= FirstLimit && rate >= RateLimit && memory <= MemoryLimit ? 0 : 1;
    }
}
