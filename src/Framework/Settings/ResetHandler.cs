using Corvel.Flow;
using Corvel.UI.Dialogs;

namespace Corvel.Settings;

/// <summary>Something that the settings set off, done by whoever adds to it.</summary>
public class SettingsFunctionHandler
{
    public event Action? Actions;

    public SettingsFunctionHandler(params Action?[] actions)
    {
        foreach (var action in actions)
            Actions += action;
    }

    public void InvokeActions() => Actions?.Invoke();

    public static void TriggerFlowAction(string? action, Dictionary<string, object?>? parameters = null)
    {
        if (!FlowManager.IsInstanceNull && !string.IsNullOrEmpty(action))
            FlowManager.Instance.TriggerAction(action, parameters);
    }
}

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
        dialog.Confirmed += InvokeActions;
        dialog.ShowDialog();
    }

    public static void TriggerCloseFlowAction() => TriggerFlowAction(DialogBuilder.CloseAction);
}
