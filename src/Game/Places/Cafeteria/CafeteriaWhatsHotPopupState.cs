/*
 * Offers the news pop-up before the recipe cards and moves on once it is gone or not wanted.
 * OnBegin switches input off and asks ShouldOpen; if the news are due, it saves the version's key,
 * starts the telemetry and triggers the flow action. The phase ends at once when nothing opens, in
 * OnPopupDisplayed when another view came up, or in Refresh, which logs the exit if the pop-up was
 * the last active view. OnEnd and OnDestroyed both release the input lock.
 */
using Corvel.Networking;
using Corvel.QZB.Telemetry;
using Corvel.QZB.Telemetry.Popups;
using Corvel.QZB.WhatsHot;

namespace Corvel.QZB;

/// <summary>News, at most once for each version.</summary>
public class CafeteriaWhatsHotPopupState : CafeteriaState
{
    const string ViewKey = GameConstants.WHATS_HOT_POPUP;
    const string OpenAction = "GO_TO_WHATS_HOT_POPUP";
    const string SaveKeyPrefix = "WHATS_HOT_POPUP_";
    const string PopupId = "whats_hot";
    WhatsHotPopupConfiguration? _config;
    string _popupOpenedSaveKey = "";

    protected override void OnWake()
    {
        base.OnWake();
        _popupOpenedSaveKey = SaveKeyPrefix + App.Version;
    }

    public override void OnBegin()
    {
        WhatsHotPopupView.Lock(true);
        Init();
        base.OnBegin();
        _config = m_CafeteriaContext!.WhatsHotPopupConfig;
        if (!ShouldOpen())
        {
            StartEndPhase();
            return;
        }
        // Saved before the trigger, so the key for this version is set whatever the flow then
        // shows.
        SaveManager.Instance.Save(_popupOpenedSaveKey, true);
        PopupTelemetry.Initialize<ExitWhatsHotPopupEvent>(PopupId);
        PopupTelemetry.MonitorDuration<ExitWhatsHotPopupEvent>();
        if (!FlowManager.Instance.TriggerAction(OpenAction, null, OnPopupDisplayed))
            StartEndPhase();
    }

    /// <summary>What came instead of the pop-up is the cafeteria itself: the child goes on.</summary>
    void OnPopupDisplayed()
    {
        if (IsRunningState && FlowManager.Instance.CurrentView?.Key != ViewKey)
            StartEndPhase();
    }

    /// <summary>
    /// With ShowToUpdater the saved key decides: at version "1.2" it is WHATS_HOT_POPUP_1.2, so
    /// another version finds its own key unset. Without ShowToUpdater, the first launch decides.
    /// </summary>
    bool ShouldOpen() =>
        _config is { IsDestroyed: false, ShowForPaidUsers: true } config
        && CorvelInternetReachability.Instance.IsInternetReachable
        && (config.ShowToUpdater ? !SaveManager.Instance.Load(_popupOpenedSaveKey, false) : SaveManager.Instance.IsFirstLaunch);

    public override void Refresh()
    {
        WhatsHotPopupView.Lock(true);
        if (FlowManager.Instance.LastActiveViewKey == ViewKey)
        {
            QZBEvent.ExitReason = "close";
            PopupTelemetry.LogEvent<ExitWhatsHotPopupEvent>(PopupId);
        }
        StartEndPhase();
    }

    public override void OnEnd()
    {
        base.OnEnd();
        Destroy(_config);
        _config = null;
        WhatsHotPopupView.Lock(false);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        WhatsHotPopupView.Lock(false);
    }

    public override string GetNextStateId() => eCafeteriaStateId.RECIPECARDSELECTION_STATE;
}
