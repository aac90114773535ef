/*
 * Anchors a rectangle to the display's safe area once, on waking. Nothing changes if there is no
 * rectangle or no display.
 */
using Corvel.Hardware.Devices;
using Corvel.Hardware.Services;

namespace Corvel.UI;

/// <summary>Keeps its rectangle on the part of the screen that nothing covers.</summary>
public class SafeAreaPadding : Component
{
    protected override void OnWake() => ApplySafeArea(Transform as WidgetRect);

    public static void ApplySafeArea(WidgetRect? rectangle)
    {
        if (rectangle == null || CoreServices.Get<IHardwareService>()?.GetDevice<IDisplay>() is not { SafeArea: var area })
            return;
        // Anchors are fractions of the screen. An area at (0, 60) of size (1080, 1800) on 1080 by
        // 1920 gives (0, 0.03125) and (1, 0.96875).
        var screen = new Vector2(Window.Width, Window.Height);
        rectangle.AnchorMin = area.Position / screen;
        rectangle.AnchorMax = (area.Position + area.Size) / screen;
    }
}
