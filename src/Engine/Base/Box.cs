/*
 * Keeps an axis-aligned box as centre and half size, and works out its corners when asked. Changes
 * to a corner, and Enclose, go through SetMinMax, which rewrites both fields. A default box is the
 * point (0, 0, 0), so growing one from there keeps the origin inside; start from the first point
 * instead.
 */
using System.Runtime.InteropServices;

namespace Corvel.Engine;

/// <summary>An upright box in space; its borders belong to it.</summary>
[Serializable]
[StructLayout(LayoutKind.Sequential)]
public struct Box : IEquatable<Box>
{
    public Vector3 Center, Extents;

    public Box(Vector3 center, Vector3 size) => (Center, Extents) = (center, size * 0.5f);

    public Vector3 Size { readonly get => Extents * 2; set => Extents = value * 0.5f; }
    /// <summary>
    /// The opposite corner is read before the fields change and so stays put, whereas setting Size
    /// keeps the centre.
    /// </summary>
    public Vector3 Min { readonly get => Center - Extents; set => SetMinMax(value, Max); }
    public Vector3 Max { readonly get => Center + Extents; set => SetMinMax(Min, value); }

    /// <summary>
    /// Corners 2 and 6 give extents 2 and centre 4. Swapped corners are not sorted; they give
    /// negative extents, and Contains then fails.
    /// </summary>
    public void SetMinMax(Vector3 min, Vector3 max) => (Extents, Center) = ((max - min) * 0.5f, min + (max - min) * 0.5f);
    public static Box FromMinMax(Vector3 min, Vector3 max) { Box box = default; box.SetMinMax(min, max); return box; }
    public void Enclose(Vector3 point) => SetMinMax(Vector3.Min(Min, point), Vector3.Max(Max, point));
    /// <summary>
    /// Two opposite corners are enough, because both boxes lie along the same axes.
    /// </summary>
    public void Enclose(Box box) { Enclose(box.Center - box.Extents); Enclose(box.Center + box.Extents); }
    /// <summary>
    /// The amount is added to the full size: 2 moves each face out by 1.
    /// </summary>
    public void Expand(Vector3 amount) => Extents += amount * 0.5f;

    public readonly bool Contains(Vector3 p)
    {
        Vector3 min = Min, max = Max;
        return p.X >= min.X && p.X <= max.X && p.Y >= min.Y && p.Y <= max.Y && p.Z >= min.Z && p.Z <= max.Z;
    }

    public readonly Vector3 Nearest(Vector3 point) => Vector3.Min(Vector3.Max(point, Min), Max);

    /// <summary>Whether the ray meets the box, and how far along it; 0 when it begins inside.</summary>
    public readonly bool Hit(Ray ray, out float distance)
    {
        // near and far bound the stretch of the ray that lies within the axes tested so far.
        // Starting near at 0 rules out boxes behind the ray and gives 0 from inside.
        float near = 0, far = float.PositiveInfinity;
        Vector3 min = Min, max = Max;
        distance = 0;
        for (int axis = 0; axis < 3; axis++)
        {
            float from = ray.Origin[axis], way = ray.Direction[axis];
            // A ray parallel to these two faces never crosses them, so its position decides;
            // dividing would give NaN for a start right on a face.
            if (way == 0)
            {
                if (from < min[axis] || from > max[axis]) return false;
                continue;
            }
            // From -5 with direction 1 towards a box from -1 to 1, a is 4 and b is 6. For a
            // direction of -1 they come out swapped, hence the Min and Max below.
            float a = (min[axis] - from) / way, b = (max[axis] - from) / way;
            near = MathF.Max(near, MathF.Min(a, b));
            far = MathF.Min(far, MathF.Max(a, b));
        }
        // Only meaningful when the result is true; a miss found here still leaves a number in it.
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
