/*
 * Tests, samples and measures axis-aligned boxes, given by a centre and half sizes.
 */
namespace Corvel.Extensions;

public static class BoundsExtensions
{
    /// <summary>
    /// Two opposite corners are enough, since the other box spans each axis between them.
    /// </summary>
    public static bool Contains(this Box self, Box other) =>
        self.Contains(other.Center - other.Extents) && self.Contains(other.Center + other.Extents);

    public static Vector3 GetRandomPoint(this Box self) =>
        new(
            Random.Range(self.Center.X - self.Extents.X, self.Center.X + self.Extents.X),
            Random.Range(self.Center.Y - self.Extents.Y, self.Center.Y + self.Extents.Y),
            Random.Range(self.Center.Z - self.Extents.Z, self.Center.Z + self.Extents.Z)
        );

    /// <summary>
    /// Extents of 1, 2 and 3 give sides of 2, 4 and 6, so 48.
    /// </summary>
    public static float GetVolume(this Box self) => 2 * self.Extents.X * (2 * self.Extents.Y) * (2 * self.Extents.Z);
}
