/*
 * Holds a 4 x 4 transform as sixteen floats that the indexers and `Equals` read as one span.
 * `Place` builds it from position, rotation and scale, `Rotate` calls it with the other two
 * neutral, and `*` joins two transforms, the right one acting first.
 */
using System.Runtime.InteropServices;

namespace Corvel.Engine;

/// <summary>4 x 4, columns one after another, as shaders take it.</summary>
[Serializable]
[StructLayout(LayoutKind.Sequential)]
public struct Matrix : IEquatable<Matrix>
{
    /// <summary>
    /// The order of these fields is the memory layout: the spans start at M00 and run on through
    /// the rest, so [1, 3] is number 1 + 3 * 4 = 13, M13.
    /// </summary>
    public float M00, M10, M20, M30, M01, M11, M21, M31, M02, M12, M22, M32, M03, M13, M23, M33;

    public static readonly Matrix Identity = new() { M00 = 1, M11 = 1, M22 = 1, M33 = 1 };

    public float this[int row, int column]
    {
        readonly get => this[row + column * 4];
        set => this[row + column * 4] = value;
    }

    public float this[int index]
    {
        readonly get => MemoryMarshal.CreateReadOnlySpan(in M00, 16)[index];
        set => MemoryMarshal.CreateSpan(ref M00, 16)[index] = value;
    }

    public static Matrix Rotate(Quaternion q) => Place(Vector3.Zero, q, Vector3.One);

    public static Matrix Place(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        // The columns are the turned axes, each stretched by its own scale: scale acts first, then
        // rotation, then position.
        Vector3 x = rotation * Vector3.Right * scale.X, y = rotation * Vector3.Up * scale.Y, z = rotation * Vector3.Forward * scale.Z;
        return new Matrix
        {
            M00 = x.X, M10 = x.Y, M20 = x.Z, M01 = y.X, M11 = y.Y, M21 = y.Z, M02 = z.X, M12 = z.Y, M22 = z.Z,
            M03 = position.X, M13 = position.Y, M23 = position.Z, M33 = 1,
        };
    }

    public static Matrix operator *(Matrix a, Matrix b)
    {
        Matrix result = default;
        for (int column = 0; column < 4; column++)
            for (int row = 0; row < 4; row++)
                result[row, column] = a[row, 0] * b[0, column] + a[row, 1] * b[1, column] + a[row, 2] * b[2, column] + a[row, 3] * b[3, column];
        return result;
    }

    public readonly bool Equals(Matrix other) => MemoryMarshal.CreateReadOnlySpan(in M00, 16).SequenceEqual(MemoryMarshal.CreateReadOnlySpan(in other.M00, 16));
    public override readonly bool Equals(object? other) => other is Matrix m && Equals(m);
    /// <summary>
    /// Fields left out here only let more matrices share a hash; equal ones still agree.
    /// </summary>
    public override readonly int GetHashCode() => HashCode.Combine(M00, M11, M01, M10, M03, M13, M23);
}
