/*
 * Switches a transform between its own scale and a multiplied one, depending on whether the screen
 * is upright. With a display device it follows that device's event until destroyed. Without one it
 * compares the window's sides once, on waking.
 */
using Corvel.Hardware.Devices;
using Corvel.Hardware.Services;

namespace Corvel.UI;

/// <summary>Another scale on upright screens, or on those that lie.</summary>
public class OrientationSpecificScaler : Component
{
    public enum Orientation
    {
        Landscape,
        Portrait,
    }

    [Authored]
    Orientation _orientation;

    [Authored]
    Vector3 _scale = Vector3.One;

    Vector3 _initialScale;
    Vector3 _scaledScale;

    static IDisplay? Display => CoreServices.Get<IHardwareService>()?.GetDevice<IDisplay>();

    /// <summary>
    /// Both scales are computed before either is applied, so repeated changes of orientation do not
    /// multiply on top of each other. The handler is also called directly, because the event alone
    /// would leave the present shape unapplied.
    /// </summary>
    protected override void OnWake()
    {
        (_initialScale, _scaledScale) = (Transform.LocalScale, Vector3.Scale(Transform.LocalScale, _scale));
        if (Display is { } display)
        {
            display.AspectRatioChanged += OnAspectRatioChanged;
            OnAspectRatioChanged(display);
        }
        else if (IsEqualToScreenOrientation(_orientation))
            Transform.LocalScale = _scaledScale;
    }

    /// <summary>
    /// Ends the subscription, which would otherwise keep calling a destroyed component.
    /// </summary>
    protected override void OnDestroyed() => Display?.AspectRatioChanged -= OnAspectRatioChanged;

    public void OnAspectRatioChanged(IDisplay display)
    {
        ArgumentNullException.ThrowIfNull(display);
        Transform.LocalScale =
            (display.ContentAspectRatio < 1 ? Orientation.Portrait : Orientation.Landscape) == _orientation ? _scaledScale : _initialScale;
    }

    /// <summary>A square screen is neither.</summary>
    public static bool IsEqualToScreenOrientation(Orientation orientation) =>
        orientation == Orientation.Portrait ? Window.Width < Window.Height : Window.Width > Window.Height;
}
