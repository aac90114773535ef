/*
 * A press on this scene button and a release of CUISettingsButton both end in OpenForParents,
 * which fires the flow action at once, after a passed age gate, or not at all. This button passes
 * isTracked as true, so its gate carries telemetry properties.
 */
using Corvel.Advertising.Helpers;
using Corvel.AgeGates;
using Corvel.UI.Components;

namespace Corvel.Settings;

/// <summary>Opens the settings from a scene.</summary>
public class InfoMenuButton : UIButton
{
    [Authored]
    AgeGateChallengeType _challengeType;

    [Authored]
    bool _showLeavingAgeGate = true;

    public override void OnButtonFire()
    {
        base.OnButtonFire();
        OpenForParents(ActionKey, _challengeType, _showLeavingAgeGate, true);
    }

    /// <summary>A grown-up has to show to be one, unless the configuration trusts everybody. Nothing opens over a promotion.</summary>
    internal static void OpenForParents(string action, AgeGateChallengeType challengeType, bool showLeavingAgeGate, bool isTracked)
    {
        if (AdvertisementHelper.IsAttemptingToShowAd)
            return;
        // The pattern needs a configuration that says false; without a configuration it does not
        // match and the gate is shown.
        if (SettingsInitializer.Configuration is { ShouldUseAgeGate: false })
        {
            SettingsFunctionHandler.TriggerFlowAction(action);
            return;
        }
        if (isTracked)
        {
            AgeGateTelemetry.AddProperty(AgeGateTelemetry.EntryPoint, "Settings");
            AgeGateTelemetry.AddProperty(AgeGateTelemetry.AppName, "Settings");
        }
        var gate = new AgeGateBuilder { ChallengeType = challengeType, ShowLeavingAgeGate = showLeavingAgeGate };
        // Attached before the gate is shown; a result other than Success leaves the settings
        // closed.
        gate.Closed += result =>
        {
            if (result == AgeGateChallengeResult.Success)
                SettingsFunctionHandler.TriggerFlowAction(action);
        };
        gate.ShowAgeGate();
    }
}
