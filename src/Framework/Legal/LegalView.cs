/*
 * Opens with the key of the action that leads on, and triggers it once nothing is left to read.
 * OnViewOpened picks the older or the modern form and asks LegalRequirementsManager whether it is
 * due. If so, the modern form may first put an age gate before ShowNotice. Confirming saves the
 * notice as shown and goes on, while closing goes on without saving. The ways out meet in GoOn,
 * where _isOver lets the action fire once for each opening.
 */
using System.Globalization;
using Corvel.AgeGates;
using Corvel.Analytics;
using Corvel.Flow;
using Corvel.Flow.LoadingScreens;
using Corvel.UI.Dialogs;

namespace Corvel.Legal;

/// <summary>Stands between the splash and the game until parents have read what they must. With nothing to read it leads on at once.</summary>
public class LegalView : View
{
    public const string NextActionKey = "NEXT_ACTION";
    public const string ActionKey = "GO_TO_LEGAL_PROMPT";
    public const string CloseActionKey = "CLOSE_LEGAL_PROMPT";
    const string FirstInstruction = "FIRST_MESSAGE_GROWNUP_REQUIRED";
    const string UpdateInstruction = "UPDATE_MESSAGE_GROWNUP_REQUIRED";

    /// <summary>
    /// Null when the parameter is missing or no string; GoOn then does nothing.
    /// </summary>
    string? _actionKey;
    float _internalStartTime;
    bool _isModernPopup;
    bool _isOver;

    static LegalPopupConfiguration? Settings => LegalRequirementsManager.Configuration;

    public override void OnViewOpened()
    {
        base.OnViewOpened();
        _actionKey = GetParameter(NextActionKey) as string;
        _isModernPopup = Settings is { UseNewPopup: true };
        _internalStartTime = Time.RealNow;
        _isOver = false;
        bool isDue = _isModernPopup ? LegalRequirementsManager.ShouldShowUpdate : LegalRequirementsManager.ShouldShowPopup;
        // Both checks are false without a configuration, so the code past this point can rely on
        // Settings.
        if (!isDue)
            GoOn();
        else if (_isModernPopup && Settings!.UseAgeGate)
            AskForGrownUp();
        else
            ShowNotice();
    }

    void AskForGrownUp()
    {
        // Any earlier confirmation counts, whatever its version or message.
        string instruction = LegalRequirementsManager.HasSeenLegalPrompt ? UpdateInstruction : FirstInstruction;
        var gate = new AgeGateBuilder
        {
            ChallengeObserver = new LegalAgeGateChallengeObserver { InstructionKey = instruction },
            ShowCloseButton = false,
            ShowLeavingAgeGate = false,
            FullScreenCloseButtonEnabled = false,
            ChallengeType = AgeGateChallengeType.Multiplication,
            ForceBuilderChallengeType = true,
            MaxAttempts = int.MaxValue,
            TitleMessage = instruction,
        };
        // A right answer leads to the notice. Closing by the dialog's close action builds a new
        // gate, so the question cannot be skipped that way. Other endings do nothing here.
        gate.Closed += result =>
        {
            if (result == AgeGateChallengeResult.Success)
                ShowNotice();
            else if (WasLastAction(DialogBuilder.CloseAction))
                AskForGrownUp();
        };
        gate.ShowAgeGate();
    }

    void ShowNotice()
    {
        var dialog = new DialogBuilder
        {
            FlowAction = ActionKey,
            IsLocalized = true,
            TitleText = Settings!.TitleKey,
            MessageText = MessageKey,
            ConfirmButtonText = DialogBuilder.ConfirmText,
            IsCloseButtonActive = Settings.ShowCloseButton,
            IsBackgroundButtonEnabled = false,
        };
        dialog.FlowParameters[LegalPromptView.ConfigKey] = Settings;
        // Marks the older form for LegalPromptView, which checks only that the entry exists.
        if (!_isModernPopup)
            dialog.FlowParameters[LegalPromptView.MessageKey] = true;
        dialog.Confirmed += OnConfirmed;
        dialog.Closed += OnNoticeClosed;
        LegalPopupTelemetry.LogEvent(LegalPopupTelemetry.PopupShown);
        dialog.ShowDialog();
    }

    /// <summary>
    /// The modern form shows the update text only to those who have already confirmed the present
    /// MessageKey, and only if that text exists in the player's language service. On a fresh save
    /// ShouldShowPopup is still true, so ModernMessageKey is taken.
    /// </summary>
    string MessageKey =>
        !_isModernPopup ? Settings!.MessageKey
        : !LegalRequirementsManager.ShouldShowPopup
        && Settings!.GetUpdateMessageKey() is { Length: > 0 } update
        && !string.IsNullOrEmpty(LegalRequirementsManager.GetLocalizedText(update, null))
            ? update
        : Settings!.ModernMessageKey;

    void OnConfirmed()
    {
        // A confirmation that arrives after the view has led on must neither save nor log.
        if (_isOver)
            return;
        LegalRequirementsManager.SaveLastShown();
        if (_isModernPopup)
        {
            // The duration runs from the opening of the view, so time at the age gate is included.
            // Its fraction is cut: 12.9 is logged as "12". The taps are totals since the start of
            // the game, not just of this notice.
            static string Number(int number) => number.ToString(CultureInfo.InvariantCulture);
            CorvelTelemetry.LogEvent(
                "CloseLegalPopup",
                new()
                {
                    ["nb_eula_tapped"] = Number(LegalRequirementsManager.TimesLinkWasClicked(LinkTag.Eula)),
                    ["nb_privacy_tapped"] = Number(LegalRequirementsManager.TimesLinkWasClicked(LinkTag.PrivacyPolicy)),
                    ["duration"] = Number((int)(Time.RealNow - _internalStartTime)),
                },
                true
            );
        }
        MeltingPicture.Hang();
        GoOn();
    }

    void OnNoticeClosed()
    {
        // Nothing is saved on this way, so the notice stays due.
        if (WasLastAction(CloseActionKey))
            GoOn();
    }

    /// <summary>A notice that did not come holds nobody up. It is due again at the next start.</summary>
    public override void OnFocusGain()
    {
        base.OnFocusGain();
        if (WasLastAction(ActionKey))
            GoOn();
    }

    /// <summary>What closes because the game went elsewhere leads nowhere.</summary>
    static bool WasLastAction(string action) => FlowManager.Present?.LastUsedActionKey == action;

    void GoOn()
    {
        if (_isOver || string.IsNullOrEmpty(_actionKey) || FlowManager.Present is not { } flow)
            return;
        // Set before the action is triggered, so that focus or close events it causes cannot
        // trigger it again. The early return leaves it false, and a later call can still succeed.
        _isOver = true;
        flow.TriggerAction(_actionKey);
    }
}
