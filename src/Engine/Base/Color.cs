/*
 * Holds colours in two forms: Color with floats for arithmetic, and Color32 with bytes for compact
 * storage. They convert into each other implicitly, but the way to bytes clamps to 0..1 and
 * rounds, so brighter values and fine steps are lost. TryParse reads hex text into bytes first and
 * lets that conversion make the floats.
 */
using System.Globalization;
using System.Runtime.InteropServices;

namespace Corvel.Engine;

/// <summary>Four floats, straight alpha, not held between 0 and 1: shaders do that.</summary>
[Serializable]
[StructLayout(LayoutKind.Sequential)]
public struct Color(float r, float g, float b, float a = 1) : IEquatable<Color>
{
    public float R = r, G = g, B = b, A = a;

    public static readonly Color White = new(1, 1, 1), Black = new(0, 0, 0), Clear = default, Red = new(1, 0, 0), Green = new(0, 1, 0),
        Blue = new(0, 0, 1), Yellow = new(1, 0.92156863f, 0.015686275f), Cyan = new(0, 1, 1), Magenta = new(1, 0, 1), Gray = new(0.5f, 0.5f, 0.5f);

    public float this[int index]
    {
        readonly get => index switch { 0 => R, 1 => G, 2 => B, 3 => A, _ => throw new IndexOutOfRangeException() };
        set { switch (index) { case 0: R = value; break; case 1: G = value; break; case 2: B = value; break; case 3: A = value; break; default: throw new IndexOutOfRangeException(); } }
    }

    public readonly Color WithAlpha(float alpha) => new(R, G, B, alpha);
    public static Color Lerp(Color a, Color b, float share) => LerpFree(a, b, Numbers.Clamp01(share));
    /// <summary>
    /// Goes past the ends when share lies outside 0..1: from 0 to 1 with share 1.5 a channel
    /// becomes 1.5. Lerp clamps the share first.
    /// </summary>
    public static Color LerpFree(Color a, Color b, float share) =>
        new(a.R + (b.R - a.R) * share, a.G + (b.G - a.G) * share, a.B + (b.B - a.B) * share, a.A + (b.A - a.A) * share);

    public static Color operator +(Color a, Color b) => new(a.R + b.R, a.G + b.G, a.B + b.B, a.A + b.A);
    public static Color operator -(Color a, Color b) => new(a.R - b.R, a.G - b.G, a.B - b.B, a.A - b.A);
    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);
    public static Color operator *(Color a, float f) => new(a.R * f, a.G * f, a.B * f, a.A * f);
    public static Color operator /(Color a, float f) => new(a.R / f, a.G / f, a.B / f, a.A / f);
    /// <summary>
    /// Equal means closer than about 0.00001 across the four channels together. Equals and
    /// GetHashCode are exact, so two colours that pass here may still be different dictionary keys.
    /// </summary>
    public static bool operator ==(Color a, Color b) => ((Vector4)a - (Vector4)b).SquaredLength < 9.9999994e-11f;
    public static bool operator !=(Color a, Color b) => !(a == b);
    public static implicit operator Vector4(Color c) => new(c.R, c.G, c.B, c.A);
    public static implicit operator Color(Vector4 v) => new(v.X, v.Y, v.Z, v.W);

    /// <summary>Reads #RGB, #RRGGBB and #RRGGBBAA.</summary>
    public static bool TryParse(string text, out Color color)
    {
        // Callers that ignore the result get white for unreadable text.
        color = White;
        var hex = text.AsSpan().Trim().TrimStart('#');
        // Doubles each digit of the short form: F80 becomes FF8800.
        if (hex.Length == 3) hex = $"{hex[0]}{hex[0]}{hex[1]}{hex[1]}{hex[2]}{hex[2]}";
        // The length test comes first and keeps the number within 32 bits; the number style admits
        // hex digits only, no sign or spaces.
        if (hex.Length is not (6 or 8) || !uint.TryParse(hex, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out uint value)) return false;
        // Makes room for an opaque alpha, so both lengths unpack alike: FF8800 becomes FF8800FF.
        if (hex.Length == 6) value = value << 8 | 0xFF;
        color = new Color32((byte)(value >> 24), (byte)(value >> 16), (byte)(value >> 8), (byte)value);
        return true;
    }

    public readonly bool Equals(Color other) => R.Equals(other.R) && G.Equals(other.G) && B.Equals(other.B) && A.Equals(other.A);
    public override readonly bool Equals(object? other) => other is Color c && Equals(c);
    public override readonly int GetHashCode() => HashCode.Combine(R, G, B, A);
    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture, $"RGBA({R:F3}, {G:F3}, {B:F3}, {A:F3})");
}

/// <summary>Four bytes, straight alpha.</summary>
[StructLayout(LayoutKind.Sequential)]
public record struct Color32(byte R, byte G, byte B, byte A = 255)
{
    public static implicit operator Color(Color32 c) => new(c.R / 255f, c.G / 255f, c.B / 255f, c.A / 255f);
    public static implicit operator Color32(Color c) => new(Byte(c.R), Byte(c.G), Byte(c.B), Byte(c.A));
    /// <summary>
    /// Clamped before the cast, since a byte cannot hold more than 255. Halves round to the even
    /// number: 0.5 gives 127.5 and so 128.
    /// </summary>
    static byte Byte(float value) => (byte)MathF.Round(Numbers.Clamp01(value) * 255);
    public override readonly string ToString() => $"RGBA({R}, {G}, {B}, {A})";
}
