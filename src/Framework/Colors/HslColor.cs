/*
 * Gathers the colour work: an HSL struct, blending, Color helpers and gradient ramps for shaders.
 * The helpers take a Color into HSLColor through the implicit operators, alter a component and
 * come back. For ramps, DynamicColorRamp asks its ColorRampResource for a texture, which
 * rasterizes the gradient and repeats it down the rows, and then sets it on a private copy of the
 * renderer's material. That copy and its source are held as a pair until the component is
 * disabled.
 */
using System.Globalization;

namespace Corvel.Colors;

/// <summary>A colour as hue, saturation and lightness.</summary>
public struct HSLColor
{
    float _h;
    float _s;
    float _l;
    float _a;

    /// <summary>
    /// Assigning through the properties clamps each argument, so hue 400 becomes 360, not 40.
    /// </summary>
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
    /// Floor rounds down for negative hues too: -90 / 360 gives -1, and the result is 270. The
    /// clamp catches rounding at the edges.
    /// </summary>
    static float Wrap(float hue) => Numbers.Clamp(hue - MathF.Floor(hue / 360) * 360, 0, 360);

    public static HSLColor FromRGBA(Color c)
    {
        float min = MathF.Min(c.R, MathF.Min(c.G, c.B));
        float max = MathF.Max(c.R, MathF.Max(c.G, c.B));
        float l = (min + max) * 0.5f;
        // Equal channels make d zero. Leaving here also keeps black and white from the divisors
        // min + max and 2 - (min + max), which would be zero for them.
        if (min == max)
            return new HSLColor(0, 0, l, c.A);
        float d = max - min;
        // The divisor is the widest spread possible at this lightness, which keeps s within 0 to
        // 1: channels from 0.2 to 0.6 give 0.4 / 0.8 = 0.5.
        float s = l <= 0.5f ? d / (min + max) : d / (2 - (min + max));
        // The largest channel picks a base of 0, 2 or 4 sixths of the circle, and the other two
        // shift it by up to one sixth either way. (0, 0.5, 1) gives -0.5 + 4 = 3.5, or 210
        // degrees. A negative result is left for Wrap.
        float h =
            c.R == max ? (c.G - c.B) / d
            : c.G == max ? (c.B - c.R) / d + 2
            : (c.R - c.G) / d + 4;
        return new HSLColor(Wrap(h * 60), s, l, c.A);
    }

    public readonly Color ToRGBA()
    {
        // Without saturation the hue has no effect, so the lightness serves for all three
        // channels.
        if (_s == 0)
            return new Color(_l, _l, _l, _a);
        // n2 is the largest channel and n1 the smallest, with the lightness as their mean.
        // Saturation 0.5 and lightness 0.4 give 0.6 and 0.2.
        float n2 = _l <= 0.5f ? _l * (1 + _s) : _l + _s - _l * _s;
        float n1 = 2 * _l - n2;
        // Hue 210 reads the curve at 330, 210 and 90, which gives n1 for red, the midpoint for
        // green and n2 for blue.
        return new Color(Value(n1, n2, _h + 120), Value(n1, n2, _h), Value(n1, n2, _h - 120), _a);
    }

    /// <summary>
    /// The curve climbs from n1 over the first 60 degrees, stays at n2 until 180, falls back by 240
    /// and stays at n1. The arms are tried in order, so each needs only its upper bound.
    /// </summary>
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

public static class HSLUtility
{
    public static Color AverageColor(Color c1, Color c2, float t) => Average(c1, c2, t).ToRGBA();

    /// <summary>The hue goes straight from one number to the other, not the shorter way round.</summary>
    public static HSLColor Average(HSLColor c1, HSLColor c2, float t)
    {
        var (h, s, l, a) = CalulateHSLA(true, c1, c2, t);
        // The remainder turns a hue of 360 into 0. If t lies outside 0 to 1, the setters clamp
        // what overshoots.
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
    /// The flag only decides which end is met exactly in floating point: a at t = 0 when true, b at
    /// t = 1 when false.
    /// </summary>
    public static float CalulateValue(bool forward, float a, float b, float t) => forward ? a + (b - a) * t : b + (a - b) * (1 - t);

    /// <summary>
    /// Hues are summed as unit vectors, since the plain mean of 350 and 10 would be 180, on the
    /// opposite side. Each hue weighs the same whatever its saturation, so a grey pulls towards its
    /// hue of 0. The list must not be empty, because the sums are divided by its count.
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
        return new HSLColor(h < 0 ? h + 360 : h, s / n, l / n, a / n);
    }

    /// <summary>
    /// ToList reads the sequence once and allows the count to be tested before averaging.
    /// </summary>
    public static Color AverageColor(IEnumerable<Color> colors) =>
        colors.Select(HSLColor.FromRGBA).ToList() is { Count: > 0 } all ? Average(all).ToRGBA() : Color.White;
}

public static class ColorExtensions
{
    static HSLColor With(HSLColor c, float s, float l) => new(c.H, s, l, c.A);

    public static Color ToLuminosity(this Color c) => 0.21f * c.R + 0.71f * c.G + 0.07f * c.B is var y ? new Color(y, y, y, c.A) : default;

    public static Color Darken(this Color color, float amount)
    {
        HSLColor c = color;
        return With(c, c.S, c.L - c.L * amount);
    }

    public static Color Lighten(this Color color, float amount)
    {
        HSLColor c = color;
        return With(c, c.S, c.L + (1 - c.L) * amount);
    }

    /// <summary>
    /// Takes away a share of the saturation, so an amount of 1 leaves a grey of the same lightness.
    /// </summary>
    public static Color Desaturate(this Color color, float amount)
    {
        HSLColor c = color;
        return With(c, c.S - c.S * amount, c.L);
    }

    /// <summary>
    /// Closes a share of the gap to full saturation: 0.5 with amount 0.2 gives 0.6. A mid grey
    /// carries hue 0, so saturating it turns it reddish.
    /// </summary>
    public static Color Saturate(this Color color, float amount)
    {
        HSLColor c = color;
        return With(c, c.S + (1 - c.S) * amount, c.L);
    }

    public static Color32 Darken(this Color32 color, float amount) => (Color32)((Color)color).Darken(amount);

    public static Color32 Lighten(this Color32 color, float amount) => (Color32)((Color)color).Lighten(amount);

    /// <summary>Reads "name(r, g, b, a)"; white and a warning for anything else.</summary>
    public static Color Parse(this Color color, string text)
    {
        // Drops the name and opening bracket; the next slice drops the closing one, so "RGBA(1, 0,
        // 0, 1)" leaves four parts.
        string inside = text[(text.IndexOf('(') + 1)..];
        var parts = inside[..^1].Split(',');
        var numbers = new float[4];
        if (parts.Length == 4)
        {
            int read = 0;
            // Testing read first keeps the loop from indexing past the fourth entry. The invariant
            // culture makes the point the decimal mark on any system.
            while (read < 4 && float.TryParse(parts[read].Trim(), NumberStyles.Any, CultureInfo.InvariantCulture, out numbers[read]))
                read++;
            if (read == 4)
                return new Color(numbers[0], numbers[1], numbers[2], numbers[3]);
        }
        Log.Warning("Invalid color from parsing: " + text + " returning white instead.");
        return Color.White;
    }

    public static Color FromHex(string text, float alpha = 1)
    {
        if (text.Length != 6)
        {
            Log.Error("ColorExtensions FromHex: string passed in is not 6 characters long!");
            return default;
        }
        // Two digits cover 0 to 255: "80" is 128, or about 0.502.
        float Pair(int at) => int.Parse(text.AsSpan(at, 2), NumberStyles.HexNumber, CultureInfo.InvariantCulture) / 255f;
        return new Color(Pair(0), Pair(2), Pair(4), alpha);
    }

    /// <summary>
    /// Expects components from 0 to 1; 1.5 would give 382, which takes three digits (17E) and
    /// breaks the six-digit form FromHex needs.
    /// </summary>
    public static string ToHex(this Color c) =>
        string.Create(CultureInfo.InvariantCulture, $"{(int)(c.R * 255):X2}{(int)(c.G * 255):X2}{(int)(c.B * 255):X2}");
}

/// <summary>A gradient as a texture that shaders look colours up in.</summary>
public sealed class ColorRampResource : DataAsset
{
    [Authored]
    Gradient? _gradient;

    [Authored]
    int _textureWidth = 256;

    [Authored]
    int _textureHeight = 1;

    Texture? _texture;

    public Gradient? Gradient
    {
        get => _gradient;
        set => _gradient = value;
    }
    public int Width
    {
        get => _textureWidth;
        set => _textureWidth = value;
    }
    public int Height
    {
        get => _textureHeight;
        set => _textureHeight = value;
    }
    public Texture? Texture => GetTexture();

    public Texture? GetTexture()
    {
        if (_gradient is null)
            return null;
        // While the size is unchanged the same texture is refreshed in place, so whoever already
        // holds it gets the new pixels.
        if (_texture is null || _texture.PixelWidth != _textureWidth || _texture.PixelHeight != _textureHeight)
            _texture = new Texture(_textureWidth, _textureHeight);
        return GradientToTexture(_gradient, _texture);
    }

    public static Texture? GradientToTexture(Gradient? gradient, Texture? texture)
    {
        if (gradient is null || texture is null)
            return null;
        texture.SetColors(ExtrudeColors(RasterizeGradient(gradient, texture.PixelWidth), texture.PixelHeight));
        texture.Apply();
        return texture;
    }

    /// <summary>
    /// A null gradient gives width default colours. The width must be at least 1, as the clamp
    /// needs a valid last index.
    /// </summary>
    public static Color[] RasterizeGradient(Gradient? gradient, int width)
    {
        var colors = new Color[width];
        if (gradient is null)
            return colors;
        float t = 0;
        float step = 1f / width;
        do
        {
            // Pixel i takes the colour at about i / width. If the added steps end just under 1,
            // one more pass rounds to width and the clamp sends it to the last pixel.
            colors[Math.Clamp((int)MathF.Round(t * width), 0, width - 1)] = gradient.At(t);
            t += step;
        } while (t < 1);
        return colors;
    }

    public static Color[] ExtrudeColors(Color[] colors, int height)
    {
        var all = new Color[colors.Length * height];
        // Rows lie one after another: with 256 colours, row 2 starts at 512.
        for (int row = 0; row < height; row++)
            colors.CopyTo(all, row * colors.Length);
        return all;
    }
}

/// <summary>Gives a renderer a material of its own with the ramp in it.</summary>
public sealed class DynamicColorRamp : Component
{
    [Authored]
    ColorRampResource? _resource;

    [Authored]
    string _texturePropertyName = "_RampTex";

    [Authored]
    Renderer? _renderer;

    /// <summary>
    /// Non-null only while _sourceMaterial is too; OnDisabled clears both.
    /// </summary>
    Material? _newMaterial;
    Material? _sourceMaterial;

    public ColorRampResource? Resource
    {
        get => _resource;
        set
        {
            _resource = value;
            UpdateMaterial();
        }
    }
    public Texture? Texture => GetTexture(_resource);

    public static Texture? GetTexture(ColorRampResource? resource) => resource == null ? null : resource.GetTexture();

    protected override void OnWake() => Initialize();

    public void Initialize()
    {
        _renderer ??= Get<Renderer>();
        UpdateMaterial();
    }

    public void UpdateMaterial()
    {
        // An empty property name switches the update off before any material is copied.
        if (Enabled && _renderer is not null && _texturePropertyName.Length > 0)
            SetMaterialTexture(_renderer, _texturePropertyName, Texture);
    }

    public void SetMaterialTexture(Renderer? renderer, string name, Texture? texture)
    {
        if (renderer is null)
            return;
        if (_newMaterial is null)
        {
            _sourceMaterial = renderer.SharedMaterial;
            if (_sourceMaterial is null)
                return;
            // The copy keeps the ramp away from other renderers that use the same source.
            renderer.SharedMaterial = _newMaterial = new Material(_sourceMaterial);
        }
        // A material without this property is left as it is.
        if (_newMaterial.Has(name))
            _newMaterial.SetTexture(name, texture);
    }

    protected override void OnDisabled()
    {
        // No source means no copy was installed, so there is nothing to undo.
        if (_renderer is null || _sourceMaterial is null)
            return;
        _renderer.SharedMaterial = _sourceMaterial;
        _newMaterial = null;
        _sourceMaterial = null;
    }
}
