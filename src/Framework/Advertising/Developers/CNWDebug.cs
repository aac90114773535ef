/*
 * Runs a hidden menu that wipes what ties this device to a player. `OnWake` hides the menu and
 * wires its buttons, and `OnFrame` waits for the gesture that shows it; both stop early outside
 * development builds. One button clears cloud storage, the private id, an old telemetry record and
 * the play time, and another restarts the rating prompts.
 */
using Corvel.Advertisements.Telemetry;
using Corvel.Advertising;
using Corvel.Analytics;
using Corvel.Ratings;
using Corvel.Saving;
using Corvel.UserData;
using BuildInfo = Corvel.Configurations.BuildInfo;

namespace Corvel.CorvelNetwork;

/// <summary>Makes this computer a stranger again, for developers. Three fingers or the C key on the title bring it.</summary>
public sealed class CNWDebug : Component
{
    const string NoId = "0000-0000-0000-0000";
    const string OldRecordKey = "CorvelNetworkTelemetry";
    const int FingersNeeded = 3;

    [Authored]
    SceneObject? m_DebugMenu;

    [Authored]
    WidgetButton? m_CloseMenuButton;

    [Authored]
    WidgetButton? m_RemoveUUIDKeyChain;

    [Authored]
    WidgetButton? m_ToggleAdvertisementHelperConsole;

    [Authored]
    WidgetText? m_UUIDKeyChain;

    [Authored]
    WidgetButton? _resetRatingPopupAvailability;

    protected override void OnWake()
    {
        Show(false);
        m_ToggleAdvertisementHelperConsole.Live?.Clicked.Add(() => AdvertisementConsole.SetToggleButtonVisibility(true));
        if (!BuildInfo.IsDevelopmentBuild)
            return;
        m_CloseMenuButton.Live?.Clicked.Add(() => Show(false));
        m_RemoveUUIDKeyChain.Live?.Clicked.Add(ForgetPlayer);
        // Read once here, so `ForgetPlayer` has to overwrite the label itself.
        m_UUIDKeyChain.Live?.Text = CorvelUserData.Instance.PrivateId;
        _resetRatingPopupAvailability.Live?.Clicked.Add(ForgetRatings);
    }

    protected override void OnFrame()
    {
        // The pattern matches only a menu that exists and is closed, so the gesture logs nothing
        // and does nothing while the menu is open.
        if (!BuildInfo.IsDevelopmentBuild || m_DebugMenu is not { IsDestroyed: false, Active: false })
            return;
        // Two fingers alone return here; three, or the frame in which C goes down, pass.
        if (Inputs.FingerCount < FingersNeeded && !Inputs.Key(Key.C).WentDown)
            return;
        CorvelTelemetry.LogEvent(nameof(CNWDebug));
        Show(true);
    }

    void Show(bool isShown) => m_DebugMenu.Live?.Active = isShown;

    /// <summary>The next start makes a new one.</summary>
    void ForgetPlayer()
    {
        SaveManager.Instance.DebugClearCloudStorage();
        CorvelUserData.RemovePrivateId();
        UserDataManager.Remove(OldRecordKey);
        PlayTimeTrackerEvents.Restart();
        m_UUIDKeyChain.Live?.Text = NoId;
    }

    static void ForgetRatings()
    {
        RateThisAppAnalytics.Restart();
        RateThisAppManager.AlreadyTriggeredFacesPopup = false;
    }
}
