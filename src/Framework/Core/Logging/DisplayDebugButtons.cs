/*
 * Draws one button, in development builds, that flips a stored switch and shows its state.
 */
namespace Corvel.Debugging;

/// <summary>Switches the debug buttons of all screens.</summary>
public sealed class DisplayDebugButtons : Component
{
    const string SaveKey = "ShowDebug";

    public Vector2 ScreenSpacePosition = new(0.75f, 0);
    public Vector2 ScreenPercentageSize = new(0.25f, 0.1f);
    public float FontSize = 0.02f;

    public static bool DisplayDebugButton
    {
        // A missing entry reads as 1, so the buttons are on until somebody switches them off.
        get => Preferences.GetInt(SaveKey, 1) == 1;
        set => Preferences.Set(SaveKey, value ? 1 : 0);
    }

    protected override void OnDebugGui()
    {
        if (!BuildInfo.IsDevelopmentBuild)
            return;
        // Fractions of the window become pixels: at 1920 by 1080 the defaults give x 1440, y 972,
        // width 480 and height 108, with a font size of 38 (38.4 cut off).
        var area = new Area(
            ScreenSpacePosition.X * Window.Width,
            (1 - ScreenSpacePosition.Y - ScreenPercentageSize.Y) * Window.Height, // the place counts from the top
            ScreenPercentageSize.X * Window.Width,
            ScreenPercentageSize.Y * Window.Height
        );
        if (DebugGui.Button(area, "Debug Buttons: " + (DisplayDebugButton ? "ON" : "OFF"), (int)(FontSize * Window.Width)))
            DisplayDebugButton = !DisplayDebugButton;
    }
}
