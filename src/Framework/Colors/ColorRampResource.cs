/*
 * Turns a gradient into a texture whose columns run through the gradient and whose rows are all
 * alike. GetTexture keeps one texture and replaces it only when the wanted size differs, but
 * redraws its pixels on each call, so edits to the gradient show at the next request.
 */
namespace Corvel.Colors;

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
    /// <summary>
    /// Reading this redraws the ramp, so keep the result rather than read it in a loop.
    /// </summary>
    public Texture? Texture => GetTexture();

    public Texture? GetTexture()
    {
        if (_gradient is null)
            return null;
        if (_texture is null || _texture.PixelWidth != _textureWidth || _texture.PixelHeight != _textureHeight)
            _texture = new Texture(_textureWidth, _textureHeight);
        return GradientToTexture(_gradient, _texture);
    }

    public static Texture? GradientToTexture(Gradient? gradient, Texture? texture)
    {
        if (gradient is null || texture is null)
            return null;
        // Both sizes come from the texture itself, so the array matches its pixel count.
        texture.SetColors(ExtrudeColors(RasterizeGradient(gradient, texture.PixelWidth), texture.PixelHeight));
        texture.Apply();
        return texture;
    }

    public static Color[] RasterizeGradient(Gradient? gradient, int width)
    {
        var colors = new Color[width];
        if (gradient is null)
            return colors;
        float t = 0;
        float step = 1f / width;
        do
        {
            // With width 4, t runs 0, 0.25, 0.5, 0.75 and fills pixels 0 to 3. Rounding absorbs
            // the drift from adding step, and the clamp holds the index inside the array.
            colors[Math.Clamp((int)MathF.Round(t * width), 0, width - 1)] = gradient.At(t);
            t += step;
        } while (t < 1);
        return colors;
    }

    public static Color[] ExtrudeColors(Color[] colors, int height)
    {
        var all = new Color[colors.Length * height];
        for (int row = 0; row < height; row++)
            colors.CopyTo(all, row * colors.Length);
        return all;
    }
}
