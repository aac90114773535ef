/*
 * Prepares and starts the complete game for tests. Content is built on first use, once per
 * process, and Start puts it among the asset roots before it reads the options and runs the game.
 */
using System.Runtime.CompilerServices;
using Corvel.ContentTool;
using Corvel.QZB;

namespace Corvel.Game.Tests;

/// <summary>The game as it ships, from its first screen on, without a window.</summary>
static class WholeGame
{
    static readonly Lazy<string> s_content = new(BuildContent);

    /// <summary>
    /// The compiler fills in the path of this source file, so Home works only when called without
    /// an argument from here, and where the source tree still stands.
    /// </summary>
    static string Home([CallerFilePath] string here = "") => Path.GetFullPath(Path.Combine(Path.GetDirectoryName(here)!, "../.."));

    public static string Scripts => Path.Combine(Home(), "tests/Play");

    public static string ScriptFile(string name) => Path.Combine(Scripts, name + ".touches");

    public static string Content => s_content.Value;

    static string BuildContent()
    {
        string made = Path.Combine(Home(), "build/content");
        // The folder must exist before the lock file is opened. A missing folder also throws an
        // IOException, and TakeTurn would wait for ever.
        Directory.CreateDirectory(made);
        // The lock is held until the build is done and this method returns.
        using var turn = TakeTurn(made + ".lock");
        new ContentBuild(Path.Combine(Home(), "content"), made).Run();
        return made;
    }

    /// <summary>The tests of two projects run at once, and both build the content.</summary>
    static FileStream TakeTurn(string file)
    {
        while (true)
            try
            {
                return new FileStream(file, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException)
            {
                Thread.Sleep(100);
            }
    }

    /// <summary>As it ships, there is nothing to promote.</summary>
    public static void SwitchPromotionsOn() => Assets.AddRoot(Path.Combine(Scripts, "promotions"), first: true);

    public static void Start(TestHost host, IReadOnlyList<string> arguments)
    {
        Assets.AddRoot(Content);
        var options = new StartOptions();
        string? scene = null;
        options.Add("scene", "NAME", "", v => scene = v);
        options.Add("seed", "N", "", v => Random.Seed(StartOptions.Whole(v)));
        GameStart.AddOptions(options);
        options.Read(arguments);
        GameStart.Run(scene);
    }
}
