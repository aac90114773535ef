/*
 * Draws a small button in development builds that shows or hides the advertisement console, and
 * steps aside while a developer's interstitial or preloading window is open.
 */
using Corvel.Advertising.GUI;
using Corvel.TouchInput;

namespace Corvel.Advertising;

public sealed class ToggleAdvertisementConsoleButton : Component
{
    const int FontSize = 13;
    const float Top = 10;

    public void SetVisible(bool isVisible)
    {
        if (App.IsDevelopmentBuild)
            Owner.Active = isVisible;
    }

    protected override void OnDebugGui()
    {
        if (!App.IsDevelopmentBuild || !DisplayDebugButtons.DisplayDebugButton)
            return;
        if (!AdvertisementGUIInterstitial.IsInstanceNull || !AdvertisementGUIPreloading.IsInstanceNull)
            return;
        // Whole-number division: a 1600 by 800 screen gives a button of 160 by 50 at x 720.
        int width = Window.Width / 10;
        int height = Window.Width / 16;
        var area = new Area((Window.Width - width) / 2, Window.Height - Top - height, width, height);
        if (!DebugGui.Button(area, AdvertisementConsole.ShowGUIConsole ? "Hide Ad\nConsole" : "Show Ad\nConsole", FontSize))
            return;
        TouchManager.Present?.CancelAllTouches();
        // The label above reads the same flag, so it changes with the next drawing.
        AdvertisementConsole.ToggleGUIConsole(!AdvertisementConsole.ShowGUIConsole);
    }
}
