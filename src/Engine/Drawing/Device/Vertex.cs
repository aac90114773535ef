using System.Runtime.InteropServices;

namespace Corvel.Engine;

/// <summary>A corner as the graphics card takes it: place in the world, place in the texture, premultiplied colour.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct Vertex(float x, float y, float u, float v, uint color)
{
    public float X = x;
    public float Y = y;
    public float U = u;
    public float V = v;
    public uint Color = color;

    /// <summary>Four bytes, premultiplied, clamped.</summary>
    public static uint Pack(Color c)
    {
        float a = Numbers.Clamp01(c.A);
        float f = a * 255;
        return (uint)(Numbers.Clamp01(c.R) * f + 0.5f)
            | (uint)(Numbers.Clamp01(c.G) * f + 0.5f) << 8
            | (uint)(Numbers.Clamp01(c.B) * f + 0.5f) << 16
            | (uint)(f + 0.5f) << 24;
    }

    /// <summary>Of two packed colours.</summary>
    internal static uint Multiply(uint a, uint b)
    {
        uint product = 0;
        for (int shift = 0; shift < 32; shift += 8)
            product |= ((a >> shift & 255) * (b >> shift & 255) + 127) / 255 << shift;
        return product;
    }
}
