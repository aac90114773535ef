namespace Corvel.QZB;

/// <summary>Where the picture of a room ends, in the world's measure, also while the camera is still on its way there.</summary>
static class ScreenEdges
{
    const float HalfWithoutCamera = 512;
    const float OutOfSight = 200;

    public static float Left => Find(-1);
    public static float Right => Find(1);
    public static float Top => MainCamera?.OrthographicSize ?? 0;

    /// <summary>Whatever stands there is not seen.</summary>
    public static float BeyondRight => Right + OutOfSight;
    public static float BeyondLeft => Left - OutOfSight;

    static Camera? MainCamera => CameraManager.Instance.MainCamera ?? Camera.Main;

    static float Find(int side) => side * (MainCamera is { } camera ? camera.OrthographicSize * camera.Aspect : HalfWithoutCamera);
}
