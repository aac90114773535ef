/*
 * Adds component-wise arithmetic, checks, conversions and text output to Vector2. The methods keep
 * no state and return new values, and several are second names that forward to the same result.
 */
using System.Globalization;

namespace Corvel.Extensions;

public static class Vector2Extensions
{
    public static Vector2 Abs(this Vector2 self) => new(MathF.Abs(self.X), MathF.Abs(self.Y));

    public static Vector2 Div(this Vector2 self, Vector2 other) => self / other;

    public static Vector2 InverseScale(this Vector2 self, Vector2 other) => self / other;

    public static Vector2 Mul(this Vector2 self, Vector2 other) => self * other;

    /// <summary>
    /// A comparison with NaN is false, so the component of other is taken: a NaN in self is
    /// dropped, a NaN in other is kept. Min works alike.
    /// </summary>
    public static Vector2 Max(this Vector2 self, Vector2 other) =>
        new(self.X > other.X ? self.X : other.X, self.Y > other.Y ? self.Y : other.Y);

    public static Vector2 Min(this Vector2 self, Vector2 other) =>
        new(self.X < other.X ? self.X : other.X, self.Y < other.Y ? self.Y : other.Y);

    public static float MaxComponent(this Vector2 self) => self.X > self.Y ? self.X : self.Y;

    public static bool IsNaN(this Vector2 self) => float.IsNaN(self.X) || float.IsNaN(self.Y);

    public static bool IsAnyComponentNaN(this Vector2 self) => self.IsNaN();

    public static bool IsInfinity(this Vector2 self) => float.IsInfinity(self.X) || float.IsInfinity(self.Y);

    public static bool IsAnyComponentInfinity(this Vector2 self) => self.IsInfinity();

    /// <summary>
    /// A dot product of 0 passes, so directions up to and including 90 degrees apart count.
    /// </summary>
    public static bool IsSameDirection(this Vector2 self, Vector2 other) => Vector2.Dot(self.Normalized, other.Normalized) >= 0;

    public static Vector2 GetRandom01() => new(Random.Value, Random.Value);

    public static Vector2[] GetCartesianProduct(IList<float> optionsX, IList<float> optionsY)
    {
        ArgumentNullException.ThrowIfNull(optionsX);
        ArgumentNullException.ThrowIfNull(optionsY);
        // X is the outer loop: [1, 2] and [3, 4] give (1, 3), (1, 4), (2, 3), (2, 4).
        return [.. from x in optionsX from y in optionsY select new Vector2(x, y)];
    }

    /// <summary>
    /// The invariant culture keeps a point as the decimal mark, so the comma only parts the
    /// components.
    /// </summary>
    public static string ToInvariantString(this Vector2 self) => string.Create(CultureInfo.InvariantCulture, $"({self.X}, {self.Y})");

    public static string ToStringInvariant(this Vector2 self) => self.ToInvariantString();

    public static Vector4 ToVector4(this Vector2 self, float z = 0, float w = 0) => new(self.X, self.Y, z, w);

    public static Vector4 ToVector3(this Vector2 self, float z = 0) => new(self.X, self.Y, z, 0);
}
