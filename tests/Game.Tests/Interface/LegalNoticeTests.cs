/*
 * Starts the whole game and checks when the legal notice is due and that it lets the player
 * through. TestHost plays scripts of waits, touches and keys against named views, and between them
 * the tests read LegalRequirementsManager.ShouldShowUpdate. Content roots are added before
 * GameStart.Run, and Announce comes only after it, as it writes into the configuration the manager
 * then holds.
 */
using Corvel.Flow;
using Corvel.Game.Tests.Play;
using Corvel.Legal;

namespace Corvel.Game.Tests.Interface;

public sealed class LegalNoticeTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    static void Announce(string date) =>
        LegalRequirementsManager.Configuration!.LoadFromJsonString(
            $$"""
            {"Enabled": true, "UseNewPopup": true, "UseAgeGate": true, "MessageKey": "LEGAL_POPUP_MESSAGE_1", "Update": {"NoticeDate": "{{date}}", "UpdateMessageKey": "LEGAL_POPUP_UPDATE_1"} }
            """
        );

    [Fact]
    public void Parents_read_each_change_once()
    {
        Assets.AddRoot(WholeGame.Content);
        Corvel.QZB.GameStart.Run();
        host.Play("wait view LEGAL_PROMPT within 10\ntouch Confirm\nwait view LANDING_PAGE within 10");
        Assert.False(LegalRequirementsManager.ShouldShowUpdate);

        // Due does not mean newer: the day before 2026-03-15 counts as a change too, and so does
        // "soon", which is no date. The loop ends with "soon" in force, so the last Confirm has to
        // settle that one.
        foreach (var (date, isDue) in ((string, bool)[])[("2026-03-15", false), ("2026-03-14", true), ("soon", true)])
        {
            Announce(date);
            Assert.Equal(isDue, LegalRequirementsManager.ShouldShowUpdate);
        }

        // a grown-up answers first; who turns away is asked again
        FlowManager.Instance.TriggerAction("GO_TO_LEGAL");
        host.Play(
            "wait view LEGAL_AGE_GATE\nwait 0.5\nkey Escape\nwait view DIALOG_PROMPT\nwait 0.5\ntouch Cancel\nwait view LEGAL_AGE_GATE"
        );
        // Closing the gate by a flow action must not get past it either, so the same view is
        // awaited again.
        FlowManager.Instance.TriggerAction("CLOSE");
        host.Play("wait 0.5\nwait view LEGAL_AGE_GATE\ntype \"11\"\nwait 1.5\ntype value Gate AgeGate.Challenge.Answer");
        host.Play("key Escape\nwait view DIALOG_PROMPT\nwait 1\ntouch Cancel\nwait view LEGAL_PROMPT"); // the right answer still counts
        Assert.Contains(
            "more clearly",
            SceneObject.Find("LegalPrompt")!.GetAllInChildren<Corvel.UI.CUIText>().Select(t => t.Value).Aggregate((a, b) => a + b)
        );
        host.Play("touch Confirm\nwait view LANDING_PAGE");
        Assert.False(LegalRequirementsManager.ShouldShowUpdate);
    }

    [Fact]
    public void A_notice_that_does_not_come_holds_nobody_up()
    {
        string content = Path.Combine(host.DataFolder, "content");
        // An empty scene of the same name, in a root added with first: true, is found before the
        // real prompt.
        TestHost.Write(Path.Combine(content, "Scenes/LegalPrompt.scene.xml"), "<scene/>");
        host.Expect("LegalPrompt");
        Assets.AddRoot(WholeGame.Content);
        Assets.AddRoot(content, first: true);
        Corvel.QZB.GameStart.Run();
        host.Play("wait view LANDING_PAGE within 10");
        // Nobody confirmed anything, so the notice stays due although the landing page was
        // reached.
        Assert.True(LegalRequirementsManager.ShouldShowUpdate);
    }
}
