/*
 * Adds component-wise arithmetic, checks, conversions and text handling to Vector3. The methods
 * hold no state and return new values. ToInvariantString writes the form that Parse reads back,
 * and GetCubeVertices builds its corners through GetCartesianProduct.
 */
using System.Globalization;

namespace Corvel.Extensions;

public static class Vector3Extensions
{
    public static Vector3 Abs(this Vector3 self) => new(MathF.Abs(self.X), MathF.Abs(self.Y), MathF.Abs(self.Z));

    public static Vector3 Div(this Vector3 self, Vector3 other) => new(self.X / other.X, self.Y / other.Y, self.Z / other.Z);

    public static Vector3 InverseScale(this Vector3 self, Vector3 other) => self.Div(other);

    public static Vector3 Mul(this Vector3 self, Vector3 other) => Vector3.Scale(self, other);

    /// <summary>
    /// When either side is NaN the comparison fails and the component of other is returned, so
    /// swapping the arguments can change the result.
    /// </summary>
    public static Vector3 Max(this Vector3 self, Vector3 other) =>
        new(self.X > other.X ? self.X : other.X, self.Y > other.Y ? self.Y : other.Y, self.Z > other.Z ? self.Z : other.Z);

    public static Vector3 Min(this Vector3 self, Vector3 other) =>
        new(self.X < other.X ? self.X : other.X, self.Y < other.Y ? self.Y : other.Y, self.Z < other.Z ? self.Z : other.Z);

    /// <summary>
    /// The pattern with var matches whatever the value and merely names the larger of Y and Z. For
    /// (5, 2, 3) m is 3, and X wins with 5.
    /// </summary>
    public static float MaxComponent(this Vector3 self) => (self.Y > self.Z ? self.Y : self.Z) is var m && self.X > m ? self.X : m;

    public static bool IsNaN(this Vector3 self) => float.IsNaN(self.X) || float.IsNaN(self.Y) || float.IsNaN(self.Z);

    public static bool IsAnyComponentNaN(this Vector3 self) => self.IsNaN();

    public static bool IsInfinity(this Vector3 self) => float.IsInfinity(self.X) || float.IsInfinity(self.Y) || float.IsInfinity(self.Z);

    public static bool IsAnyComponentInfinity(this Vector3 self) => self.IsInfinity();

    public static bool IsSameDirection(this Vector3 self, Vector3 other) => Vector3.Dot(self.Normalized, other.Normalized) >= 0;

    public static Vector3 GetRandom01() => new(Random.Value, Random.Value, Random.Value);

    public static Vector3[] GetCartesianProduct(IList<float> optionsX, IList<float> optionsY, IList<float> optionsZ)
    {
        ArgumentNullException.ThrowIfNull(optionsX);
        ArgumentNullException.ThrowIfNull(optionsY);
        ArgumentNullException.ThrowIfNull(optionsZ);
        // Z changes fastest and X slowest, and an empty list on any axis gives an empty array.
        return [.. from x in optionsX from y in optionsY from z in optionsZ select new Vector3(x, y, z)];
    }

    public static string ToInvariantString(this Vector3 self) =>
        string.Create(CultureInfo.InvariantCulture, $"({self.X}, {self.Y}, {self.Z})");

    public static string ToStringInvariant(this Vector3 self) => self.ToInvariantString();

    public static Vector4 ToVector4(this Vector3 self, float w = 0) => new(self.X, self.Y, self.Z, w);

    public static Vector3[] GetCubeVertices(float scale = 1)
    {
        // Half the scale on either side centres the cube on the origin: scale 1 gives eight
        // corners from (-0.5, -0.5, -0.5) to (0.5, 0.5, 0.5).
        float[] options = [-scale / 2, scale / 2];
        return GetCartesianProduct(options, options, options);
    }

    /// <summary>
    /// The value of self isn't read; it only makes the call available on a vector.
    /// </summary>
    public static Vector3 Parse(this Vector3 self, string text)
    {
        text = text.Replace("(", "").Replace(")", "");
        string[] parts = text.Split(',');
        Span<float> f = stackalloc float[3];
        bool good = parts.Length == 3;
        // Stops at the first part that fails. With a count other than three the loop doesn't run,
        // so parts is not read past its end.
        for (int i = 0; good && i < 3; i++)
            good = float.TryParse(parts[i].Trim(), NumberStyles.Any, CultureInfo.InvariantCulture, out f[i]);
        if (good)
            return new Vector3(f[0], f[1], f[2]);
        Log.Warning("Cannot parse text: " + text);
        return Vector3.Zero;
    }
}
