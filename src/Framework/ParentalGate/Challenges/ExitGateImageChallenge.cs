/*
 * Puts the T-shirt question beside a picture of another game and names that game in the title. The
 * constructor reads the picture, name and layer from the parameters; EnableUI shows the parts,
 * finds the buttons and asks the question through Reset.
 */
using Corvel.Extensions;

namespace Corvel.AgeGates;

/// <summary>The T-shirts beside a picture of the game that one wants to see.</summary>
public class ExitGateImageChallenge : ExitGateChallenge
{
    public new const string Name = "ExitShapeImage";

    readonly AppPicture _image;
    readonly string _appName;
    ExitGateTitleText? _exitGateTitle;

    public ExitGateImageChallenge(AgeGateViewUi? ui, IReadOnlyList<string> images, Dictionary<string, object?>? parameters)
        : base(ui, images)
    {
        SetGateType(Name);
        _image = new AppPicture(parameters);
        _appName = parameters?.GetOrNull<string>("APP_NAME") ?? "";
        MessageDisplayDelayDuration = _image.MessageDelay;
        MoveToLayer(ui, parameters);
    }

    public static void SetShowESRBLogoInExitGate(AgeGateViewUi? screen, bool isVisible) => screen.Live?.ShowExitGateESRBLogo = isVisible;

    public override void EnableUI()
    {
        // Has to be set before Reset below, which writes the question into it.
        _exitGateTitle = UI?.ExitGateTitle;
        SetCommonUIActive(true);
        if (UI != null)
        {
            _image.ShowOn(UI, UI.ExitGateAppImage);
            UI.ShowLeavingAppDisclaimer = false;
        }
        // Reset returns at once while there are no buttons, so they have to be found first.
        FindButtons();
        Reset();
    }

    protected override void SetLocalizedChallengeGraphicQuestion(string graphic)
    {
        // A Reset before EnableUI ends here, since the title text isn't known yet.
        if (_exitGateTitle == null)
            return;
        _exitGateTitle.SetText(
            Localized("EXIT_GATE_TO_DOWNLOAD"),
            _appName,
            Localized("EXIT_GATE_TAP_THE_BLURB"),
            Localized("EXIT_GATE_WITH") + Localized("EXIT_GATE_" + graphic)
        );
        _exitGateTitle.Owner.Active = true;
    }
}
