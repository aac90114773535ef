/*
 * Gives arithmetic on four floats by value, and converts implicitly to and from the two shorter
 * vectors. `==` goes through the difference and its `SquaredLength`, while `Equals` and the hash
 * take the components as they are.
 */
using System.Globalization;
using System.Runtime.InteropServices;

namespace Corvel.Engine;

/// <summary>
/// Fields in this order and without gaps, so that it can be handed on as four floats in memory.
/// </summary>
[Serializable]
[StructLayout(LayoutKind.Sequential)]
public struct Vector4(float x, float y, float z = 0, float w = 0) : IEquatable<Vector4>
{
    public float X = x, Y = y, Z = z, W = w;

    public static readonly Vector4 Zero = default, One = new(1, 1, 1, 1);

    public readonly float SquaredLength => X * X + Y * Y + Z * Z + W * W;
    public float this[int axis]
    {
        readonly get => axis switch { 0 => X, 1 => Y, 2 => Z, 3 => W, _ => throw new IndexOutOfRangeException() };
        set { switch (axis) { case 0: X = value; break; case 1: Y = value; break; case 2: Z = value; break; case 3: W = value; break; default: throw new IndexOutOfRangeException(); } }
    }

    public static Vector4 operator +(Vector4 a, Vector4 b) => new(a.X + b.X, a.Y + b.Y, a.Z + b.Z, a.W + b.W);
    public static Vector4 operator -(Vector4 a, Vector4 b) => new(a.X - b.X, a.Y - b.Y, a.Z - b.Z, a.W - b.W);
    public static Vector4 operator *(Vector4 a, float f) => new(a.X * f, a.Y * f, a.Z * f, a.W * f);
    /// <summary>
    /// Divides once and multiplies four times, so the last digit can differ from a division per
    /// component. With f = 0, components of 0 become NaN and the others infinite.
    /// </summary>
    public static Vector4 operator /(Vector4 a, float f) => a * (1 / f);
    /// <summary>
    /// All four components count: vectors that differ in w alone are different.
    /// </summary>
    public static bool operator ==(Vector4 a, Vector4 b) => (a - b).SquaredLength < 9.9999994e-11f;
    public static bool operator !=(Vector4 a, Vector4 b) => !(a == b);
    /// <summary>
    /// Fills w with 0; whoever needs 1 there has to set it afterwards.
    /// </summary>
    public static implicit operator Vector4(Vector3 v) => new(v.X, v.Y, v.Z, 0);
    public static implicit operator Vector4(Vector2 v) => new(v.X, v.Y, 0, 0);
    /// <summary>
    /// Cuts w off and does not divide by it.
    /// </summary>
    public static implicit operator Vector3(Vector4 v) => new(v.X, v.Y, v.Z);
    public static implicit operator Vector2(Vector4 v) => new(v.X, v.Y);

    public readonly bool Equals(Vector4 other) => X.Equals(other.X) && Y.Equals(other.Y) && Z.Equals(other.Z) && W.Equals(other.W);
    public override readonly bool Equals(object? other) => other is Vector4 v && Equals(v);
    public override readonly int GetHashCode() => HashCode.Combine(X, Y, Z, W);
    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture, $"({X:F2}, {Y:F2}, {Z:F2}, {W:F2})");
}
