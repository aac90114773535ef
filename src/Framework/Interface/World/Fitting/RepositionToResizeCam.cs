/*
 * Moves an object in proportion to how far the size seen by an orthographic camera departs from
 * DefaultSize. Display changes, camera size changes and each frame lead to Refresh, which
 * repositions if the size differs from the last one or if it is forced. Setup finds the camera and
 * stores the place of rest once in StartPosition. New positions are worked out from that place,
 * not from the present one, so repeated changes do not add up. GetNewPosition applies the safe
 * area and then the reserved areas.
 */
using Corvel.Cameras;
using Corvel.Hardware.Devices;
using Corvel.Hardware.Services;

namespace Corvel.UI.Components;

public enum RepositiontoResizeCamAxis
{
    XAndY,
    XOnly,
    YOnly,
}

/// <summary>Keeps an object's place relative to the edges when the screen is wider or taller than the one it was laid out for.</summary>
public class RepositionToResizeCam : Component
{
    public event Action? PositionUpdated;
    public Camera? Camera;
    public RepositiontoResizeCamAxis RepositionAxis;
    /// <summary>
    /// At this size the scaling term is zero and the object stays at StartPosition, whatever
    /// TweakOffset is.
    /// </summary>
    public Vector2 DefaultSize = new(1024, 768);
    public float TweakOffset;
    public bool RespectSafeArea;
    public RepositiontoResizeCamAxis SafeAreaAxis;
    protected float ScreenHeight;
    protected float ScreenWidth;
    bool _initialized;
    Vector2 _scaler = Vector2.One;
    IDisplay? _display;

    public Vector2 Scaler
    {
        // Needs no refresh call: the scaler is part of the measured size, so the next frame finds
        // a difference.
        set => _scaler = value;
    }

    [Authored]
    public Vector3 StartPosition { get; set; }

    protected override void OnWake()
    {
        _display = CoreServices.Get<IHardwareService>()?.GetDevice<IDisplay>();
        if (_display is { } display)
        {
            display.AspectRatioChanged += OnAspectRatioChanged;
            // Places the object at once instead of waiting for the first change of the display.
            OnAspectRatioChanged(display);
        }
        else
        {
            Setup();
            Reposition(ScreenWidth, ScreenHeight);
        }
        CameraManager.OnOrthograpicCameraSizeChanged += Refresh;
    }

    protected override void OnDestroyed()
    {
        _display?.AspectRatioChanged -= OnAspectRatioChanged;
        // This event belongs to the CameraManager type, so a handler left on it would keep the
        // component reachable and called after its end.
        CameraManager.OnOrthograpicCameraSizeChanged -= Refresh;
    }

    void OnAspectRatioChanged(IDisplay display) => Refresh(true);

    protected override void OnFrame() => Refresh(false);

    public void ForceRefresh() => Refresh(true);

    public virtual void Refresh() => Refresh(false);

    public virtual void Refresh(bool forceReposition)
    {
        // Setup is tried again on each refresh until there is a camera, which may come later than
        // this object.
        if (Camera == null || !_initialized)
            Setup();
        if (Camera == null)
            return;
        var (height, width) = GetScreenSize(Camera, RespectSafeArea, SafeAreaAxis, _scaler);
        // ShouldReposition can refuse even a forced refresh. The stored size is then left as it
        // was, so a changed size still counts as new once moving is allowed.
        if (!forceReposition && height == ScreenHeight && width == ScreenWidth || !ShouldReposition())
            return;
        ScreenHeight = height;
        ScreenWidth = width;
        Reposition(width, height);
    }

    public virtual void Setup()
    {
        if (Camera == null)
            Camera = CameraManager.Instance.GUICamera;
        if (Camera != null)
            (ScreenHeight, ScreenWidth) = GetScreenSize(Camera, RespectSafeArea, SafeAreaAxis, _scaler);
        // Setup may run again to look for a camera, but by then the object may have been moved;
        // taking StartPosition anew would scale a place that is already scaled.
        if (_initialized)
            return;
        (_initialized, StartPosition) = (true, Transform.LocalPosition);
    }

    void Reposition(float width, float height)
    {
        if (width <= 0 || height <= 0)
            return; // no camera yet
        Transform.LocalPosition = GetNewPosition(width, height);
        PositionUpdated?.Invoke();
    }

    public virtual bool ShouldReposition() => true;

    public virtual Vector3 GetNewPosition(float screenWidth, float screenHeight)
    {
        var (start, tweak) = (StartPosition, TweakOffset);
        // For a start of 400, a width of 1280 and a default of 1024 the factor is 1.25, so x is
        // 400 + 0.25 * 400 = 500. A tweak of 100 makes it 400 + 0.25 * 500 = 525.
        float x =
            RepositionAxis == RepositiontoResizeCamAxis.YOnly ? start.X : start.X + (screenWidth / DefaultSize.X - 1) * (start.X + tweak);
        float y =
            RepositionAxis == RepositiontoResizeCamAxis.XOnly ? start.Y : start.Y + (screenHeight / DefaultSize.Y - 1) * (start.Y + tweak);
        if (RespectSafeArea && Camera != null)
        {
            var seen = Camera.WorldToScreen(new Vector3(x, y, start.Z));
            var (area, border) = (GetSafeArea(SafeAreaAxis), GetIncreasedBorderSafeArea());
            // Outside the border, x and y are worked out anew from the safe share of the window: a
            // safe width of 900 in a window of 1000 turns a start of 400 without tweak into 360.
            if (!border.Contains(new Vector2(seen.X, seen.Y)))
            {
                if (seen.X > border.MaxX || seen.X < border.MinX && SafeAreaAxis != RepositiontoResizeCamAxis.YOnly)
                    x = area.Width / Window.Width * (start.X + tweak);
                if (seen.Y > border.MaxY || seen.Y < border.MinY && SafeAreaAxis != RepositiontoResizeCamAxis.XOnly)
                    y = area.Height / Window.Height * (start.Y + tweak);
            }
        }
        // Last, so that the reserved areas also apply to a place the safe area has changed.
        return KeepClear(new Vector3(x, y, start.Z));
    }

    static Vector3 KeepClear(Vector3 point)
    {
        if (CoreServices.Get<IUIService>() is not { } service)
            return point;
        foreach (var taken in service.GetScreenSpaceReservations())
        {
            if (taken is not SafeAreaScreenSpaceReservation)
                continue;
            var area = taken.Area;
            if (point.X < area.MinX || point.X >= area.MaxX || point.Y < area.MinY || point.Y >= area.MaxY)
                continue; // at its right or upper edge it is out already
            // The point of the area nearest the origin. The object moves to it on one axis, the
            // one with the shorter way, and an axis with no way to go is passed over. In an area
            // from 300 to 500 across and 200 to 400 up, the point (320, 300) has 20 to go across
            // and 100 down, so it moves to (300, 300).
            var near = new Vector2(Numbers.Clamp(0, area.MinX, area.MaxX), Numbers.Clamp(0, area.MinY, area.MaxY));
            float dx = MathF.Abs(near.X - point.X);
            float dy = MathF.Abs(near.Y - point.Y);
            if (dx == 0)
                point.Y = near.Y;
            else if (dy == 0 || dx < dy)
                point.X = near.X;
            else
                point.Y = near.Y;
        }
        return point;
    }

    public static Area GetSafeArea(RepositiontoResizeCamAxis axis)
    {
        // Without a display the area is empty. A size measured from it is 0, and Reposition then
        // leaves the object where it is.
        if (CoreServices.Get<IHardwareService>()?.GetDevice<IDisplay>() is not { } display)
            return default;
        var (content, safe) = (display.ContentArea, display.ContentSafeArea);
        // The axis names the direction in which the safe area counts; the other direction keeps
        // the full content area.
        return axis switch
        {
            RepositiontoResizeCamAxis.XAndY => safe,
            RepositiontoResizeCamAxis.XOnly => new Area(safe.X, content.Y, safe.Width, content.Height),
            RepositiontoResizeCamAxis.YOnly => new Area(content.X, safe.Y, content.Width, safe.Height),
            _ => content,
        };
    }

    /// <summary>
    /// One more on each side, so a point right on the edge counts as inside: 10 to 110 becomes 9 to
    /// 111.
    /// </summary>
    public Area GetIncreasedBorderSafeArea() =>
        GetSafeArea(SafeAreaAxis) is var a ? new Area(a.X - 1, a.Y - 1, a.Width + 2, a.Height + 2) : default;

    public static (float Height, float Width) GetScreenSize(
        Camera camera,
        bool respectSafeArea,
        RepositiontoResizeCamAxis axis,
        Vector2 scaler
    )
    {
        var pixels = camera.PixelRect;
        // The orthographic size is half the visible height: 384 gives 768, and an aspect of 4:3
        // gives a width of 1024. If 1200 of 1280 pixels are safe, that width becomes 960.
        float height = 2 * camera.OrthographicSize;
        float width = height * camera.Aspect;
        if (respectSafeArea)
        {
            var safe = GetSafeArea(axis);
            width *= safe.Width / pixels.Width;
            height *= safe.Height / pixels.Height;
        }
        else
            width = pixels.Width * height / pixels.Height;
        // Height comes first here, while Reposition and GetNewPosition take the width first.
        return (height * scaler.Y, width * scaler.X);
    }
}
