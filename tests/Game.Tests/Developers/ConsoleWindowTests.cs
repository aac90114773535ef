/*
 * Exercises the developers' windows that open on their own: promotions, downloads, telemetry and
 * the one that forgets a player. The constructor adds the whole game's content as an asset root,
 * so that the prefabs these windows are made of can be found. Where a window depends on the kind
 * of build, the test calls BecomeDevelopmentBuild before loading it and also looks at the game
 * without that call. The results are read from scene objects, from events and from what was saved.
 */
using Corvel.Advertisements.Telemetry;
using Corvel.Advertising;
using Corvel.Advertising.GUI;
using Corvel.Analytics;
using Corvel.Analytics.Debugging;
using Corvel.Downloads.Debug;
using Corvel.Downloads.Manifest;
using Corvel.Game.Tests.Play;
using Corvel.Pausing;
using Corvel.Ratings;
using Corvel.UI;
using Corvel.UserData;

namespace Corvel.Game.Tests.Developers;

/// <summary>The windows that are no tabs.</summary>
public sealed class ConsoleWindowTests : IDisposable
{
    readonly TestHost host = new();

    public ConsoleWindowTests() => Assets.AddRoot(WholeGame.Content);

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Only_developers_have_the_windows_of_promotions_and_downloads(bool isForDevelopers)
    {
        if (isForDevelopers)
            host.BecomeDevelopmentBuild();
        AdvertisementConsole.Load();
        ManifestManager.InitializeManifest();
        host.Frames(2);
        Assert.Equal(isForDevelopers, SceneObject.FindFirst<AdvertisementConsole>(true) is not null);
        Assert.Equal(isForDevelopers, SceneObject.FindFirst<DebugWindow>(true) is not null);
    }

    /// <summary>A service that has nothing to show yet asks a developer how it goes.</summary>
    [Fact]
    public void Developers_say_how_a_promotion_goes()
    {
        Assert.Null(AdvertisementGUIInterstitial.CreateInstance(AdConfig.AdEntry.Empty)); // a released game has nobody to ask
        host.BecomeDevelopmentBuild();
        // Collects what the windows report. The first window is closed with a reward, and its
        // event opens a second one from inside the handler; that one is then opened as an
        // advertisement without a reward. Two entries are therefore expected, and the second
        // window must survive the end of the first.
        List<string> told = [];
        void Hear(AdvertisementGUIInterstitial window, string how)
        {
            told.Add($"{how} {window.CurrentState}");
            if (told.Count == 1)
                Open();
        }
        void Open()
        {
            var window = AdvertisementGUIInterstitial.CreateInstance(AdConfig.AdEntry.Empty)!;
            window.GUIInterstitialClicked += it => Hear(it, "opened");
            window.GUIInterstitialClosed += it => Hear(it, "closed");
            // The test pauses the game but never resumes it, so the last assertion holds only if
            // the windows lift the pause when they end.
            PauseManager.Instance.Pause();
        }
        Open();
        host.Play("touch 512,360\ntouch 512,235"); // "Set Reward Success", "CloseAd"
        Assert.False(AdvertisementGUIInterstitial.IsInstanceNull);
        host.Play("touch 512,170"); // "Open Ad"
        Assert.Equal(["closed SUCCESS, REWARDED", "opened SUCCESS"], told);
        Assert.True(AdvertisementGUIInterstitial.IsInstanceNull);
        Assert.False(PauseManager.Instance.IsPaused);
    }

    [Fact]
    public void Telemetry_is_listed_and_its_names_can_be_mailed()
    {
        string? mail = null;
        // Stores the address and answers true, which stands for a mail program that took it.
        Web.Opened = address => (mail = address) is not null;
        TelemetryConsole.Load("Prefabs/TelemetryConsole");
        CorvelTelemetry.Configuration.IsEventNameCollectionEnabled = true;
        CorvelTelemetry.LogEvent("Egg.Fell", null, true);
        CorvelTelemetry.SetUserProperty("Hat", "red");
        TelemetryConsole.SendEmail(true);
        // %281%29 is "(1)" encoded for an address. Passing true puts it behind the event's name,
        // and passing false leaves it out.
        Assert.Contains("Egg.Fell%281%29", mail);
        TelemetryConsole.SendEmail(false);
        Assert.DoesNotContain("%281%29", mail);
        Web.Opened = _ => false; // there is no mail program
        TelemetryConsole.SendEmail(false);
        host.Frames(2);
        // With no program to take it, the mail ends up as a file. Assert.Single also shows that
        // the two mails accepted before left none behind.
        Assert.Contains("Egg.Fell", File.ReadAllText(Assert.Single(Directory.GetFiles(Path.Combine(Paths.Data, "Mail")))));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Developers_can_make_the_game_forget_who_plays(bool isForDevelopers)
    {
        if (isForDevelopers)
            host.BecomeDevelopmentBuild();
        // Leaves one trace of each kind before the window is opened: a play time of 1, one happy
        // face, the popup flag and a player's id.
        PlayTimeTrackerEvents.Initialize();
        PlayTimeTrackerEvents.UpdatePlayTimeTelemetry();
        RateThisAppAnalytics.UpdateHappyFaceCount();
        RateThisAppManager.AlreadyTriggeredFacesPopup = true;
        string player = CorvelUserData.Instance.PrivateId;
        new SceneObject("Events").Add<CUIEventSystem>();
        EngineObject.Copy(Assets.ByPath<SceneObject>("Debug/CNWDebug")!);
        host.Play("key C\nwait 0.1");
        Assert.Equal(isForDevelopers, SceneObject.Find("ForgetPlayer") is not null);
        if (isForDevelopers)
            host.Play("touch ForgetPlayer\ntouch ForgetRatings");

        // Counts once more after the buttons were touched. The total is 2 if the first count was
        // kept, and 1 if it was forgotten in between.
        PlayTimeTrackerEvents.UpdatePlayTimeTelemetry();
        RateThisAppAnalytics.Initialize();
        Assert.Equal(isForDevelopers ? "" : player, UserDataManager.LoadString(CorvelUserData.PrivateSaveKey));
        Assert.Equal(isForDevelopers ? 1 : 2, PlayTimeTrackerEvents.PlayTimeTracking!.TotalPlaytime);
        Assert.Equal(isForDevelopers ? 0 : 1, RateThisAppAnalytics.RatingsTracking.HappyFacePopupCount);
        Assert.Equal(!isForDevelopers, RateThisAppManager.AlreadyTriggeredFacesPopup);
    }
}
