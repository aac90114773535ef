/*
 * Plays the title screen with its drawer of other games, by touch scripts and by direct calls.
 * Enter writes the documents a test needs, sets the launch count, starts the game, and lets a
 * recorder listen to the logged events. The tests then compare the drawer's state, the objects on
 * screen and the recorded facts. Documents must be written before Enter, because the game reads
 * them as it starts, while pictures may arrive later.
 */
using System.Diagnostics;
using Corvel.Analytics;
using Corvel.CorvelNetwork;
using Corvel.Flow;
using Corvel.Saving;
using Corvel.TouchInput;
using static Corvel.CorvelNetwork.CrossPromoController.eState;

namespace Corvel.Game.Tests.Play;

/// <summary>The drawer with other games on the title.</summary>
public sealed class DrawerTests : IDisposable
{
    sealed class Recorder : IEventHandler
    {
        public readonly List<(string Name, Dictionary<string, string> Facts)> Events = [];

        /// <summary>
        /// Keeps a copy, so that a dictionary the game goes on using cannot change what was
        /// recorded. Null parameters become an empty set of facts.
        /// </summary>
        public void OnEventLogged(string eventName, Dictionary<string, string>? parameters, bool isAllowed) =>
            Events.Add((eventName, new(parameters ?? [])));

        public Dictionary<string, string> Last(string name) => Events.Last(e => e.Name == name).Facts;
    }

    readonly TestHost host = new();
    readonly Recorder told = new();

    public void Dispose() => host.Dispose();

    string Write(string file, string text)
    {
        string path = Path.Combine(host.DataFolder, "content", file);
        TestHost.Write(path, text);
        return path;
    }

    /// <summary>The title at this start of the game, with a document of the drawer's own.</summary>
    CrossPromoDrawer Enter(int launches, string? document = null)
    {
        // Without a document of its own, a test gets the drawer's settings from the promotions
        // folder or the content.
        if (document is not null)
            Write("Configs/CorvelNetworkDrawer.json", document);
        // Keeps the legal popup from covering the title.
        Write("Configs/LegalPopup.json", """{"Enabled": false}""");
        Assets.AddRoot(Path.Combine(host.DataFolder, "content"));
        WholeGame.SwitchPromotionsOn();
        // The game counts this start itself, so the count saved before it is one lower.
        SaveManager.Instance.Save(CrossPromoDrawer.LaunchCountKey, launches - 1);
        WholeGame.Start(host, []);
        host.Play("wait 1\nwait view LANDING_PAGE within 10\nwait 1");
        // The recorder joins only once the title is up, so it holds nothing of what was told on
        // the way there.
        CorvelTelemetry.AddEventHandler(told);
        return CrossPromoDrawer.Instance;
    }

    /// <summary>
    /// LandingPage is hidden until 99 so that the title leaves the drawer alone while the test
    /// moves it from place to place. DestroyCrossPromoOnDisable is off because the same drawer is
    /// disabled and enabled over and over.
    /// </summary>
    const string Places = """
        {"DestroyCrossPromoOnDisable": false, "AutoOpenTime": 0, "HideTrayIfNoContent": true, "AppDetails": ["MMT", "OTW"], "Locations": {
            "LandingPage": {"TrayHiddenUntilCount": 99},
            "Usual": {},
            "Rare": {"TrayHiddenUntilCount": 1, "TrayClosedUntilCount": 3, "TrayOpenFrequency": 2},
            "Loops": {"FrequencyCountType": "GAME_LOOPS"},
            "Once": {"TrayHiddenUntilCount": 0, "MaxCountTrayOpenPerSession": 1},
            "Later": {"SkipUntilSessionCount": 5},
            "Off": {"Enabled": false}
        }}
        """;

    /// <summary>
    /// Rare shows the rules together: below 1 there is no button, below 3 only the button, and from
    /// 3 on it opens every second time, so 3 and 5 open while 4 hides. Loops does not go by
    /// launches, so 9 of them do not open it.
    /// </summary>
    [Fact]
    public void Each_place_decides_by_its_count_how_the_drawer_begins()
    {
        var drawer = Enter(1, Places);
        // The order matters for Once: its first entry uses up the one opening a session allows, so
        // the same count hides the drawer the second time.
        foreach (
            var (place, count, state) in ((string, int, CrossPromoController.eState)[])
                [
                    ("Usual", 1, HIDE_IMMEDIATE_WITHOUT_TRAY_BUTTON),
                    ("Usual", 2, SHOW),
                    ("Rare", 0, HIDE_IMMEDIATE_WITHOUT_TRAY_BUTTON),
                    ("Rare", 2, HIDE_WITH_TRAY_BUTTON),
                    ("Rare", 3, SHOW),
                    ("Rare", 4, HIDE_IMMEDIATE_WITHOUT_TRAY_BUTTON),
                    ("Rare", 5, SHOW),
                    ("Loops", 9, HIDE_IMMEDIATE_WITHOUT_TRAY_BUTTON),
                    ("Once", 7, SHOW),
                    ("Once", 7, HIDE_IMMEDIATE_WITHOUT_TRAY_BUTTON),
                    ("Later", 4, HIDE_IMMEDIATE_WITHOUT_TRAY_BUTTON),
                    ("Later", 5, SHOW),
                    ("Off", 9, HIDE_IMMEDIATE_WITHOUT_TRAY_BUTTON),
                ]
        )
        {
            drawer.Disable();
            // The count is changed while the drawer is disabled, because it is Enable that decides
            // by it.
            SaveManager.Instance.Save(CrossPromoDrawer.LaunchCountKey, count);
            drawer.Enable(place);
            host.Seconds(1);
            // Place and count stand on both sides only so that a failure names the case.
            Assert.Equal((place, count, state), (place, count, drawer.CurrentState));
        }
        Assert.Equal("startOpen", told.Last("DisplayCrossPromoDrawer")["open_reason"]);
    }

    [Fact]
    public void A_visit_is_told_in_sum()
    {
        Enter(3);
        // An opening of somewhat over 2.6 seconds is told as 3 whole seconds.
        host.Play("touch OpenDrawer\nwait 2.6\ntouch HideDrawer\nwait 1");
        Assert.Equal(("3", "player"), (told.Last("CloseCrossPromoDrawer")["duration"], told.Last("CloseCrossPromoDrawer")["close_reason"]));
        host.Play("touch OpenDrawer\nwait 1\ntouch OTW\nwait view AGE_GATE\nwait 0.5\nkey Escape\nwait view LANDING_PAGE\nwait 0.3");
        Assert.Equal("CANCELLED", told.Last("CloseExitGate")["close_reason"]);
        host.Play("touch MMT\nwait view AGE_GATE\nwait 1\ntouch value Gate AgeGate.Challenge.RightShirt\nwait view LANDING_PAGE\nwait 0.5");
        Assert.Equal("Apps/MMT/icon_1.png", told.Last("OpenCNPromptDrawer")["app_name_details"]);
        host.Play("touch Play\nwait view SCHOOL_YARD");
        var sum = told.Last("CloseLandingPage");
        Assert.Equal(("Play", "true", "6"), (sum["close_reason"], sum["drawer_displayed"], sum["nb_icons_displayed"]));
        // The positions keep both taps, OTW at 2 and then MMT at 1. The list and number of tapped
        // icons hold only MMT, as the gate for OTW was cancelled.
        Assert.Equal(("2,1", "MMT", "1"), (sum["position_game_tapped"], sum["list_icons_tapped"], sum["nb_icons_tapped"]));
        Assert.EndsWith("_Ico_Dra_LandingPage", sum["campaign_name"]);
        Assert.Equal(("1", "5", "true"), (sum["rta_maxpersession"], sum["rta_minloopslifetime"], sum["rta_showratingspopup"]));
        Assert.True(CrossPromoDrawer.IsInstanceNull);
    }

    [Fact]
    public void Without_a_browser_the_game_says_so_and_goes_on()
    {
        Enter(3);
        // Stands for a system where no browser opens. The game then shows a page of its own, which
        // must close and leave the title usable.
        Web.Opened = _ => false;
        host.Play("touch OpenDrawer\nwait 1\ntouch MMT\nwait view AGE_GATE\nwait 1\ntouch value Gate AgeGate.Challenge.RightShirt");
        host.Play(
            "wait object Page within 5\nwait 0.5\ntouch Frame/Close\nwait not object Page\nwait 0.5\ntouch Play\nwait view SCHOOL_YARD"
        );
    }

    [Fact]
    public void A_game_whose_picture_is_missing_comes_when_that_has_arrived()
    {
        Write(
            "Configs/CorvelNetworkCreatives.json",
            """{"Creatives": {"MMT": {"IconURI": [{"URI": "Apps/MMT/icon_1.png"}]}, "NEW": {"IconURI": [{"URI": "Apps/NEW/icon.png"}]}}}"""
        );
        Enter(
            3,
            """{"HideTrayIfNoContent": true, "AppDetails": ["NEW", "MMT"], "Locations": {"LandingPage": {"TrayHiddenUntilCount": 0, "AllowTrayToClose": true}}}"""
        );
        host.Play("wait object MMT\nexpect not object NEW\ntouch HideDrawer\nwait 1");
        // The picture arrives while the drawer is hidden. The empty file written first provides
        // the path, which is why the copy has to overwrite.
        string icon = Write("network/prod/Apps/NEW/icon.png", "");
        File.Copy(Path.Combine(WholeGame.Content, "network/prod/Apps/OTW/icon_1.png"), icon, true);
        host.Play("touch CloseDrawer\nwait 1\nexpect object NEW\nexpect object MMT");
    }

    [Fact]
    public void A_drawer_that_could_be_empty_is_filled()
    {
        // HideTrayIfNoContent is left out here, and both games must still be in the drawer.
        Enter(3, """{"AppDetails": ["MMT", "OTW"], "Locations": {"LandingPage": {"TrayHiddenUntilCount": 0}}}""");
        host.Play("expect object MMT\nexpect object OTW");
    }

    [Fact]
    public void The_drawer_shows_itself_with_its_first_picture()
    {
        Write("Configs/CorvelNetworkCreatives.json", """{"Creatives": {"NEW": {"IconURI": [{"URI": "Apps/NEW/icon.png"}]}}}""");
        Enter(
            3,
            """{"HideTrayIfNoContent": true, "AppDetails": ["NEW"], "Locations": {"LandingPage": {"TrayHiddenUntilCount": 0, "TrayClosedUntilCount": 9}}}"""
        );
        // At launch 3 of 9 the drawer should be closed with its button showing, but without a
        // single picture the button stays away too.
        host.Play("wait 1\nexpect not object OpenDrawer");
        string icon = Write("network/prod/Apps/NEW/icon.png", "");
        File.Copy(Path.Combine(WholeGame.Content, "network/prod/Apps/OTW/icon_1.png"), icon, true);
        // With the picture in place the connection is lost for a second and returns, and the
        // button must appear within three seconds of that.
        Reach.Forced = Reachability.None;
        host.Seconds(1);
        Reach.Forced = Reachability.Network;
        host.Play("wait object OpenDrawer within 3\nwait 1\ntouch OpenDrawer\nwait object NEW");
    }

    [Theory]
    [InlineData("key Escape\nwait view DIALOG_PROMPT")]
    [InlineData("touch OpenDrawer\nwait 1\ntouch MMT\nwait view AGE_GATE")]
    public void A_question_over_the_title_waits_for_who_leaves_the_window(string asks)
    {
        Enter(3);
        host.Play(asks + "\nwait 1");
        // Remembers which question is open, since leaving and coming back must neither close it
        // nor count as leaving the title.
        string question = FlowManager.Instance.CurrentView!.Key;
        App.SetPaused(true);
        App.SetPaused(false);
        host.Play($"wait 1\nexpect view {question}\nkey Escape\nwait view LANDING_PAGE\nwait 1\ntouch Play\nwait view SCHOOL_YARD");
        Assert.Single(told.Events, e => e.Name == "CloseLandingPage");
    }

    /// <summary>Whatever is touched on the title, in whatever order: the game goes on to the yard, once.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void A_random_walk_always_leads_on_to_play_and_only_once(int seed)
    {
        Enter(3);
        // A fixed seed gives the same walk each time, so a failing step can be repeated.
        var chance = new System.Random(seed);
        int visits = 0;
        // Lines joined by "and" touch two things at once, which is how a double tap or two rival
        // buttons are tried. Many deeds find no target on the current screen, and Try lets those
        // pass.
        string[] deeds =
        [
            "touch OpenDrawer",
            "touch OpenDrawer\nand touch OpenDrawer",
            "touch CloseDrawer",
            "touch HideDrawer",
            "touch MMT",
            "touch MMT\nand touch OTW",
            "touch TBH\nand touch HideDrawer",
            "touch value Gate AgeGate.Challenge.WrongShirt",
            "touch value Gate AgeGate.Challenge.RightShirt",
            "touch Gate/Back",
            "key Escape",
        ];
        for (int step = 0; step < 200; step++)
        {
            if (chance.Next(12) == 0)
                Reach.Forced = chance.Next(5) == 0 ? Reachability.None : Reachability.Network;
            string deed = deeds[chance.Next(deeds.Length)];
            Try(deed);
            host.Frames(chance.Next(40));
            Assert.True(IsListening(), $"the game is deaf after step {step}, {deed}");
        }
        // Makes sure the walk did reach the gate several times and did not just touch nothing.
        Assert.True(told.Events.Count(e => e.Name == "CloseExitGate") > 3);
        host.Seconds(1);
        // Escape closes one screen at a time, so up to four are used to get back to the title.
        for (int i = 0; i < 4 && FlowManager.Instance.CurrentView!.Key != "LANDING_PAGE"; i++)
            host.Play("key Escape\nwait 1.5");
        // With even seeds, Play has to win against a game tapped in the same moment. The pause
        // right after falls into the change of screens.
        Try(seed % 2 == 0 ? "touch Play\nand touch MMT" : "touch Play", 20);
        App.SetPaused(true);
        App.SetPaused(false);
        string last = "";
        host.Until(
            () =>
            {
                string now = FlowManager.Instance.CurrentView?.Key ?? "";
                // Counts arrivals and not frames: the yard adds one only when the view before it
                // was another.
                visits += now == "SCHOOL_YARD" && last != now ? 1 : 0;
                last = now;
                return now == "MAIN_MENU";
            },
            40
        );
        Assert.Equal(("MAIN_MENU", 1), (last, visits));
        Assert.Single(told.Events, e => e.Name == "CloseLandingPage");
    }

    /// <summary>A screen that is being loaded takes real time, however fast the frames run.</summary>
    bool IsListening()
    {
        // Each round runs up to one second of game time, which may pass in an instant. Only five
        // seconds on the real clock mean that the game no longer listens.
        var real = Stopwatch.StartNew();
        while (!host.Until(() => TouchManager.Instance.IsHandlingTouches, 1))
            if (real.Elapsed.TotalSeconds > 5)
                return false;
        return true;
    }

    void Try(string lines, int frames = 12)
    {
        // The script gets a limited number of frames and is then dropped, finished or not, so a
        // missing target does not fail the test.
        var script = TouchScript.FromText(lines);
        while (frames-- > 0 && script.Step())
            host.Frame();
    }
}
