/*
 * Feeds server answers to a test group configuration and checks what the player keeps, what
 * telemetry hears and what a request carries. Start plays one launch: it takes up local values,
 * then applies the given answers in order. Calling it again within a test plays a later launch on
 * the same saved data. The class is itself the event handler, so names of logged events gather in
 * heard, which begins empty because xUnit makes a new instance for each test.
 */
using System.Collections;
using Corvel.ABTesting;
using Corvel.Analytics;
using Corvel.Analytics.Services;
using Corvel.Configurations;
using Corvel.Json;
using Corvel.Saving;

namespace Corvel.Framework.Tests.Promotions;

/// <summary>What the server is told of a player, and what its answers change.</summary>
public sealed class TestGroupTests : IDisposable, IEventHandler
{
    readonly TestHost host = new();
    readonly List<string> heard = [];

    public TestGroupTests()
    {
        // Set before any configuration exists, so that the answers come from the tests alone.
        DataServerClient.IsOffline = true;
        CorvelTelemetry.AddEventHandler(this);
    }

    public void Dispose() => host.Dispose();

    void IEventHandler.OnEventLogged(string name, Dictionary<string, string>? parameters, bool isWhitelisted) => heard.Add(name);

    static ABTestConfiguration Start(params string[] answers)
    {
        var configuration = DataAsset.Create<ABTestConfiguration>();
        configuration.SetLocalValues();
        configuration.LaunchTelemetryWasTriggered = true;
        foreach (string answer in answers)
            configuration.LoadFromJsonString(answer);
        return configuration;
    }

    /// <summary>
    /// Beside the whole group the list holds one with nothing but a name and a bare number. The
    /// tests then find a single group, so such entries must be dropped without spoiling the rest.
    /// </summary>
    static string Group(string name, string configs = "\"Yard\"") =>
        $$"""{"UserGroups": [{"Name": "{{name}}", "Variant": "B", "Configs": [{{configs}}]}, {"Name": "half"}, 3]}""";

    /// <summary>
    /// The second answer is the same in all rows and tries to grant eligibility and lift the
    /// internal mark. In the first row eligibility stays false, and in the second the internal mark
    /// stays true. The third row's null, word and two-letter store leave the starting values as
    /// they were.
    /// </summary>
    [Theory]
    [InlineData("""{"IsUserEligible": false}""", false, false, "XXX", "XX")]
    [InlineData("""{"IsUserEligible": true, "IsInternal": true}""", true, true, "XXX", "XX")]
    [InlineData("""{"IsUserEligible": null, "IsInternal": "perhaps", "StoreLocation": "XX"}""", true, false, "XXX", "XX")]
    [InlineData("""{"StoreLocation": "CAD", "Language": "fr"}""", true, false, "CAD", "fr")]
    public void Answers_withdraw_but_never_grant(string answer, bool isEligible, bool isInternal, string store, string language)
    {
        var player = Start(answer, """{"IsUserEligible": true, "IsInternal": false}""");
        Assert.Equal(
            (isEligible, isInternal, store, language),
            (player.IsUserEligible, player.IsInternal, player.StoreLocation, player.Language)
        );
        // A new launch without answers must agree, so a withdrawal has to be saved and not just
        // held in memory.
        Assert.Equal(isEligible, Start().IsUserEligible);
    }

    [Fact]
    public void A_group_is_joined_kept_and_told_again()
    {
        var player = Start(Group("Bees"));
        Assert.Equal(["ABTest_DetailsUpdated"], heard);
        // The property is named after the config in capitals: Yard gives CONFIG_YARD.
        Assert.Equal("abTest", TelemetryServiceManager.GetUserProperty("CONFIG_YARD"));
        // An empty list clears the groups of this launch only. The next Start finds Bees again,
        // and it takes ClearSavedData to forget them for good.
        player.LoadFromJsonString("""{"UserGroups": []}""");
        Assert.Empty(player.UserGroups);

        heard.Clear();
        player = Start();
        Assert.Equal("Bees", Assert.Single(player.UserGroups).Name);
        // The same group with one more config is no news, so no event is logged.
        player.LoadFromJsonString(Group("Bees", "\"Yard\", \"Kitchen\""));
        Assert.Empty(heard);
        Start("""{"UserGroups": []}""").ClearSavedData();
        Assert.Empty(Start().UserGroups);
    }

    [Fact]
    public void Who_may_not_join_is_reported()
    {
        // The order matters: the player has to be ineligible by the time the group arrives.
        Start("""{"IsUserEligible": false}""", Group("Bees"));
        Assert.Equal(["ABTest_JoinedWhileNotEligible", "ABTest_DetailsUpdated"], heard);
    }

    [Fact]
    public void Who_comes_back_without_a_group_has_no_old_facts()
    {
        // Marks the player as one who has been here before.
        SaveManager.Instance.Save("ABTestIsUserNew", false);
        Start("""{"UserGroups": []}""");
        Assert.Equal("N/A", TelemetryServiceManager.GetUserProperty("ABTEST_LANGUAGE"));
    }

    [Fact]
    public void Each_request_carries_the_player()
    {
        // The parameter provider is given no configuration, so the player is set up through the
        // static ABTest and not through Start.
        ABTest.Initialize();
        ABTest.Configuration!.LoadFromJsonString(Group("Bees", "\"Yard\", \"Kitchen\""));
        // The value is JSON escaped for use in an address, so it is unescaped before it is parsed.
        var told = (Hashtable)CorvelJson.JSONDecode(Uri.UnescapeDataString(new ABTesting.Configurations.ABTestParameterProvider().Value))!;
        var group = (Hashtable)Assert.Single((ArrayList)told["UserGroups"]!)!;
        Assert.Equal(("Bees", "B", 2, true), (group["Name"], group["Variant"], ((ArrayList)group["Configs"]!).Count, told["IsUserNew"]));
        Assert.Contains("ABTest_DetailsSent", heard);
    }
}
