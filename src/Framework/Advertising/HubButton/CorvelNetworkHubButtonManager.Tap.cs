/*
 * Leads a tap through the optional age gate to the hub, and brings the button back afterwards.
 * OpenCorvelNetworkHub starts an attempt, which ends at once without a network, goes to the gate,
 * or goes on to OpenHub. OpenHub shows nothing itself: it sets _isOpeningHub and asks for a
 * preload, whose success in OnPreloadComplete shows the hub. The two flags are separate because
 * the attempt ends as soon as the gate is asked for, while the hub may still open after it.
 */
using Corvel.AgeGates;
using Corvel.Analytics;
using Corvel.Flow;

namespace Corvel.CorvelNetwork;

/// <summary>From a tap on the button to the hub and back.</summary>
public sealed partial class CorvelNetworkHubButtonManager
{
    const string GateAction = "GO_TO_MORE_APPS_BUTTON_VERIFICATION";
    const string GateView = "MORE_APPS_BUTTON_VERIFICATION";

    /// <summary>A tap waits for the hub.</summary>
    bool _isOpeningHub;
    bool _isAttempting;

    /// <summary>Every tap, also one that leads nowhere.</summary>
    public event Action? CorvelNetworkHubButtonTapped;
    public event Action? CorvelNetworkHubButtonOpening;

    /// <summary>The hub has closed, or its gate was not passed.</summary>
    public event Action? CorvelNetworkHubButtonFinished;

    /// <summary>A tap has led somewhere, or will lead nowhere: whoever held the game for it lets go. Comes once for each tap.</summary>
    public event Action? AttemptEnded;

    public void OpenCorvelNetworkHub()
    {
        _isAttempting = true;
        LogTelemetryEventWithLocation("CorvelNetworkHubButton.ButtonTapped");
        CorvelNetworkHubButtonTapped.InvokeEach();
        if (!IsInternetReachable)
            EndAttempt();
        else if (Configuration is { UseButtonAgeGate: true })
            AskGrownUp();
        else
            OpenHub();
    }

    /// <summary>
    /// May be called at any time and more than once. The trigger is forgotten only while the tap
    /// still waits; once OnPreloadComplete has cleared _isOpeningHub the hub is on its way and
    /// keeps it.
    /// </summary>
    void EndAttempt()
    {
        if (_isOpeningHub)
            ForgetTrigger();
        _isOpeningHub = false;
        if (!_isAttempting)
            return;
        // Cleared before the listeners run, so a listener that leads back here raises no second
        // event.
        _isAttempting = false;
        AttemptEnded.InvokeEach();
    }

    static void ForgetTrigger()
    {
        // A trigger set by another way into the hub is left alone.
        if (CorvelNetworkHubWrapper.HubTrigger == CorvelNetworkHubWrapper.eHubTrigger.HUB_BUTTON_TAPPED)
            CorvelNetworkHubWrapper.HubTrigger = CorvelNetworkHubWrapper.eHubTrigger.NONE;
    }

    void AskGrownUp()
    {
        FlowManager.Present?.TriggerAction(
            GateAction,
            new() { [AgeGateBuilder.Keys.ClosedAction] = (Action<AgeGateChallengeResult>)OnAgeGateClosed }
        );
        EndAttempt(); // the gate needs the touches
    }

    public void OnAgeGateClosed(AgeGateChallengeResult result)
    {
        // A result that comes when the gate was not the last active view is ignored.
        if (FlowManager.Present?.LastActiveViewKey != GateView)
            return;
        if (result == AgeGateChallengeResult.Success)
            StartRoutine(OpenHubAfterGate());
        else
            OnCorvelNetworkHubButtonFinished();
    }

    /// <summary>The gate tells its result while it still closes; the hub belongs to the screen behind it.</summary>
    System.Collections.IEnumerator OpenHubAfterGate()
    {
        while (FlowManager.Instance.IsBusy)
            yield return null;
        // The screen may have changed during the wait; then the hub does not open.
        if (IsScreenStillThere)
            OpenHub();
    }

    void OpenHub()
    {
        // The place may have been cleared since the button was shown; without it there is no hub
        // location to load.
        if (_locationCache.Length == 0)
        {
            EndAttempt();
            return;
        }
        if (_corvelNetworkHubButton.Live?.GetCurrentImage() is { Length: > 0 } app)
        {
            UserActivity.AddToHubTelemery(UserActivity.IconButtonTapped, app);
            LogTelemetryEventWithLocation($"CorvelNetworkHubButton.{app}_Tapped");
        }
        CorvelNetworkHubWrapper.HubTrigger = CorvelNetworkHubWrapper.eHubTrigger.HUB_BUTTON_TAPPED;
        // Must be set before the preload is asked for: OnPreloadComplete opens the hub only if it
        // finds this true, and the answer might come within the call.
        _isOpeningHub = true;
        PreloadAdvertisement();
    }

    /// <summary>The child stays where it is.</summary>
    void OnNothingShown()
    {
        // Failures are heard from all promotions; without a tap under way they do not concern the
        // button.
        if (!_isAttempting)
            return;
        // Needed besides EndAttempt, which keeps the trigger once the preload has succeeded, while
        // showing the hub can still fail after that.
        ForgetTrigger();
        EndAttempt();
    }

    public void OnCorvelNetworkHubButtonFinished()
    {
        EndAttempt();
        CorvelNetworkHubButtonFinished.InvokeEach();
        // Empty means that the place was cleared, as when its screen closed; then nothing comes
        // back.
        if (_locationEntry != CorvelNetworkHubButtonConfig.LocationEntry.Empty)
            StartRoutine(ShowAgain());
    }

    System.Collections.IEnumerator ShowAgain()
    {
        yield return null;
        if (IsScreenStillThere)
            ShowCorvelNetworkHubButton();
    }

    // ---- telemetry ----

    public void LogTelemetryEventWithLocation(string eventName, Dictionary<string, string>? parameters = null)
    {
        // Writes into the caller's dictionary if one was given, replacing any "location" there.
        // Without a place the parameters pass unchanged, even as null.
        if (_locationCache.Length > 0)
            (parameters ??= [])["location"] = _locationCache;
        CorvelTelemetry.LogEvent(eventName, parameters);
    }

    public void LogShowButtonTelemetry()
    {
        // Without a configuration the event reports "0" icons and an empty list.
        var apps = Configuration?.Apps ?? [];
        // The names are tested in order, so a view with both "LANDING_PAGE" and "SETTINGS" in its
        // key counts as "LandingPage"; no view at all counts as "GameLoop".
        string view = FlowManager.Present?.LastActiveViewKey ?? "";
        CorvelTelemetry.LogEvent(
            "DisplayCNButton",
            new()
            {
                ["location"] = _locationCache,
                ["nb_icon_displayed"] = apps.Count.ToString(System.Globalization.CultureInfo.InvariantCulture),
                ["list_icon_displayed"] = string.Join(',', apps.Select(app => app.Split('_')[0])),
                ["entry_point"] =
                    view.Contains("CROSS_PROMO_DRAWER") || view.Contains("LANDING_PAGE") ? "LandingPage"
                    : view.Contains("SETTINGS") ? "Settings"
                    : "GameLoop",
                ["button_animation"] = CurrentButtonAnimationName,
            }
        );
    }
}
