/*
 * Builds test films with the real ContentBuild: Picture writes SVG files, Make adds film.xml, runs
 * the build and loads the clip. The console is redirected from construction to Dispose, so a Reel
 * has to be disposed for later output to appear again.
 */
using System.Diagnostics;
using Corvel.ContentTool;

namespace Corvel.Game.Tests.Film;

/// <summary>A folder that becomes a film of one second, each picture brighter than the one before.</summary>
sealed class Reel : IDisposable
{
    /// <summary>
    /// At the default rate of 12 this gives one second; a rate of 4 gives 12 / 4 = 3 s.
    /// </summary>
    public const int Pictures = 12;
    readonly TestHost host;
    readonly TextWriter console = Console.Out;
    readonly TextWriter errors = Console.Error;
    readonly StringWriter faults = new();

    public Reel(TestHost host)
    {
        this.host = host;
        Console.SetOut(TextWriter.Null);
        Console.SetError(faults);
    }

    public void Dispose()
    {
        Console.SetOut(console);
        Console.SetError(errors);
    }

    public string From => host.DataFolder + "/content";
    public string To => host.DataFolder + "/built";
    public string Faults => faults.ToString();

    public void Picture(string name, int shade, int width = 16)
    {
        Directory.CreateDirectory(From + "/Films/Ball");
        File.WriteAllText(
            $"{From}/Films/Ball/{name}.svg",
            $"<svg xmlns='http://www.w3.org/2000/svg' width='{width}' height='8'><rect width='{width}' height='8' fill='rgb({shade},{shade},{shade})'/></svg>"
        );
    }

    public int Build() => new ContentBuild(From, To).Run();

    public FilmClip Make(string sounds = "", int rate = 12)
    {
        // Shades run from 0 to 220 in steps of 20, so a pixel tells which picture is shown.
        for (int i = 0; i < Pictures; i++)
            Picture("p" + i, i * 20);
        File.WriteAllText(From + "/Films/Ball/film.xml", $"<film rate='{rate}'>{sounds}</film>");
        Assert.Equal(0, Build());
        Assets.AddRoot(To);
        return Assets.ByPath<FilmClip>("Films/Ball")!;
    }

    /// <summary>Another one, as a file: the lower the rate the longer it is.</summary>
    public string MakeFile(int rate)
    {
        Make(rate: rate);
        string copy = $"{host.DataFolder}/{rate}.film";
        // The next Make builds to the same place, so the film is copied under a name with its
        // rate.
        File.Copy(Directory.GetFiles(To + "/Films", "Ball*")[0], copy, true);
        return copy;
    }

    /// <summary>Loading takes real time, however fast the frames run.</summary>
    public bool Wait(Func<bool> condition)
    {
        // Gives up after 20 s. The condition is asked once more at the end, so it should only look
        // and change nothing.
        for (var real = Stopwatch.StartNew(); !condition() && real.Elapsed.TotalSeconds < 20; host.Frame())
            Thread.Sleep(1);
        return condition();
    }
}
