/*
 * Releasing this canvas button runs the base handling and then passes its authored gate options to
 * InfoMenuButton.OpenForParents, with telemetry switched off.
 */
using Corvel.AgeGates;
using Corvel.UI;

namespace Corvel.Settings;

/// <summary>Opens the settings from a canvas.</summary>
public class CUISettingsButton : CUIButton
{
    public const string ActionKey = "GO_TO_SETTINGS";

    [Authored]
    AgeGateChallengeType _challengeType;

    [Authored]
    bool _showLeavingAgeGate = true;

    public override void OnReleased(PointerEvent e)
    {
        base.OnReleased(e);
        InfoMenuButton.OpenForParents(ActionKey, _challengeType, _showLeavingAgeGate, false);
    }
}
