/*
 * Gathers small helpers for integer vectors, quaternions and colours: parsing, scaling, validity
 * checks, inversion and alpha premultiplication. The classes don't call one another and keep no
 * state.
 */
using System.Globalization;

namespace Corvel.Extensions;

public static class Vector2IntExtensions
{
    public static Vector2Int Parse(this Vector2Int self, string text)
    {
        text = text.Replace("(", "").Replace(")", "");
        string[] parts = text.Split(',');
        static bool Read(string part, out int value) =>
            int.TryParse(part.Trim(), NumberStyles.Any, CultureInfo.InvariantCulture, out value)
            || int.TryParse(part.Trim(), NumberStyles.Any, CultureInfo.CurrentCulture, out value);
        // Needs exactly two parts that both parse; otherwise control falls to the warning, which
        // shows the text without its parentheses.
        if (parts.Length == 2 && Read(parts[0], out int x) && Read(parts[1], out int y))
            return new Vector2Int(x, y);
        Log.Warning("Cannot parse text: " + text);
        return default;
    }
}

public static class Vector3IntExtensions
{
    public static Vector3 Multiply(this Vector3Int self, float scalar) => new(self.X * scalar, self.Y * scalar, self.Z * scalar);
}

public static class QuaternionExtensions
{
    /// <summary>
    /// NaN spreads through addition, so one sum tests all four components. The second half rejects
    /// the exact zero quaternion, which describes no rotation.
    /// </summary>
    public static bool IsValid(this Quaternion self) =>
        !float.IsNaN(self.X + self.Y + self.Z + self.W) && !(self is { X: 0, Y: 0, Z: 0, W: 0 });

    public static bool IsAnyComponentNaN(this Quaternion self) =>
        float.IsNaN(self.X) || float.IsNaN(self.Y) || float.IsNaN(self.Z) || float.IsNaN(self.W);

    /// <summary>
    /// Goes by Numbers.NearlyEqual, where IsValid compares with exactly zero.
    /// </summary>
    public static bool IsDefault(this Quaternion self) =>
        Numbers.NearlyEqual(self.X, 0)
        && Numbers.NearlyEqual(self.Y, 0)
        && Numbers.NearlyEqual(self.Z, 0)
        && Numbers.NearlyEqual(self.W, 0);
}

public static class ColorExtensions
{
    /// <summary>
    /// Channels are mirrored within 0 to 1, so 0.25 becomes 0.75; alpha stays unless asked for.
    /// </summary>
    public static Color Invert(this Color self, bool includeAlpha = false) =>
        new(1 - self.R, 1 - self.G, 1 - self.B, includeAlpha ? 1 - self.A : self.A);

    /// <summary>
    /// Alpha itself is kept, so a second call would darken the colour again.
    /// </summary>
    public static Color Premultiply(this Color self) => new(self.R * self.A, self.G * self.A, self.B * self.A, self.A);
}

public static class Color32Extensions
{
    /// <summary>
    /// Subtracting bytes yields an int, hence the casts; 255 minus a byte stays within 0 to 255.
    /// </summary>
    public static Color32 Invert(this Color32 self, bool includeAlpha = false) =>
        new((byte)(255 - self.R), (byte)(255 - self.G), (byte)(255 - self.B), includeAlpha ? (byte)(255 - self.A) : self.A);
}
