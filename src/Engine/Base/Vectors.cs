/*
 * Holds whole-number pairs and triples, for which the record structs supply exact equality and
 * hashes; the float vectors' `==` forgives rounding instead.
 */
using System.Runtime.InteropServices;

namespace Corvel.Engine;

[StructLayout(LayoutKind.Sequential)]
public record struct Vector2Int(int X, int Y)
{
    public static readonly Vector2Int Zero = default, One = new(1, 1);
    public static Vector2Int operator +(Vector2Int a, Vector2Int b) => new(a.X + b.X, a.Y + b.Y);
    /// <summary>
    /// Plain int arithmetic, which wraps on overflow unless the build checks it.
    /// </summary>
    public static Vector2Int operator -(Vector2Int a, Vector2Int b) => new(a.X - b.X, a.Y - b.Y);
    public static Vector2Int operator *(Vector2Int a, int f) => new(a.X * f, a.Y * f);
    /// <summary>
    /// Goes one way without a cast; whole numbers beyond 16777216 may be rounded, as a float has 24
    /// bits for them.
    /// </summary>
    public static implicit operator Vector2(Vector2Int v) => new(v.X, v.Y);
    public override readonly string ToString() => $"({X}, {Y})";
}

[StructLayout(LayoutKind.Sequential)]
public record struct Vector3Int(int X, int Y, int Z)
{
    public static readonly Vector3Int Zero = default, One = new(1, 1, 1);
    public static Vector3Int operator +(Vector3Int a, Vector3Int b) => new(a.X + b.X, a.Y + b.Y, a.Z + b.Z);
    public static Vector3Int operator -(Vector3Int a, Vector3Int b) => new(a.X - b.X, a.Y - b.Y, a.Z - b.Z);
    public static implicit operator Vector3(Vector3Int v) => new(v.X, v.Y, v.Z);
    public override readonly string ToString() => $"({X}, {Y}, {Z})";
}
