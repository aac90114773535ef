/*
 * Tests the reasons for which the service refuses a promotion. Cause makes one reason true by
 * changing settings, saved values or the state of the game; Ask applies the settings and returns
 * the service's verdict without showing anything. Each_reason_alone and Several_together run on
 * these two, and the other tests look at single rules: ignored timers, prefixes, required saved
 * values, the text of the report and the daily limit on rewards.
 */
using System.Text.Json.Nodes;
using Corvel.Advertising;
using Corvel.Advertising.Helpers;
using Corvel.Advertising.Utilities;
using Corvel.Saving;
using static Corvel.Advertising.AdWrapper;
using static Corvel.Framework.Tests.Promotions.PromotionStage;
using Reason = Corvel.Advertising.AdWrapper.eShowInterstitialResult;

namespace Corvel.Framework.Tests.Promotions;

/// <summary>What keeps a promotion from the screen. The service's reasons add up; of those of the place the first one counts.</summary>
public sealed class RuleTests : IDisposable
{
    readonly PromotionStage stage = new PromotionStage(Entry()).Start();
    /// <summary>
    /// Cause changes these two for reasons that lie in the request and not in the settings. The
    /// test runner makes a new object for each case, so they start afresh.
    /// </summary>
    int attempt = 1;
    string prefix = "";

    public void Dispose() => stage.Dispose();

    Reason Ask(bool ignoreTimers = false)
    {
        // Settings edited since the last question count only after this.
        stage.Change();
        return stage.Stories.CanShowInterstitial(Place, prefix, attempt, ignoreTimers);
    }

    /// <summary>
    /// Replaces the whole list with one entry. Two causes that both use Add cannot be combined, as
    /// the later one would undo the earlier.
    /// </summary>
    void Add(string more) => stage.Service["Locations"] = new JsonArray(JsonNode.Parse(Entry(more: more)));

    /// <summary>Makes exactly this reason true.</summary>
    void Cause(Reason reason)
    {
        // SUCCESS has no case and changes nothing, so for it the second question must simply
        // succeed again.
        switch (reason)
        {
            case Reason.ADVERTISEMENT_DISABLED:
                stage.Service["Enabled"] = false;
                break;
            case Reason.INTERNET_UNREACHABLE:
                Reach.Forced = Reachability.None;
                // A frame has to pass before the changed network state is noticed.
                stage.Host.Frame();
                break;
            case Reason.FIRST_LAUNCH_CHECK_FAILED:
                stage.Service["InterstitialsFirstRun"] = false;
                break;
            case Reason.SHOW_MINUTES_BEFORE_FIRST_AD_FAILED:
                stage.Service["MinutesBeforeFirstAd"] = 1;
                break;
            case Reason.SESSION_PLAY_TIME_BEFORE_FIRST_AD_FAILED:
                stage.Service["SecondsBeforeFirstAdForSession"] = 7200;
                break;
            case Reason.GLOBAL_TIMER_FAILED:
                // Takes a real showing from start to end. Anything that prevents a showing must
                // therefore be caused after this one.
                AdvertisementHelper.ShowAdvertisement(Place);
                stage.Finish();
                break;
            case Reason.PROMO_TOGGLE_DISABLED:
                stage.Stories.OwnReason = reason;
                break;
            case Reason.NO_ADS_IN_LOCATION_ENABLED:
                Add(", \"Enabled\": false");
                break;
            case Reason.MAX_ADS_SHOWN_TODAY:
                // The daily limit concerns rewards, so the type changes too; 3 seen of 3 allowed
                // reaches it.
                Add(", \"Type\": \"Reward\", \"MaxAdsPerDay\": 3");
                SaveManager.Instance.Save(ADS_SHOWN_TODAY_COUNT, 3);
                break;
            case Reason.LOCATION_PREFIX_UNDEFINED:
                Add(", \"LocationPrefix\": \"A\"");
                // The entry asks for "A" and the request brings "B".
                prefix = "B";
                break;
            case Reason.CONDITIONAL_LOCATION_SHOWN:
                // Nothing is being shown now, and "DEFAULT" counts as served from the start.
                stage.Front["ConditionalLocations"] = JsonNode.Parse(
                    """[{"LocationsCheckedForCondition": ["DEFAULT"], "SkipDisplayForTheseLocations": [""], "ServicesToCheck": ["stories"]}]"""
                );
                break;
            case Reason.FREQUENCY_CHECK_FAILED:
                Add(", \"PaidFrequency\": 3");
                attempt = 4;
                break;
            case Reason.AD_TIMER_FAILED:
                Add(", \"SecondsBetweenInterstitials\": 600");
                // Asks the service directly and not through AdvertisementHelper. That starts the
                // timer of the entry but not the global one, which would add a second reason.
                stage.Stories.ShowAd(Place, 0, null);
                break;
            case Reason.REQUIRED_KEY_CHECK_FAILED:
                // The key is not saved in this test, and a missing value does not satisfy the
                // rule.
                Add(", \"RequiredKeys\": {\"HasPet\": true}");
                break;
        }
    }

    /// <summary>
    /// Takes in every value of the enum. A new one without a case in Cause makes the test fail,
    /// since Ask would still answer SUCCESS.
    /// </summary>
    public static TheoryData<Reason> Reasons => [.. Enum.GetValues<Reason>()];

    [Theory]
    [MemberData(nameof(Reasons))]
    public void Each_reason_alone(Reason reason)
    {
        // Shows that nothing stood in the way before, so the reason found next comes from the
        // cause.
        Assert.Equal(Reason.SUCCESS, Ask());
        Cause(reason);
        Assert.Equal(reason, Ask());
    }

    /// <summary>
    /// Reasons are written in the order of their values, not in that of the causes. A saved key and
    /// a conditional location both belong to the place, so only the first is named. In the long row
    /// the global timer must come first, since the later causes would prevent its showing.
    /// </summary>
    [Theory]
    [InlineData("ADVERTISEMENT_DISABLED INTERNET_UNREACHABLE", "ADVERTISEMENT_DISABLED, INTERNET_UNREACHABLE")]
    [InlineData(
        "SHOW_MINUTES_BEFORE_FIRST_AD_FAILED FREQUENCY_CHECK_FAILED",
        "SHOW_MINUTES_BEFORE_FIRST_AD_FAILED, FREQUENCY_CHECK_FAILED"
    )]
    [InlineData("REQUIRED_KEY_CHECK_FAILED CONDITIONAL_LOCATION_SHOWN", "CONDITIONAL_LOCATION_SHOWN")]
    [InlineData("FIRST_LAUNCH_CHECK_FAILED NO_ADS_IN_LOCATION_ENABLED", "FIRST_LAUNCH_CHECK_FAILED, NO_ADS_IN_LOCATION_ENABLED")]
    [InlineData(
        "GLOBAL_TIMER_FAILED ADVERTISEMENT_DISABLED INTERNET_UNREACHABLE FIRST_LAUNCH_CHECK_FAILED SHOW_MINUTES_BEFORE_FIRST_AD_FAILED SESSION_PLAY_TIME_BEFORE_FIRST_AD_FAILED PROMO_TOGGLE_DISABLED",
        "ADVERTISEMENT_DISABLED, INTERNET_UNREACHABLE, FIRST_LAUNCH_CHECK_FAILED, SHOW_MINUTES_BEFORE_FIRST_AD_FAILED, PROMO_TOGGLE_DISABLED, GLOBAL_TIMER_FAILED, SESSION_PLAY_TIME_BEFORE_FIRST_AD_FAILED"
    )]
    public void Several_together(string causes, string names)
    {
        foreach (string cause in causes.Split(' '))
            Cause(Enum.Parse<Reason>(cause));
        Assert.Equal(names, Ask().ToString());
    }

    [Theory]
    [InlineData("MinutesBeforeFirstAd", true)]
    [InlineData("SecondsBeforeFirstAdForSession", true)]
    [InlineData("IgnoreTimeLocations", false)]
    public void Timers_can_be_ignored(string rule, bool byRequest)
    {
        // The first two rules are a number far too high to be met in the test; the third is a list
        // that frees the place itself.
        stage.Service[rule] = byRequest ? 100000 : new JsonArray(Place);
        Add(", \"SecondsBetweenInterstitials\": 600");
        stage.Change();
        AdvertisementHelper.ShowAdvertisement(Place, ignoreTimers: true);
        stage.Finish();
        Assert.Equal(1, stage.Shown);
        // A request that ignores timers gets past the waits before the first promotion, but not
        // past the entry's own 600 seconds after a showing. A place listed in IgnoreTimeLocations
        // is free of these too, without asking for it.
        Assert.Equal(byRequest ? Reason.AD_TIMER_FAILED : Reason.SUCCESS, Ask(byRequest));
    }

    [Fact]
    public void A_prefix_counts_for_its_own_request()
    {
        stage.Service["Locations"]!.AsArray().Add(JsonNode.Parse(Entry(place: "Launch", more: ", \"LocationPrefix\": \"B\"")));
        stage.Change();
        AdvertisementHelper.ShowAdvertisement(Place, locationPrefix: "A");
        stage.Finish();
        // If the prefix "A" of the request before were kept, it would clash with the "B" of this
        // entry.
        Assert.True(AdvertisementHelper.CanShowAdvertisement("Launch", true));
    }

    /// <summary>
    /// A number also matches when the rule writes it as text, so "7" accepts 7. A rule of null does
    /// not accept a saved name, and with nothing saved the rule is not met.
    /// </summary>
    [Theory]
    [InlineData("true", true, true)]
    [InlineData("true", false, false)]
    [InlineData("true", null, false)]
    [InlineData("\"Mimi\"", "Mimi", true)]
    [InlineData("\"Mimi\"", "Rex", false)]
    [InlineData("7", 7, true)]
    [InlineData("\"7\"", 7, true)]
    [InlineData("2.5", 2.5f, true)]
    [InlineData("null", "Mimi", false)]
    public void Saved_values_must_match(string wanted, object? saved, bool passes)
    {
        var saves = SaveManager.Instance;
        // Each branch passes the value on with its own type; null meets none of them, so the key
        // stays unsaved.
        if (saved is bool flag)
            saves.Save("Pet", flag);
        else if (saved is int number)
            saves.Save("Pet", number);
        else if (saved is float size)
            saves.Save("Pet", size);
        else if (saved is string name)
            saves.Save("Pet", name);
        Add($$""", "RequiredKeys": {"Pet": {{wanted}}}""");
        Assert.Equal(passes ? Reason.SUCCESS : Reason.REQUIRED_KEY_CHECK_FAILED, Ask());
    }

    [Fact]
    public void The_report_names_each_reason()
    {
        // Reasons are bits, so 3 is the sum of the first two and gives two lines.
        Assert.Equal("STORIES : \nDisabled\nInternet not Reachable", stage.Stories.Explain((Reason)3, Place, ""));
        // SUCCESS is not counted as a reason; adding a reason makes this fail.
        Assert.Equal(14, Enum.GetValues<Reason>().Length - 1);
    }

    [Fact]
    public void The_day_of_rewards_begins_with_the_first_and_no_child_can_shorten_it()
    {
        // Lets the given hours go by, updates the day for one type and compares the count. The
        // default of -1 tells a missing count from a count of 0.
        void Pass(float hours, AdConfig.AdType type, int left)
        {
            Time.Lose(hours * 3600);
            stage.Host.Frame();
            UpdateMaxAdsTimeStamp(type);
            Assert.Equal(left, SaveManager.Instance.Load(ADS_SHOWN_TODAY_COUNT, -1));
        }
        SaveManager.Instance.Save(ADS_SHOWN_TODAY_COUNT, 0);
        // The first reward starts the day.
        Pass(0, AdConfig.AdType.Reward, 0);
        SaveManager.Instance.Save(ADS_SHOWN_TODAY_COUNT, 3);
        // Moving the device's clock two days on must not end the day: after the 23 hours of the
        // next step the count is still 3.
        stage.Host.Clock.UtcNow += TimeSpan.FromDays(2);
        Pass(23, AdConfig.AdType.Reward, 3);
        // Now 24.1 hours have passed, but a video does not begin a new day; the reward after it
        // does, and the count returns to 0.
        Pass(1.1f, AdConfig.AdType.Video, 3);
        Pass(0, AdConfig.AdType.Reward, 0);
        SaveManager.Instance.Save(ADS_SHOWN_TODAY_COUNT, 3);
        // Puts the start of the day about eleven and a half days into the future. Such a start
        // must not block rewards until then, so the day begins anew.
        SaveManager.Instance.Save(FIRST_SHOWN_DAILY_AD, AdUtils.GetValidatedUnixTimestamp() + 1_000_000); // under a wrong clock
        Pass(0, AdConfig.AdType.Reward, 0);
    }
}
