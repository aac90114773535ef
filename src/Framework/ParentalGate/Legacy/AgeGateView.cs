using Corvel.AgeGates.Legacy.UI;
using Corvel.UI.Components;

namespace Corvel.AgeGates.Legacy.Views;

/// <summary>A gate made of the scene's own buttons and texts, with one kind of question.</summary>
public abstract class AgeGateView : AgeGates.AgeGateView
{
    public UIButton? CloseButton;
    public UIButton? FullScreenCloseButton;
    public SceneObject? LeavingNote;
    public int NumberOfFailsAllowed = 1;

    public abstract AgeGateChallengeType GetChallengeType();

    /// <summary>Called when the gate is made, and again before its first question.</summary>
    protected virtual void ConfigureChallenge() { }

    protected virtual void OnCancelled() { }

    protected virtual void OnFailed() { }

    protected virtual void OnSuccess() { }

    /// <summary>The gate looks for its keys and texts when it wakes: they must be there.</summary>
    protected override void OnWake()
    {
        AgeGate = Owner.Add<AgeGate>();
        AgeGate.ChallengeType = GetChallengeType();
        AgeGate.MaxRetryCount = NumberOfFailsAllowed;
        var ui = Owner.Add<LegacyAgeGateViewUi>();
        ui.CloseButton = CloseButton;
        ui.FullScreenCloseButton = FullScreenCloseButton;
        ui.LeavingAppDisclaimerText = LeavingNote;
        UI = ui;
        ConfigureChallenge();
        AgeGate.ChallengeCreated += ConfigureChallenge;
        base.OnWake();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        AgeGate?.ResultReceived += OnResultReceived;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        AgeGate?.ResultReceived -= OnResultReceived;
    }

    void OnResultReceived(AgeGateChallengeResult result)
    {
        switch (result)
        {
            case AgeGateChallengeResult.Cancelled:
                OnCancelled();
                break;
            case AgeGateChallengeResult.Failed:
                OnFailed();
                break;
            case AgeGateChallengeResult.Success:
                OnSuccess();
                break;
        }
    }
}
