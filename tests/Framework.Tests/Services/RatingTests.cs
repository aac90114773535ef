/*
 * Checks when the game asks for a rating and what it remembers about the answers. A finished meal
 * is one call of TriggerPopup, and the rules come from a JSON document loaded into the manager's
 * configuration. The counts of faces shown live in RateThisAppAnalytics, which reads them from the
 * saved values when Initialize is called.
 */
using Corvel.Configurations.Json;
using Corvel.Ratings;
using Corvel.Saving;

namespace Corvel.Framework.Tests.Services;

public sealed class RatingTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    /// <summary>
    /// Gives one character per meal, "?" where the game asked. The place in the string is therefore
    /// the number of the meal.
    /// </summary>
    static string Meals(int count)
    {
        var manager = RateThisAppManager.Instance;
        return string.Concat(Enumerable.Range(0, count).Select(_ => manager.TriggerPopup() ? '?' : '.'));
    }

    [Theory]
    [InlineData("""{"ShowToPaid": true}""", "....?...")] // the fifth meal, and once a run
    [InlineData("""{"MinLoopsLifetime": 2, "MaxPerSession": 2}""", ".??.....")]
    [InlineData("""{"MinLoopsSession": 7}""", "......?.")]
    [InlineData("""{"ShowToPaid": false}""", "........")]
    public void The_game_asks_when_its_document_says_so(string document, string asked)
    {
        RateThisAppManager.Instance.Config!.LoadFromJsonString(document);
        Assert.Equal(asked, Meals(8));
        // Meals are counted whether or not the game asked, even when asking is switched off.
        Assert.Equal(8, RateThisAppManager.GameLoopsCompletedLifetime);
    }

    [Fact]
    public void Nobody_is_asked_again_after_rating_or_after_saying_no()
    {
        var manager = RateThisAppManager.Instance;
        manager.Config!.LoadFromJsonString("""{"MinLoopsLifetime": 1, "MaxPerSession": 9, "ShowRatingsPopup": true}""");
        // The first question is the one with the faces, the second the shop's rating. Only the
        // second raises TriggersThisSession.
        Assert.Equal("??", Meals(2));
        Assert.True(RateThisAppManager.AlreadyTriggeredFacesPopup);
        Assert.Equal(1, manager.TriggersThisSession); // the question with the faces does not count
        manager.ShowPlatformRatings = false;
        Assert.Equal("..", Meals(2));
        // Switched on again so that only IsAppRated can be what silences the next two meals.
        manager.ShowPlatformRatings = true;
        RateThisAppManager.IsAppRated = true;
        Assert.Equal("..", Meals(2));
    }

    [Fact]
    public void Answers_of_earlier_versions_are_kept_and_outlive_the_saved_game()
    {
        SaveManager.Instance.Save(RateThisAppAnalytics.RatingsTrackingTelemetryKey, """{"HappyFacePopupCount":2}""");
        RateThisAppAnalytics.Initialize();
        RateThisAppAnalytics.UpdateHappyFaceCount();
        // The saved 2 plus one new face make 3. The values are cleared before the second
        // Initialize, so the count must also have been kept somewhere else.
        SaveManager.Instance.ClearPreferences();
        RateThisAppAnalytics.Initialize();
        Assert.Equal(3, RateThisAppAnalytics.RatingsTracking.HappyFacePopupCount);
    }

    [Fact]
    public void Whoever_liked_the_game_once_is_not_asked_for_a_face_again()
    {
        var manager = RateThisAppManager.Instance;
        // The once-in-a-lifetime rule is off, so it cannot be the reason why the faces are left
        // out. The earlier happy face has to be.
        manager.Config!.LoadFromJsonString("""{"MinLoopsLifetime": 1, "ShowRatingsPopup": true, "ShowRatingsPopupOnceLifetime": false}""");
        SaveManager.Instance.Save(RateThisAppAnalytics.RatingsTrackingTelemetryKey, """{"HappyFacePopupCount":1}""");
        RateThisAppAnalytics.Initialize(); // the answers are read after the rules
        Assert.Equal("?", Meals(1));
        Assert.Equal(1, manager.TriggersThisSession); // straight to the rating
    }

    /// <summary>
    /// The address is cut at the query or at the placeholder {0}, whichever comes first. A text
    /// that begins with "?" stays whole.
    /// </summary>
    [Theory]
    [InlineData("https://shop.invalid/app?id=1", "https://shop.invalid/app")]
    [InlineData("https://shop.invalid/{0}?id=1", "https://shop.invalid/")]
    [InlineData("?id", "?id")]
    [InlineData("", "")]
    public void A_shops_address_loses_what_the_game_adds_itself(string address, string kept)
    {
        var urls = new PlatformSpecificUrl();
        urls.Map[UrlMap.DefaultKey] = address;
        Assert.Equal(kept, RateThisAppConfiguration.GetBaseUri(urls));
    }
}
