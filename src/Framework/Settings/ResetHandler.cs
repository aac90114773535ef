/*
 * Asks for confirmation before running the actions given to the constructor. Cancelling only
 * triggers the dialog's close action, while confirming triggers that action and then runs the
 * others.
 */
using Corvel.UI.Dialogs;

namespace Corvel.Settings;

/// <summary>Starts the game all over, after a question.</summary>
public class ResetHandler(params Action?[] actions) : SettingsFunctionHandler(actions)
{
    public void ShowConfirmationPrompt()
    {
        var dialog = new DialogBuilder
        {
            IsLocalized = true,
            MessageText = "RESET_ALL_CONFIRM_MSG",
            ConfirmButtonText = DialogBuilder.ConfirmText,
            CancelButtonText = DialogBuilder.CancelText,
        };
        dialog.Cancelled += TriggerCloseFlowAction;
        dialog.Confirmed += TriggerCloseFlowAction;
        // Subscribed after the close action, so that one goes out first.
        dialog.Confirmed += InvokeActions;
        dialog.ShowDialog();
    }

    public static void TriggerCloseFlowAction() => TriggerFlowAction(DialogBuilder.CloseAction);
}
