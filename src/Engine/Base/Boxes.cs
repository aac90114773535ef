using System.Globalization;
using System.Runtime.InteropServices;

namespace Corvel.Engine;

/// <summary>An upright box in space; its borders belong to it.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct Box : IEquatable<Box>
{
    public Vector3 Center, Extents;

    public Box(Vector3 center, Vector3 size) => (Center, Extents) = (center, size * 0.5f);

    public Vector3 Size { readonly get => Extents * 2; set => Extents = value * 0.5f; }
    public Vector3 Min { readonly get => Center - Extents; set => SetMinMax(value, Max); }
    public Vector3 Max { readonly get => Center + Extents; set => SetMinMax(Min, value); }

    public void SetMinMax(Vector3 min, Vector3 max) => (Extents, Center) = ((max - min) * 0.5f, min + (max - min) * 0.5f);
    public static Box FromMinMax(Vector3 min, Vector3 max) { Box box = default; box.SetMinMax(min, max); return box; }
    public void Enclose(Vector3 point) => SetMinMax(Vector3.Min(Min, point), Vector3.Max(Max, point));
    public void Enclose(Box box) { Enclose(box.Center - box.Extents); Enclose(box.Center + box.Extents); }
    public void Expand(float amount) => Extents += Vector3.One * (amount * 0.5f);
    public void Expand(Vector3 amount) => Extents += amount * 0.5f;

    public readonly bool Contains(Vector3 p)
    {
        Vector3 min = Min, max = Max;
        return p.X >= min.X && p.X <= max.X && p.Y >= min.Y && p.Y <= max.Y && p.Z >= min.Z && p.Z <= max.Z;
    }

    public readonly bool Intersects(Box other)
    {
        Vector3 min = Min, max = Max, min2 = other.Min, max2 = other.Max;
        return min.X <= max2.X && max.X >= min2.X && min.Y <= max2.Y && max.Y >= min2.Y && min.Z <= max2.Z && max.Z >= min2.Z;
    }

    public readonly Vector3 Nearest(Vector3 point) => Vector3.Min(Vector3.Max(point, Min), Max);

    /// <summary>Distance along the ray to the box, 0 from inside.</summary>
    public readonly bool Hit(Ray ray, out float distance)
    {
        float near = 0, far = float.PositiveInfinity;
        Vector3 min = Min, max = Max;
        distance = 0;
        for (int axis = 0; axis < 3; axis++)
        {
            float from = ray.Origin[axis], way = ray.Direction[axis];
            if (way == 0)
            {
                if (from < min[axis] || from > max[axis]) return false;
                continue;
            }
            float a = (min[axis] - from) / way, b = (max[axis] - from) / way;
            near = MathF.Max(near, MathF.Min(a, b));
            far = MathF.Min(far, MathF.Max(a, b));
        }
        distance = near;
        return near <= far;
    }

    public static bool operator ==(Box a, Box b) => a.Center == b.Center && a.Extents == b.Extents;
    public static bool operator !=(Box a, Box b) => !(a == b);
    public readonly bool Equals(Box other) => Center.Equals(other.Center) && Extents.Equals(other.Extents);
    public override readonly bool Equals(object? other) => other is Box b && Equals(b);
    public override readonly int GetHashCode() => HashCode.Combine(Center, Extents);
    public override readonly string ToString() => $"Center: {Center}, Extents: {Extents}";
}

/// <summary>A rectangle by its lower left corner and size.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct Area(float x, float y, float width, float height) : IEquatable<Area>
{
    public float X = x, Y = y, Width = width, Height = height;

    public Area(Vector2 position, Vector2 size) : this(position.X, position.Y, size.X, size.Y) { }
    public static Area FromMinMax(float left, float bottom, float right, float top) => new(left, bottom, right - left, top - bottom);

    public Vector2 Position { readonly get => new(X, Y); set => (X, Y) = (value.X, value.Y); }
    public Vector2 Size { readonly get => new(Width, Height); set => (Width, Height) = (value.X, value.Y); }
    public Vector2 Center { readonly get => new(X + Width / 2, Y + Height / 2); set => (X, Y) = (value.X - Width / 2, value.Y - Height / 2); }
    public float MinX { readonly get => X; set => (Width, X) = (X + Width - value, value); }
    public float MinY { readonly get => Y; set => (Height, Y) = (Y + Height - value, value); }
    public float MaxX { readonly get => X + Width; set => Width = value - X; }
    public float MaxY { readonly get => Y + Height; set => Height = value - Y; }

    public readonly bool Contains(Vector2 p) => p.X >= X && p.X <= MaxX && p.Y >= Y && p.Y <= MaxY;
    public readonly bool Overlaps(Area other) => other.MaxX > X && other.X < MaxX && other.MaxY > Y && other.Y < MaxY;

    public static bool operator ==(Area a, Area b) => a.X == b.X && a.Y == b.Y && a.Width == b.Width && a.Height == b.Height;
    public static bool operator !=(Area a, Area b) => !(a == b);
    public readonly bool Equals(Area other) => X.Equals(other.X) && Y.Equals(other.Y) && Width.Equals(other.Width) && Height.Equals(other.Height);
    public override readonly bool Equals(object? other) => other is Area a && Equals(a);
    public override readonly int GetHashCode() => HashCode.Combine(X, Y, Width, Height);
    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture, $"(x:{X:F2}, y:{Y:F2}, width:{Width:F2}, height:{Height:F2})");
}

[StructLayout(LayoutKind.Sequential)]
public record struct BoxInt(Vector3Int Position, Vector3Int Size);

[StructLayout(LayoutKind.Sequential)]
public record struct AreaInt(int X, int Y, int Width, int Height);

[StructLayout(LayoutKind.Sequential)]
public record struct RangeInt(int Start, int Length)
{
    public readonly int End => Start + Length;
}

/// <summary>A half-line; its direction has length 1.</summary>
public struct Ray(Vector3 origin, Vector3 direction)
{
    public Vector3 Origin = origin, Direction = direction.Normalized;
    public readonly Vector3 At(float distance) => Origin + Direction * distance;
}

/// <summary>A set of layers, one bit each.</summary>
[StructLayout(LayoutKind.Sequential)]
public record struct LayerMask(int Value)
{
    public static readonly LayerMask Everything = new(-1), Nothing = default;
    public readonly bool Has(int layer) => layer >= 0 && (Value & 1 << layer) != 0;
    public static LayerMask Of(params ReadOnlySpan<string> names)
    {
        int mask = 0;
        foreach (string name in names) if (Layers.ByName(name) is >= 0 and var layer) mask |= 1 << layer;
        return new LayerMask(mask);
    }
    public static implicit operator int(LayerMask mask) => mask.Value;
    public static implicit operator LayerMask(int value) => new(value);
}
