/*
 * Converts between RGB and HSL, with hue in degrees from 0 to 360 and the other components from 0
 * to 1. The constructor goes through the clamping setters, so out-of-range arguments are pulled
 * in. The implicit operators let callers assign a Color, change a component and assign it back.
 */
namespace Corvel.Colors;

/// <summary>A colour as hue, saturation and lightness.</summary>
public struct HSLColor
{
    float _h;
    float _s;
    float _l;
    float _a;

    public HSLColor(float h, float s, float l, float a = 1)
    {
        H = h;
        S = s;
        L = l;
        A = a;
    }

    public HSLColor(Color color) => this = FromRGBA(color);

    public float H
    {
        readonly get => _h;
        set => _h = Numbers.Clamp(value, 0, 360);
    }
    public float S
    {
        readonly get => _s;
        set => _s = Numbers.Clamp01(value);
    }
    public float L
    {
        readonly get => _l;
        set => _l = Numbers.Clamp01(value);
    }
    public float A
    {
        readonly get => _a;
        set => _a = Numbers.Clamp01(value);
    }

    /// <summary>
    /// Moves a hue by whole turns: -30 becomes 330 and 360 becomes 0.
    /// </summary>
    static float Wrap(float hue) => Numbers.Clamp(hue - MathF.Floor(hue / 360) * 360, 0, 360);

    public static HSLColor FromRGBA(Color c)
    {
        float min = MathF.Min(c.R, MathF.Min(c.G, c.B));
        float max = MathF.Max(c.R, MathF.Max(c.G, c.B));
        float l = (min + max) * 0.5f;
        // Greys, black and white have no hue, and d would be 0 in the divisions below.
        if (min == max)
            return new HSLColor(0, 0, l, c.A);
        float d = max - min;
        float s = l <= 0.5f ? d / (min + max) : d / (2 - (min + max));
        // For (1, 0.5, 0) red is the largest, giving 0.5, which is 30 degrees after the scaling by
        // 60.
        float h =
            c.R == max ? (c.G - c.B) / d
            : c.G == max ? (c.B - c.R) / d + 2
            : (c.R - c.G) / d + 4;
        return new HSLColor(Wrap(h * 60), s, l, c.A);
    }

    public readonly Color ToRGBA()
    {
        if (_s == 0)
            return new Color(_l, _l, _l, _a);
        float n2 = _l <= 0.5f ? _l * (1 + _s) : _l + _s - _l * _s;
        float n1 = 2 * _l - n2;
        // The channels read one curve at hues a third of a turn apart: hue 30 at full saturation
        // and lightness 0.5 gives 1, 0.5 and 0.
        return new Color(Value(n1, n2, _h + 120), Value(n1, n2, _h), Value(n1, n2, _h - 120), _a);
    }

    public static float Value(float n1, float n2, float hue) =>
        Wrap(hue) switch
        {
            < 60 and var h => n1 + (n2 - n1) * h / 60,
            < 180 => n2,
            < 240 and var h => n1 + (n2 - n1) * (240 - h) / 60,
            _ => n1,
        };

    public static implicit operator HSLColor(Color color) => FromRGBA(color);

    public static implicit operator Color(HSLColor color) => color.ToRGBA();
}
