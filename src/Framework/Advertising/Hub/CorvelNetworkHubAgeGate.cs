/*
 * Builds an exit gate for a tapped ad, shows it and records its course in the telemetry. Show
 * fills the gate's parameters, hooks up the handlers and starts the clock; OnOpened then sets
 * IsOpen and turns the hub's camera off, and OnClosed records duration and reason and turns the
 * camera on again. The camera is switched in portrait; otherwise a parameter can move the gate to
 * the hub's layer.
 */
using System.Globalization;
using Corvel.AgeGates;
using Corvel.Cameras;
using Corvel.Downloads.Requests;
using Corvel.Flow;

namespace Corvel.CorvelNetwork;

/// <summary>The question in front of another game's page, with that game's icon.</summary>
public sealed class CorvelNetworkHubAgeGate
{
    const string HubButton = "HubButton";

    readonly DurationTracker _durationTracker = new();

    public bool IsOpen { get; private set; }

    /// <summary>False when the gate cannot open; then the handler is not called.</summary>
    public bool Show(CorvelNetworkHubAdService.CachedAd ad, Action<AgeGateChallengeResult> closed, Texture icon, string appTitle)
    {
        AgeGateTelemetry.AddProperty(AgeGateTelemetry.EntryPoint, ad.AdEntry.EntryPoint ?? "");
        // The word is cut out wherever it stands, so "HubButtonMain" is reported as "Main", and a
        // missing location as an empty text.
        AgeGateTelemetry.AddProperty(AgeGateTelemetry.EntryPointDetails, (ad.AdEntry.Location ?? "").Replace(HubButton, ""));
        var gate = new AgeGateBuilder { ChallengeType = AgeGateChallengeType.ExitShapeImage };
        gate.ChallengeParameters["IMAGE_SHAPE_GATE"] = icon;
        gate.ChallengeParameters["APP_NAME"] = appTitle;
        if (!string.IsNullOrEmpty(ad.TappedApp?.Url))
            gate.ChallengeParameters["EXTERNAL_URL"] = true;
        if (!CorvelNetworkHardwareSettings.IsPortrait && CorvelNetworkCrossPromotionSettings.Current.ShouldRequestChangeLayer)
            gate.ChallengeParameters[AgeGateChallenge.ChangeToLayer] = CorvelNetworkHubWrapper.LayerName;
        gate.Opened += OnOpened;
        // The caller's handler comes first: it runs before OnClosed ends the telemetry and gives
        // the hub its camera back.
        gate.Closed += closed;
        gate.Closed += OnClosed;
        AgeGateTelemetry.OpenExitGate();
        _durationTracker.Begin();
        gate.ShowAgeGate();
        return FlowManager.Present is { IsBusy: true };
    }

    void OnOpened()
    {
        IsOpen = true;
        SetHubCameraEnabled(false);
    }

    void OnClosed(AgeGateChallengeResult result)
    {
        AgeGateTelemetry.AddProperty(AgeGateTelemetry.Duration, _durationTracker.End().ToString(CultureInfo.InvariantCulture));
        AgeGateTelemetry.AddProperty(AgeGateTelemetry.CloseReason, result.ToString().ToUpperInvariant());
        AgeGateTelemetry.CloseExitGate();
        SetHubCameraEnabled(true);
    }

    /// <summary>On a wide screen the gate comes to the hub's own layer instead.</summary>
    static void SetHubCameraEnabled(bool isEnabled)
    {
        if (CorvelNetworkHardwareSettings.IsPortrait && !CameraManager.IsInstanceNull)
            CorvelNetworkHubAdService.MoreCorvelAdService?.MoreCorvelHub.Live?.HubCamera.Live?.Enabled = isEnabled;
    }
}
