/*
 * Leads a parent through the advertisement warning for each order of message box and age gate, and
 * checks that the landing page always follows. Each case goes through the warning twice in the
 * same game, because what was answered the first time decides what is asked the second time.
 */
using Corvel.Advertising.Helpers;
using Corvel.Configurations;
using Corvel.Flow;
using Corvel.Saving;
using Corvel.UI;

namespace Corvel.Game.Tests.Play;

public sealed class PromotionWarningTests : IDisposable
{
    const string Passed = "PASSED_ADVERTISEMENT_AGEGATE";
    const string Read = "wait view DIALOG_PROMPT\nwait 0.3\ntouch Confirm\n";
    /// <summary>
    /// Types the year 1990 key by key, as the challenge asks for a year of birth; Child types 2020.
    /// </summary>
    const string Adult = "wait view AGE_GATE\nwait 0.3\ntouch Key1\ntouch Key9\ntouch Key9\ntouch Key0\nwait 1.2\n";
    const string Child = "wait view AGE_GATE\nwait 0.3\ntouch Key2\ntouch Key0\ntouch Key2\ntouch Key0\nwait 1.2\n";
    const string Close = "wait view AGE_GATE\nwait 0.3\ntouch Close\n";

    readonly CookingGame game = new();

    public void Dispose() => game.Dispose();

    /// <summary>
    /// The last value tells whether the age gate counts as passed. Entering a year is enough, even
    /// a child's; closing the gate or only reading the message is not.
    /// </summary>
    [Theory]
    [InlineData("NONE", "", "", false)]
    [InlineData("MESSAGE_BOX", Read, Read, false)]
    [InlineData("MESSAGE_BOX_AGE_GATE", Read + Adult, Read, true)]
    [InlineData("AGE_GATE", Child, Read, true)]
    [InlineData("AGE_GATE", Close, Close, false)]
    [InlineData("AGE_GATE_MESSAGE_BOX", Adult, "", true)]
    [InlineData("AGE_GATE_MESSAGE_BOX", Child + Read, Read, true)]
    public void Parents_are_told_in_the_order_of_the_document_and_the_title_follows(
        string order,
        string answers,
        string nextTime,
        bool isPassed
    )
    {
        new SceneObject("Events").Add<CUIEventSystem>();
        DataServerClient.IsOffline = true;
        AdvertisementHelper.Configuration.LoadFromJsonString(
            $$"""{"AdvertisementWarningEnabled": true, "WarningViewAction": "{{order}}", "ChallengeType": "BirthYear"}"""
        );
        foreach (string script in (string[])[answers, nextTime])
        {
            FlowManager.Instance.TriggerAction("GO_TO_ADVERTISEMENT_WARNING");
            game.Host.Play(script + "wait view LANDING_PAGE\nwait 1\nexpect view LANDING_PAGE");
            // Load answers false for a missing key as well, so ContainsKey is needed to tell that
            // nothing was saved from a saved false.
            Assert.Equal((isPassed, isPassed), (SaveManager.Instance.Load(Passed, false), SaveManager.Instance.ContainsKey(Passed)));
        }
    }
}
