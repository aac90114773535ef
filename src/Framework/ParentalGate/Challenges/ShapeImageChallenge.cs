/*
 * Shows the shape question beside an app picture and restyles the screen for it. The constructor
 * reads the picture from the parameters; EnableUI lays out the screen, finds the buttons and only
 * then asks the question.
 */
using Corvel.UI;

namespace Corvel.AgeGates;

/// <summary>Shapes beside a picture of what one wants to see.</summary>
public class ShapeImageChallenge : ShapeChallenge
{
    public new const string Name = "ShapeImage";

    readonly AppPicture _image;

    public ShapeImageChallenge(AgeGateViewUi? ui, Dictionary<string, object?>? parameters)
        : base(ui, parameters)
    {
        TopTitle = Localized("AGEGATE_SHAPE_TITLE");
        MiddleTitle = Localized("AGEGATE_SHAPE_TITLE_2");
        _image = new AppPicture(parameters);
        MessageDisplayDelayDuration = _image.MessageDelay;
    }

    public override void EnableUI()
    {
        // The order matters: the layout decides which buttons are there to find, and Reset returns
        // without a question while none are found.
        SetUpImage();
        FindButtons();
        Reset();
    }

    void SetUpImage()
    {
        SetCommonUIActive(true);
        if (UI == null)
            return;
        _image.ShowOn(UI, UI.AppImage);
        SetBaseColour(UI.BackgroundGrayscaleImage, new Color(255, 255, 255)); // white, whatever its greys
        UI.KeypadBackground.Live?.Enabled = true;
        if (CUIStyle.Instance?.Style is { } style)
            SetBaseColour(UI.KeypadBackground, style.GrayscaleColors.BaseColor);
        UI.Labels?.TitleText?.SetStyle(FontStyle.Bold);
        // The note takes the top title's colour, so both match whatever style is in use.
        if (UI.LeavingAppDisclaimerText != null && UI.Labels?.TopTitleText is { } top)
            UI.LeavingAppDisclaimerText.Color = top.Color;
        UI.ShowLeavingAppDisclaimer = true;
        UI.RightTextVerticalLayout.Live?.Alignment = TextAnchor.MiddleCenter;
        UI.CloseButtonGraphic.Live?.AnchoredPosition = new Vector3(-25, -25);
    }

    static void SetBaseColour(CUIGrayscaleImage? image, Color colour)
    {
        if (image == null || image.Material is not { } shared)
            return;
        // Colours a copy, since writing to the shared material would tint whatever else uses it.
        image.Material = new Material(shared);
        CUIStyleResource.SetColor(image.Material, CUIStyleResource.PropertyNames.GrayscaleBaseColor, colour);
    }

    /// <summary>
    /// Uses its own wording: WhiteCircle looks up AGEGATE_SHAPE_WhiteCircle_2.
    /// </summary>
    protected override void SetLocalizedShapeQuestion(string shape) => Title = Localized($"AGEGATE_SHAPE_{shape}_2");
}
