/*
 * Puts the promotion code under a long random load and then settles the accounts. The main loop
 * asks for promotions in bursts, changes something around them and lets a few frames pass, so that
 * requests are caught halfway. Ask counts what was requested, PromotionStage counts what was
 * answered, and Lock follows the display status along the way. Only after everything has finished
 * are the totals compared.
 */
using Corvel.Advertising;
using Corvel.Advertising.Helpers;
using Corvel.Advertising.Services;
using Corvel.Flow;
using Corvel.Settings.Configurations;
using static Corvel.Framework.Tests.Promotions.PromotionStage;

namespace Corvel.Framework.Tests.Promotions;

/// <summary>A hundred thousand requests while everything around them changes: each is answered once, and nothing stays locked.</summary>
public sealed class EnduranceTests
{
    const int Requests = 100_000;
    static readonly string[] s_places = [Place, "Launch", "Parent", "Nowhere"];

    /// <summary>
    /// The fixed seed repeats the same draws, provided the order of calls to it stays the same.
    /// </summary>
    readonly System.Random _chance = new(7);
    int _asked;
    int _askedToLoad;
    int _locks;

    /// <summary>
    /// True about once in oneOf calls, so Seldom(2) is an even chance.
    /// </summary>
    bool Seldom(int oneOf) => _chance.Next(oneOf) == 0;

    T Any<T>(IReadOnlyList<T> all) => all[_chance.Next(all.Count)];

    [Fact]
    public void Every_request_is_answered_once_and_gives_back_its_locks()
    {
        using var stage = new PromotionStage(
            Entry("first"),
            Entry("second", more: ", \"Priority\": 1"),
            Entry("reward", "Launch", ", \"Type\": \"Reward\"")
        ).Start();
        stage.Host.Expect("a story was ");
        stage.Host.Expect("is no type of promotion");
        AdvertisementStatusHandler.RegisterAdvertisementCallbacks(Lock);
        Teller.Length = 0.02f;
        Teller.Loading = _ => AnyEnding();
        Teller.Showing = _ => AnyEnding();
        while (_asked + _askedToLoad < Requests)
        {
            // Next(40) gives 0 to 39 and the loop includes 0, so a burst has 1 to 40 requests. The
            // total is tested only between bursts and may end up to 39 above the goal.
            for (int i = _chance.Next(40); i >= 0; i--)
                Ask();
            Disturb(stage);
            stage.Host.Frames(_chance.Next(1, 4));
        }
        // The last disturbance may have left the game paused, so it is resumed before the open
        // requests are given time to end.
        PauseManager.Instance.Resume();
        stage.Finish(3600);
        stage.Host.Frame();

        Assert.Equal(_asked, stage.Ended);
        Assert.Equal(_asked, stage.Shown + stage.Refused);
        Assert.Equal(_askedToLoad, stage.Loaded.Count);
        // The lower bounds keep the test meaningful: a run that refused or failed nearly
        // everything would still balance its sums.
        Assert.InRange(stage.Shown, 100, Requests);
        Assert.InRange(stage.Loaded.Count(result => result.IsLoaded), 100, Requests);
        Assert.Equal(0, _locks);
        RequestTests.AssertNothingIsHeld();
    }

    Ending AnyEnding() => Seldom(3) ? Any(Enum.GetValues<Ending>()) : Ending.Good;

    /// <summary>
    /// Two displays without an end between them raise the count to 2 and fail at once, not just at
    /// the final check.
    /// </summary>
    void Lock(AdStatusListener listener)
    {
        if (listener.Status == AdvertisementServiceStatus.AdDisplayed)
            _locks++;
        else if (listener.Status is AdvertisementServiceStatus.AdDismissed or AdvertisementServiceStatus.AdDisplayFailed)
            _locks = 0;
        Assert.InRange(_locks, 0, 1);
    }

    void Ask()
    {
        if (Seldom(2))
        {
            _asked++;
            AdvertisementHelper.ShowAdvertisement(Any(s_places), ignoreTimers: Seldom(2));
        }
        else
        {
            _askedToLoad++;
            AdvertisementHelper.PreloadAdvertisement(Any(s_places), Seldom(2));
        }
    }

    void Disturb(PromotionStage stage)
    {
        // Draws from 33 to 39 change nothing. While the flow is busy, 0 to 7 fail the first guard
        // and fall to the next case, which pauses the game.
        switch (_chance.Next(40))
        {
            case < 8 when !FlowManager.Instance.IsBusy:
                FlowManager.Instance.TriggerAction("GO_" + Any(["Home", "Kitchen"]));
                break;
            case < 12:
                PauseManager.Instance.Pause();
                break;
            case < 20:
                PauseManager.Instance.Resume();
                break;
            case < 24:
                // The jump runs from 3 hours back to 39 hours forward, so timers also meet a clock
                // that goes backwards.
                stage.Host.Clock.UtcNow += TimeSpan.FromHours(_chance.Next(-3, 40));
                break;
            case < 26:
                Time.Lose(_chance.Next(3600));
                break;
            case < 28:
                EngineObject.Destroy(SceneObject.Find(StoryService.Key + AdHandler.HANDLER_PREFIX));
                break;
            case < 30:
                UserPreferences.SetAdvertisementsEnabled(!Seldom(3));
                break;
            case < 33:
                stage.Front["Enabled"] = !Seldom(4);
                stage.Front["PriorityType"] = Any(["CYCLE", "WATERFALL", "OFTEN"]);
                stage.Service["PreloadRequired"] = Seldom(3);
                // Opera is no known type and brings about the message announced at the start of
                // the test.
                stage.Service["Locations"]![1]!["Type"] = Any(["Interstitial", "Video", "Opera"]);
                stage.Change();
                break;
        }
    }
}
