/*
 * Turns SVG files into premultiplied bitmaps and those into bytes for storage. Load parses; the
 * public Raster overloads and RasterShadow work out the size in pixels and end in the private
 * Raster, which paints at the wanted scale. Visible and IsOpaque examine the finished pixels, and
 * ToPng or Pack turns them into the content of a file. The caller owns the bitmap it gets and must
 * dispose it.
 */
using SkiaSharp;
using Svg.Skia;

namespace Corvel.ContentTool;

/// <summary>An SVG file as premultiplied pixels.</summary>
static class Drawing
{
    public static SKSvg Load(string file)
    {
        var svg = new SKSvg();
        if (svg.Load(file) is null)
            throw new InvalidDataException("this is no drawing");
        return svg;
    }

    /// <summary>At so many pixels per unit.</summary>
    public static SKBitmap Raster(string file, float scale, out SKSize size)
    {
        using var svg = Load(file);
        return Raster(svg, scale, out size);
    }

    public static SKBitmap Raster(SKSvg svg, float scale, out SKSize size)
    {
        var bounds = svg.Picture!.CullRect;
        size = bounds.Size;
        // The hundredth of a pixel taken off swallows rounding noise: 100.004 becomes 100 pixels
        // and not 101, while 100.5 still becomes 101.
        return Raster(
            svg.Picture,
            bounds,
            (int)MathF.Ceiling(size.Width * scale - 0.01f),
            (int)MathF.Ceiling(size.Height * scale - 0.01f),
            scale
        );
    }

    /// <summary>What it casts on a table on which it lies; so much wider on each side.</summary>
    public const float Penumbra = 30;

    /// <summary>
    /// Sigma of the blur in drawing units. A blur fades out at about three sigmas, which is
    /// Penumbra; raise both together, or the shadow is cut off at the edge.
    /// </summary>
    const float Softness = 10;
    static readonly SKColor s_shadow = new(0x5A, 0x30, 0x36, 0x66);

    public static SKBitmap RasterShadow(SKSvg svg, float scale, out SKSize size)
    {
        var bounds = svg.Picture!.CullRect;
        bounds.Inflate(Penumbra, Penumbra);
        size = bounds.Size;
        using var dark = SKColorFilter.CreateBlendMode(s_shadow, SKBlendMode.SrcIn);
        using var soft = SKImageFilter.CreateBlur(Softness, Softness);
        using var paint = new SKPaint { ColorFilter = dark, ImageFilter = soft };
        // Recorded as a picture so that the blur is scaled with the rest and stays equally soft,
        // in drawing units, at each density.
        using var recorder = new SKPictureRecorder();
        var canvas = recorder.BeginRecording(bounds);
        canvas.SaveLayer(paint);
        canvas.DrawPicture(svg.Picture);
        canvas.Restore();
        using var shadow = recorder.EndRecording();
        return Raster(shadow, bounds, (int)MathF.Ceiling(size.Width * scale), (int)MathF.Ceiling(size.Height * scale), scale);
    }

    static SKBitmap Raster(SKPicture picture, SKRect bounds, int width, int height, float scale)
    {
        var bitmap = new SKBitmap(new SKImageInfo(Math.Max(1, width), Math.Max(1, height), SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear();
        canvas.Scale(scale);
        // Comes after Scale and so counts in drawing units; it brings the top left corner of the
        // bounds to pixel 0, 0.
        canvas.Translate(-bounds.Left, -bounds.Top);
        canvas.DrawPicture(picture);
        return bitmap;
    }

    public static unsafe bool IsOpaque(SKBitmap bitmap)
    {
        var pixels = (uint*)bitmap.GetPixels();
        for (int i = 0, count = bitmap.RowBytes / 4 * bitmap.Height; i < count; i++)
            if (pixels[i] >> 24 != 255)
                return false;
        return true;
    }

    /// <summary>
    /// The smallest rectangle that holds every visible pixel, with one clear pixel around it where the drawing has room: without
    /// that, the edges of turned sprites are jagged.
    /// </summary>
    public static unsafe SKRectI Visible(SKBitmap bitmap)
    {
        int width = bitmap.Width;
        int height = bitmap.Height;
        int row = bitmap.RowBytes / 4;
        int top = 0;
        int bottom = height;
        var pixels = (uint*)bitmap.GetPixels();
        // With premultiplied colour a pixel of alpha 0 is 0 as a whole, so comparing with 0 finds
        // the visible ones.
        ReadOnlySpan<uint> Row(int y) => new(pixels + y * row, width);
        while (top < height && !Row(top).ContainsAnyExcept(0u))
            top++;
        // Nothing is visible: a single pixel keeps the sizes worked out from this above zero.
        if (top == height)
            return new SKRectI(0, 0, 1, 1);
        while (!Row(bottom - 1).ContainsAnyExcept(0u))
            bottom--;
        int left = width;
        int right = 0;
        // Searches just the columns outside the range found so far. With right at 10, a last hit
        // at offset 4 is column 14, and right becomes 15, one past it.
        for (int y = top; y < bottom; y++)
        {
            int first = Row(y)[..left].IndexOfAnyExcept(0u);
            if (first >= 0)
                left = first;
            int last = Row(y)[right..].LastIndexOfAnyExcept(0u);
            if (last >= 0)
                right += last + 1;
        }
        // Visible columns 5 to 14 in a width of 20 give 4 to 16, the right edge not included.
        return new SKRectI(Math.Max(0, left - 1), Math.Max(0, top - 1), Math.Min(width, right + 1), Math.Min(height, bottom + 1));
    }

    public static byte[] ToPng(SKBitmap bitmap)
    {
        using var image = SKImage.FromBitmap(bitmap);
        using var data = image.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }

    /// <summary>As the game reads it fastest.</summary>
    public static byte[] Pack(SKBitmap bitmap, bool premultiplied)
    {
        int row = bitmap.Width * 4;
        var pixels = new byte[row * bitmap.Height];
        using var map = bitmap.PeekPixels();
        using var straight = premultiplied ? null : new SKBitmap(bitmap.Info.WithAlphaType(SKAlphaType.Unpremul));
        if (straight is not null && !map.ReadPixels(straight.Info, straight.GetPixels(), straight.RowBytes, 0, 0))
            throw new InvalidDataException("this drawing cannot be read back");
        var source = (straight ?? bitmap).GetPixelSpan();
        int sourceRow = (straight ?? bitmap).RowBytes;
        // Rows are stored bottom first and without the padding that a bitmap row may have, which
        // fits the v coordinates of AtlasBuild.
        for (int y = 0; y < bitmap.Height; y++)
            source.Slice(y * sourceRow, row).CopyTo(pixels.AsSpan((bitmap.Height - 1 - y) * row));
        return PackedPicture.Pack(bitmap.Width, bitmap.Height, pixels);
    }
}
