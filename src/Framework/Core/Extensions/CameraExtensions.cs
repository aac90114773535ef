/*
 * Converts points between screen, viewport and world by the camera's ScreenRect. Screen
 * coordinates become fractions of that rectangle before the camera's own viewport methods take
 * over, and the way back runs in reverse, so each conversion passes through GetPixelRectInvariant
 * and its check of the camera.
 */
namespace Corvel.Extensions;

/// <summary>Screen conversions that hold whatever the camera draws into.</summary>
public static class CameraExtensions
{
    public static Area GetPixelRectInvariant(this Camera self)
    {
        Need.Alive(self, nameof(self));
        return self.ScreenRect;
    }

    public static float GetAspectInvariant(this Camera self) => self.GetPixelRectInvariant() is var r ? r.Width / r.Height : 0;

    public static Vector3 ScreenToViewportPointInvariant(this Camera self, Vector3 point)
    {
        var r = self.GetPixelRectInvariant();
        // With X 100 and Width 200, a point at 150 gives 0.25; Z passes unchanged.
        return new Vector3((point.X - r.X) / r.Width, (point.Y - r.Y) / r.Height, point.Z);
    }

    public static Vector3 ViewportToScreenPointInvariant(this Camera self, Vector3 point)
    {
        var r = self.GetPixelRectInvariant();
        return new Vector3(r.X + point.X * r.Width, r.Y + point.Y * r.Height, point.Z);
    }

    public static Vector3 ScreenToWorldPointInvariant(this Camera self, Vector3 point) =>
        self.ViewportToWorld(self.ScreenToViewportPointInvariant(point));

    public static Vector3 WorldToScreenPointInvariant(this Camera self, Vector3 point) =>
        self.ViewportToScreenPointInvariant(self.WorldToViewport(point));

    public static Ray ScreenPointToRayInvariant(this Camera self, Vector2 point) =>
        self.ViewportRay(self.ScreenToViewportPointInvariant(new Vector3(point.X, point.Y)));
}
