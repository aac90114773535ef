using Corvel.Flow;

namespace Corvel.UI.Dialogs;

/// <summary>Base of what hears messages of the platform by its object's name.</summary>
public class NativeListener : Component
{
    public static T RegisterListener<T>()
        where T : Component => new SceneObject(typeof(T).Name).Add<T>();

    /// <summary>Both texts are keys of the language document.</summary>
    public static void BuildDialogBox(string confirmationButtonText, string message)
    {
        var dialog = new DialogBuilder
        {
            ConfirmButtonText = confirmationButtonText,
            MessageText = message,
            IsLocalized = true,
        };
        dialog.Confirmed += DialogBuilder.Close;
        dialog.ShowDialog();
    }

    public static void TriggerFlowAction(string action, Dictionary<string, object?>? parameters = null) =>
        FlowManager.Present?.TriggerAction(action, parameters);
}
