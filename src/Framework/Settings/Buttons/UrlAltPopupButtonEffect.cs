using Corvel.UI;
using Corvel.UI.Dialogs;
using Corvel.WebViews;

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

    bool HasPage => !string.IsNullOrEmpty(Url);

    protected override bool ArePreconditionsSatisfied() => !HasPage || base.ArePreconditionsSatisfied();

    protected override void OnButtonReleased(ICUIButton button)
    {
        if (GamePages.Has(Url))
            OpenUrl(Url, true); // nobody leaves the game for it
        else if (HasPage)
            base.OnButtonReleased(button);
        else
            OpenAlternatePopup();
    }

    protected void OpenAlternatePopup()
    {
        var dialog = new DialogBuilder
        {
            TitleText = Title,
            MessageText = IsMessageTextScrollable ? "" : Text,
            ScrollMessageText = IsMessageTextScrollable ? Text : "",
            ConfirmButtonText = CUIText.GetLocalizedText(DialogBuilder.ConfirmText, "OK"),
        };
        dialog.Confirmed += Close;
        dialog.ShowDialog();
    }

    static void Close() => SettingsFunctionHandler.TriggerFlowAction(FlowActions.Close);
}
