/*
 * Plays the intro film in a window and returns 0 if at least 99 of 100 of its pictures were seen.
 * The callback at the start of a frame first waits for a film player that is playing, then
 * compares its picture number with that of the frame before, and quits when the film stops. The
 * clock and the counter of the interface's pictures start with the film.
 */
using System.Diagnostics;
using Corvel.Engine;
using Corvel.QZB;

/// <summary>The film about the cupcake on the whole screen, with its controls over it: how many of its pictures are seen. Needs the built content.</summary>
static class FilmBench
{
    const double ShareLimit = 0.99;
    /// <summary>
    /// Also ends the run if the film never starts or doesn't end.
    /// </summary>
    const double PatienceSeconds = 60;

    public static int Run(string content)
    {
        string folder = Directory.CreateTempSubdirectory("film").FullName;
        Paths.Use(folder);
        Log.ConsoleFilter = LogLevel.Warning;
        FilmPlayer? film = null;
        PictureCounter? pictures = null;
        int seen = 0;
        // No picture has this number, so the first one counts even if it is 0.
        long last = -1;
        double filmSeconds = 0;
        double slowest = 0;
        var clock = new Stopwatch();
        double before = 0;
        using (var window = new GameWindow("Bench", 1024, 768))
        {
            Assets.AddRoot(content);
            GameStart.Run("IntroFilm");
            var whole = Stopwatch.StartNew();
            window.FrameStarting = () =>
            {
                if (film == null)
                {
                    film = SceneObject.FindFirst<FilmPlayer>();
                    // A player that isn't playing yet is forgotten and looked for again in the
                    // next frame, or the last branch would quit at once.
                    if (film is { IsPlaying: false })
                        film = null;
                    else if (film != null)
                    {
                        pictures = Camera.Main!.Owner.Add<PictureCounter>();
                        filmSeconds = film.Length;
                        clock.Start();
                    }
                }
                else if (film.IsPlaying)
                {
                    // A picture that stays for three frames counts once.
                    seen += film.PictureIndex == last ? 0 : 1;
                    last = film.PictureIndex;
                    slowest = Math.Max(slowest, clock.Elapsed.TotalSeconds - before);
                    // After the film this holds the time of its last frame, by which the
                    // interface's pictures are divided.
                    before = clock.Elapsed.TotalSeconds;
                }
                else
                    App.Quit();
                if (whole.Elapsed.TotalSeconds > PatienceSeconds)
                    App.Quit();
            };
            window.Run();
            App.Shutdown();
        }
        Directory.Delete(folder, true);
        if (filmSeconds == 0)
        {
            Console.Error.WriteLine("No film was played.");
            return 1;
        }
        Console.WriteLine(
            $"{seen / filmSeconds:0.0} pictures of the film a second, {pictures!.Count / before:0.0} of the interface; the longest wait was {slowest * 1000:0} ms"
        );
        // A film of 30 s has 600 pictures at this rate, of which 594 must be seen.
        return seen >= ShareLimit * FilmRate * filmSeconds ? 0 : 1;
    }

    const int FilmRate = 20;
}
