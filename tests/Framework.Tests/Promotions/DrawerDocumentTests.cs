/*
 * Checks how the cross-promotion drawer turns its document into a row of games and a set of
 * places. The constructor first makes the creatives known, since a game without them is left out.
 * Each Read then loads into the same drawer, so later documents meet the state that earlier ones
 * left. Positions and launch counts pass through SaveManager, where the tests plant values before
 * the code picks them up.
 */
using Corvel.CorvelNetwork;
using Corvel.Downloads.Requests.Configurations;
using Corvel.Saving;

namespace Corvel.Framework.Tests.Promotions;

public sealed class DrawerDocumentTests : IDisposable
{
    readonly TestHost host = new();
    readonly CrossPromoConfiguration drawer = DataAsset.Create<CrossPromoConfiguration>();

    public DrawerDocumentTests()
    {
        string games = string.Join(",", "A B C D E F ZLP".Split(' ').Select(app => $"\"{app}\": {{}}"));
        DataAsset.Create<CorvelNetworkCreativesConfiguration>().LoadFromJsonString("{\"Creatives\": {" + games + "}}");
    }

    public void Dispose() => host.Dispose();

    string Read(string apps, string more = "")
    {
        string names = string.Join(",", apps.Split(' ').Select(app => $"\"{app}\""));
        drawer.LoadFromJsonString($$"""{"AppDetails": [{{names}}] {{more}}}""");
        return string.Join(' ', drawer.AppDetails.Keys);
    }

    /// <summary>
    /// B and D are installed and therefore left out, or put last when shown. In the fourth row
    /// UNKNOWN and the second A also fall away, leaving A C E F, which the limit cuts to three. In
    /// the last row A C E F is turned by 2 into E F A C before ZLP takes the fifth place.
    /// </summary>
    [Theory]
    [InlineData("A B C D E", "", "A C E")]
    [InlineData("A B C D E", ", \"ShowInstalledApps\": true", "A C E B D")]
    [InlineData("A B C D E", ", \"ShowInstalledApps\": true, \"ReprioritizeInstalledApps\": false", "A B C D E")]
    [InlineData("B A C UNKNOWN E F A", ", \"MaxNbIconToShow\": 3", "A C E")]
    [InlineData("ZLP A C E F", "", "A C E F ZLP")]
    [InlineData("ZLP A C", "", "A C ZLP")]
    [InlineData("A C E ZLP F", ", \"CycleType\": \"resumecycle\"", "E F A C ZLP")]
    public void Games_are_chosen_and_ordered(string apps, string more, string shown)
    {
        CorvelNetworkService.UserTelemetry = new() { ListOfInstalledApps = "B,D" };
        SaveManager.Instance.Save(CrossPromoConfiguration.Keys.AppPositionSaveKey, 2);
        Assert.Equal(shown, Read(apps, more));
    }

    [Fact]
    public void Games_take_turns_from_one_opening_to_the_next()
    {
        SaveManager.Instance.Save(CrossPromoConfiguration.Keys.AppPositionSaveKey, 9);
        // The saved place 9 lies beyond four games, so the row begins at A.
        Assert.Equal("A B C D", Read("A B C D", ", \"CycleType\": \"ResumeCycle\""));
        drawer.SaveAppCycleSettings();
        Assert.Equal("B C D E A", Read("A B C D E", ", \"CycleType\": \"ResumeCycle\""));
        // With SessionCycle the reading itself moves the start on, from B to C and then to D, with
        // no save in between.
        Assert.Equal("C D A B", Read("A B C D", ", \"CycleType\": \"SessionCycle\""));
        Assert.Equal("D A B C", Read("A B C D", ", \"CycleType\": \"SessionCycle\""));
    }

    [Fact]
    public void A_later_document_keeps_the_places_and_what_they_have_shown()
    {
        Read(
            "A",
            """, "Locations": {"Title": {"FrequencyCountType": 1, "TrayOrientation": "TOP"}, "Yard": {"FrequencyCountType": "SHOWN"}, "Bad": 3}"""
        );
        // The number 3 is no description of a place, so Bad is dropped. Yard stays, and its
        // unknown "SHOWN" is read as LAUNCHES.
        Assert.Equal(["Title", "Yard"], drawer.Locations.Keys.Order());
        Assert.Equal(CrossPromoLocation.FrequencyType.LAUNCHES, drawer.Locations["Yard"].FrequencyCountType);
        drawer.Locations["Title"].CurrentCountTrayStartedOpen = 2;
        Read("A B");
        var title = drawer.Locations["Title"];
        Assert.Equal(
            (CrossPromoLocation.FrequencyType.GAME_LOOPS, CrossPromoUI.eScreenPosition.TOP),
            (title.FrequencyCountType, title.TrayOrientation)
        );
        // Title's count of 2 outlives both later documents and now meets a limit of 2, so the tray
        // may not start open again.
        Read("A", """, "Locations": {"Title": {"MaxCountTrayOpenPerSession": 2}}""");
        Assert.False(drawer.Locations["Title"].TrayCanStartOpen);
    }

    /// <summary>
    /// The highest count kept is 2147483646, one below the largest int. From there the next launch
    /// gives 0 instead of overflowing.
    /// </summary>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(2147483645, 2147483646)]
    [InlineData(2147483646, 0)]
    [InlineData(2147483647, 0)] // damaged: a count below 0 would hide the title page
    public void Launches_are_counted_without_end(int before, int after)
    {
        SaveManager.Instance.Save(CrossPromoDrawer.GameLoopsCountKey, before);
        CrossPromoDrawer.GameLoopCompleted();
        // The fallback of -1 tells a count that was never saved from a saved 0.
        Assert.Equal(after, SaveManager.Instance.Load(CrossPromoDrawer.GameLoopsCountKey, -1));
        Assert.True(CrossPromoDrawer.IsInstanceNull);
    }
}
