using SkiaSharp;
using Svg.Skia;

namespace Corvel.ContentTool;

/// <summary>An SVG file as premultiplied pixels.</summary>
static class Drawing
{
    public static SKSize SizeOf(SKSvg svg) => svg.Picture!.CullRect.Size;

    public static SKSvg Load(string file)
    {
        var svg = new SKSvg();
        if (svg.Load(file) is null) throw new InvalidDataException("this is no drawing");
        return svg;
    }

    /// <summary>At so many pixels per unit.</summary>
    public static SKBitmap Raster(string file, float scale, out SKSize size)
    {
        using var svg = Load(file);
        var bounds = svg.Picture!.CullRect;
        size = bounds.Size;
        return Raster(svg.Picture, bounds, (int)MathF.Ceiling(size.Width * scale - 0.01f), (int)MathF.Ceiling(size.Height * scale - 0.01f), scale);
    }

    static SKBitmap Raster(SKPicture picture, SKRect bounds, int width, int height, float scale)
    {
        var bitmap = new SKBitmap(new SKImageInfo(Math.Max(1, width), Math.Max(1, height), SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear();
        canvas.Scale(scale);
        canvas.Translate(-bounds.Left, -bounds.Top);
        canvas.DrawPicture(picture);
        return bitmap;
    }

    /// <summary>The smallest rectangle that holds every visible pixel.</summary>
    public static unsafe SKRectI Visible(SKBitmap bitmap)
    {
        int left = bitmap.Width, top = bitmap.Height, right = 0, bottom = 0, row = bitmap.RowBytes / 4;
        var pixels = (uint*)bitmap.GetPixels();
        for (int y = 0; y < bitmap.Height; y++)
            for (int x = 0; x < bitmap.Width; x++)
                if (pixels[y * row + x] >> 24 != 0) (left, top, right, bottom) = (Math.Min(left, x), Math.Min(top, y), Math.Max(right, x + 1), Math.Max(bottom, y + 1));
        return right == 0 ? new SKRectI(0, 0, 1, 1) : new SKRectI(left, top, right, bottom);
    }

    /// <summary>The bytes as they are: premultiplied ones stay so, and the reader is told.</summary>
    public static byte[] Encode(SKBitmap bitmap, bool premultiplied)
    {
        if (!premultiplied)
        {
            using var image = SKImage.FromBitmap(bitmap);
            using var straight = image.Encode(SKEncodedImageFormat.Png, 100);
            return straight.ToArray();
        }
        var info = bitmap.Info.WithAlphaType(SKAlphaType.Unpremul);
        using var map = new SKPixmap(info, bitmap.GetPixels(), bitmap.RowBytes);
        using var data = map.Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.Sub, 3))!;
        return data.ToArray();
    }
}
