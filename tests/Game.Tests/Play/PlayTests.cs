/*
 * Plays each touch script in tests/Play as a test case of its own, on a host without a window. The
 * game content is built on first use and then shared by the cases of the same run.
 */
using System.Runtime.CompilerServices;
using Corvel.ContentTool;
using Corvel.QZB;

namespace Corvel.Game.Tests.Play;

/// <summary>Every script of tests/Play, without a window.</summary>
public sealed class PlayTests
{
    /// <summary>
    /// The compiler fills in the path of this source file, and three folders up from it is the root
    /// of the repository. Moving the file to another depth breaks the paths built on it.
    /// </summary>
    static string Home([CallerFilePath] string here = "") => Path.GetFullPath(Path.Combine(Path.GetDirectoryName(here)!, "../../.."));

    internal static string ScriptFile(string name) => Path.Combine(Home(), "tests/Play", name + ".touches");

    internal static readonly Lazy<string> content = new(() =>
    {
        string made = Path.Combine(Home(), "build/content");
        new ContentBuild(Path.Combine(Home(), "content"), made).Run();
        return made;
    });

    public static TheoryData<string> Scripts => [.. Directory.GetFiles(Path.Combine(Home(), "tests/Play"), "*.touches").Order(StringComparer.Ordinal).Select(f => Path.GetFileNameWithoutExtension(f)!)];

    [Theory, MemberData(nameof(Scripts))]
    public void Plays_to_its_end(string name)
    {
        string file = ScriptFile(name);
        _ = content.Value;
        using var host = new TestHost();
        Assets.AddRoot(content.Value);
        // The handlers have to be added before Read, which calls them with what the script asks
        // for. The seed is therefore set before the game runs, and scene stays null when the
        // script names none.
        var options = new StartOptions();
        string? scene = null;
        options.Add("scene", "NAME", "", v => scene = v);
        options.Add("seed", "N", "", v => Random.Seed(StartOptions.Whole(v)));
        GameStart.AddOptions(options);
        options.Read(TouchScript.FromFile(file).StartOptions);
        GameStart.Run(scene);
        host.Play(file);
    }
}
