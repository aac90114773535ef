/*
 * Chooses, each time the view opens, between a message, an age gate, both in either order or
 * neither, and then moves the game flow on. OnViewOpened takes only the first step; the Closed
 * handlers of the dialog and of the gate choose the next, so the sequence runs through callbacks.
 * Whether a birth year is saved is looked up anew at each step, because the gate may have stored
 * one in between. Unless the app quits, the paths end in TriggerNextSceneFlowAction.
 */
using Corvel.Advertising.Helpers;
using Corvel.AgeGates;
using Corvel.Flow;
using Corvel.Saving;
using Corvel.UI.Components;
using Corvel.UI.Dialogs;
using static Corvel.Advertising.AdvertisementAdConfig;

namespace Corvel.Advertising.Views;

/// <summary>A word to parents before the first promotion, with or without a question for their year of birth. Then the game goes on.</summary>
public class AdvertisementWarningView : View
{
    public const string PASSED_AGEGATE_KEY = AdvertisementAgeGate.PassedAdvertisementAgeGateKey;
    public const string BIRTHYEAR_SAVE_KEY = UserInfo.SaveManagerKeys.BirthYear;
    const int MessageSize = 32;

    /// <summary>
    /// Static, so subscribers outlive any single view and stay on until they remove themselves.
    /// </summary>
    static Action? s_onDidPassAdWarningView;

    public string m_NextSceneActionKey = "GO_TO_MAIN_MENU";
    public SceneLoadMode m_SceneLoadingMode = SceneLoadMode.Additive;
    public string m_DialogMessageKey = "AGEGATE_DISABLE_ADS";
    bool _isOver;

    /// <summary>Who adds itself twice is called once.</summary>
    public static event Action OnDidPassAdWarningView
    {
        add => Once.Add(ref s_onDidPassAdWarningView, value);
        remove => s_onDidPassAdWarningView -= value;
    }

    static bool HasBirthYear => SaveManager.Instance.ContainsKey(BIRTHYEAR_SAVE_KEY);

    public override void OnViewOpened()
    {
        base.OnViewOpened();
        // A view that is opened again must be able to move on again; a leftover true would stop it
        // in TriggerNextSceneFlowAction.
        _isOver = false;
        // When no warning is due the action becomes NONE, which falls to the default case and
        // moves on at once.
        var action = AdvertisementHelper.ShouldShowAdvertisementWarning()
            ? AdvertisementHelper.GetWarningViewAction()
            : eWarningViewAction.NONE;
        switch (action)
        {
            case eWarningViewAction.MESSAGE_BOX:
            case eWarningViewAction.MESSAGE_BOX_AGE_GATE:
                ShowAdvertisementMessageBox(action);
                break;
            case eWarningViewAction.AGE_GATE:
            case eWarningViewAction.AGE_GATE_MESSAGE_BOX:
                AskForAge();
                break;
            default:
                TriggerNextSceneFlowAction();
                break;
        }
    }

    void AskForAge()
    {
        // A saved birth year makes the question needless: an underage player then gets the message
        // and others go straight on. Passing MESSAGE_BOX keeps the closing dialog from opening the
        // gate.
        if (AdvertisementHelper.IsAdvertisementMixedAudienceGateEnabledByCountry() && !HasBirthYear)
            ShowAgeGate();
        else if (AdvertisementHelper.IsUnderage)
            ShowAdvertisementMessageBox(eWarningViewAction.MESSAGE_BOX);
        else
            TriggerNextSceneFlowAction();
    }

    // ---- the message ----

    public virtual void ShowAdvertisementMessageBox(eWarningViewAction action)
    {
        var dialog = new DialogBuilder
        {
            IsLocalized = true,
            ConfirmButtonText = DialogBuilder.ConfirmText,
            MessageText = m_DialogMessageKey,
            TextSizeOverride = MessageSize,
        };
        // Confirming only closes the dialog. Moving on from here would skip the gate that
        // MESSAGE_BOX_AGE_GATE may still need.
        dialog.Confirmed += TriggerCloseFlowAction;
        dialog.Closed += () =>
        {
            if (action == eWarningViewAction.MESSAGE_BOX_AGE_GATE && !HasBirthYear)
                ShowAgeGate();
            else
                TriggerNextSceneFlowAction();
        };
        dialog.ShowDialog();
    }

    public static void TriggerCloseFlowAction() => DialogBuilder.Close();

    // ---- the question ----

    void ShowAgeGate()
    {
        var type = AdvertisementHelper.GetChallengeType();
        // Matches on the text of the enum member, so renaming members can change whether the title
        // shows. For AGE_GATE it is false and the title stays.
        bool followsMessage = AdvertisementHelper.GetWarningViewAction().ToString().Contains(nameof(eWarningViewAction.MESSAGE_BOX));
        var gate = new AgeGateBuilder
        {
            ChallengeType = type,
            FlowAction = AdvertisementHelper.GetFlowAction(),
            FullScreenCloseButtonEnabled = AdvertisementHelper.FullScreenCloseButtonEnabled,
            MaxAttempts = 1,
            SaveBirthYear = true,
            ShowResultMessage = false,
            ShowLeavingAgeGate = false,
            ShowTitle = type != AgeGateChallengeType.Age || !followsMessage,
        };
        gate.Closed += OnAgeGateClosed;
        gate.ShowAgeGate();
    }

    void OnAgeGateClosed(AgeGateChallengeResult result)
    {
        bool isPassed = result == AgeGateChallengeResult.Success;
        // A cancelled gate leaves the stored answer as it was; other results overwrite it with
        // true or false.
        if (result != AgeGateChallengeResult.Cancelled)
            SaveManager.Instance.Save(PASSED_AGEGATE_KEY, isPassed);
        // Cancelling counts as not passed here, so it can quit the app too. After a pass, the
        // message follows only if the helper asks for it and the player is underage or has no
        // saved birth year.
        if (!isPassed && AdvertisementHelper.ShouldExitOnAgeGateFailure())
            App.Quit();
        else if (isPassed && AdvertisementHelper.ShouldShowMessageBoxAfterAgeGate() && (!HasBirthYear || AdvertisementHelper.IsUnderage))
            ShowAdvertisementMessageBox(eWarningViewAction.MESSAGE_BOX);
        else
            TriggerNextSceneFlowAction();
    }

    // ---- the way on ----

    /// <summary>Several roads lead here; the first one counts.</summary>
    public virtual void TriggerNextSceneFlowAction()
    {
        if (_isOver)
            return;
        // Set before the listeners run, so a listener that calls back into this method is turned
        // away.
        _isOver = true;
        s_onDidPassAdWarningView.InvokeEach();
        FlowManager.Instance.TriggerAction(m_NextSceneActionKey, null, null, m_SceneLoadingMode == SceneLoadMode.Additive);
    }
}
