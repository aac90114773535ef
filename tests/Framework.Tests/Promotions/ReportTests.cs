/*
 * Tests the reports that promotions and the hub send to telemetry. The test object listens for
 * events and keeps them in heard in the order they come, leaving out "DEBUG". One test plays a
 * whole showing on a PromotionStage and compares the names and values told on the way. The other
 * calls UserActivity as the hub would and reads the summary sent at each closing.
 */
using Corvel.Advertising;
using Corvel.Advertising.Helpers;
using Corvel.Advertising.Telemetry;
using Corvel.Analytics;
using Corvel.CorvelNetwork;
using static Corvel.Framework.Tests.Promotions.PromotionStage;

namespace Corvel.Framework.Tests.Promotions;

public sealed class ReportTests : IDisposable, IEventHandler
{
    /// <summary>
    /// Field initialisers run before the constructor body, so the stage has already started when
    /// the listener is added.
    /// </summary>
    readonly PromotionStage stage = new PromotionStage().Start();
    readonly List<(string Name, Dictionary<string, string> Values)> heard = [];

    public ReportTests() => CorvelTelemetry.AddEventHandler(this);

    public void Dispose() => stage.Dispose();

    void IEventHandler.OnEventLogged(string name, Dictionary<string, string>? parameters, bool isWhitelisted)
    {
        if (name != "DEBUG") // saving reports beside
            heard.Add((name, parameters ?? []));
    }

    [Fact]
    public void A_showing_is_told_from_its_request_to_its_end()
    {
        // Raised from 1, because a story of two seconds would otherwise outlast the waiting time.
        stage.Service["AdHandlerWaitTime"] = 5;
        stage.Change();
        Teller.Length = 2;
        AdvertisementHelper.ShowAdvertisement(Place);
        stage.Finish();
        // Most steps are told several times, from the exact name with type, place and service down
        // to the bare one. The line breaks of the expected text become blanks, so it compares with
        // the joined names.
        Assert.Equal(
            """
            ADCACHERESULT.CAFETERIA.STORIES.AdCacheRequested
            ADDISPLAYREQUEST.INTERSTITIAL.CAFETERIA.STORIES ADDISPLAYREQUEST
            StartAd.INTERSTITIAL.CAFETERIA.STORIES StartAd.STORIES StartAd
            ADIMPRESSION.INTERSTITIAL.CAFETERIA.STORIES ADIMPRESSION.STORIES ADIMPRESSION
            CompleteAd.INTERSTITIAL.CAFETERIA.STORIES CompleteAd.STORIES CompleteAd
            """.ReplaceLineEndings(" "),
            string.Join(" ", heard.Select(report => report.Name))
        );
        // The name must match exactly, which picks the bare report out of the three for the
        // impression.
        var impression = heard.Last(report => report.Name == "ADIMPRESSION").Values;
        Assert.Equal(
            ("INTERSTITIAL", "STORIES", Place, "FIRST_IMPRESSION", "Home"),
            (impression["ad_type"], impression["provider"], impression["location_name"], impression["previous_network"], impression["view"])
        );
        Assert.Equal("2", heard[^1].Values["duration"]);
        // An entry without a type leaves its part of the name empty, hence the two dots; the place
        // is written in capitals.
        AdvertisementHelper.OnAdPromptShown("Yard");
        Assert.Equal(
            "ADPROMPT..YARD.STORIES",
            AdvertisementTelemetry.GetTelemetryEvent(new("ADPROMPT", default(AdConfig.AdEntry) with { Location = "yard" }, "")).EventName
        );
    }

    [Fact]
    public void The_hub_tells_what_was_seen_and_tapped()
    {
        // Both games count as owned. The tap on the FOX icon therefore gives one owned icon, while
        // the tap on the OWL film goes into the list of downloads.
        CorvelNetworkService.UserTelemetry = new() { ListOfInstalledApps = "FOX,OWL" };
        UserActivity.AddHubButtonAppTappedPosition("2");
        UserActivity.OpenInterstitial();
        UserActivity.CreativesDisplayed("OWL", "OWL_night_promo_720.mp4", true);
        UserActivity.CreativesTapped("FOX", "FOX_icon.png");
        UserActivity.CreativesTapped("OWL", "OWL_night_promo_720.mp4");
        UserActivity.PromptStore("CN_1");
        UserActivity.SetCDNAnalytics(null);
        UserActivity.CloseInterstitial();
        var closed = heard[^1].Values;
        // The file name is split at its last underscore: "OWL_night_promo_720.mp4" gives
        // "OWL_night_promo" and "720.mp4".
        Assert.Equal(
            ("OWL_night_promo", "720.mp4", "OWL", "1", "CN_1", "Play", "1", "Unknown"),
            (
                closed["list_creatives_displayed"],
                closed["creative_format"],
                closed["list_download_tapped"],
                closed["nb_icons_tapped_owned"],
                closed["campaign_name"],
                closed["close_reason"],
                closed["position_number_session"],
                closed["hub_type"]
            )
        );
        UserActivity.CloseHub();
        // Still the interstitial's report: closing the hub must not have changed it. Without CDN
        // data it tells "Local", from the cache, at speed 0.
        Assert.Equal(("Local", "True", "0"), (closed["serving_info"], closed["loaded_from_cache"], closed["KB_speed"]));
        closed = heard[^1].Values;
        // The position tapped before the interstitial opened is kept for the hub, but the
        // interstitial's own taps do not carry over.
        Assert.Equal(
            ("2", "NoTap", "Unknown", "0"),
            (
                closed["position_game_tapped"],
                closed["list_download_tapped"],
                closed["list_games_displayed"],
                closed["nb_icons_tapped_owned"]
            )
        );
        // Closing has cleared the position, so a second closing reports no tap.
        UserActivity.CloseHub();
        Assert.Equal("NoTap", heard[^1].Values["position_game_tapped"]);
    }
}
