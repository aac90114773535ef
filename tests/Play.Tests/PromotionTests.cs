/*
 * Checks when the game asks for promotions and that it carries on afterwards. The tests write
 * configuration into a content folder under the host's data, add it as an asset root, switch
 * promotions on and only then start the game. The first test puts TaleService in place of the real
 * service and compares the calls TaleTeller recorded at each place. The second asks for a
 * promotion late, when a dish is already opening, and expects none to be showing.
 */
using Corvel.Advertising.Helpers;
using Corvel.CorvelNetwork;
using Corvel.Flow;
using Corvel.QZB;

namespace Corvel.Game.Tests.Play;

public sealed class PromotionTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    /// <summary>
    /// What is written here counts only once the content folder has been added as an asset root.
    /// </summary>
    void Write(string file, string text) => TestHost.Write(Path.Combine(host.DataFolder, "content", file), text);

    /// <summary>What was asked since the last time.</summary>
    static string TakeTold()
    {
        // Emptying the list makes each assertion cover only the calls made since the previous one.
        string told = string.Join(", ", TaleTeller.Told);
        TaleTeller.Told.Clear();
        return told;
    }

    /// <summary>The shipped documents start the front; only the service and its places are the test's.</summary>
    [Fact]
    public void The_game_asks_at_each_of_its_places_and_goes_on()
    {
        string[] places = ["Launch", "MainMenu", "HomeButton", "Activity"];
        var entries = places.Select(place =>
            $$"""{"Enabled": true, "Id": "tale", "Type": "Interstitial", "PaidFrequency": 1, "Location": "{{place}}"}"""
        );
        // Joining the places with quotes and commas fills the array between the outer quotes:
        // "Launch", "MainMenu", "HomeButton", "Activity". Each place also gets its own entry in
        // Locations.
        Write(
            "Configs/CorvelNetworkHub.json",
            $$"""
            {"Enabled": true, "PreloadRequired": false, "InterstitialsFirstRun": true,
             "IgnoreTimeLocations": ["{{string.Join("\", \"", places)}}"], "Locations": [{{string.Join(",", entries)}}]}
            """
        );
        // The attribute names the Tales document written next, whose TaleInitializer registers the
        // invented service.
        Write("Initialization/Modules/AdvertisementHelper.asset.xml", """<AdvertisementHelperInitializer _adServices="Tales"/>""");
        Write("Tales.asset.xml", "<TaleInitializer/>");
        Assets.AddRoot(Path.Combine(host.DataFolder, "content"));
        WholeGame.SwitchPromotionsOn();
        WholeGame.Start(host, []);

        host.Play("wait view LEGAL_PROMPT within 10\ntouch Confirm\nwait view LANDING_PAGE within 10");
        Assert.True(AdvertisementHelper.Initialized && AdvertisementHelper.CanToggleAdvertisement);
        // Set by hand, which spares the test a whole dish; SecondComputerTests sees this flag set
        // after a lunchbox has been packed and eaten.
        CustomSaveManager.Instance.CompletedGameLoop = true;
        host.Play("touch Play\nwait view SCHOOL_YARD within 10\nwait view MAIN_MENU within 20\nwait 7");
        // The text fixes the number of loads as well as their order: two before the show here and
        // at HomeButton, one at Activity and MainMenu.
        Assert.Equal("load Launch, load Launch, show Launch", TakeTold());

        host.Play("touch Cupcake\nwait view ADD_INGREDIENTS within 12\nwait 1");
        FlowManager.Instance.TriggerAction("GO_TO_QUIT_POPUP");
        host.Play("wait view QUIT_POPUP\nwait 0.5\ntouch Home\nwait view MAIN_MENU within 20\nwait 7");
        Assert.Equal("load HomeButton, load HomeButton, show HomeButton", TakeTold());

        GameStart.RecipeOpener("Cupcake", 2);
        host.Play("wait view CUSTOM_FOOD_COLORING within 12\nwait 2");
        Assert.Equal("load Activity, show Activity", TakeTold());
        Assert.False(PauseManager.Instance.IsPaused);

        // The full cycle key makes this return count as MainMenu, whereas leaving through the quit
        // popup counted as HomeButton.
        FlowManager.Instance.TriggerAction("GO_TO_MAIN_MENU", new() { [GameConstants.FULL_CYCLE_KEY] = true });
        host.Play("wait view MAIN_MENU within 20\nwait 7");
        Assert.Equal("load MainMenu, show MainMenu", TakeTold());
        host.Play("touch Cupcake\nwait view ADD_INGREDIENTS within 12");
    }

    /// <summary>A slow line: the child has picked a card meanwhile.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(40)]
    public void A_late_promotion_does_not_lie_over_the_next_screen(int frames)
    {
        Write(
            "Configs/CorvelNetworkHub.json",
            """
            {"Enabled": true, "PreloadRequired": false, "InterstitialsFirstRun": true, "IgnoreTimeLocations": ["MainMenu"],
             "Locations": [{"Enabled": true, "Type": "Interstitial", "PaidFrequency": 1, "Location": "MainMenu"}]}
            """
        );
        Assets.AddRoot(Path.Combine(host.DataFolder, "content"));
        WholeGame.SwitchPromotionsOn();
        host.Expect("is not the name of a derived class");
        WholeGame.Start(host, ["--scene", "Cafeteria"]);
        host.Play("wait view MAIN_MENU\nwait 2\ntouch Cupcake\nwait 0.1");
        host.Frames(frames);
        // Called directly, so the test decides the moment: 1 or 40 frames after the wait that
        // follows the card's touch.
        AdvertisementHelper.ShowAdvertisement("MainMenu");
        host.Play("wait view ADD_INGREDIENTS within 12\nwait 1");
        Assert.False(CorvelNetworkHubAdService.MoreCorvelHubIsShowing);
    }
}
