/*
 * Tests how requests pass through the queue of the advertising, from asking to their single
 * result. Teller decides for each test how loading and showing end and notes in Told which entries
 * reached the screen; the stage counts the results. Most tests set Teller, make one or more
 * requests, wait with Finish and compare the counters with Told. The others disturb a request on
 * its way, by a change of view, a destroyed handler, a reset or the parents' switch, and check
 * that the queue goes on and that sound is released.
 */
using System.Text.Json.Nodes;
using Corvel.Advertising;
using Corvel.Advertising.Helpers;
using Corvel.Advertising.Services;
using Corvel.Audio;
using Corvel.Saving;
using Corvel.Settings.Configurations;
using Corvel.Voiceovers;
using static Corvel.Framework.Tests.Promotions.PromotionStage;

namespace Corvel.Framework.Tests.Promotions;

/// <summary>Every request has one end, and gives back what it took.</summary>
public sealed class RequestTests : IDisposable
{
    /// <summary>
    /// "first" has no priority and is tried before "second", which has 1; several tests rely on
    /// this order.
    /// </summary>
    readonly PromotionStage stage = new PromotionStage(Entry("first"), Entry("second", more: ", \"Priority\": 1")).Start();

    public void Dispose() => stage.Dispose();

    string Told => string.Join(' ', Teller.Told);

    /// <summary>
    /// Told lists what came on the screen, not what counted as shown. An entry that fails on screen
    /// appears in it, and the next one is still tried, which gives "first second" but only one
    /// showing. If the last entry fails as well, the request is refused.
    /// </summary>
    [Theory]
    [InlineData(Ending.Good, Ending.Good, true, "first")]
    [InlineData(Ending.AnswersTwice, Ending.Good, true, "first")]
    [InlineData(Ending.Fails, Ending.Good, true, "second")]
    [InlineData(Ending.Silent, Ending.Good, true, "second")]
    [InlineData(Ending.Throws, Ending.Good, true, "second")]
    [InlineData(Ending.FailsOnScreen, Ending.Good, true, "first second")]
    [InlineData(Ending.Fails, Ending.FailsOnScreen, false, "second")]
    [InlineData(Ending.Silent, Ending.Silent, false, "")]
    public void The_next_entry_is_tried_until_one_was_seen(Ending first, Ending second, bool isShown, string told)
    {
        stage.Host.Expect("a story was forgotten");
        Teller.Showing = entry => entry.Id == "first" ? first : second;
        AdvertisementHelper.ShowAdvertisement(Place);
        stage.Finish();
        // One of Shown and Refused must be 1 and the other 0, and there is one end however many
        // entries were tried.
        Assert.Equal((isShown ? 1 : 0, isShown ? 0 : 1, 1, told), (stage.Shown, stage.Refused, stage.Ended, Told));
    }

    [Theory]
    [InlineData(Ending.Good, true)]
    [InlineData(Ending.Fails, false)]
    [InlineData(Ending.Silent, false)]
    [InlineData(Ending.Throws, false)]
    public void Loading_ends_as_well(Ending ending, bool isLoaded)
    {
        stage.Host.Expect("a story was lost");
        Teller.Loading = _ => ending;
        AdvertisementHelper.PreloadAdvertisement(Place);
        // A place without entries must be answered too, with false.
        AdvertisementHelper.PreloadAdvertisement("Nowhere");
        stage.Finish();
        // The two answers may come in either order, so they are sorted by place: "Cafeteria"
        // before "Nowhere".
        Assert.Equal([(isLoaded, Place), (false, "Nowhere")], stage.Loaded.OrderBy(result => result.Location));
    }

    [Fact]
    public void What_is_asked_for_comes_before_what_is_loaded_anew()
    {
        Teller.Loading = _ => Ending.Silent;
        AdvertisementHelper.RefreshCache();
        // Lets the refresh begin while loading is still silent; without this frame it would
        // already meet the good answer set next.
        stage.Host.Frame();
        Teller.Loading = _ => Ending.Good;
        AdvertisementHelper.ShowAdvertisement(Place);
        stage.Finish();
        // The refresh hangs at this point, so the story could only be shown by going ahead of it.
        Assert.Equal((1, "first"), (stage.Shown, Told));
        AdvertisementHelper.RefreshCache();
        Assert.True(AdvertisementHelper.IsCacheRefreshing);
        Assert.True(stage.Host.Until(() => !AdvertisementHelper.IsCacheRefreshing, 5));
    }

    /// <summary>
    /// Unlike an interstitial, a reward does not pass on to the next entry. "second" would succeed,
    /// so a wrong second try would show up as 1 in Shown.
    /// </summary>
    [Fact]
    public void A_reward_that_fails_ends_the_request()
    {
        stage.Service["Locations"] = new JsonArray(
            JsonNode.Parse(Entry("first", more: ", \"Type\": \"Reward\"")),
            JsonNode.Parse(Entry("second", more: ", \"Type\": \"Reward\""))
        );
        stage.Change();
        Teller.Showing = entry => entry.Id == "first" ? Ending.Fails : Ending.Good;
        AdvertisementHelper.ShowAdvertisement(Place);
        stage.Finish();
        Assert.Equal((0, 1, ""), (stage.Shown, stage.Ended, Told));
    }

    [Fact]
    public void Loading_beside_the_queue_ends_too_and_disturbs_nobody()
    {
        // The new service must be in the list before it is registered.
        stage.Front["ListOfAdServices"] = new JsonArray("stories", "others");
        stage.Change();
        AdWrapper.RegisterService<OtherStories>("OTHERS");
        Teller.Loading = _ => Ending.Silent;
        // Null means no answer yet, which differs from a loading that failed.
        bool? isLoaded = null;
        AdvertisementHelper.PreloadService("others", result => isLoaded = result);
        stage.Host.Frame();
        Teller.Loading = _ => Ending.Good;
        AdvertisementHelper.ShowAdvertisement(Place);
        stage.Finish();
        // The null shows that the other service was still waiting when the shown story had ended.
        Assert.Equal((1, null, "first"), (stage.Shown, isLoaded, Told));
        Assert.True(stage.Host.Until(() => isLoaded is not null, 5));
    }

    /// <summary>
    /// Wrappers are found by their type, so a second service needs a type of its own.
    /// </summary>
    sealed class OtherStories : StoryService;

    [Fact]
    public void A_child_that_moved_on_is_left_alone()
    {
        // A length of one second leaves time to reach "Kitchen" before the story is ready; it must
        // then not appear there.
        Teller.Length = 1;
        AdvertisementHelper.ShowAdvertisement(Place);
        stage.GoTo("Kitchen");
        stage.Finish();
        Assert.Equal((0, 1, ""), (stage.Shown, stage.Ended, Told));
    }

    [Fact]
    public void A_promotion_that_is_torn_away_gives_back_what_it_took()
    {
        List<AdvertisementServiceStatus> heard = [];
        AdvertisementStatusHandler.RegisterAdvertisementCallbacks(listener => heard.Add(listener.Status));
        // Both requests ignore the timers, so that a timer does not hold back the second one after
        // the first.
        AdvertisementHelper.ShowAdvertisement(Place, ignoreTimers: true);
        AdvertisementHelper.ShowAdvertisement(Place, ignoreTimers: true);
        Assert.True(stage.Host.Until(() => AdvertisementHelper.IsAdBeingDisplayed, 3));
        Assert.True(VoiceoverManager.Instance.IsPaused);
        // Destroys the handler object, found by its name, in the middle of the showing.
        EngineObject.Destroy(SceneObject.Find(StoryService.Key + AdHandler.HANDLER_PREFIX));
        stage.Finish();
        // The torn request counts as refused and the waiting one is still shown. Both must
        // announce their dismissal, or listeners would wait for the first one.
        Assert.Equal((1, 1, 2), (stage.Refused, stage.Shown, stage.Ended));
        Assert.Equal(2, heard.Count(status => status == AdvertisementServiceStatus.AdDismissed));
        AssertNothingIsHeld();
    }

    [Fact]
    public void A_promotion_that_begins_without_the_focus_is_not_talked_over()
    {
        var audio = AudioManager.Instance!;
        stage.Service["Locations"] = new JsonArray(JsonNode.Parse(Entry(more: ", \"Type\": \"Video\"")));
        stage.Change();
        Teller.Length = 1;
        // 80000 samples at 8000 a second last ten seconds, so song and word are still unfinished
        // when the promotion ends.
        audio.PlayMusic(new SoundClip("song", new float[80000], 1, 8000), false);
        audio.PlayVOSFX(new SoundClip("word", new float[80000], 1, 8000));
        // The focus is lost before the request and comes back during the showing. Its return must
        // not start the sounds that the promotion holds.
        App.SetFocus(false);
        AdvertisementHelper.ShowAdvertisement(Place);
        Assert.True(stage.Host.Until(() => AdvertisementHelper.IsAdBeingDisplayed, 3));
        App.SetFocus(true);
        Assert.Equal((false, false, true), (audio.IsPlayingMusic, audio.IsVOSFXPlaying(), VoiceoverManager.Instance.IsPaused));
        stage.Finish();
        Assert.Equal((true, true), (audio.IsPlayingMusic, audio.IsVOSFXPlaying()));
        AssertNothingIsHeld();
    }

    /// <summary>
    /// To be called after Finish: what a promotion takes is given back only when its request has
    /// ended. The search by name shows that the handler object is gone as well.
    /// </summary>
    internal static void AssertNothingIsHeld()
    {
        var audio = AudioManager.Instance!;
        Assert.Equal((false, false, false), (audio.MusicPaused, audio.IsPausedLoopingSFX, audio.IsVOSFXPaused));
        Assert.False(VoiceoverManager.Instance.IsPaused);
        Assert.False(AdvertisementHelper.IsAttemptingToShowAd);
        Assert.Null(SceneObject.Find(StoryService.Key + AdHandler.HANDLER_PREFIX));
    }

    /// <summary>
    /// Of three requests the reset ends the one in progress; it still gets its result, so three end
    /// and two are shown.
    /// </summary>
    [Fact]
    public void A_reset_ends_the_present_request_only()
    {
        for (int i = 0; i < 3; i++)
            AdvertisementHelper.ShowAdvertisement(Place, ignoreTimers: true);
        AdvertisementHelper.ResetAll();
        stage.Finish();
        Assert.Equal((2, 3), (stage.Shown, stage.Ended));
    }

    [Fact]
    public void Parents_can_say_no_at_once_and_for_good()
    {
        Assert.True(AdvertisementHelper.CanToggleAdvertisement);
        AdvertisementHelper.ShowAdvertisement(Place);
        AdvertisementHelper.ShowAdvertisement(Place);
        // Two frames bring the first request to loading while the second still waits, so the
        // switch has to stop both.
        stage.Host.Frames(2);
        UserPreferences.SetAdvertisementsEnabled(false); // while the first is still loading
        stage.Finish();
        Assert.Equal((0, 2), (stage.Shown, stage.Ended));
        // The general switch stays on; the refusal comes from the parents' choice alone.
        Assert.True(AdvertisementHelper.AreAdvertisementsEnabled);

        // Must come before the manager is destroyed, since the next one knows only what was
        // written.
        SaveManager.Instance.Save();
        EngineObject.DestroyNow(SaveManager.Instance.Owner); // another start reads what was kept
        AdvertisementHelper.ResetAll();
        AdvertisementHelper.Initialize();
        UserPreferences.Load();
        // The listeners of Start outlive ResetAll, so the counters go on and are cleared by hand.
        stage.Ended = 0;
        stage.Loaded.Clear();
        AdvertisementHelper.ShowAdvertisement(Place);
        // Ignoring the timers does not get past the parents' choice.
        AdvertisementHelper.ShowAdvertisement(Place, ignoreTimers: true);
        AdvertisementHelper.PreloadAdvertisement(Place);
        stage.Finish();
        Assert.Equal((0, 2, ""), (stage.Shown, stage.Ended, Told));
        // Loading is refused as well, but it answers through its own event and does not add to
        // Ended.
        Assert.Equal([(false, Place)], stage.Loaded);

        // The choice works at once, without another start.
        UserPreferences.SetAdvertisementsEnabled(true);
        AdvertisementHelper.ShowAdvertisement(Place);
        stage.Finish();
        Assert.Equal(1, stage.Shown);
    }
}
