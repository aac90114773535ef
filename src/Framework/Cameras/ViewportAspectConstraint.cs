/*
 * Fits a camera's viewport to the display's content area when enabled, and again on aspect ratio
 * changes until disabled.
 */
using Corvel.Hardware.Devices;
using Corvel.Hardware.Services;

namespace Corvel.Cameras;

/// <summary>Keeps a camera on the part of the screen that content may use.</summary>
public sealed class ViewportAspectConstraint : Component
{
    [Authored]
    Camera? _camera;

    IDisplay? _display;

    protected override void OnEnabled()
    {
        _camera ??= Get<Camera>();
        if (CoreServices.Get<IHardwareService>()?.GetDevice<IDisplay>() is not { } display)
            return;
        // Kept so that OnDisabled detaches from the same display.
        _display = display;
        display.AspectRatioChanged += Apply;
        // Waiting for the event would leave the old viewport in place until the first change.
        Apply(display);
    }

    protected override void OnDisabled() => _display?.AspectRatioChanged -= Apply;

    public void Apply(IDisplay display)
    {
        ArgumentNullException.ThrowIfNull(display);
        if (_camera == null)
            return;
        var area = display.ContentArea;
        float w = Window.Width;
        float h = Window.Height;
        // Pixels become fractions of the window: a width of 1800 in 2000 gives 0.9.
        _camera.Viewport = new Area(area.X / w, area.Y / h, area.Width / w, area.Height / h);
    }
}
