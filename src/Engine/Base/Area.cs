/*
 * Stores a rectangle as a corner and a size and derives centre and edges from them. Setting
 * Position or Center moves it, while setting an edge resizes it and leaves the opposite edge in
 * place. Sizes are not normalised: with a negative Width or Height, Contains is false for any
 * point.
 */
using System.Globalization;
using System.Runtime.InteropServices;

namespace Corvel.Engine;

/// <summary>A rectangle by its lower left corner and size.</summary>
[Serializable]
[StructLayout(LayoutKind.Sequential)]
public struct Area(float x, float y, float width, float height) : IEquatable<Area>
{
    public float X = x, Y = y, Width = width, Height = height;

    public Area(Vector2 position, Vector2 size) : this(position.X, position.Y, size.X, size.Y) { }
    public static Area FromMinMax(float left, float bottom, float right, float top) => new(left, bottom, right - left, top - bottom);

    public Vector2 Position { readonly get => new(X, Y); set => (X, Y) = (value.X, value.Y); }
    public Vector2 Size { readonly get => new(Width, Height); set => (Width, Height) = (value.X, value.Y); }
    public Vector2 Center { readonly get => new(X + Width / 2, Y + Height / 2); set => (X, Y) = (value.X - Width / 2, value.Y - Height / 2); }
    /// <summary>
    /// The right side is worked out before anything is assigned, so Width still sees the old X.
    /// With X = 2 and Width = 3, setting 1 gives Width 4 and X 1, and MaxX stays 5.
    /// </summary>
    public float MinX { readonly get => X; set => (Width, X) = (X + Width - value, value); }
    public float MinY { readonly get => Y; set => (Height, Y) = (Y + Height - value, value); }
    public float MaxX { readonly get => X + Width; set => Width = value - X; }
    public float MaxY { readonly get => Y + Height; set => Height = value - Y; }

    /// <summary>
    /// Borders count here but not in Overlaps: areas (0, 0, 1, 1) and (1, 0, 1, 1) both contain (1,
    /// 0.5), yet do not overlap.
    /// </summary>
    public readonly bool Contains(Vector2 p) => p.X >= X && p.X <= MaxX && p.Y >= Y && p.Y <= MaxY;
    public readonly bool Overlaps(Area other) => other.MaxX > X && other.X < MaxX && other.MaxY > Y && other.Y < MaxY;

    public static bool operator ==(Area a, Area b) => a.X == b.X && a.Y == b.Y && a.Width == b.Width && a.Height == b.Height;
    public static bool operator !=(Area a, Area b) => !(a == b);
    /// <summary>
    /// Unlike ==, float.Equals takes NaN as equal to NaN, which lets such an area be found again in
    /// a hash table.
    /// </summary>
    public readonly bool Equals(Area other) => X.Equals(other.X) && Y.Equals(other.Y) && Width.Equals(other.Width) && Height.Equals(other.Height);
    public override readonly bool Equals(object? other) => other is Area a && Equals(a);
    public override readonly int GetHashCode() => HashCode.Combine(X, Y, Width, Height);
    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture, $"(x:{X:F2}, y:{Y:F2}, width:{Width:F2}, height:{Height:F2})");
}
