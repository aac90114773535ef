using SkiaSharp;

namespace Corvel.Engine;

public partial class Texture
{
    /// <summary>Straight RGBA, first row at the bottom. The array is the texture's own: call `Apply` after changing it.</summary>
    public virtual byte[] Pixels
    {
        get
        {
            CheckAlive();
            return pixels ??= HasSource ? ReadForCode() : new byte[Bytes];
        }
        set
        {
            if (value.Length != Bytes)
                throw new ArgumentException("The array has another size than the texture.", nameof(value));
            pixels = value;
            Apply();
        }
    }

    /// <summary>For one look: a picture with a source does not keep them in memory.</summary>
    public byte[] LookAtPixels() => pixels ?? (HasSource ? ReadForCode() : Pixels);

    /// <summary>Hands changed pixels to the card at its next use. Without `mips` the smaller levels stay as they were.</summary>
    public void Apply(bool mips = true) => Apply(Whole, mips);

    /// <summary>Only a part was changed.</summary>
    public void Apply(AreaInt part, bool mips = true)
    {
        Coverage = null;
        makesMips |= mips && hasMips;
        if (changed.Width > 0)
        {
            int left = Math.Min(changed.X, part.X);
            int low = Math.Min(changed.Y, part.Y);
            part = new AreaInt(
                left,
                low,
                Math.Max(changed.X + changed.Width, part.X + part.Width) - left,
                Math.Max(changed.Y + changed.Height, part.Y + part.Height) - low
            );
        }
        changed = part;
    }

    int IndexOf(int x, int y)
    {
        if (wrap == WrapMode.Repeat)
        {
            x = (x % PixelWidth + PixelWidth) % PixelWidth;
            y = (y % PixelHeight + PixelHeight) % PixelHeight;
        }
        return (Numbers.Clamp(y, 0, PixelHeight - 1) * PixelWidth + Numbers.Clamp(x, 0, PixelWidth - 1)) * 4;
    }

    /// <summary>Places beyond the edge follow the wrap mode.</summary>
    public Color32 this[int x, int y]
    {
        get
        {
            var p = Pixels;
            int i = IndexOf(x, y);
            return new Color32(p[i], p[i + 1], p[i + 2], p[i + 3]);
        }
        set
        {
            var p = Pixels;
            int i = IndexOf(x, y);
            (p[i], p[i + 1], p[i + 2], p[i + 3]) = (value.R, value.G, value.B, value.A);
        }
    }

    /// <summary>Between the pixels, at 0 to 1 of the size.</summary>
    public Color Sample(float u, float v)
    {
        float x = u * PixelWidth - 0.5f;
        float y = v * PixelHeight - 0.5f;
        int left = (int)MathF.Floor(x);
        int low = (int)MathF.Floor(y);
        return Color.Lerp(
            Color.Lerp(this[left, low], this[left + 1, low], x - left),
            Color.Lerp(this[left, low + 1], this[left + 1, low + 1], x - left),
            y - low
        );
    }

    public Color[] GetColors(int mip = 0) => Array.ConvertAll(GetColors32(mip), c => (Color)c);

    public Color32[] GetColors32(int mip = 0)
    {
        byte[] p = Pixels;
        int width = PixelWidth;
        int height = PixelHeight;
        for (; mip > 0; mip--)
            (p, width, height) = Halve(p, width, height);
        return System.Runtime.InteropServices.MemoryMarshal.Cast<byte, Color32>(p).ToArray();
    }

    static (byte[], int, int) Halve(byte[] from, int width, int height)
    {
        int w = Math.Max(1, width / 2);
        int h = Math.Max(1, height / 2);
        var to = new byte[w * h * 4];
        for (int y = 0; y < h; y++)
        for (int x = 0; x < w; x++)
        for (int c = 0; c < 4; c++)
        {
            int x1 = Math.Min(x * 2 + 1, width - 1);
            int y1 = Math.Min(y * 2 + 1, height - 1);
            to[(y * w + x) * 4 + c] = (byte)(
                (
                    from[(y * 2 * width + x * 2) * 4 + c]
                    + from[(y * 2 * width + x1) * 4 + c]
                    + from[(y1 * width + x * 2) * 4 + c]
                    + from[(y1 * width + x1) * 4 + c]
                    + 2
                ) / 4
            );
        }
        return (to, w, h);
    }

    public void SetColors(IReadOnlyList<Color> colors)
    {
        var p = new byte[Bytes];
        if (colors.Count * 4 != p.Length)
            throw new ArgumentException("The list has another size than the texture.", nameof(colors));
        for (int i = 0; i < colors.Count; i++)
        {
            Color32 c = colors[i];
            (p[i * 4], p[i * 4 + 1], p[i * 4 + 2], p[i * 4 + 3]) = (c.R, c.G, c.B, c.A);
        }
        Pixels = p;
    }

    public byte[] ToPng() => Encode(SKEncodedImageFormat.Png, 100);

    public byte[] ToWebp(int quality = 60) => Encode(SKEncodedImageFormat.Webp, quality);

    unsafe byte[] Encode(SKEncodedImageFormat format, int quality)
    {
        using var copy = new RawMemory((int)Bytes);
        Pixels.CopyTo(copy.Span);
        var info = new SKImageInfo(PixelWidth, PixelHeight, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        Flip(copy.Span, info.RowBytes);
        using var map = new SKPixmap(info, (nint)copy.Start);
        using var data = map.Encode(format, quality);
        return data!.ToArray();
    }
}
