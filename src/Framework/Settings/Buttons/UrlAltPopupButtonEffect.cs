/*
 * Decides on release between a page and a dialog: a filled Url goes through the inherited
 * handling, an empty one shows the subclass's Title and Text at once.
 */
using Corvel.UI;
using Corvel.UI.Dialogs;

namespace Corvel.Settings.ButtonEffects;

/// <summary>Shows the text that comes with the game wherever there is no page of it.</summary>
public abstract class UrlAltPopupButtonEffect : OpenUrlButtonEffect
{
    public static class FlowActions
    {
        public const string Close = "CLOSE";
    }

    public bool IsMessageTextScrollable = true;
    protected abstract string Title { get; }
    protected abstract string Text { get; }

    protected override void OnButtonReleased(ICUIButton button)
    {
        if (!string.IsNullOrEmpty(Url))
            base.OnButtonReleased(button);
        else
            OpenAlternatePopup();
    }

    protected void OpenAlternatePopup()
    {
        // The text fills one of the two message fields, chosen by IsMessageTextScrollable, and the
        // other stays empty.
        var dialog = new DialogBuilder
        {
            TitleText = Title,
            MessageText = IsMessageTextScrollable ? "" : Text,
            ScrollMessageText = IsMessageTextScrollable ? Text : "",
            ConfirmButtonText = CUIText.GetLocalizedText(DialogBuilder.ConfirmText, "OK"),
        };
        // Confirming fires the CLOSE flow action through SettingsFunctionHandler.
        dialog.Confirmed += Close;
        dialog.ShowDialog();
    }

    static void Close() => SettingsFunctionHandler.TriggerFlowAction(FlowActions.Close);
}
