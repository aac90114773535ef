/*
 * Authored limits for fitting cameras to the screen, with Get turning two screen sizes into a
 * range of aspects.
 */
namespace Corvel.Cameras;

/// <summary>The tallest and the widest screen that the game is drawn for.</summary>
public sealed class CameraAspect : DataAsset
{
    [Authored]
    bool _changeOrthographicSize = true;

    [Authored]
    Vector2 _screenSizeTallest = new(1, 1);

    [Authored]
    Vector2 _screenSizeWidest = new(1, 1);

    [Authored]
    CameraDimension _fitTo;

    [Authored]
    float _fixedCameraWidth = 768;

    public bool ChangeOrthographicSize => _changeOrthographicSize;
    public CameraDimension FitTo => _fitTo;
    public float FixedCameraWidth => _fixedCameraWidth;

    /// <summary>
    /// Divides width by height and sorts the two, so 16 by 9 and 3 by 4 give about (0.75, 1.78) in
    /// either order.
    /// </summary>
    public (float Min, float Max) Get() =>
        _screenSizeTallest.X / _screenSizeTallest.Y is var a && _screenSizeWidest.X / _screenSizeWidest.Y is var b
            ? (MathF.Min(a, b), MathF.Max(a, b))
            : default;
}
