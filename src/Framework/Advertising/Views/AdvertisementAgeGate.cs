/*
 * Takes the player past a birth-year question without waiting for an answer, and saves the
 * outcome. Once the view is open and the flow idle, `OnLateFrame` calls `OnSuccess`, and `Leave`
 * saves the pass and triggers `NextViewKey`. `OnFailed` and the close button save false, and a
 * setting decides whether they quit the game.
 */
using Corvel.Advertising.Helpers;
using Corvel.AgeGates.Legacy.Views;
using Corvel.Configurations;
using Corvel.Flow;
using Corvel.Saving;
using Corvel.UI.Components;

namespace Corvel.Advertising.Views;

/// <summary>The older question for a year of birth. It lets everybody pass, and keeps that it did.</summary>
public class AdvertisementAgeGate : BirthYearAgeGateView
{
    public const string PassedAdvertisementAgeGateKey = "PASSED_ADVERTISEMENT_AGEGATE";
    public const string ExitOnFailKey = "ExitOnAdvertisementAgeGateFail";
    const string CloseKey = "CLOSE";

    public SceneObject? m_AgeGateObject;
    public SceneObject? m_MessageBox;
    public bool m_UseMessageBox = true;
    protected bool m_SkipAdCheck;
    bool _isOver;

    public AdvertisementAgeGate() => NumberOfFailsAllowed = 1;

    public virtual string NextViewKey => "GO_TO_MAIN_MENU";

    protected override void OnWake()
    {
        base.OnWake();
        m_SkipAdCheck = !AdvertisementHelper.ShouldShowAdvertisementWarning();
        m_MessageBox?.Active = false;
        m_AgeGateObject?.Active = false;
    }

    protected override void OnLateFrame()
    {
        if (CurrentStateId == ViewStateId.Opened && !FlowManager.Instance.IsBusy)
            OnSuccess();
    }

    protected override void OnSuccess() => Leave(true);

    protected override void OnFailed()
    {
        // Where the setting turns quitting off, false is saved, yet the flow still moves on to
        // `NextViewKey`.
        if (ConfigurationManager.Instance.GetBoolValue(ExitOnFailKey, true))
            Quit();
        else
            Leave(false);
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        // Everything but a fired close button ends here, after the base class has had its turn.
        if (subject is not UIButton { ActionKey: CloseKey } button || !button.IsFired(subject, argument))
            return;
        SaveManager.Instance.Save(PassedAdvertisementAgeGateKey, false);
        if (ConfigurationManager.Instance.GetBoolValue(ExitOnFailKey))
            App.Quit();
    }

    static void Quit()
    {
        SaveManager.Instance.Save(PassedAdvertisementAgeGateKey, false);
        App.Quit();
    }

    void Leave(bool isPassed)
    {
        // `OnLateFrame` may ask again each frame while the view is still open. Only the first
        // outcome counts: later calls neither trigger the action again nor replace a saved false
        // with true.
        if (_isOver)
            return;
        _isOver = true;
        SaveManager.Instance.Save(PassedAdvertisementAgeGateKey, isPassed);
        FlowManager.Instance.TriggerAction(NextViewKey);
    }
}
