/*
 * Feeds JSON documents to the configurations behind promotions and checks what they make of
 * missing, mistyped and unknown values. Read loads a text into a new configuration or into one
 * passed in, and the second form shows what a later document replaces and what it leaves alone.
 * Country, launch count and installed games come from shared static state, which a test sets
 * before the reading or choice that depends on it. The last tests follow the order of games in a
 * campaign and the place saved between showings.
 */
using Corvel.Advertising;
using Corvel.Configurations;
using Corvel.CorvelNetwork;
using Corvel.Downloads.Requests.Configurations;
using Corvel.Saving;
using static Corvel.Advertising.AdvertisementHelperConfiguration;
using AppMetadata = Corvel.Downloads.Requests.Configurations.CorvelNetworkCreativesConfiguration.AppMetadata;

namespace Corvel.Framework.Tests.Promotions;

public sealed class DocumentTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    /// <summary>
    /// Passing a known object loads the text over its present state, and the same object comes
    /// back.
    /// </summary>
    static T Read<T>(string json, T? known = null)
        where T : DynamicConfiguration
    {
        known ??= DataAsset.Create<T>();
        known.LoadFromJsonString(json);
        return known;
    }

    // ---- the front ----

    [Theory]
    [InlineData(0, """{"Enabled": true}""", 0, 60)]
    [InlineData(5, """{"CooldownIntervals": {"1": 60, "3": 30, "10": 15}, "BaseTimedAdCooldown": 20}""", 30, 50)]
    [InlineData(10, """{"CooldownIntervals": {"10": 15, "3": 30, "1": 60}, "BaseTimedAdCooldown": 20}""", 15, 35)]
    [InlineData(2, """{"CooldownIntervals": {"1": 60, "2": "soon"}}""", 0, 60)]
    [InlineData(1, """{"CooldownIntervals": [1, 2]}""", 60, 120)]
    public void The_pause_between_promotions_depends_on_the_launches(int launches, string json, int seconds, int timed)
    {
        CorvelNetworkService.UserTelemetry = new() { TotalNbLaunch = launches };
        var front = Read<AdvertisementHelperConfiguration>(json);
        // The entry with the highest launch count not above the player's applies: 5 launches fall
        // under "3", giving 30, and the base of 20 makes 50. Key order is irrelevant, and below
        // the lowest key the pause is 0. One unreadable value empties the table, so 2 launches
        // give 0 despite "1": 60, while a list in its place leaves the default table, which gives
        // 60.
        Assert.Equal((seconds, timed), (front.SecondsBetweenInterstitials, front.TimedAdInterval));
    }

    /// <summary>
    /// Names are matched without regard to case, and an unknown name or null falls back to
    /// WATERFALL.
    /// </summary>
    [Theory]
    [InlineData("\"cycle\"", PriorityType.CYCLE)]
    [InlineData("\"OFTEN\"", PriorityType.WATERFALL)]
    [InlineData("null", PriorityType.WATERFALL)]
    public void An_unknown_order_is_that_of_the_list(string written, PriorityType order) =>
        Assert.Equal(order, Read<AdvertisementHelperConfiguration>($$"""{"PriorityType": {{written}}}""").AdPriorityType);

    [Fact]
    public void A_later_document_of_the_front_replaces_all_but_the_conditions()
    {
        host.Expect("change CorvelNetworkHub to CrossPromo");
        var front = Read<AdvertisementHelperConfiguration>(
            """
            {"ListOfAdServices": ["stories", "CorvelNetworkHub"], "ListOfDisabledLocations": ["Yard", 5],
             "ConditionalLocations": [{"LocationsCheckedForCondition": ["A"]}, "B"]}
            """
        );
        // Service names are put in upper case and the older hub name is exchanged for CROSSPROMO.
        // In the list of disabled locations the number 5 is dropped as it is no text.
        Assert.Equal(["STORIES", "CROSSPROMO"], front.AdServices);
        Assert.Equal(["Yard"], front.ListOfDisabledLocations);
        // This document names none of the lists. Services and disabled locations return to their
        // defaults, but the conditional rule read before stays.
        Read("""{"Enabled": true}""", front);
        Assert.Equal(["DEFAULTSERVICE"], front.AdServices);
        Assert.Equal(6, front.ListOfDisabledLocations.Count);
        var rule = Assert.Single(front.ConditionalLocations);
        // Only "A" was written in the rule, so the skipped locations and the two services are
        // filled in from defaults. The bare "B" beside it made no rule.
        Assert.Equal(
            ("A", "LocationName2", 2),
            (rule.LocationsCheckedForCondition[0], rule.SkipDisplayForTheseLocations[0], rule.ServicesToCheck.Length)
        );
    }

    // ---- a service ----

    [Fact]
    public void Entries_take_their_exit_from_the_document_and_their_kind_from_the_country()
    {
        // The country must be set before reading: "ca" in ShowStaticInterstitialsOnly matches CA
        // without regard to case and turns the entry's Video into Interstitial.
        DataServerClient.Locale.SetCountryCode("CA");
        var service = Read<StoryService.Document>(
            """
            {"InterstitialsFirstRun": true, "ShowExitGate": false, "ShowStaticInterstitialsOnly": ["ca"],
             "Locations": [{"Location": "Yard", "ShowExitGate": true, "Type": "Video", "Priority": "", "CloseButtonTimer": "3"}, 7]}
            """
        );
        // The document's ShowExitGate of false wins over the entry's own true. Numbers may be
        // written as text, so "3" gives 3 and an empty text gives 0.
        Assert.Equal(
            ("Yard", false, "Interstitial", "Interstitial", 0, 3),
            (
                service.Locations[0].Location,
                service.Locations[0].ShowExitGate,
                service.Locations[0].EntryPoint,
                service.Locations[0].Type,
                service.Locations[0].Priority,
                service.Locations[0].CloseButtonTimer
            )
        );
        // The 7 is no object, yet it still takes a place in the list as an entry with default
        // values.
        Assert.Equal("Default", service.Locations[1].Location);
        // A location that is already listed is not added again, so Yard stays single and only
        // Kitchen is appended.
        service.AddLocation(AdConfig.AdEntry.Empty with { Location = "Yard" });
        service.AddLocation(AdConfig.AdEntry.Empty with { Location = "Kitchen" });
        Assert.Equal(["Yard", "Default", "Kitchen"], service.Locations.Select(entry => entry.Location));
        // Without a Locations key the three entries stay while ShowExitGate returns to true. An
        // explicit null is different: it replaces them with one empty entry.
        Read("""{"InterstitialsFirstRun": true}""", service);
        Assert.Equal((3, true), (service.Locations.Length, service.ShowExitGate));
        Read("""{"InterstitialsFirstRun": true, "Locations": null}""", service);
        Assert.Equal(AdConfig.AdEntry.Empty, Assert.Single(service.Locations));
    }

    [Fact]
    public void An_entry_survives_being_written()
    {
        var entry = AdConfig.AdEntry.Empty with { Location = "Yard", Id = "x", PaidFrequency = 3, IsWhiteListed = true, MaxAdsPerDay = 2 };
        // The entries are compared by value, so a field set above that got lost on the way through
        // the hashtable would make them unequal.
        Assert.Equal(entry, AdConfig.AdEntry.FromHashtable(entry.ToHashtable()));
        // Type names are case-sensitive here, and an unknown one throws instead of falling back.
        Assert.Throws<ArgumentException>(() => (entry with { Type = "reward" }).AdType());
        Assert.Equal(AdConfig.AdType.Reward, (entry with { Type = "Reward" }).AdType());
    }

    // ---- the advertised games ----

    const string Games = """
        {"Tiers": {"Slow": {"Resolution": "480", "Countries": ["CA"]}},
         "Creatives": {"OWL": {"Brand": "Night", "VideoURI": [{"URI": "a/720_promo_720.mp4"}, "b"], "IconURI": [{"URI": "one", "Weight": 0}, {"URI": "two", "Weight": 3}]},
                       "FOX": {"IconURI": [{"URI": "none", "Weight": 0}], "VideoURI": [{"URI": null}]}, "HEN": 5}}
        """;

    [Fact]
    public void Pictures_are_drawn_by_weight_and_films_fit_the_country()
    {
        DataServerClient.Locale.SetCountryCode("CA");
        // The result can be dropped because GetAppMetadata is static and finds the games of the
        // configuration just read.
        Read<CorvelNetworkCreativesConfiguration>(Games);
        var owl = CorvelNetworkCreativesConfiguration.GetAppMetadata("OWL")!;
        // The Slow tier lists CA with resolution 480, so both occurrences of 720 in the address
        // become 480. The bare "b" is dropped, which leaves one film.
        Assert.Equal("a/480_promo_480.mp4", Assert.Single(owl.VideoURIInfo!.Creatives).URI);
        Assert.Null(owl.IconURI);
        // "one" has weight 0 against 3 and must never be drawn, so a single draw would prove
        // little. Drawing also stores the choice in IconURI, which was null until then.
        for (int i = 0; i < 50; i++)
            Assert.Equal("two", AppMetadata.SetWeightSelectedURI(owl.IconURIInfo));
        Assert.Equal("two", owl.IconURI);
        // With no weight above 0 there is nothing to draw, and the result is null rather than the
        // first picture.
        Assert.Null(AppMetadata.SetWeightSelectedURI(CorvelNetworkCreativesConfiguration.GetAppMetadata("FOX")!.IconURIInfo));
        Assert.Null(CorvelNetworkCreativesConfiguration.GetAppMetadata("HEN"));
    }

    [Fact]
    public void A_brand_can_be_kept_out_of_a_country()
    {
        var countries = Read<CorvelNetworkDistributionConfiguration>("""{"APP_BRANDS": {"OWL": "Night", "FOX": "Day"}}""");
        Assert.True(countries.IsAppAvailable("OWL", "FR"));
        // Loading over the same object keeps the brands read before, and the block list works
        // through them: OWL belongs to Night, and Night is blocked in FR.
        Read("""{"BRAND_BLOCKED": {"Night": ["FR"], "Day": "all"}}""", countries);
        // Country codes are compared with case, so "fr" is not blocked. "all" is no list and
        // blocks nothing, and EMU, having no brand, stays available.
        Assert.Equal(
            (false, true, true, true),
            (
                countries.IsAppAvailable("OWL", "FR"),
                countries.IsAppAvailable("OWL", "fr"),
                countries.IsAppAvailable("FOX", "FR"),
                countries.IsAppAvailable("EMU", "FR")
            )
        );
    }

    /// <summary>
    /// ZLP moves to the fifth place, or to the end when fewer than four others are listed. The
    /// installed A goes last if installed games are shown, is left out if they are not, and keeps
    /// its place when reordering is off.
    /// </summary>
    [Theory]
    [InlineData("", "ZLP A B C D E", "A B C D ZLP E")]
    [InlineData("", "ZLP A B", "A B ZLP")]
    [InlineData("", "ZLP", "ZLP")]
    [InlineData("\"ShowInstalledApps\": true,", "A B C", "B C A")]
    [InlineData("\"ShowInstalledApps\": false,", "A B C", "B C")]
    [InlineData("\"ShowInstalledApps\": true, \"ReprioritizeInstalledApps\": false,", "A B C", "A B C")]
    public void Campaigns_put_their_games_in_order(string settings, string apps, string order)
    {
        // The rows without settings leave the telemetry alone, so that installed games play no
        // part in them.
        if (settings.Length > 0)
            CorvelNetworkService.UserTelemetry = new() { ListOfInstalledApps = "X,A" };
        // The replacement turns "A B" into A", "B inside the outer quotes, which makes one JSON
        // text per game. Circus has no games and yields no location.
        var campaigns = Read<CorvelNetworkHubCampaignConfiguration>(
            $$$"""{ {{{settings}}} "Campaigns": {"Hub": {"Apps": ["{{{apps.Replace(" ", "\", \"")}}}"]}, "Circus": {} }}"""
        );
        Assert.Equal(order, string.Join(' ', Assert.Single(campaigns.Locations).Apps));
    }

    /// <summary>
    /// Only ResumeCycle carries its place over a new reading: after A B C A it goes on with B,
    /// while sessionCycle begins at A again. An unknown cycle such as Spiral stays on the first
    /// game, as NoCycle does.
    /// </summary>
    [Theory]
    [InlineData("NoCycle", "A A A", "A")]
    [InlineData("sessionCycle", "A B C A", "A")]
    [InlineData("ResumeCycle", "A B C A", "B")]
    [InlineData("Spiral", "A A", "A")]
    public void Each_showing_takes_the_next_game(string cycle, string shown, string afterRestart)
    {
        string json = $$$"""{"Campaigns": {"Hub": {"Apps": ["A", "B", "C"], "CycleType": "{{{cycle}}}"} } }""";
        var campaign = Read<CorvelNetworkHubCampaignConfiguration>(json).GetLocationByType("Hub")!;
        foreach (string app in shown.Split(' '))
        {
            Assert.Equal(app, campaign.GetApp());
            campaign.SaveAppCyclePosition();
        }
        Assert.Equal(afterRestart, Read<CorvelNetworkHubCampaignConfiguration>(json).GetLocationByType("Hub")!.GetApp());
        // A saved place beyond the three games, here 7, starts at the first one instead of
        // failing.
        SaveManager.Instance.Save("Hub_CORVEL_NETWORK_CAMPAIGN_INDEX", 7);
        Assert.Equal("A", Read<CorvelNetworkHubCampaignConfiguration>(json).GetLocationByType("Hub")!.GetApp());
    }
}
