/*
 * Mixes two colours or averages many in HSL. The two-colour blend moves each component along a
 * straight line, while the list average treats hues as directions on a circle. Hues 350 and 10
 * therefore meet at 180 in the first and around 0 in the second.
 */
namespace Corvel.Colors;

public static class HSLUtility
{
    public static Color AverageColor(Color c1, Color c2, float t) => Average(c1, c2, t).ToRGBA();

    /// <summary>The hue goes straight from one number to the other, not the shorter way round.</summary>
    public static HSLColor Average(HSLColor c1, HSLColor c2, float t)
    {
        var (h, s, l, a) = CalulateHSLA(true, c1, c2, t);
        return new HSLColor(h % 360, s, l, a);
    }

    public static (float H, float S, float L, float A) CalulateHSLA(bool forward, HSLColor c1, HSLColor c2, float t) =>
        (
            CalulateValue(forward, c1.H, c2.H, t),
            CalulateValue(forward, c1.S, c2.S, t),
            CalulateValue(forward, c1.L, c2.L, t),
            CalulateValue(forward, c1.A, c2.A, t)
        );

    /// <summary>
    /// Both forms describe the same line; forward is exact at t = 0, the other at t = 1. Nothing
    /// clamps t here.
    /// </summary>
    public static float CalulateValue(bool forward, float a, float b, float t) => forward ? a + (b - a) * t : b + (a - b) * (1 - t);

    /// <summary>
    /// Needs at least one colour, as it divides by the count; AverageColor checks that first.
    /// </summary>
    public static HSLColor Average(IList<HSLColor> colors)
    {
        const float Pi = 3.1415927f;
        float sin = 0;
        float cos = 0;
        float s = 0;
        float l = 0;
        float a = 0;
        foreach (var c in colors)
        {
            sin += MathF.Sin(c.H * Pi / 180);
            cos += MathF.Cos(c.H * Pi / 180);
            s = s + c.S;
            l = l + c.L;
            a = a + c.A;
        }
        int n = colors.Count;
        float h = MathF.Atan2(sin / n, cos / n) * 180 / Pi % 360;
        // Atan2 yields -180 to 180, so -30 has to become 330.
        return new HSLColor(h < 0 ? h + 360 : h, s / n, l / n, a / n);
    }

    public static Color AverageColor(IEnumerable<Color> colors) =>
        colors.Select(HSLColor.FromRGBA).ToList() is { Count: > 0 } all ? Average(all).ToRGBA() : Color.White;
}
