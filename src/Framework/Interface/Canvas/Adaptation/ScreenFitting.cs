/*
 * Holds three separate helpers for fitting content to the screen. One swaps a transform's scale
 * with the orientation, one anchors a rectangle to the display's safe area, and one gives the
 * visible size of the GUI camera in world units. The first two act on waking, and only the scaler
 * goes on listening to the display. The camera's size is measured on first use and then kept in
 * static fields.
 */
using Corvel.Cameras;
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
    /// Remembers both scales before changing anything, so that switching back and forth never
    /// compounds them. A display is listened to and applied at once, while without one the window
    /// decides a single time.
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

    protected override void OnDestroyed()
    {
        // The display is looked up anew, as it was not stored, and may be gone by now.
        if (Display is { } display)
            display.AspectRatioChanged -= OnAspectRatioChanged;
    }

    /// <summary>
    /// Upright means a ratio below 1, so a square counts as landscape here. If the orientation does
    /// not match, the initial scale returns.
    /// </summary>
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

/// <summary>Keeps its rectangle on the part of the screen that nothing covers.</summary>
public class SafeAreaPadding : Component
{
    WidgetRect? _rectTransform;

    protected override void OnWake() => ApplySafeArea(_rectTransform = Transform as WidgetRect);

    public static void ApplySafeArea(WidgetRect? rectangle)
    {
        if (rectangle == null || CoreServices.Get<IHardwareService>()?.GetDevice<IDisplay>() is not { SafeArea: var area })
            return;
        // Dividing pixels by the screen size gives anchors from 0 to 1. An area at (100, 0) of
        // size (1800, 1000) on 2000 by 1000 gives (0.05, 0) and (0.95, 1).
        var screen = new Vector2(Window.Width, Window.Height);
        rectangle.AnchorMin = area.Position / screen;
        rectangle.AnchorMax = (area.Position + area.Size) / screen;
    }
}

/// <summary>What the GUI camera shows, in units of the world, with the middle at the origin.</summary>
public static class ScreenUtility
{
    /// <summary>
    /// A negative size means that nothing has been measured yet.
    /// </summary>
    static float s_screenHeight = -1;
    static float s_screenWidth = -1;

    /// <summary>
    /// On a reset the sizes become unmeasured again, so the next read asks the camera anew.
    /// </summary>
    static ScreenUtility() =>
        Statics.OnReset(() =>
        {
            s_screenHeight = -1;
            s_screenWidth = -1;
        });

    public static float ScreenHeight
    {
        get
        {
            CheckUpdateDimensions();
            return s_screenHeight;
        }
    }
    public static float ScreenWidth
    {
        get
        {
            CheckUpdateDimensions();
            return s_screenWidth;
        }
    }
    public static float HalfScreenHeight => ScreenHeight / 2;
    public static float HalfScreenWidth => ScreenWidth / 2;

    /// <summary>
    /// The buffer widens the screen on all sides. With a half width of 8 and a buffer of 1, a point
    /// at 8.5 still counts.
    /// </summary>
    public static bool IsPointOnScreen(Vector3 point, float edgeBuffer) =>
        MathF.Abs(point.X) <= HalfScreenWidth + edgeBuffer && MathF.Abs(point.Y) <= HalfScreenHeight + edgeBuffer;

    /// <summary>
    /// In the editor every read measures again. Elsewhere the first successful measurement stays
    /// until UpdateDimensions is called.
    /// </summary>
    public static void CheckUpdateDimensions()
    {
        if (App.IsEditor || s_screenHeight < 0 || s_screenWidth < 0)
            UpdateDimensions();
    }

    /// <summary>
    /// An orthographic size is half the visible height, so 5 with an aspect of 1.6 gives 10 by 16.
    /// Without a GUI camera the fields keep what they had.
    /// </summary>
    public static void UpdateDimensions()
    {
        if (CameraManager.Instance.GUICamera is { } camera)
        {
            s_screenHeight = 2 * camera.OrthographicSize;
            s_screenWidth = 2 * camera.OrthographicSize * camera.Aspect;
        }
    }
}
