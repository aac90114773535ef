/*
 * Runs a warning dialog that can be left only with a connection. Loading hooks both buttons to
 * RequestClose and moves the caller's own content into the message container in this view's style.
 * RequestClose triggers the next action when the internet is reachable and otherwise shows the
 * no-wifi popup; OnFocusGain tries the same by itself after a prompt.
 */
using Corvel.Networking;

namespace CorvelStudios.CorvelUI.Views.Dialogs;

/// <summary>Says that the game needs the internet, and stays until it is there.</summary>
public class OfflineWarningView : CUIView
{
    const string DialogPrompt = "DIALOG_PROMPT";

    [Authored]
    string m_NextSceneActionKey = "CLOSE";

    [Authored]
    CUIButton? m_BackgroundButton;

    [Authored]
    CUIButton? m_CloseButton;

    [Authored]
    WidgetRect? m_ButtonsContainer;

    [Authored]
    WidgetRect? m_MessageContainer;

    [Authored]
    SceneObject? m_Overlay;

    public event Action? m_Closed;

    public override void OnViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnViewLoaded(parameters);
        CustomSaveManager.Instance.SavedOfflineWarningViews++;
        SetButtonActive(m_CloseButton, true);
        foreach (var button in (CUIButton?[])[m_CloseButton, m_BackgroundButton])
        {
            // Taking the handler off first keeps it single when the view is loaded again;
            // otherwise one tap would ask to close twice.
            button.Live?.Released -= OnCloseButtonReleased;
            button.Live?.Released += OnCloseButtonReleased;
        }
        if (m_MessageContainer == null)
            return;
        // A missing parameter, or one of another type, counts as no content.
        foreach (var content in GetParameter("DYNAMIC_CONTENT") as IEnumerable<Transform> ?? [])
        {
            content.Owner.MoveUnder(m_MessageContainer.Owner, false);
            ApplyStyle(content.GetAllInChildren<ICUIStylable<CUIStyleResource?>>());
        }
    }

    void ApplyStyle(IEnumerable<ICUIStylable<CUIStyleResource?>?> parts)
    {
        foreach (var part in parts)
            part?.Style = _style;
    }

    static void SetButtonActive(CUIButton? button, bool isActive) => button.Live?.Owner.Active = isActive;

    void OnCloseButtonReleased(ICUIButton button) => RequestClose();

    void RequestClose()
    {
        // Without a flow manager there is nowhere to go, so the request is dropped with no
        // message.
        if (FlowManager.Present is not { } flow)
            return;
        if (CorvelInternetReachability.Instance.IsInternetReachable)
            flow.TriggerAction(m_NextSceneActionKey);
        else
            GenericFunctions.ShowNoWifiPopup();
    }

    /// <summary>Back from the message that there is no connection. While that is true the message does not come again by itself.</summary>
    public override void OnFocusGain()
    {
        base.OnFocusGain();
        // The connection is tested here before RequestClose is called, because RequestClose
        // offline would open the popup again each time focus came back from it.
        if (
            GetParameter("FROM") is DialogPrompt
            && FlowManager.Present is { } flow
            && flow.LastActiveViewKey != FromViewKey
            && CorvelInternetReachability.Instance.IsInternetReachable
        )
            RequestClose();
    }

    public override void OnViewClosed()
    {
        base.OnViewClosed();
        m_Closed?.Invoke();
    }
}
