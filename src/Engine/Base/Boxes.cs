/*
 * Small value types: whole-number boxes, areas and ranges, a ray, and a set of layers packed into
 * the bits of an int, into which LayerMask converts freely.
 */
using System.Runtime.InteropServices;

namespace Corvel.Engine;

[StructLayout(LayoutKind.Sequential)]
public record struct BoxInt(Vector3Int Position, Vector3Int Size);

[StructLayout(LayoutKind.Sequential)]
public record struct AreaInt(int X, int Y, int Width, int Height);

[StructLayout(LayoutKind.Sequential)]
public record struct RangeInt(int Start, int Length)
{
    /// <summary>
    /// The first index behind the range: Start 3 and Length 2 cover 3 and 4, and End is 5.
    /// </summary>
    public readonly int End => Start + Length;
}

/// <summary>A half-line; its direction has length 1.</summary>
public struct Ray(Vector3 origin, Vector3 direction)
{
    /// <summary>
    /// Normalised only here, so code that sets Direction later must keep its length at 1 for At to
    /// measure true distances.
    /// </summary>
    public Vector3 Origin = origin, Direction = direction.Normalized;
    public readonly Vector3 At(float distance) => Origin + Direction * distance;
}

/// <summary>A set of layers, one bit each.</summary>
[StructLayout(LayoutKind.Sequential)]
public record struct LayerMask(int Value)
{
    public static readonly LayerMask Everything = new(-1), Nothing = default;
    /// <summary>
    /// Layers run from 0 to 31. C# uses only the low five bits of a shift count, so without the
    /// first test -1 would read bit 31.
    /// </summary>
    public readonly bool Has(int layer) => layer >= 0 && (Value & 1 << layer) != 0;
    public static LayerMask Of(params ReadOnlySpan<string> names)
    {
        int mask = 0;
        // A name whose lookup gives a negative number is left out without an error.
        foreach (string name in names) if (Layers.ByName(name) is >= 0 and var layer) mask |= 1 << layer;
        return new LayerMask(mask);
    }
    public static implicit operator int(LayerMask mask) => mask.Value;
    public static implicit operator LayerMask(int value) => new(value);
}
