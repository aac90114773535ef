/*
 * Plays one script up to the age gate, answers the gate, and lets a second script change the
 * settings, which are then read back from the localization service and the preferences.
 */
using Corvel.AgeGates;
using Corvel.Localization.Services;
using Corvel.QZB;
using Corvel.Settings.Configurations;

namespace Corvel.Game.Tests.Play;

public sealed class ParentTests
{
    [Fact]
    public void A_grown_up_answers_the_gate_and_changes_the_settings()
    {
        using var host = new TestHost();
        Assets.AddRoot(WholeGame.Content);
        GameStart.Run();
        host.Play(WholeGame.ScriptFile("settings/open"));
        // The answer comes from the live challenge, and Single fails unless there is exactly one
        // gate.
        foreach (char digit in ((IAnswerableChallenge)SceneObject.FindAll<AgeGate>().Single().Challenge!).Answer)
            host.Play($"touch Key{digit}\nwait 0.1");
        host.Play(WholeGame.ScriptFile("settings/look"));
        Assert.Equal(("fr", true), (CoreServices.Get<ILocalizationService>()?.Locale?.ID, UserPreferences.VoiceoversEnabled));
    }
}
