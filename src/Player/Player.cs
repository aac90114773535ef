/*
 * Runs the program from its options to its exit code. Run reads the options into static fields,
 * loads a touch script if one is named, and hands over to Play. Play checks the system, the
 * content and the claim on the data folder before it opens the window and starts the game.
 * window.Run holds it there until the game ends; what follows reports, shuts down and picks the
 * code.
 */
using System.Diagnostics;
using System.Globalization;
using Corvel.Downloads.Updates;
using Corvel.QZB;
using Corvel.Sprites;

namespace Corvel.Player;

/// <summary>The program: options, window, content, the game, and what it tells its caller at the end.</summary>
static class Player
{
    /// <summary>
    /// The caller sees these as exit codes. Failed stands for an unexpected exception, for a script
    /// that did not go well and for late pictures.
    /// </summary>
    const int Fine = 0;
    const int Failed = 1;
    const int WrongOption = 2;
    const int NoWindow = 3;
    const int NoContent = 4;
    const int AlreadyOpen = 5;
    const int NoSystem = 6;

    static string? scene;
    static string? script;
    static int scriptRun;
    static string? pictures;
    static string? content;
    static int width;
    static int height;
    static float speed = 1;
    static float aspect;
    static Area? safeArea;
    static int? seed;
    static float? slow;
    static string? looks;
    static float film;

    public static int Run(string[] args)
    {
        // Set as the default for threads too, so that it also holds on those that start later,
        // such as the one that reads the content.
        CultureInfo.CurrentCulture = CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture; // only texts know the player's language
        Log.ConsoleFilter = LogLevel.Warning;
        var options = new StartOptions();
        options.Add("scene", "NAME", "begins with this scene", v => scene = v);
        GameStart.AddOptions(options);
        options.Add("touches", "FILE", "plays a script of touches, then ends", v => script = v);
        options.Add("run", "N", "which start of a script that restarts the game, from 0", v => scriptRun = StartOptions.Whole(v));
        options.Add("pictures", "FOLDER", "where the script's pictures go", v => pictures = v);
        options.Add("film", "N", "takes N pictures a second beside the script's", v => film = StartOptions.Number(v));
        options.Add("speed", "N", "times the normal speed", v =>
            speed = StartOptions.Number(v) is > 0 and var n ? n : throw new FormatException()
        );
        options.Add("slow", "N", "names each picture that took longer than N milliseconds, and why", v => slow = StartOptions.Number(v));
        options.Add("looks", "FILE", "adds what is drawn with to this list, for content/Materials/Looks.txt", v => looks = v);
        options.Add("seed", "N", "the same random numbers each time, for the same N", v => seed = StartOptions.Whole(v));
        options.Add("data", "FOLDER", "where saves and settings go", Paths.Use);
        options.Add("content", "FOLDER", "what the content build made", v => content = v);
        // Both sizes are set or neither: "800x600" gives 800 and 600, while "800" has no second
        // part and throws.
        options.Add("window", "WxH", "size of the window", v =>
            (width, height) = v.Split('x') is [var w, var h] ? (StartOptions.Whole(w), StartOptions.Whole(h)) : throw new FormatException()
        );
        options.Add("aspect", "W:H", "shape of the picture, from 4:3 to 16:9", v =>
            aspect = v.Split(':') is [var w, var h] ? StartOptions.Number(w) / StartOptions.Number(h) : throw new FormatException()
        );
        options.Add("safe-area", "X,Y,W,H", "the part of the picture that is surely visible", v =>
            safeArea = v.Split(',') is [var x, var y, var w, var h]
                ? new Area(StartOptions.Number(x), StartOptions.Number(y), StartOptions.Number(w), StartOptions.Number(h))
                : throw new FormatException()
        );
        options.Add("log", "", "writes here what else goes into log.txt of the data folder", _ => Log.ConsoleFilter = LogLevel.Information);
        bool isHelpWanted = false;
        options.Add("help", "", "shows this", _ => isHelpWanted = true);
        try
        {
            options.Read(args);
            if (isHelpWanted)
            {
                Console.WriteLine($"{App.ProductName} {App.Version}\n{options.Help}");
                return Fine;
            }
            var touches = script is null ? null : TouchScript.FromFile(script, scriptRun);
            if (touches is not null)
            {
                // The script is known only after a first reading. Its own options come next and
                // the command line once more on top, so an option's action has to bear being run
                // twice.
                options.Read(touches.StartOptions);
                options.Read(args); // what is said on the command line counts
            }
            int code = Play(touches);
            // Play has returned by now and its claim is disposed, so the next program can take the
            // same data folder.
            return code == Fine && touches is { HasNextRun: true } ? StartAgain(args) : code;
        }
        catch (Exception e) when (e is OptionException or ScriptException or FileNotFoundException or DirectoryNotFoundException)
        {
            Console.Error.WriteLine(e.Message);
            return WrongOption;
        }
        catch (NoWindowException e)
        {
            return Refuse(NoWindow, e.Message);
        }
        catch (Exception e)
        {
            Log.Exception(e);
            return Refuse(Failed, $"The game cannot go on: {e.Message}");
        }
        finally
        {
            Paths.DeleteTemporary();
        }
    }

    /// <summary>As a player does: in a program of its own, which finds only what was saved.</summary>
    static int StartAgain(string[] args)
    {
        // The new --run goes behind an older one in args: run 0 starts run 1, which may start run
        // 2. Each waits for the next and passes its exit code on, so the first caller gets the
        // code of the last.
        using var next = Process.Start(Environment.ProcessPath!, [.. args, "--run", (scriptRun + 1).ToString()]);
        next.WaitForExit();
        return next.ExitCode;
    }

    /// <summary>Who starts the game from a desktop sees no terminal. A script has nobody who could close a box.</summary>
    static int Refuse(int code, string message)
    {
        Console.Error.WriteLine(message);
        if (script is null)
            GameWindow.ShowMessage(App.ProductName, message);
        return code;
    }

    static int Play(TouchScript? touches)
    {
        if (SystemLibraries.Missing().ToArray() is { Length: > 0 } missing)
            return Refuse(
                NoSystem,
                $"The game needs more of the system.\nOn Debian and Ubuntu: sudo apt-get install {string.Join(' ', missing)}"
            );
        if (FindContent() is not { } folder)
            return Refuse(
                NoContent,
                $"There is no content{(content is null ? "" : $" in '{content}'")}.\nMake it with: dotnet run --project src/ContentTool -- build"
            );
        bool isCalled = false;
        // A script does not wait for a folder that is in use, a player's start does. If isCalled
        // comes back true, the message goes to the terminal alone, without a box.
        using var claim = FolderClaim.Take(Paths.Data) ?? (script is null ? FolderClaim.Await(Paths.Data, out isCalled) : null);
        if (claim is null)
        {
            const string Text = "The game is open already.";
            if (!isCalled)
                return Refuse(AlreadyOpen, Text);
            Console.Error.WriteLine(Text);
            return AlreadyOpen;
        }
        // Comes after the claim, so a second start does not write into the log of the game that
        // holds the folder.
        Log.ToFile(Path.Combine(Paths.Data, "log.txt"));
        var reading = Task.Run(() => // while the window opens
        {
            Assets.AddRoot(folder);
            InstalledContent.Mount(folder);
            foreach (string own in touches?.Content ?? [])
                Assets.AddRoot(own, first: true);
        });
        using var window = new GameWindow(App.ProductName, width, height, aspect);
        claim.Called += window.ComeToFront;
        Window.SafeArea = safeArea;
        CorvelSprite.FitDisplay(window.DisplayPixelsHigh);
        // Not below 1: with a Window.Height of 1080, 2160 display pixels give 2, and 720 give 1.
        Texture.LargestDensity = Math.Max(1, window.DisplayPixelsHigh / (float)Window.Height);
        // The game needs the content mounted before it runs. GetResult throws a failure as it was,
        // not wrapped in an AggregateException, so the catches in Run can tell it by its type.
        reading.GetAwaiter().GetResult();
        if (touches is null || slow is not null)
            Sound.Open(); // else sound keeps step with the frames
        if (seed is { } number)
            Engine.Random.Seed(number);
        var report = touches is null ? null : new ScriptReport(touches, pictures);
        var late = slow is { } limit ? new LatePictures(limit) : null;
        window.PictureShown = late is null ? null : late.Look;
        // The list is read in before the game runs and written after it, so that new entries join
        // the old; a missing file counts as empty.
        if (looks is not null)
            Rehearsal.Note(File.Exists(looks) ? File.ReadAllText(looks) : "");
        GameStart.Run(scene);

        // Assigned first, since the handlers below are added to it. They run in that order, so
        // late takes its new baseline after the script's step and the film's picture.
        window.FrameStarting = report is null ? () => AfterFirstPicture(window) : report.Step;
        if (film > 0 && pictures is not null)
            window.FrameStarting += new Film(Path.Combine(pictures, "film"), film).Look;
        if (late is not null)
            window.FrameStarting += late.BeginFrame;
        window.Run(speed);
        late?.Sum();
        if (looks is not null)
            File.WriteAllLines(looks, Rehearsal.Noted);
        bool isLate = late is { Count: > 0 };
        App.Shutdown();
        Sound.Device = new NoSoundDevice();
        if (GameStart.HasFailed)
            return Refuse(
                NoContent,
                "The game's content is damaged. Please start the game again.\nIf this message comes back, install the game anew."
            );
        // Without a script and without a limit for slow pictures neither test can fail, so an
        // ordinary game ends with Fine.
        return isLate || report is { IsFine: false } ? Failed : Fine;
    }

    /// <summary>Beside the program, or where the build puts it.</summary>
    static string? FindContent()
    {
        // A folder named by option is the sole place to look; otherwise the one beside the program
        // comes before the build's, which counts from the current directory. Null means that none
        // holds the catalogue.
        string[] places = content is null
            ? [Path.Combine(AppContext.BaseDirectory, "content"), Path.Combine("build", "content")]
            : [content];
        return Array.Find(places, p => File.Exists(Path.Combine(p, ResourceRoot.CatalogueName)));
    }

    /// <summary>What the child need not wait for.</summary>
    static void AfterFirstPicture(GameWindow window)
    {
        // Called at the start of each frame in a game without a script, so the count is what keeps
        // the rest to the first picture.
        if (Time.FrameCount != 1)
            return;
        Log.Info($"First picture after {(DateTime.Now - Process.GetCurrentProcess().StartTime).TotalSeconds:0.00} s.");
        if (!OperatingSystem.IsWindows() && Assets.ByPath<Texture>("Textures/WindowIcon") is { } icon) // there it is that of the program file
            window.SetIcon(icon);
    }
}
