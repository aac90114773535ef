/*
 * Gives arithmetic on pairs of floats by value: the operators return new vectors and leave their
 * operands alone. `Length`, `Normalized` and `Distance` build on `SquaredLength`, `Lerp` has its
 * share limited by `Numbers`, and `Angle` is left to `Vector3` through the implicit conversion
 * below.
 */
using System.Globalization;
using System.Runtime.InteropServices;

namespace Corvel.Engine;

/// <summary>Two floats. `==` forgives rounding, `Equals` does not.</summary>
[Serializable]
[StructLayout(LayoutKind.Sequential)]
public struct Vector2(float x, float y) : IEquatable<Vector2>
{
    public float X = x, Y = y;

    public static readonly Vector2 Zero = default, One = new(1, 1), Up = new(0, 1), Down = new(0, -1), Left = new(-1, 0), Right = new(1, 0);

    public readonly float SquaredLength => X * X + Y * Y;
    public readonly float Length => MathF.Sqrt(SquaredLength);
    /// <summary>Length 1, or zero when there is hardly any length.</summary>
    public readonly Vector2 Normalized => Length is var l && l > 1e-5f ? this / l : Zero;
    /// <summary>
    /// 0 is x and 1 is y; any other axis throws, on reading and writing alike.
    /// </summary>
    public float this[int axis] { readonly get => axis == 0 ? X : axis == 1 ? Y : throw new IndexOutOfRangeException(); set { if (axis == 0) X = value; else if (axis == 1) Y = value; else throw new IndexOutOfRangeException(); } }

    public static Vector2 operator +(Vector2 a, Vector2 b) => new(a.X + b.X, a.Y + b.Y);
    public static Vector2 operator -(Vector2 a, Vector2 b) => new(a.X - b.X, a.Y - b.Y);
    public static Vector2 operator -(Vector2 a) => new(-a.X, -a.Y);
    public static Vector2 operator *(Vector2 a, float f) => new(a.X * f, a.Y * f);
    public static Vector2 operator *(float f, Vector2 a) => a * f;
    public static Vector2 operator *(Vector2 a, Vector2 b) => new(a.X * b.X, a.Y * b.Y);
    /// <summary>
    /// A divisor of 0 gives infinity or NaN, not an exception.
    /// </summary>
    public static Vector2 operator /(Vector2 a, float f) => new(a.X / f, a.Y / f);
    public static Vector2 operator /(Vector2 a, Vector2 b) => new(a.X / b.X, a.Y / b.Y);
    /// <summary>
    /// The limit is on the squared distance, so it means about 0.00001: a gap of 0.000009 counts as
    /// equal, 0.00002 does not. Nearness is not handed on: a == b and b == c do not prove a == c.
    /// </summary>
    public static bool operator ==(Vector2 a, Vector2 b) => (a - b).SquaredLength < 9.9999994e-11f;
    public static bool operator !=(Vector2 a, Vector2 b) => !(a == b);
    public static implicit operator Vector3(Vector2 v) => new(v.X, v.Y, 0);

    public static float Dot(Vector2 a, Vector2 b) => a.X * b.X + a.Y * b.Y;
    public static float Distance(Vector2 a, Vector2 b) => (a - b).Length;
    /// <summary>
    /// A share of 1.5 gives b, not a point beyond it.
    /// </summary>
    public static Vector2 Lerp(Vector2 a, Vector2 b, float share) => a + (b - a) * Numbers.Clamp01(share);
    public static Vector2 Max(Vector2 a, Vector2 b) => new(MathF.Max(a.X, b.X), MathF.Max(a.Y, b.Y));
    /// <summary>
    /// Comparing squares spares short vectors the root; (3, 4) held to 2 becomes (1.2, 1.6).
    /// </summary>
    public static Vector2 ClampLength(Vector2 v, float max) => v.SquaredLength > max * max ? v.Normalized * max : v;
    /// <summary>Degrees from 0 to 180.</summary>
    public static float Angle(Vector2 a, Vector2 b) => Vector3.Angle(a, b);

    /// <summary>
    /// Exact, to agree with `GetHashCode`, which a comparison with tolerance could not.
    /// </summary>
    public readonly bool Equals(Vector2 other) => X.Equals(other.X) && Y.Equals(other.Y);
    public override readonly bool Equals(object? other) => other is Vector2 v && Equals(v);
    public override readonly int GetHashCode() => HashCode.Combine(X, Y);
    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture, $"({X:F2}, {Y:F2})");
}
