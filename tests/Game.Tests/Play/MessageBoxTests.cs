/*
 * Opens message boxes through DialogBuilder and checks what they show, which answers they report
 * and when they close. The builder takes texts, buttons and handlers, ShowDialog makes the box the
 * current view, and scripts touch its buttons or press keys. Two tests go further: one takes the
 * internet away while a box is open, the other meets a box at the end of a lunchbox recipe.
 * Handlers have to be attached before the box is shown, or the first answers could be missed.
 */
using Corvel.Flow;
using Corvel.Networking;
using Corvel.QZB;
using Corvel.UI;
using Corvel.UI.Dialogs;

namespace Corvel.Game.Tests.Play;

public sealed class MessageBoxTests : IDisposable
{
    readonly CookingGame game = new();

    public void Dispose() => game.Dispose();

    /// <summary>
    /// A part that exists but is switched off, itself or through a parent, does not count as seen.
    /// </summary>
    bool IsSeen(string name) => SceneObject.Find(name) is { ActiveInScene: true };

    [Fact]
    public void It_shows_what_it_was_told_and_leaves_closing_to_who_asked()
    {
        int confirmed = 0;
        // The doubled backslash puts the two characters backslash and n into the text, and the
        // view must turn them into a real line break.
        var dialog = new DialogBuilder { MessageText = "One\\nTwo", ConfirmButtonText = "Yes" };
        dialog.AddButton("Perhaps", DialogBuilder.Close);
        dialog.Confirmed += () => confirmed++;
        dialog.ShowDialog();
        game.Host.Play("wait view DIALOG_PROMPT\nwait 0.2");
        var view = (DialogPromptView)FlowManager.Instance.CurrentView!;
        Assert.Equal("One\nTwo", view.MessageText!.Value);
        // The filter keeps the order of the list, so the expected text follows that order. Cancel,
        // Title and Scroll drop out, because nothing was given for them.
        Assert.Equal(
            "Confirm Buttons Close PerhapsButton",
            string.Join(' ', "Cancel Confirm Buttons Close Title Scroll PerhapsButton".Split(' ').Where(IsSeen))
        );
        // Confirm only raises its event and the box stays open; it closes with the second button,
        // whose action is Close.
        game.Host.Play("touch Confirm\nwait 0.2\nexpect view DIALOG_PROMPT\ntouch PerhapsButton\nwait view START");
        Assert.Equal(1, confirmed);

        // With a scroll text and a title alone, the plain message and all the buttons must stay
        // hidden.
        new DialogBuilder
        {
            ScrollMessageText = "Long",
            TitleText = "Title",
            IsCloseButtonActive = false,
        }.ShowDialog();
        game.Host.Play("wait view DIALOG_PROMPT\nwait 0.2");
        Assert.Equal("Title Scroll", string.Join(' ', "Cancel Confirm Buttons Close Title Scroll Message".Split(' ').Where(IsSeen)));
    }

    [Fact]
    public void Keys_answer_it_and_reach_nothing_below()
    {
        // Keys need an input system, and it has to be registered before the box opens.
        InputSystemHandler.RegisterDefaultSystem(
            EngineObject.Copy(Assets.ByPath<SceneObject>("Prefabs/UI/EventSystem")!).Get<IInputSystemController>()!
        );
        string answers = "";
        var dialog = new DialogBuilder
        {
            MessageText = "Well?",
            ConfirmButtonText = "Yes",
            CancelButtonText = "No",
        };
        dialog.Confirmed += () => answers += "yes ";
        dialog.Cancelled += () => answers += "no ";
        dialog.ShowDialog();
        // The first Right lands on Cancel, so Enter answers no. Left and Right lead to Confirm,
        // and Enter answers yes. After the last Right the selection is still on Confirm. Both
        // answers can come in one go, because neither closes the box.
        game.Host.Play("wait view DIALOG_PROMPT\nwait 0.2\nkey Right\nkey Enter\nkey Left\nkey Right\nkey Enter\nkey Right");
        Assert.Equal(("no yes ", "Confirm"), (answers, WidgetEvents.Selected?.Name));
        // What opens over it takes the keys away; after that its time is over.
        FlowManager.Instance.TriggerAction("GO_TO_QUIT_POPUP");
        // Enter now belongs to the popup on top, so the list of answers may not grow.
        game.Host.Play("wait view QUIT_POPUP\nwait 0.5\nkey Enter");
        Assert.Equal("no yes ", answers);
        game.Host.Play("touch Play\nwait view START\nwait 0.2");
        // Going back to START must not uncover the box again.
        Assert.False(IsSeen("DialogPrompt"));
    }

    [Fact]
    public void It_cannot_be_confirmed_while_it_needs_the_internet_and_there_is_none()
    {
        // The network is there when the box opens, so the loop below changes it under an open box.
        Reach.Forced = Reachability.Network;
        new DialogBuilder
        {
            MessageText = "Look at it?",
            ConfirmButtonText = "Yes",
            IsInternetEnabled = true,
        }.ShowDialog();
        game.Host.Play("wait view DIALOG_PROMPT\nwait 0.2");
        var message = ((DialogPromptView)FlowManager.Instance.CurrentView!).MessageText!;
        var confirm = SceneObject.Find("Confirm")!.Get<CUIButton>()!;
        // Offline comes first and online second, which shows that the box recovers without being
        // opened again.
        foreach (var reach in (Reachability[])[Reachability.None, Reachability.Network])
        {
            CorvelInternetReachability.Instance.NetworkReachability = reach;
            bool isOnline = reach == Reachability.Network;
            // Offline the text is no longer just the question and the button is locked; online
            // both are as before. Each pair must therefore be false twice or true twice.
            Assert.Equal((isOnline, isOnline), (message.Value == "Look at it?", confirm.IsInteractable));
            // Whatever is added when there is no internet stands in front, so the question remains
            // readable at the end.
            Assert.EndsWith("Look at it?", message.Value);
        }
    }

    [Fact]
    public void A_full_disk_is_told_before_a_lunchbox_is_lost()
    {
        CookingGame.Open("Cupcake", "LunchBoxShape");
        game.Host.Play("wait view LUNCH_BOX_SHAPE within 15\nwait 1\ntouch ItemContainer1\nwait 1");
        // The views share a prefix, so DRAWING stands for LUNCH_BOX_DRAWING. Each has to be open
        // before the next touch of the arrow, or that touch could go to the step before.
        foreach (string next in (string[])["DRAWING", "BACKGROUND", "STICKER", "FOOD_TRANSFER"])
            game.Host.Play($"touch Next/Button\nwait view LUNCH_BOX_{next} within 15\nwait 1");
        // The latch is enabled only some time after the last view opens, so the script waits for
        // the button itself. The message box must come before the way back to the main menu.
        game.Host.Play(
            """
            wait value Opened/Latch UIButton.IsEnabled = true within 10
            touch Opened/Latch
            wait view MESSAGE_BOX within 15
            wait 0.5
            touch Confirm
            wait view MAIN_MENU within 20
            """
        );
    }
}
