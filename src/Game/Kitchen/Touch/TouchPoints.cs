namespace Corvel.QZB;

/// <summary>Where a finger is in the kitchen.</summary>
static class TouchPoints
{
    public static Vector3 Of(TouchEvent evt, float depth = 0) =>
        CameraManager.Instance.MainCamera is { IsDestroyed: false } camera
            ? camera.ScreenToWorld(new Vector3(evt.Position.X, evt.Position.Y, depth))
            : default;

    /// <summary>In the plane in which a thing lies.</summary>
    public static Vector3 InPlaneOf(Transform thing, TouchEvent evt) =>
        CameraManager.Instance.MainCamera is { IsDestroyed: false } camera ? Of(evt, camera.WorldToScreen(thing.Position).Z) : default;

    /// <summary>From the finger to the thing, so that it does not jump under it.</summary>
    public static Vector3 OffsetTo(Transform thing, Vector3 touch) => (thing.Position - touch) with { Z = 0 };
}
