/*
 * Tests what the game keeps and reports about its installations, launches and pauses, about other
 * installed games, and about country and device. The test object is itself the telemetry listener,
 * so events land in heard, which Launches_are_told reads. The tests of the record put a text into
 * the device store or the saved game, build a new CorvelNetworkUser as another run would, and
 * compare what it read. The others call the telemetry helpers directly and look at their answers,
 * at user properties or at the stored text.
 */
using Corvel.Analytics;
using Corvel.Analytics.Services;
using Corvel.CorvelNetwork;
using Corvel.Downloads.Requests;
using Corvel.Platforms;
using Corvel.Saving;

namespace Corvel.Framework.Tests.Promotions;

public sealed class NetworkRecordTests : IDisposable, IEventHandler
{
    /// <summary>
    /// A constant, because attribute arguments must be constant; the host's clock has to stand on
    /// this day for the expected dates to hold.
    /// </summary>
    const string Today = "2026-03-14";
    readonly TestHost host = new();
    readonly List<(string Name, Dictionary<string, string> Values)> heard = [];

    public NetworkRecordTests()
    {
        CorvelTelemetry.AddEventHandler(this);
    }

    public void Dispose() => host.Dispose();

    /// <summary>
    /// Copies the values, so a later change to the sender's dictionary does not reach heard; null
    /// becomes an empty dictionary.
    /// </summary>
    void IEventHandler.OnEventLogged(string name, Dictionary<string, string>? parameters, bool isWhitelisted) =>
        heard.Add((name, new(parameters ?? [])));

    static string Date(int day) => Timestamp.GetDateTime().AddDays(day).ToString(CorvelNetworkUser.DateFormat);

    /// <summary>
    /// Plays one run: loads the record, saves it, and reads it back through a second object, so
    /// only what was really stored is told. The dates are then replaced by "today" and "-30", which
    /// lets the rows stay constant.
    /// </summary>
    static string Start()
    {
        var user = new CorvelNetworkUser();
        user.LoadTelemetryData();
        user.SaveTelemetry();
        var record = new CorvelNetworkUser().UserTelemetry; // as the next run reads it
        string told =
            $"{record.TotalNbInstall} installs, {record.TotalNbLaunch} launches, from {record.FirstTimeInstallDate} ({record.NbDaysSinceInitialInstall}), "
            + $"again {record.ReInstallDate} ({record.NbDaysSinceReInstall}), rewards {record.RewardedAdsEligible}";
        return told.Replace(Date(0), "today").Replace(Date(-30), "-30");
    }

    /// <summary>
    /// A record of 1 installation and 9 launches becomes 2 and 10 and keeps its first date, in
    /// spite of an unreadable InitialInstallDate and an unknown field. A count that is no number
    /// makes the whole record unreadable, and counting starts again as with nothing stored.
    /// </summary>
    [Theory]
    [InlineData("", "1 installs, 1 launches, from today (0), again  (0), rewards True")]
    [InlineData(
        """{"TotalNbInstall": 1, "TotalNbLaunch": 9, "FirstTimeInstallDate": "-30", "InitialInstallDate": "unknown", "Later": 1}""",
        "2 installs, 10 launches, from -30 (30), again today (0), rewards False"
    )]
    [InlineData("""{"TotalNbInstall": "many"}""", "1 installs, 1 launches, from today (0), again  (0), rewards True")]
    public void A_new_saved_game_is_a_new_installation(string stored, string expected)
    {
        // The rows write "-30" for the day thirty days ago; it must become a real date before it
        // is stored.
        stored = stored.Replace("-30", Date(-30));
        if (stored.Length > 0)
            DeviceStore.Set(CorvelNetworkUser.SaveKey, stored);
        Assert.Equal(expected, Start());
        // The unreadable text is kept unchanged under its own key; in the other rows that key
        // stays empty.
        Assert.Equal(stored.Contains("many") ? stored : null, DeviceStore.Get(CorvelNetworkUser.UnreadableKey));

        // A second start finds the first one's record, so the number of installations, the first
        // word of the text, must stay the same.
        string second = Start();
        Assert.Equal(expected.Split(' ')[0], second.Split(' ')[0]);
        Assert.NotEqual(expected, second); // one launch more
    }

    [Fact]
    public void A_record_in_the_saved_game_moves_out_of_it()
    {
        SaveManager.Instance.Save(CorvelNetworkUser.SaveKey, """{"TotalAdsSeen": 7}""");
        // The first read takes the 7 from the saved game and removes the key there. The second
        // read can therefore only find it in its new place.
        Assert.Equal(7, new CorvelNetworkUser().UserTelemetry.TotalAdsSeen);
        Assert.False(SaveManager.Instance.ContainsKey(CorvelNetworkUser.SaveKey));
        Assert.Equal(7, new CorvelNetworkUser().UserTelemetry.TotalAdsSeen);
    }

    /// <summary>
    /// Old dates are read with the month first, so 03/01/2024 becomes 2024-03-01. A game that is
    /// gone without a date of removal gets today's; one that is back after a removal gets a new
    /// installation date and keeps the old removal. If it is there and was not removed, "Installed"
    /// stands in place of the removal date.
    /// </summary>
    [Theory]
    [InlineData("", "", false, "NotInstalled", "NotInstalled")]
    [InlineData("", "", true, Today, "Installed")]
    [InlineData("01/10/2024", "", true, "2024-01-10", "Installed")]
    [InlineData("01/10/2024", "", false, "2024-01-10", Today)]
    [InlineData("01/10/2024", "03/01/2024", false, "2024-01-10", "2024-03-01")]
    [InlineData("01/10/2024", "03/01/2024", true, Today, "2024-03-01")]
    public void Each_game_has_its_dates(string installed, string removed, bool isThere, string install, string uninstall)
    {
        SaveManager.Instance.Save("DATE_OTW_INSTALL_PROXY", installed);
        SaveManager.Instance.Save("DATE_OTW_UNINSTALL_PROXY", removed);
        CorvelNetworkTelemetry.UpdateAppInstallationStatus("OTW", isThere);
        Assert.Equal(
            (install, uninstall),
            (
                TelemetryServiceManager.GetUserProperty("DATE_OTW_INSTALL_PROXY"),
                TelemetryServiceManager.GetUserProperty("DATE_OTW_UNINSTALL_PROXY")
            )
        );
    }

    [Fact]
    public void Installed_games_are_found_by_their_packages()
    {
        AppsQueryInterop.InstalledPackages = () => ["com.corvel.authenticator", "org.other", "com.corvel.PSH", "com.corvel.psh"];
        // The foreign package is left out, and the two spellings of PSH, which differ only in
        // case, count once.
        Assert.Equal("Authenticator,PSH", new AppsQueryService().GetListOfInstalledApps());
        Assert.Contains($"PSH_{Today}_Installed", DeviceStore.Get(CorvelNetworkAppInstallationStatus.SaveKey));
        // Authenticator is listed as installed but gets no entry in the stored installation
        // status.
        Assert.DoesNotContain("Authenticator", DeviceStore.Get(CorvelNetworkAppInstallationStatus.SaveKey));
    }

    /// <summary>The first start, a start after a reinstallation that kept the player's name, and a return after a long pause.</summary>
    [Fact]
    public void Launches_are_told()
    {
        // Hides the static Start of the class. LogInstall has to come before Launch, because it
        // raises the count for a reinstallation: 1 installation goes in, and both events then tell
        // 2.
        void Start(bool isNewPlayer, int installs)
        {
            heard.Clear();
            CorvelNetworkService.UserTelemetry = new()
            {
                CorvelIDCreated = isNewPlayer,
                TotalNbInstall = installs,
                TotalNbLaunch = 1,
            };
            CorvelNetworkTelemetry.LogInstall();
            CorvelNetworkTelemetry.Launch();
        }
        // A key missing from an event gives nothing behind the equals sign, so an absent value
        // shows up in the comparison.
        string Told(string key) => string.Join(' ', heard.Select(e => e.Name + "=" + e.Values.GetValueOrDefault(key)));

        Start(true, 1);
        Assert.Equal("FirstInstall=1 Launch=1", Told("total_nb_install"));
        Assert.Equal("true", heard[^1].Values["launch_from_first_install"]);
        Start(false, 1);
        Assert.Equal("Reinstall=2 Launch=2", Told("total_nb_install"));
        Assert.Equal("true", heard[^1].Values["launch_from_reinstall"]);

        heard.Clear();
        // A pause is told from a full hour on: 3599 seconds pass in silence, 3600 are told as 60
        // minutes. The pauses are not added up, or the second would tell 119.
        foreach (int seconds in (int[])[3599, 3600])
        {
            ResumeLaunch.OnApplicationPaused(true);
            host.Clock.UtcNow += TimeSpan.FromSeconds(seconds);
            ResumeLaunch.OnApplicationPaused(false);
        }
        Assert.Equal("ResumeLaunch=60", Told("duration_minimized"));
    }

    [Theory]
    [InlineData("GB", "T1EN")]
    [InlineData("MO", "T1ZH")]
    [InlineData("US", "T1US")]
    [InlineData("JP", "TROW")]
    [InlineData("XX", "TROW")]
    public void Countries_have_their_tier(string country, string tier)
    {
        // The currency is the same in every row, so the tier can only come from the country; the
        // unknown "XX" falls into the same tier as JP.
        StoreLocalization.UpdateLocale(country, "EUR");
        Assert.Equal(tier, PlayerDefinition.CountryTierByLocale);
    }

    [Fact]
    public void A_device_is_described_in_words()
    {
        // Only a battery that is charging at level 1 is called full; one that is discharging at
        // level 1 keeps its status.
        Assert.Equal(
            "Full Charging Discharging",
            string.Join(' ', Battery("Charging", 1), Battery("Charging", 0.5f), Battery("Discharging", 1))
        );
        // The percentage is cut off, not rounded: 57.6 gives 57.
        Assert.Equal("57%", CorvelNetworkTelemetry.ToPercent(0.576f));
        // An offset ahead of UTC is written without a plus sign, one behind it with a minus.
        Assert.Equal("UTC05:30:00 UTC-05:00:00", $"{Zone(5.5)} {Zone(-5)}");
        // "Bluetooth Headset" becomes Bluetooth, and "Wired Headphones" becomes Headphone.
        Assert.Equal(
            "Unknown Device Bluetooth Headphone USB Audio",
            string.Join(
                ' ',
                ((string[])["", "Speakers", "Bluetooth Headset", "Wired Headphones", "USB Audio"]).Select(
                    CorvelNetworkTelemetry.GetAudioOutputEntry
                )
            )
        );
        static string Battery(string status, float level) => CorvelNetworkTelemetry.DescribeBattery(status, level);
        static string Zone(double hours) => CorvelNetworkTelemetry.DescribeTimeZone(TimeSpan.FromHours(hours));
    }
}
