using Corvel.Flow;
using Corvel.UI;
using Corvel.UI.Dialogs;

namespace Corvel.Game.Tests.Play;

public sealed class MessageBoxTests : IDisposable
{
    readonly CookingGame game = new();
    public void Dispose() => game.Dispose();

    bool IsSeen(string name) => SceneObject.Find(name) is { ActiveInScene: true };

    [Fact]
    public void It_shows_what_it_was_told_and_leaves_closing_to_who_asked()
    {
        int confirmed = 0;
        var dialog = new DialogBuilder { MessageText = "One\\nTwo", ConfirmButtonText = "Yes" };
        dialog.AddButton("Perhaps", DialogBuilder.Close);
        dialog.Confirmed += () => confirmed++;
        dialog.ShowDialog();
        game.Host.Play("wait view DIALOG_PROMPT\nwait 0.2");
        var view = (DialogPromptView)FlowManager.Instance.CurrentView!;
        Assert.Equal("One\nTwo", view.MessageText!.Value);
        Assert.Equal("Confirm Buttons Close PerhapsButton", string.Join(' ', "Cancel Confirm Buttons Close Title Scroll PerhapsButton".Split(' ').Where(IsSeen)));
        game.Host.Play("touch Confirm\nwait 0.2\nexpect view DIALOG_PROMPT\ntouch PerhapsButton\nwait view START");
        Assert.Equal(1, confirmed);

        new DialogBuilder { ScrollMessageText = "Long", TitleText = "Title", IsCloseButtonActive = false }.ShowDialog();
        game.Host.Play("wait view DIALOG_PROMPT\nwait 0.2");
        Assert.Equal("Title Scroll", string.Join(' ', "Cancel Confirm Buttons Close Title Scroll Message".Split(' ').Where(IsSeen)));
    }
}
