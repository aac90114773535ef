/*
 * Works out the aspect ratio, viewport and optional orthographic size that keep a picture within
 * the aspect limits, then hands them to cameras. CalculateAspect must run before ApplyAspect, and
 * again when the window changes size. ApplyAspect only copies the stored result, so one
 * calculation can serve several cameras.
 */
namespace Corvel.Cameras;

/// <summary>Fits cameras to the screen, with bars beyond the limits.</summary>
public sealed class CameraSizeCalculator
{
    CameraAspect? _aspectLimits;
    float? _orthographicSize;
    float _aspectRatio;
    Area _viewPort = new(0, 0, 1, 1);

    public CameraSizeCalculator(CameraAspect? limits = null) => _aspectLimits = limits;

    public void CalculateAspect() => CalculateAspect(Window.Width, Window.Height);

    public void CalculateAspect(float w, float h)
    {
        _aspectLimits ??= Assets.ByPath<CameraAspect>("Prefabs/Cameras/CameraAspect");
        _orthographicSize = null;
        if (_aspectLimits is not { } limits)
            return;
        var (lo, hi) = limits.Get();
        _viewPort = new Area(0, 0, 1, 1);
        float s = w / h;
        bool sideBars;
        switch (limits.FitTo)
        {
            case CameraDimension.Width:
                (_aspectRatio, sideBars) = s > hi ? (hi, true) : (MathF.Max(lo, s), false);
                break;
            // Between the limits the width below comes to 1, so this case shows no bars but still
            // skips the orthographic size.
            case CameraDimension.Height:
                (_aspectRatio, sideBars) = s >= lo ? (MathF.Min(s, hi), true) : (lo, false);
                break;
            default:
                return;
        }
        if (sideBars)
        {
            // A 2400 by 1080 window with an upper limit of 1.6 gives 1.6 * 1080 / 2400 = 0.72,
            // leaving a bar of 0.14 on each side.
            float width = _aspectRatio * h / w;
            _viewPort = new Area((1 - width) * 0.5f, 0, width, 1);
            return;
        }
        // The size is half the visible height: a fixed width of 1024 at ratio 1.6 gives 320.
        if (limits.ChangeOrthographicSize)
            _orthographicSize = limits.FixedCameraWidth / _aspectRatio * 0.5f;
        float height = w / _aspectRatio / h;
        _viewPort = new Area(0, (1 - height) * 0.5f, 1, height);
    }

    public void ApplyAspect(Camera camera)
    {
        if (_aspectLimits is null)
            return;
        if (_orthographicSize is { } size)
            camera.OrthographicSize = size;
        camera.Aspect = _aspectRatio;
        camera.Viewport = _viewPort;
    }
}
