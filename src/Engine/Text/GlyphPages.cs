using SkiaSharp;

namespace Corvel.Engine;

/// <summary>Drawn glyphs in white, packed into textures that all texts share.</summary>
static class GlyphPages
{
    public readonly record struct Glyph(int Page, float Left, float Bottom, float Width, float Height, float U0, float V0, float U1, float V1);

    const int Side = 1024;

    sealed class Page
    {
        public readonly Texture Texture = new(Side, Side) { Name = "Glyphs" };
        public int X = 1, Y = 1, Row;
    }

    static readonly List<Page> pages = [];
    static readonly Dictionary<(SKTypeface, ushort, int, FontStyle), Glyph> known = [];

    static GlyphPages() => Statics.OnReset(() => { pages.Clear(); known.Clear(); });

    public static Texture TextureOf(int page) => pages[page].Texture;

    /// <summary>Place and size in points for a size in points; drawn at real pixels, in steps of the size so that growing text reuses them.</summary>
    public static Glyph Get(Font font, ushort glyph, float size, FontStyle style)
    {
        float pixels = size * MathF.Max(1, Window.PixelScale);
        int step = (int)MathF.Ceiling(MathF.Min(pixels, 300) / 4) * 4;
        var key = (font.Face, glyph, step, style);
        if (!known.TryGetValue(key, out var found)) known[key] = found = Draw(font, glyph, step, style);
        float scale = size / step;
        return found with { Left = found.Left * scale, Bottom = found.Bottom * scale, Width = found.Width * scale, Height = found.Height * scale };
    }

    static unsafe Glyph Draw(Font font, ushort glyph, int size, FontStyle style)
    {
        using var drawn = new SKFont(font.Face, size) { Subpixel = true, LinearMetrics = true, Hinting = SKFontHinting.None, Embolden = (style & FontStyle.Bold) != 0, SkewX = (style & FontStyle.Italic) != 0 ? -0.2f : 0 };
        using var path = drawn.GetGlyphPath(glyph);
        if (path is null || path.IsEmpty) return default;
        var b = path.TightBounds;
        int left = (int)MathF.Floor(b.Left) - 1, top = (int)MathF.Floor(b.Top) - 1, width = (int)MathF.Ceiling(b.Right) + 1 - left, height = (int)MathF.Ceiling(b.Bottom) + 1 - top;
        if (width >= Side || height >= Side) return default;
        var page = pages.Count > 0 ? pages[^1] : null;
        if (page is not null && page.X + width + 1 > Side) (page.X, page.Y, page.Row) = (1, page.Y + page.Row + 1, 0);
        if (page is null || page.Y + height + 1 > Side) pages.Add(page = new Page());
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear();
            canvas.Translate(-left, -top);
            using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
            canvas.DrawPath(path, paint);
        }
        var from = (byte*)bitmap.GetPixels();
        byte[] to = page.Texture.Pixels;
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++)
            {
                int at = ((page.Y + height - 1 - y) * Side + page.X + x) * 4;
                to[at] = to[at + 1] = to[at + 2] = 255;
                to[at + 3] = from[y * bitmap.RowBytes + x * 4 + 3];
            }
        page.Texture.Apply(new AreaInt(page.X, page.Y, width, height));
        var made = new Glyph(pages.Count - 1, left, -(top + height), width, height, page.X / (float)Side, page.Y / (float)Side, (page.X + width) / (float)Side, (page.Y + height) / (float)Side);
        (page.X, page.Row) = (page.X + width + 1, Math.Max(page.Row, height));
        return made;
    }
}
