/*
 * Gives arithmetic on three floats by value, with the named directions that `Quaternion` and
 * `Matrix` take as their axes. `Length`, `Normalized`, `Distance` and `MoveTowards` build on one
 * another, down to `SquaredLength`. Conversions to and from `Vector2` are implicit, so the two
 * types mix in calls without a cast.
 */
using System.Globalization;
using System.Runtime.InteropServices;

namespace Corvel.Engine;

/// <summary>Three floats: x right, y up, z into the picture. `==` forgives rounding, `Equals` does not.</summary>
[Serializable]
[StructLayout(LayoutKind.Sequential)]
public struct Vector3(float x, float y, float z = 0) : IEquatable<Vector3>
{
    public float X = x, Y = y, Z = z;

    public static readonly Vector3 Zero = default, One = new(1, 1, 1), Up = new(0, 1, 0), Down = new(0, -1, 0),
        Left = new(-1, 0, 0), Right = new(1, 0, 0), Forward = new(0, 0, 1), Back = new(0, 0, -1);

    public readonly float SquaredLength => X * X + Y * Y + Z * Z;
    public readonly float Length => MathF.Sqrt(SquaredLength);
    /// <summary>Length 1, or zero when there is hardly any length.</summary>
    public readonly Vector3 Normalized => Length is var l && l > 1e-5f ? this / l : Zero;
    public float this[int axis]
    {
        readonly get => axis switch { 0 => X, 1 => Y, 2 => Z, _ => throw new IndexOutOfRangeException() };
        set { switch (axis) { case 0: X = value; break; case 1: Y = value; break; case 2: Z = value; break; default: throw new IndexOutOfRangeException(); } }
    }

    public static Vector3 operator +(Vector3 a, Vector3 b) => new(a.X + b.X, a.Y + b.Y, a.Z + b.Z);
    public static Vector3 operator -(Vector3 a, Vector3 b) => new(a.X - b.X, a.Y - b.Y, a.Z - b.Z);
    public static Vector3 operator -(Vector3 a) => new(-a.X, -a.Y, -a.Z);
    public static Vector3 operator *(Vector3 a, float f) => new(a.X * f, a.Y * f, a.Z * f);
    public static Vector3 operator *(float f, Vector3 a) => a * f;
    public static Vector3 operator /(Vector3 a, float f) => new(a.X / f, a.Y / f, a.Z / f);
    /// <summary>
    /// True up to a distance of about 0.00001. With NaN in a component it is false even for a
    /// vector and itself, while `Equals` is true.
    /// </summary>
    public static bool operator ==(Vector3 a, Vector3 b) => (a - b).SquaredLength < 9.9999994e-11f;
    public static bool operator !=(Vector3 a, Vector3 b) => !(a == b);
    /// <summary>
    /// Drops z without a word, so a vector handed to a method that takes `Vector2` loses its depth.
    /// </summary>
    public static implicit operator Vector2(Vector3 v) => new(v.X, v.Y);

    /// <summary>
    /// Multiplies axis by axis; the type has no `*` for two vectors.
    /// </summary>
    public static Vector3 Scale(Vector3 a, Vector3 b) => new(a.X * b.X, a.Y * b.Y, a.Z * b.Z);
    public static float Dot(Vector3 a, Vector3 b) => a.X * b.X + a.Y * b.Y + a.Z * b.Z;
    /// <summary>
    /// Right with Up gives Forward; swapping the arguments turns the sign.
    /// </summary>
    public static Vector3 Cross(Vector3 a, Vector3 b) => new(a.Y * b.Z - a.Z * b.Y, a.Z * b.X - a.X * b.Z, a.X * b.Y - a.Y * b.X);
    public static float Distance(Vector3 a, Vector3 b) => (a - b).Length;
    public static Vector3 Lerp(Vector3 a, Vector3 b, float share) => a + (b - a) * Numbers.Clamp01(share);
    /// <summary>
    /// Taken per axis, so the result may be neither argument: (1, 5, 0) and (2, 3, 0) give (1, 3,
    /// 0).
    /// </summary>
    public static Vector3 Min(Vector3 a, Vector3 b) => new(MathF.Min(a.X, b.X), MathF.Min(a.Y, b.Y), MathF.Min(a.Z, b.Z));
    public static Vector3 Max(Vector3 a, Vector3 b) => new(MathF.Max(a.X, b.X), MathF.Max(a.Y, b.Y), MathF.Max(a.Z, b.Z));
    public static Vector3 MoveTowards(Vector3 from, Vector3 to, float step)
    {
        float distance = Distance(from, to);
        // Lands exactly on the target instead of passing it; a step of 3 from (0, 0, 0) to (10, 0,
        // 0) gives (3, 0, 0). A negative step leads away, and then the test for 0 prevents a
        // division by zero.
        return distance <= step || distance == 0 ? to : from + (to - from) / distance * step;
    }

    /// <summary>Degrees from 0 to 180.</summary>
    public static float Angle(Vector3 a, Vector3 b)
    {
        float lengths = MathF.Sqrt(a.SquaredLength * b.SquaredLength);
        // Without length there is no direction, so the answer is 0. Rounding can push the cosine
        // just past 1, where `Acos` gives NaN, hence the clamp. (1, 0, 0) and (1, 1, 0) give 1 /
        // 1.4142 = 0.7071, which is 45 degrees.
        return lengths < 1e-15f ? 0 : MathF.Acos(Numbers.Clamp(Dot(a, b) / lengths, -1, 1)) * Numbers.ToDegrees;
    }

    public readonly Vector3 WithX(float x) => new(x, Y, Z);
    public readonly Vector3 WithY(float y) => new(X, y, Z);
    public readonly Vector3 WithZ(float z) => new(X, Y, z);

    public readonly bool Equals(Vector3 other) => X.Equals(other.X) && Y.Equals(other.Y) && Z.Equals(other.Z);
    public override readonly bool Equals(object? other) => other is Vector3 v && Equals(v);
    public override readonly int GetHashCode() => HashCode.Combine(X, Y, Z);
    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture, $"({X:F2}, {Y:F2}, {Z:F2})");
}
