/*
 * Lays a delivered file over the shipped content and follows the verdict on it in current.txt
 * while a child plays as far as a dish. Harmless content must end as good and a broken scene or
 * recipe as bad, with the main menu reached in each case.
 */
using Corvel.Downloads.Updates;

namespace Corvel.Game.Tests.Play;

/// <summary>The game begins with content that a host has delivered.</summary>
public sealed class UpdatedContentTests : IDisposable
{
    const string NoScreen = "<scene><object name='Nothing'/></scene>";

    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData("new.txt", "new", "good")]
    [InlineData("Scenes/AddIngredientsStep.scene.xml", NoScreen, "bad")]
    [InlineData("Scenes/SchoolYard.scene.xml", NoScreen, "bad")]
    [InlineData("XML/Recipes/Cupcake.xml", "<recipe><steps/></recipe>", "bad")]
    public void Only_what_a_child_has_cooked_with_stays(string file, string text, string verdict)
    {
        string home = Path.Combine(Paths.Data, "Installed");
        string delivered = Path.Combine(home, "1", file);
        Directory.CreateDirectory(Path.GetDirectoryName(delivered)!);
        File.WriteAllText(delivered, text);
        File.WriteAllText(Path.Combine(home, "current.txt"), $"{App.Version} 1");
        // The verdict is the last word of the file: "1" at the start, "0" once the legal prompt
        // has been up for a second, then "good" or "bad".
        string Verdict() => File.ReadAllText(Path.Combine(home, "current.txt")).Split(' ')[^1];
        host.Expect("the scene's root is named");
        host.Expect("has no steps");
        InstalledContent.Mount(WholeGame.Content);
        WholeGame.Start(host, []);
        Assert.Equal("1", Verdict()); // whoever closes the game now may try again
        host.Play("wait view LEGAL_PROMPT within 10\nwait 1");
        Assert.Equal("0", Verdict());
        host.Play("touch Confirm\nwait view LANDING_PAGE within 10\ntouch Play\nwait 3");
        // The row that breaks this scene has no school yard to wait for or skip.
        if (file != "Scenes/SchoolYard.scene.xml")
            host.Play("wait view SCHOOL_YARD within 10\ntouch Skip");
        host.Play("wait view MAIN_MENU within 20\nwait 6\ntouch Cupcake");
        Assert.True(host.Until(() => Verdict() == verdict, 20), Verdict());
    }
}
