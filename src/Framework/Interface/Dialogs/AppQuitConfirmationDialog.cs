/*
 * Asks whether to end the game and, once confirmed, closes the box and quits half a second later;
 * cancelling just closes it.
 */
using Corvel.Flow;

namespace Corvel.UI.Dialogs;

/// <summary>Asks before the back key ends the game.</summary>
public sealed class AppQuitConfirmationDialog : IConfirmationDialog
{
    const string TweenId = "AppQuitConfirmationDialog";
    const float Delay = 0.5f; // the dialog closes first

    public void Show()
    {
        var dialog = new DialogBuilder
        {
            IsLocalized = true,
            MessageText = "QUIT_CONFIRMATION_MESSAGE",
            ConfirmButtonText = DialogBuilder.ConfirmText,
            CancelButtonText = DialogBuilder.CancelText,
        };
        dialog.Confirmed += SuspendProcessAfterDelay;
        dialog.Cancelled += TriggerCloseAction;
        dialog.ShowDialog();
    }

    static void TriggerCloseAction()
    {
        Tweens.Kill(TweenId);
        DialogBuilder.Close();
    }

    static void SuspendProcessAfterDelay()
    {
        // Closing comes first because it also kills the wait named TweenId: done after the next
        // line, it would cancel this very quit. A second confirmation restarts the wait.
        TriggerCloseAction();
        Tweens.Call(Delay, App.Quit, TweenId, real: true);
    }
}
