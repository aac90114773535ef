/*
 * Runs a shift-and-xor generator on four 32-bit words. Numbers and points are drawn through
 * `Next`, which moves the shared state on, so the same seed and the same order of calls give the
 * same results.
 */
namespace Corvel.Engine;

/// <summary>The one random generator that all game code shares. Its whole state can be read and written.</summary>
public static class Random
{
    public record struct Snapshot(uint A, uint B, uint C, uint D);

    static Snapshot state;

    static Random() => Seed(Environment.TickCount);

    public static Snapshot State
    {
        get => state;
        set => state = value;
    }

    public static void Seed(int seed)
    {
        uint value = (uint)seed;
        // Even for seed 0 the second word is 1, so the state does not start as all zero, which
        // `Next` could not leave.
        uint Next() => value = value * 1812433253 + 1;
        state = new Snapshot(value, Next(), Next(), Next());
    }

    static uint Next()
    {
        uint t = state.A ^ state.A << 11;
        uint d = state.D ^ state.D >> 19 ^ t ^ t >> 8;
        state = new Snapshot(state.B, state.C, state.D, d);
        return d;
    }

    /// <summary>From 0 to 1, both ends included.</summary>
    public static float Value => (Next() & 0x7FFFFF) / (float)0x7FFFFF;

    /// <summary>Both ends included.</summary>
    public static float Range(float min, float max) => min + (max - min) * Value;

    /// <summary>The upper end is left out; equal ends give that number.</summary>
    public static int Range(int min, int max)
    {
        if (min == max)
            return min;
        // Range(5, 2) gives 5, 4 or 3; the difference is taken as long, so that the widest span
        // does not overflow.
        if (min > max)
            return min - (int)(Next() % (uint)(min - (long)max));
        return min + (int)(Next() % (uint)((long)max - min));
    }

    public static Vector2 InsideUnitCircle
    {
        get
        {
            var (sin, cos) = MathF.SinCos(Range(0, MathF.Tau));
            // The root evens out the density: half of the points lie beyond radius 0.707.
            return new Vector2(cos, sin) * MathF.Sqrt(Value);
        }
    }

    public static Vector3 OnUnitSphere
    {
        get
        {
            // An even height gives an even spread, as bands of equal height on a sphere have equal
            // area.
            float z = Range(-1f, 1f);
            float r = MathF.Sqrt(1 - z * z);
            var (sin, cos) = MathF.SinCos(Range(0, MathF.Tau));
            return new Vector3(cos * r, sin * r, z);
        }
    }

    public static Vector3 InsideUnitSphere => OnUnitSphere * MathF.Cbrt(Value);
}
