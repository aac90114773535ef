/*
 * Scales an integer vector by a float, returning a Vector3 so that fractions survive.
 */
namespace Corvel.Extensions;

public static class Vector3IntExtensions
{
    public static Vector3 Multiply(this Vector3Int self, float scalar) => new(self.X * scalar, self.Y * scalar, self.Z * scalar);
}
