/*
 * Builds rotations from angles, joins them, applies them to vectors and turns them back into
 * angles. `Euler` goes through `AngleAxis` and `*`, and `EulerAngles` undoes that order.
 * `Inverse`, `Angle`, `==` and the product with a vector count on unit length, which `Normalized`
 * restores when long chains of products drift.
 */
using System.Globalization;
using System.Runtime.InteropServices;

namespace Corvel.Engine;

/// <summary>A rotation. Euler angles turn about z first, then x, then y.</summary>
[Serializable]
[StructLayout(LayoutKind.Sequential)]
public struct Quaternion(float x, float y, float z, float w) : IEquatable<Quaternion>
{
    public float X = x, Y = y, Z = z, W = w;

    public static readonly Quaternion Identity = new(0, 0, 0, 1);

    public static Quaternion Euler(Vector3 degrees) => Euler(degrees.X, degrees.Y, degrees.Z);
    public static Quaternion Euler(float x, float y, float z)
    {
        // A turn about z alone needs no products: 90 degrees gives s = c = 0.7071.
        if (x == 0 && y == 0)
        {
            var (s, c) = MathF.SinCos(z * (Numbers.ToRadians / 2));
            return new Quaternion(0, 0, s, c);
        }
        // The right factor acts first, hence z, x, y from right to left.
        return AngleAxis(y, Vector3.Up) * AngleAxis(x, Vector3.Right) * AngleAxis(z, Vector3.Forward);
    }

    public static Quaternion AngleAxis(float degrees, Vector3 axis)
    {
        axis = axis.Normalized;
        // `Normalized` gives exactly zero for an axis of hardly any length, so the exact
        // comparison is enough.
        if (axis.Equals(Vector3.Zero)) return Identity;
        var (s, c) = MathF.SinCos(degrees * (Numbers.ToRadians / 2));
        return new Quaternion(axis.X * s, axis.Y * s, axis.Z * s, c);
    }

    /// <summary>Degrees from 0 to 360 about x, y and z.</summary>
    public readonly Vector3 EulerAngles
    {
        get
        {
            var q = Normalized;
            if (q.X == 0 && q.Y == 0) return new Vector3(0, 0, Wrap(2 * MathF.Atan2(q.Z, q.W)));
            float sine = 2 * (q.W * q.X - q.Y * q.Z);
            // Within about a quarter degree of x = 90 or -90, y and z turn about the same line and
            // cannot be told apart: the whole turn goes to y, and z is 0.
            if (MathF.Abs(sine) > 0.99999f)
                return new Vector3(Wrap(MathF.CopySign(MathF.PI / 2, sine)), Wrap(2 * MathF.Atan2(q.Y, q.W)), 0);
            return new Vector3(
                Wrap(MathF.Asin(sine)),
                Wrap(MathF.Atan2(2 * (q.W * q.Y + q.X * q.Z), 1 - 2 * (q.X * q.X + q.Y * q.Y))),
                Wrap(MathF.Atan2(2 * (q.W * q.Z + q.X * q.Y), 1 - 2 * (q.X * q.X + q.Z * q.Z))));
        }
    }

    static float Wrap(float radians)
    {
        float degrees = radians * Numbers.ToDegrees;
        // -90 becomes 270, but -0.00005 becomes 0 rather than 359.99995.
        return degrees < -0.0001f ? degrees + 360 : MathF.Max(0, degrees);
    }

    public readonly Quaternion Normalized
    {
        get
        {
            float length = MathF.Sqrt(Dot(this, this));
            return length < 1e-9f ? Identity : new Quaternion(X / length, Y / length, Z / length, W / length);
        }
    }

    public readonly Quaternion Inverse => new(-X, -Y, -Z, W);

    public static Quaternion operator *(Quaternion a, Quaternion b) => new(
        a.W * b.X + a.X * b.W + a.Y * b.Z - a.Z * b.Y,
        a.W * b.Y + a.Y * b.W + a.Z * b.X - a.X * b.Z,
        a.W * b.Z + a.Z * b.W + a.X * b.Y - a.Y * b.X,
        a.W * b.W - a.X * b.X - a.Y * b.Y - a.Z * b.Z);

    public static Vector3 operator *(Quaternion q, Vector3 v)
    {
        // The same as q * v * inverse of q for unit length, with two cross products.
        var u = new Vector3(q.X, q.Y, q.Z);
        var t = Vector3.Cross(u, v) * 2;
        return v + t * q.W + Vector3.Cross(u, t);
    }

    public static float Dot(Quaternion a, Quaternion b) => a.X * b.X + a.Y * b.Y + a.Z * b.Z + a.W * b.W;
    public static float Angle(Quaternion a, Quaternion b)
    {
        // q and -q are the same rotation, so the sign is dropped; the limit of 1 keeps `Acos` from
        // NaN after rounding.
        float dot = MathF.Min(MathF.Abs(Dot(a, b)), 1);
        return dot > 1 - 1e-6f ? 0 : MathF.Acos(dot) * 2 * Numbers.ToDegrees;
    }

    /// <summary>
    /// Here the sign counts: q and -q have an `Angle` of 0 but are not `==`.
    /// </summary>
    public static bool operator ==(Quaternion a, Quaternion b) => Dot(a, b) > 1 - 1e-6f;
    public static bool operator !=(Quaternion a, Quaternion b) => !(a == b);
    public readonly bool Equals(Quaternion other) => X.Equals(other.X) && Y.Equals(other.Y) && Z.Equals(other.Z) && W.Equals(other.W);
    public override readonly bool Equals(object? other) => other is Quaternion q && Equals(q);
    public override readonly int GetHashCode() => HashCode.Combine(X, Y, Z, W);
    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture, $"({X:F5}, {Y:F5}, {Z:F5}, {W:F5})");
}
