/*
 * Puts a broken Intro film in front of the shipped one and checks that asking for it ends on the
 * screen it was asked from. The root is added before the game starts, so the broken file is found
 * first.
 */
using Corvel.Flow;

namespace Corvel.Game.Tests.Play;

public sealed class BrokenFilmTests
{
    [Theory]
    [InlineData("LandingPage", "LANDING_PAGE", "GO_TO_INTRO_FILM", "")]
    [InlineData("Cafeteria", "MAIN_MENU", "GO_TO_WHATS_HOT_POPUP", "touch Go")] // news stay without their film
    public void Where_a_film_is_broken_the_screen_before_it_comes_back(string scene, string view, string action, string onward)
    {
        using var host = new TestHost();
        string content = Path.Combine(host.DataFolder, "content");
        Directory.CreateDirectory(content + "/Films");
        File.WriteAllText(content + "/Films/Intro.film", "no film at all, but long enough");
        Assets.AddRoot(content);
        // Both errors are announced before the start, as they come while the game runs.
        host.Expect("this is no film");
        host.Expect("there is no FilmClip");
        WholeGame.Start(host, ["--scene", scene]);
        host.Play($"wait view {view} within 20\nwait 2");
        Assert.True(FlowManager.Instance.TriggerAction(action));
        host.Play($"wait 1\n{onward}\nwait view {view} within 10\nwait 1\nexpect view {view}");
    }
}
