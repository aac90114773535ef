/*
 * Checks that a released game opens the developers' window only when the settings enable it, the
 * device is the makers' own and the right code is typed. Each test builds a DeveloperGame that is
 * no development build and taps at the window's spot. The flow's view shows how far that led:
 * START means that nothing was asked, AGE_GATE that a code is wanted.
 */
using Corvel.Flow;

namespace Corvel.Game.Tests.Developers;

/// <summary>In the game that children have, the developers' window stays shut.</summary>
public sealed class ShippedWindowTests
{
    /// <summary>
    /// The pair with both set to true is left out, since then the taps do lead to the code.
    /// </summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void Taps_do_nothing(bool isEnabled, bool isOwnDevice)
    {
        using var game = new DeveloperGame(false, isEnabled, isOwnDevice, "24680");
        for (int i = 0; i < 5; i++)
            game.Tap();
        game.Host.Seconds(1);
        Assert.Null(DeveloperGame.Window);
        Assert.Equal("START", FlowManager.Instance.CurrentView!.Key);
    }

    [Fact]
    public void Two_taps_or_slow_ones_ask_for_nothing()
    {
        using var game = new DeveloperGame(false, true, true, "24680");
        game.Tap(2);
        // Three touches half a second apart are too slow, and three quick ones at 500,760 are in
        // the wrong place.
        game.Host.Play("wait 0.5\ntouch 1015,760\nwait 0.5\ntouch 1015,760\nwait 0.5\ntouch 1015,760\ntouch 500,760 times 3\nwait 1");
        Assert.Equal("START", FlowManager.Instance.CurrentView!.Key);
    }

    [Fact]
    public void Without_a_code_in_the_build_no_answer_opens_it()
    {
        using var game = new DeveloperGame(false, true, true);
        game.Tap();
        game.Host.Play("wait view AGE_GATE\ntype \"0\"\ntype \"12345\"\ntype \"00000\"\nwait 1.5\ntouch Close\nwait view START");
        Assert.Null(DeveloperGame.Window);
    }

    [Fact]
    public void Twenty_wrong_codes_do_not_open_it_and_the_right_one_does_once_for_this_start()
    {
        using var game = new DeveloperGame(false, true, true, "24680");
        for (int i = 0; i < 20; i += 2)
        {
            game.Tap();
            // Types two wrong codes per visit, after which the game is back at START. The ten
            // rounds run from 24681 to 24700 and so never hit 24680.
            game.Host.Play($"wait view AGE_GATE\ntype \"{24681 + i}\"\nwait 1.2\ntype \"{24682 + i}\"\nwait view START");
            Assert.Null(DeveloperGame.Window);
        }
        game.Tap();
        game.Host.Play("wait view AGE_GATE\ntype \"24680\"\nwait view START\nwait object HomePage");
        game.Host.Play("touch Header/Close\nwait not object HomePage");
        // The code was accepted before, so these taps open the window directly and the view stays
        // START.
        game.Tap();
        game.Host.Play("wait object HomePage\nexpect view START");
    }

    [Fact]
    public void Its_makers_see_only_the_tabs_that_are_allowed()
    {
        using var game = new DeveloperGame(false, true, true, "24680", "Home");
        game.Tap();
        game.Host.Play("wait view AGE_GATE\ntype \"24680\"\nwait view START\nwait object HomePage");
        // The window is already open, so this only asks for the tab. Marketing is not among the
        // allowed names, and the home page stays.
        game.Open("Marketing");
        game.Host.Play("expect object HomePage\nexpect not object MarketingPage\ntouch AllTabs");
    }
}
