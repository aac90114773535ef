/*
 * Checks the rules behind the parental gate without building a gate scene: which question the
 * settings choose, which answers count, and what is known of installed games. The tests call the
 * configuration, challenge and telemetry classes directly. TestHost surrounds each test and is
 * disposed after it, and the last test also reads the lines it has collected.
 */
using Corvel.AgeGates;
using Corvel.Flow;
using Corvel.Settings;

namespace Corvel.Framework.Tests.ParentalGate;

public sealed class ParentalGateTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData("\"ExitShapeImage\"", AgeGateChallengeType.ExitShapeImage)]
    [InlineData("3", AgeGateChallengeType.Multiplication)]
    [InlineData("\"YearDropdownGate\"", AgeGateChallengeType.Default)]
    [InlineData("\"Riddle\"", AgeGateChallengeType.Default)]
    public void Settings_choose_the_question(string written, AgeGateChallengeType expected)
    {
        var settings = DataAsset.Create<AgeGateConfiguration>();
        settings.LoadFromJsonString(
            $$"""{"DefaultAgeGateChallengeType": {{written}}, "AgeGateOverrides": {"Shop": "Shape", "Yard": "Riddle"} }"""
        );
        // Shop has a readable override, while Yard's unknown name gives Default rather than the
        // document's general type. Elsewhere has no override and gets the general type.
        Assert.Equal(
            (expected, AgeGateChallengeType.Shape, AgeGateChallengeType.Default, expected),
            (
                settings.AgeGateChallengeType,
                settings.GetLocationOverride("Shop"),
                settings.GetLocationOverride("Yard"),
                settings.GetLocationOverride("Elsewhere")
            )
        );
        // A document that leaves AgeGateOverrides out keeps the earlier ones, whereas the empty
        // object further down clears them. Shop then gets Default even where the first document
        // named another general type.
        settings.LoadFromJsonString("""{"MaximumAge": 100}""");
        Assert.Equal(
            (100, 9, AgeGateChallengeType.Shape),
            (settings.MaximumAge, settings.ExitGateImages.Count, settings.GetLocationOverride("Shop"))
        );
        settings.LoadFromJsonString("""{"AgeGateOverrides": {}}""");
        Assert.Equal(AgeGateChallengeType.Default, settings.GetLocationOverride("Shop"));
    }

    /// <summary>
    /// With an adult age of 18, ages 18 to 114 are accepted and 17 and 115 are not. A mixed
    /// audience may also answer with a child's age.
    /// </summary>
    [Theory]
    [InlineData(false, 17, false)]
    [InlineData(false, 18, true)]
    [InlineData(false, 114, true)]
    [InlineData(false, 115, false)]
    [InlineData(true, 6, true)]
    public void Only_possible_years_of_birth_count(bool isMixedAudience, int age, bool isValid)
    {
        var challenge = new BirthYearChallenge(null) { AdultAge = 18, MixedAudienceChallenge = isMixedAudience };
        Assert.Equal(isValid, challenge.IsValidResponse((Time.LocalNow.Year - age).ToString()));
        // Only the mixed audience row stores the age that was typed. In the others Age equals the
        // current year, and even a valid adult answer leaves IsUnderage true.
        Assert.Equal(isMixedAudience ? age : Time.LocalNow.Year, AgeGate.UserInfo.Age);
        Assert.True(AgeGate.UserInfo.IsUnderage);
    }

    [Fact]
    public void A_multiplication_is_not_asked_twice_running()
    {
        var challenge = new MultiplicationChallenge(null);
        // One draw could differ by luck, so the question is drawn anew 200 times.
        for (int i = 0; i < 200; i++)
        {
            string before = challenge.Answer;
            challenge.Reset();
            Assert.NotEqual(before, challenge.Answer);
            // A prompt such as "6 x 7 = ?" splits into "6", "7" and an empty rest, which Take(2)
            // drops before parsing.
            var factors = challenge.Prompt!.Split([" x ", " = ?"], StringSplitOptions.None).Take(2).Select(int.Parse);
            Assert.Equal(challenge.Answer, factors.Aggregate((a, b) => a * b).ToString());
        }
    }

    [Fact]
    public void Installed_games_are_known_by_their_exact_names()
    {
        AgeGateTelemetry.SetListOfInstalledApps("moon,train,owl");
        Assert.Equal(
            ["true", "false", "false", "false"],
            ((string[])["train", "train ", "bus", ""]).Select(AgeGateTelemetry.IsAppInstalled)
        );
    }

    [Fact]
    public void A_grown_up_is_asked_for_also_when_the_settings_are_missing()
    {
        _ = FlowManager.Instance;
        InfoMenuButton.OpenForParents("GO_TO_SETTINGS", AgeGateChallengeType.Default, false, false);
        // The single line names the gate's action and not GO_TO_SETTINGS, which shows that the
        // gate was asked for first.
        Assert.Contains("GO_TO_AGE_GATE", Assert.Single(host.Lines).Text); // there is no view that it could leave
    }
}
