using SkiaSharp;

namespace Corvel.Engine;

/// <summary>Where a drawn glyph lies: its page, its part of it, and its box around the foot in pixels.</summary>
readonly record struct DrawnGlyph(
    GlyphPage? Page,
    float Left,
    float Bottom,
    float Width,
    float Height,
    float U0,
    float V0,
    float U1,
    float V1
);

/// <summary>Draws each glyph once for a size in real pixels and shares it among all texts.</summary>
static class GlyphPages
{
    const int MostPages = 6;
    const int LargestSize = 256;

    static readonly List<GlyphPage> pages = [];
    static readonly Dictionary<(Font, ushort, int, FontStyle), DrawnGlyph> known = [];

    static GlyphPages() => Statics.OnReset(Forget);

    static int generation;
    static int epoch;

    /// <summary>Changes when all glyphs have to be asked for anew.</summary>
    public static int Generation
    {
        get
        {
            if (epoch != Graphics.Epoch)
                Forget(); // the pages exist on the card only
            return generation;
        }
    }

    static void Forget()
    {
        epoch = Graphics.Epoch;
        pages.Clear(); // who still draws from them keeps them alive
        known.Clear();
        generation++;
    }

    /// <summary>Sizes that are drawn: every whole one where letters are small, steps of eight above, so that growing texts find theirs.</summary>
    public static int StepOf(float size) =>
        Math.Clamp((int)MathF.Ceiling(size - 0.02f) is <= 64 and var small ? small : (int)MathF.Ceiling(size / 8) * 8, 1, LargestSize);

    public static DrawnGlyph Get(Font font, ushort glyph, int size, FontStyle style) =>
        known.TryGetValue((font, glyph, size, style), out var found)
            ? found
            : known[(font, glyph, size, style)] = Draw(font, glyph, size, style);

    static unsafe DrawnGlyph Draw(Font font, ushort glyph, int size, FontStyle style)
    {
        using var drawn = new SKFont(font.Face, size)
        {
            Subpixel = true,
            LinearMetrics = true,
            Hinting = SKFontHinting.None,
            Embolden = (style & FontStyle.Bold) != 0,
            SkewX = (style & FontStyle.Italic) != 0 ? -0.2f : 0,
        };
        using var path = drawn.GetGlyphPath(glyph);
        if (path is null || path.IsEmpty)
            return default;
        var b = path.TightBounds;
        int left = (int)MathF.Floor(b.Left) - 1;
        int top = (int)MathF.Floor(b.Top) - 1;
        int width = (int)MathF.Ceiling(b.Right) + 1 - left;
        int height = (int)MathF.Ceiling(b.Bottom) + 1 - top;
        if (width + 2 > GlyphPage.Side || height + 2 > GlyphPage.Side)
            return default;
        if (pages.Count == 0 || !pages[^1].TryReserve(width, height, out int x, out int y))
        {
            if (pages.Count == MostPages)
                Forget();
            pages.Add(new GlyphPage { Name = "Glyphs" });
            pages[^1].TryReserve(width, height, out x, out y);
        }
        var pixels = new byte[width * height * 4];
        fixed (byte* p = pixels)
        {
            var info = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
            using var surface = SKSurface.Create(info, (nint)p, width * 4);
            using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
            surface.Canvas.Scale(1, -1, 0, height / 2f); // the first row is the lowest
            surface.Canvas.Translate(-left, -top);
            surface.Canvas.DrawPath(path, paint);
        }
        pages[^1].Write(x, y, width, height, pixels);
        const float Side = GlyphPage.Side;
        return new DrawnGlyph(pages[^1], left, -(top + height), width, height, x / Side, y / Side, (x + width) / Side, (y + height) / Side);
    }
}
