using Corvel.Advertising;
using Corvel.Audio;
using Corvel.CorvelNetwork;
using Corvel.Debugging;
using Corvel.Downloads.Requests.Configurations;
using Corvel.Pausing;
using Corvel.Settings.Configurations;
using Corvel.UI;
using Corvel.UI.Components;
using static Corvel.CorvelNetwork.CorvelNetworkHubLayoutConfiguration;

namespace Corvel.Framework.Tests.Promotions;

public sealed class HubTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    static CorvelNetworkHubButtonConfiguration Read(string document)
    {
        var configuration = DataAsset.Create<CorvelNetworkHubButtonConfiguration>();
        configuration.LoadFromJsonString(document);
        return configuration;
    }

    /// <summary>
    /// With a threshold of 5 the installed A moves to the end, and with 2 it is left out. A
    /// MaxNbIconToShow of 0 sets no limit, while 2 cuts C A B down to C A.
    /// </summary>
    [Theory]
    [InlineData("", 5, 0, "A_1 B_2 C_3")]
    [InlineData("A", 5, 0, "B_2 C_3 A_1")]
    [InlineData("A", 2, 0, "B_2 C_3")]
    [InlineData("A,B", 5, 2, "C_3 A_1")]
    public void Games_that_the_player_has_come_last(string installed, int threshold, int most, string expected)
    {
        CorvelNetworkService.UserTelemetry = new() { ListOfInstalledApps = installed };
        var read = Read(
            $$"""{"Apps": ["A_1", "B_2", "C_3"], "IconCountToReprioritizeInstalledApps": {{threshold}}, "MaxNbIconToShow": {{most}}, "FetchFromServerInHours": -3}"""
        );
        Assert.Equal(expected, string.Join(' ', read.Apps));
        // The document's -3 is raised to 1, so the interval cannot be negative.
        Assert.Equal(1, read.FetchFromServerInHours);
    }

    [Fact]
    public void The_button_shows_only_where_its_document_says_how()
    {
        Assert.Null(Read("""{"Apps": []}""").FindLocation("MainMenu"));
        var document = Read(
            """{"Locations": {"MainMenu": {}, "Yard": {"AppCycleTimeInSecs": 7.5, "ButtonTypes": ["Simple"], "EnabledForPaidUser": true}}}"""
        );
        // A place that is listed with nothing in it counts as found and gets the default entry,
        // whereas a place in no list gives null.
        Assert.Equal(CorvelNetworkHubButtonConfig.LocationEntry.Empty, document.FindLocation("MainMenu"));
        var yard = document.FindLocation("Yard")!.Value;
        // The 7.5 seconds become 8, and the delay, which the document leaves out, is 10 by
        // default.
        Assert.Equal(
            (8, 10, true, "Simple"),
            (yard.AppCycleTimeInSecs, yard.CycleStartDelayInSecs, yard.EnabledForPaidUser, yard.ButtonTypes.Single())
        );
    }

    [Fact]
    public void A_document_with_a_bad_list_is_read_as_far_as_the_list()
    {
        ConsoleLogger.SetEngineLogger(new ConsoleLogger([]));
        host.Expect("\"Apps\" is no list of texts");
        var document = Read("{\"Apps\": [\"A_1\"], \"Locations\": {\"Yard\": {}}}");
        document.LoadFromJsonString("{\"Mask\": \"round\", \"Apps\": \"B_2\", \"Locations\": {}}");
        // Keys take effect in the order they are written. Mask comes before the bad list and is
        // taken over, Apps ends up empty, and the empty Locations after it is not reached, so Yard
        // from the first document remains. The loading itself does not throw.
        Assert.Equal(("round", 0, 1), (document.Mask, document.Apps.Count, document.Locations!.Count));
        Assert.NotEmpty(host.Errors);
    }

    /// <summary>A game that stood still already, and what a parent has switched off, stay so.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_game_stands_still_and_keeps_silent_around_the_hub(bool stoodStill)
    {
        var (button, game, audio) = (CorvelNetworkHubButtonManager.Instance, PauseManager.Instance, AudioManager.Instance!);
        UserPreferences.MusicEnabledKey = "music";
        // Music is switched off beforehand, so the end of the pause must bring back the sound
        // effects alone.
        UserPreferences.MusicEnabled = false;
        if (stoodStill)
            game.Pause();
        button.Pause(true);
        // The second call must not take the hub's own pause for the state to return to, or the
        // game would stay paused afterwards.
        button.Pause(true);
        Assert.Equal((true, true, true), (game.IsPaused, audio.IsMusicMuted, audio.IsSFXMuted));
        button.Pause(false);
        Assert.Equal((stoodStill, true, false), (game.IsPaused, audio.IsMusicMuted, audio.IsSFXMuted));
    }

    /// <summary>The way out follows the icon that was tapped, not the game that was served.</summary>
    [Theory]
    [InlineData(eLayout.LargeIcons, "FOX", "com.corvel.fox", "FOX page CN__TROW_P00_Ico_But_HubButton Hub")]
    [InlineData(eLayout.ImagePopup, "FOX", "com.corvel.fox", "FOX page CN__TROW_P00_Ico_Int_HubButton HubInterstitial")]
    [InlineData(eLayout.LargeIcons, "OWL", "", "https://owl.example/")]
    public void A_passed_gate_leads_to_the_tapped_game(eLayout layout, string tapped, string storeKey, string expected)
    {
        DataAsset
            .Create<CorvelNetworkCreativesConfiguration>()
            .LoadFromJsonString("""{"Creatives": {"FOX": {"StoreKey": "com.corvel.fox"}, "OWL": {"Url": "https://owl.example/"}}}""");
        string opened = "";
        Web.Opened = address =>
        {
            opened = address;
            return true;
        };
        // The first 11 characters of the identifier are "com.corvel.", so com.corvel.fox is
        // recorded as FOX.
        CorvelNetworkService.Distributor = new Shop(
            (app, campaign, source) => opened = $"{app[11..].ToUpperInvariant()} page {campaign} {source}"
        );
        // The kind of tap noted here reappears in the campaign name as "Ico".
        UserActivity.AddToHubTelemery(UserActivity.StoreActionType, "Ico");
        // App is always OWL, so the FOX rows can pass only through TappedIcon. The layout decides
        // the rest: large icons give "But" and Hub, the image popup "Int" and HubInterstitial. OWL
        // has no store key and opens its web address instead.
        CorvelNetworkHubAdService.OpenProductStorePage(
            new()
            {
                App = CorvelNetworkCreativesConfiguration.GetAppMetadata("OWL"),
                AdEntry = AdConfig.AdEntry.Empty with { EntryPoint = "HubButton" },
                Layout = new CorvelNetworkHubLayoutConfiguration.Layout(layout),
                TappedIcon = new() { AppAcronym = tapped, StoreKey = storeKey },
            }
        );
        Assert.Equal(expected, opened);
    }

    /// <summary>
    /// Only OpenProductPage reports to the test. A way out through the preloaded page would leave
    /// the recorded text empty and fail the comparison.
    /// </summary>
    sealed class Shop(Action<string, object, object> open) : AppDistributor
    {
        public override void OpenProductPage(string appIdentifier, Dictionary<string, object> parameters) =>
            open(appIdentifier, parameters["utm_campaign"], parameters["utm_source"]);

        public override void OpenPreloadedProductPage(string appIdentifier, Dictionary<string, object> parameters) { }

        public override void PreloadProductPage(string appIdentifier, Dictionary<string, object> parameters) { }
    }

    /// <summary>
    /// The text is written below the host's data folder, which is then added as an asset root. The
    /// asset is looked up by its file name, so "Piece" must agree in both places, and the test
    /// works on a copy of the loaded object.
    /// </summary>
    T Make<T>(string text)
        where T : Component
    {
        string folder = Path.Combine(host.DataFolder, "content");
        Directory.CreateDirectory(folder);
        File.WriteAllText(folder + "/Piece.template.xml", text);
        Assets.AddRoot(folder);
        return EngineObject.Copy(Assets.ByPath<SceneObject>("Piece")!).GetInChildren<T>()!;
    }

    [Theory]
    [InlineData("TOP_RIGHT", -1, -0.5f)]
    [InlineData("BOTTOM_LEFT", 1, 0.5f)]
    [InlineData("LEFT_EDGE", 1, 0)]
    [InlineData("BOTTOM_EDGE", 0, 0.5f)]
    public void The_whole_button_stays_on_the_screen(string place, float x, float y)
    {
        var anchor = Make<CorvelNetworkHubButtonUIAnchorScale>(
            $"""
            <object name="Piece" at="7 7">
              <CorvelNetworkHubButtonUIAnchorScale m_ScreenPosition="{place}" m_CorvelNetworkHubButtonContainer="#" m_CorvelNetworkHubButtonTransform="#Button"/>
              <object name="Button" at="0 0 -3" scale="2 1 1"/>
            </object>
            """
        );
        // The button is scaled 2 by 1, so it moves inward by half of that, 1 across and 0.5 up or
        // down. An edge place moves along one axis only. The starting 7 7 is overwritten, and the
        // depth of -3 comes from the button.
        Assert.Equal(new Vector3(x, y, -3), anchor.Transform.LocalPosition);
    }

    [Fact]
    public void A_banner_tells_which_game_was_tapped()
    {
        var banner = Make<UIBanner>(
            """
            <object name="Piece" size="100 25">
              <UIBanner m_IconImage="#Icon" m_BannerImage="#Wide"/>
              <object name="Icon" size="10 10"><CUIImage/></object>
              <object name="Wide" size="90 25"><CUIImage/></object>
            </object>
            """
        );
        string tapped = "";
        banner.ButtonTapped += game => tapped += game.AppAcronym;
        // A tap before SetupBanner adds no name, so the text compared below comes from the second
        // tap alone.
        banner.OnIconClicked();
        var (icon, wide) = (new Texture(4, 4), new Texture(16, 4));
        banner.SetupBanner(icon, wide, "com.corvel.fox", "FOX", "fox.png");
        banner.OnIconClicked();
        Assert.Equal("FOX", tapped);
        Assert.Equal("Ban", UserActivity.GetValueForKey(UserActivity.StoreActionType));
        // The banner takes over the two textures it was given: destroying its owner destroys them
        // too, which is checked after a frame.
        EngineObject.Destroy(banner.Owner);
        host.Frame();
        Assert.True(icon.IsDestroyed && wide.IsDestroyed);
    }

    [Theory]
    [InlineData("", 0)]
    [InlineData("<object name=\"Beside\" size=\"10 10\"/>", -275)]
    public void A_list_reaches_further_down_beside_something_else(string beside, float bottom)
    {
        var list = Make<UIResizeScrollRect>(
            $"""
            <object name="Piece" size="100 100">
              <object name="List" anchors="0 0 1 1" size="0 0"><UIResizeScrollRect m_ScrollRect="#"/></object>{beside}
            </object>
            """
        );
        // The list fills its parent, so an offset of 0 is the parent's lower edge. After one frame
        // a list with a sibling reaches 275 below it.
        host.Frame();
        Assert.Equal(bottom, ((WidgetRect)list.Transform).OffsetMin.Y);
    }

    sealed class CoveredEdge : SafeAreaScreenSpaceReservation
    {
        public override string ID => "Edge";
        public override Area Area => new(0, 0, 40, 768);
    }

    [Fact]
    public void The_hub_is_smaller_beside_a_covered_edge()
    {
        CoreServices.Set<IUIService>(new UIService());
        new SceneObject("Edge").Add<CoveredEdge>();
        var hub = new SceneObject("Hub").Add<CorvelNetworkHubMoreCorvel>();
        var ad = new CorvelNetworkHubAdService.CachedAd { Layout = new CorvelNetworkHubLayoutConfiguration.Layout(eLayout.LargeIcons) };
        // The same ad is cached before it is shown, and the scale is read only after Show.
        hub.Cache(ad);
        hub.Show(ad);
        // The covered strip, 40 wide, shrinks width and height alike and leaves the depth at 1, so
        // the hub keeps its proportions.
        Assert.Equal(new Vector3(0.96f, 0.96f, 1), hub.Transform.LocalScale);
    }
}
