/*
 * Follows the hub of other games from its button through cards, films and the parental gate, and
 * checks that the game stays playable. Enter starts the cafeteria with promotions and then puts a
 * Witness in front of the input service, so that tests can see which locks are held. Configuration
 * is changed either by documents in an asset root added before the start or directly on the loaded
 * objects while the game runs.
 */
using Corvel.Advertising.Helpers;
using Corvel.Configurations.Filtering;
using Corvel.CorvelNetwork;
using Corvel.Downloads.Requests.Configurations;
using Corvel.Flow;
using Corvel.Game.Tests.Film;
using Corvel.QZB.Inputs;
using Corvel.Settings.Configurations;
using Corvel.TouchInput;
using Corvel.Video;

namespace Corvel.Game.Tests.Play;

public sealed class HubTests
{
    /// <summary>Knows who holds the game's input.</summary>
    sealed class Witness(IInputService own) : IInputService
    {
        public readonly HashSet<string> Locks = [];
        public int TimesLocked;

        public void AddHandler(IInputHandler handler) => own.AddHandler(handler);

        public void ClearInput() => own.ClearInput();

        public void SetInputEnabled(bool isEnabled, string lockerID, bool clearInputs = true)
        {
            // A locker that locks twice is counted once, and one unlock frees it. Each call still
            // goes on to the real service, so the game behaves as it would without the witness.
            if (isEnabled)
                Locks.Remove(lockerID);
            else if (Locks.Add(lockerID))
                TimesLocked++;
            own.SetInputEnabled(isEnabled, lockerID, clearInputs);
        }
    }

    static Witness Enter(TestHost host)
    {
        WholeGame.SwitchPromotionsOn();
        WholeGame.Start(host, ["--scene", "Cafeteria"]);
        host.Play("wait view MAIN_MENU\nwait object HubButton\nwait 2");
        // The real service exists only after the start, and the witness needs it to pass calls on.
        // Locks taken before this point are not seen.
        var witness = new Witness(CoreServices.Get<IInputService>()!);
        CoreServices.Set<IInputService>(witness);
        return witness;
    }

    static void Try(TestHost host, string line, int frames = 12)
    {
        var script = TouchScript.FromText(line);
        while (frames-- > 0 && script.Step())
            host.Frame();
    }

    /// <summary>Whatever happens between button, hub and gate: a lock ends with its tap, and a child can always go on to cook.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void A_random_walk_never_leaves_the_game_deaf(int seed)
    {
        // The seed goes to the host as well as to the walk below, so that a failing run can be
        // repeated.
        using var host = new TestHost(seed);
        var witness = Enter(host);
        var chance = new System.Random(seed);
        int shown = 0;
        var campaigns = CorvelNetworkHubAdService.Configuration!.Locations;
        // SetApps empties and refills the configuration's own list, so a copy is needed to put the
        // games back.
        var all = campaigns.ToArray();
        void SetApps(bool areThere)
        {
            campaigns.Clear();
            campaigns.AddRange(areThere ? all : []);
        }
        AdvertisementHelper.OnAdSuccess += () => shown++;
        // A deed is picked evenly among fifteen. Load stands there twice, so it comes up two times
        // in fifteen.
        Action[] deeds =
        [
            () => Try(host, "touch HubButton"),
            () => Try(host, "touch HubButton\nand touch HubButton"),
            () => Try(host, $"touch Icon #{chance.Next(1, 7)}"),
            () => Try(host, "touch Icon\nand touch Icon #2"),
            () => Try(host, "touch Card/Close"),
            () => Try(host, "touch value Gate AgeGate.Challenge.WrongShirt"),
            () => Try(host, "touch value Gate AgeGate.Challenge.RightShirt"),
            () => Try(host, "touch Gate/Back"),
            () => Try(host, "key Escape"),
            () => Reach.Forced = chance.Next(5) == 0 ? Reachability.None : Reachability.Network,
            () =>
            {
                App.SetPaused(true);
                App.SetPaused(false);
            },
            () => AdvertisementHelper.AreAdvertisementsEnabled = chance.Next(4) > 0,
            () => SetApps(chance.Next(4) > 0),
            () => CorvelNetworkHubButtonManager.Instance.Configuration!.Load(), // as the cafeteria does when a screen over it closes
            () => CorvelNetworkHubButtonManager.Instance.Configuration!.Load(),
        ];
        for (int step = 0; step < 400; step++)
        {
            deeds[chance.Next(deeds.Length)]();
            host.Frames(chance.Next(40));
            // Only the button's own lock must end within three seconds. Others may last longer,
            // for instance while a screen is open.
            bool isFree = host.Until(() => !witness.Locks.Contains(CNButtonInputComponent.LockID), 3);
            Assert.True(isFree, $"the game is deaf after step {step}");
        }

        // Undoes what the walk may have switched off, so that the end is judged with connection,
        // advertisements and games all present.
        Reach.Forced = null;
        AdvertisementHelper.AreAdvertisementsEnabled = true;
        SetApps(true);
        host.Seconds(3);
        for (int i = 0; i < 4 && FlowManager.Instance.CurrentView!.Key != "MAIN_MENU"; i++)
            host.Play("key Escape\nwait 1.5");
        if (CorvelNetworkHubAdService.MoreCorvelHubIsShowing)
            host.Play("touch Card/Close\nwait 1");
        // A walk that hardly opened the hub would prove nothing, so it must have been shown and
        // locked more than three times.
        Assert.True(shown > 3 && witness.TimesLocked > 3, $"the hub was seen {shown} times after {witness.TimesLocked} taps");
        // Now no locker at all may be left, and a recipe must open from the menu.
        Assert.Empty(witness.Locks);
        Assert.True(TouchManager.Instance.IsHandlingTouches);
        host.Play("touch Cupcake\nwait view ADD_INGREDIENTS within 12\nexpect not object HubButton");
    }

    [Fact]
    public void A_listener_that_fails_does_not_keep_the_hub_shut()
    {
        using var host = new TestHost();
        var witness = Enter(host);
        host.Expect("not now");
        static void Fail() => throw new InvalidOperationException("not now");
        var button = CorvelNetworkHubButtonManager.Instance;
        // Both events get a listener that throws, one for the tap and one for the opening. The hub
        // must open all the same, and the lock taken for the tap must be given back.
        button.CorvelNetworkHubButtonTapped += Fail;
        button.CorvelNetworkHubButtonOpening += Fail;
        host.Play("touch HubButton\nwait object Card/Close within 5");
        Assert.Empty(witness.Locks);
    }

    [Fact]
    public void The_button_leads_to_the_hub_also_when_documents_were_read_again()
    {
        using var host = new TestHost();
        Enter(host);
        // The statuses are updated while the button is already on screen, and the next tap must
        // still find its way to the hub.
        FilterStatusHandler.UpdateFilterStatuses();
        host.Play("touch HubButton\nwait object Card/Close within 5");
    }

    [Fact]
    public void A_game_without_a_picture_does_not_keep_the_button_away()
    {
        using var host = new TestHost();
        string root = host.DataFolder + "/more";
        // NEW comes first in the list but has no picture. The button has to make do with MMT.
        TestHost.Write(
            root + "/Configs/CorvelNetworkHubButton.json",
            """{"Apps": ["NEW", "MMT"], "Locations": {"MainMenu": {"EnabledForPaidUser": true, "ButtonTypes": ["Simple"]}}}"""
        );
        Assets.AddRoot(root);
        Enter(host);
        host.Play("touch HubButton\nwait object Card/Close within 5");
    }

    [Fact]
    public void Where_the_child_works_the_button_leaves_the_tray_free()
    {
        using var host = new TestHost();
        const string Document = "Configs/CorvelNetworkHubButton.json";
        string more = Path.Combine(host.DataFolder, "content");
        string shipped = File.ReadAllText(Path.Combine(WholeGame.Content, Document));
        // Turns the button on for paid users in the shipped text. The replacement depends on the
        // exact spacing there: if it does not match, the document stays as it is and the wait for
        // HubButton fails.
        TestHost.Write(Path.Combine(more, Document), shipped.Replace("PaidUser\": false", "PaidUser\": true"));
        WholeGame.SwitchPromotionsOn();
        Assets.AddRoot(more, first: true);
        WholeGame.Start(host, ["--recipe", "Lunchbox"]);
        // The touches on the container and on Next must reach them, which fails if the button lies
        // over either.
        host.Play("wait view LUNCH_BOX_SHAPE within 20\nwait object HubButton\nwait 2\ntouch ItemContainer1\nwait 1\ntouch Next/Button");
    }

    [Fact]
    public void The_button_goes_when_a_parent_refuses_promotions_and_comes_back()
    {
        using var host = new TestHost();
        Enter(host);
        // Refusing comes first and allowing second within the same game, so the button has to
        // return without a restart.
        foreach (bool isAllowed in (bool[])[false, true])
        {
            FlowManager.Instance.TriggerAction("GO_TO_SETTINGS");
            host.Play("wait view SETTINGS within 5\nwait 0.5");
            UserPreferences.SetAdvertisementsEnabled(isAllowed);
            host.Play($"key Escape\nwait view MAIN_MENU within 5\nwait {(isAllowed ? "" : "not ")}object HubButton within 3");
        }
    }

    /// <summary>A film has the screen to itself, stands while the gate asks, and gives everything back.</summary>
    [Fact]
    public void A_film_promotes_a_game()
    {
        using var host = new TestHost();
        using var reel = new Reel(host);
        string root = host.DataFolder + "/more/";
        Directory.CreateDirectory(root + "Configs");
        Directory.CreateDirectory(root + "network/prod/Apps/MMT");
        File.Copy(reel.MakeFile(12), root + "network/prod/Apps/MMT/video_1.film");
        // The close button is held back for 3 seconds. HomeButton is freed from the time limits,
        // so the film can be asked for soon after the start.
        File.WriteAllText(
            root + "Configs/CorvelNetworkHub.json",
            """
            {"Enabled": true, "PreloadRequired": false, "InterstitialsFirstRun": true, "IgnoreTimeLocations": ["HomeButton"],
             "Locations": [{"Enabled": true, "Type": "Video", "PaidFrequency": 1, "Location": "HomeButton", "CloseButtonTimer": 3}]}
            """
        );
        File.WriteAllText(
            root + "Configs/CorvelNetworkHubCampaign.json",
            """{"Campaigns": {"Interstitial": {"Locations": ["HomeButton"], "Apps": ["MMT"], "SuppressExitGateOnSuccess": false}}}"""
        );
        File.WriteAllText(
            root + "Configs/CorvelNetworkCreatives.json",
            """
            {"Creatives": {"MMT": {"StoreKey": "com.corvel.mmt", "IconURI": [{"URI": "Apps/MMT/icon_1.png"}],
             "VideoURI": [{"URI": "Apps/MMT/video_1.film"}]}}}
            """
        );
        Assets.AddRoot(root);
        WholeGame.SwitchPromotionsOn();
        WholeGame.Start(host, ["--scene", "Cafeteria"]);
        host.Play("wait view MAIN_MENU\nwait 5\nexpect not object VideoPopupTrigger"); // no recipe was left
        AdvertisementHelper.ShowAdvertisement("HomeButton");
        host.Play("wait object VideoPopupTrigger within 20");
        CorvelVideoPlayer film = SceneObject.FindFirst<CorvelVideoPlayer>()!;
        Assert.True(reel.Wait(() => film.VideoPlaying));
        // The main camera is gone while the film has the screen, and must be back once the film is
        // closed.
        Assert.Null(Camera.Main);
        // Escape must not end the film. After one second the close button is still missing, and it
        // has to come within the next four.
        host.Play("key Escape\nwait 1\nexpect object VideoPopupTrigger\nexpect not object Card/Close\nwait object Card/Close within 4");

        host.Play("touch More\nwait view AGE_GATE within 5\nwait 0.5");
        // The film stands while the gate is open and goes on when the parent turns back.
        Assert.True(film.IsPaused);
        host.Play("touch Gate/Back\nwait view MAIN_MENU within 5\nwait 0.5");
        Assert.True(film.VideoPlaying);

        host.Play("touch Card/Close\nwait not object VideoPopupTrigger within 2\nwait 1");
        Assert.NotNull(Camera.Main);
        host.Play("touch Cupcake\nwait view ADD_INGREDIENTS within 12");
    }

    [Fact]
    public void What_was_prepared_is_shown_and_nothing_else()
    {
        using var host = new TestHost();
        string root = host.DataFolder + "/more/";
        Directory.CreateDirectory(root + "Configs");
        File.WriteAllText(
            root + "Configs/CorvelNetworkHub.json",
            """
            {"Enabled": true, "PreloadRequired": true, "InterstitialsFirstRun": true, "IgnoreTimeLocations": ["Launch"],
             "Locations": [{"Enabled": true, "Type": "Interstitial", "PaidFrequency": 1, "Location": "Launch"}]}
            """
        );
        File.WriteAllText(
            root + "Configs/CorvelNetworkHubCampaign.json",
            """{"Campaigns": {"Interstitial": {"Locations": ["Launch"], "Apps": ["MMT"]}}}"""
        );
        Assets.AddRoot(root);
        WholeGame.SwitchPromotionsOn();
        WholeGame.Start(host, ["--scene", "Cafeteria"]);
        host.Play("wait view MAIN_MENU\nwait 2");
        // This is the loaded object itself, so a new URI takes effect at once. Single also demands
        // that MMT has just one picture.
        var picture = CorvelNetworkCreativesConfiguration.GetAppMetadata("MMT")!.ImageURIInfo!.Creatives.Single();
        // Prepares with one address and swaps it before showing. What appears can then only depend
        // on the address that was there while preparing.
        bool Show(string prepared, string later)
        {
            picture.URI = prepared;
            AdvertisementHelper.PreloadAdvertisement("Launch", ignorePlaytimeTimer: true);
            host.Seconds(1);
            picture.URI = later;
            AdvertisementHelper.ShowAdvertisement("Launch", ignoreTimers: true);
            host.Seconds(1);
            return CorvelNetworkHubAdService.MoreCorvelHubIsShowing;
        }
        const string noPicture = "Store/page.html";
        string good = picture.URI;
        // The failing case comes first, because the second leaves the hub open, and the result
        // only says whether it is showing.
        Assert.False(Show(noPicture, good));
        Assert.True(Show(good, noPicture));
    }
}
