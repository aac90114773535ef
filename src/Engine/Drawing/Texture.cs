/*
 * Carries a picture from a file or from code to the card. A file texture first reads only the
 * size; its pixels are decoded when Handle is first used, earlier on another thread by ReadAhead,
 * or for code by Pixels. Upload sends premultiplied bytes, while the array kept in memory stays
 * straight. Changed pixels reach the card only once `changed` is set and Handle is read again.
 * Unload drops the card's copy and leaves the source, from which the next use makes a new one.
 */
using SkiaSharp;

namespace Corvel.Engine;

public enum WrapMode { Clamp, Repeat }

/// <summary>
/// A picture. Pixels are straight RGBA with the first row at the bottom; the card gets them premultiplied when it first draws them.
/// </summary>
public class Texture : Asset
{
    static readonly Lazy<Texture> white = new(() => new Texture(1, 1, [255, 255, 255, 255]) { Name = "White" });

    readonly AssetFile? file;
    Task<byte[]?>? decoding;
    byte[]? pixels;      // straight, when readable or made in code
    bool premultipliedFile, changed, hasMips;
    WrapMode wrap;
    /// <summary>
    /// 0 means not made yet. The target is used by TargetTexture, but stands here so that the
    /// finalizer can hand over both.
    /// </summary>
    private protected uint handle, target;
    IGraphics? device; // that the handle belongs to

    /// <summary>All white, always there.</summary>
    public static Texture White => white.Value;

    public Texture(int width, int height, bool mips = false) : this(width, height, new byte[width * height * 4], mips) { }

    public Texture(int width, int height, byte[] pixels, bool mips = false)
    {
        if (width <= 0 || height <= 0) throw new ArgumentOutOfRangeException(nameof(width));
        (Width, Height, this.pixels, hasMips, IsReadable) = (width, height, pixels, mips, true);
        (PixelWidth, PixelHeight) = (width, height);
    }

    private protected Texture(int width, int height, uint handle) =>
        (Width, Height, PixelWidth, PixelHeight, this.handle) = (width, height, width, height, handle);

    Texture(AssetFile file, int width, int height)
    {
        this.file = file;
        (PixelWidth, PixelHeight) = (width, height);
        // Density is stored pixels per drawn unit: 512 stored at density 2 are drawn as 256. The
        // width and height options below override the result.
        int density = file.Options.TryGetValue("density", out string? d) && int.TryParse(d, out int n) ? n : 1;
        (Width, Height) = (width / density, height / density);
        if (file.Options.TryGetValue("width", out string? w) && int.TryParse(w, out int wide)) Width = wide;
        if (file.Options.TryGetValue("height", out string? h) && int.TryParse(h, out int high)) Height = high;
        premultipliedFile = file.Has("premultiplied");
        IsReadable = !premultipliedFile && density == 1;
        IsOpaque = file.Has("opaque");
        hasMips = file.Has("mips");
        if (file.Options.GetValueOrDefault("wrap") == "repeat") wrap = WrapMode.Repeat;
    }

    /// <summary>The drawn size, also when the stored one is denser.</summary>
    public int Width { get; private set; }
    public int Height { get; private set; }
    public int PixelWidth { get; private set; }
    public int PixelHeight { get; private set; }
    /// <summary>Its pixels can be read by code.</summary>
    public bool IsReadable { get; private set; }
    /// <summary>Has no transparent pixel; the build marks it.</summary>
    public bool IsOpaque { get; set; }
    /// <summary>
    /// Counts down to a single pixel: 256 by 64 has 1 + 8 = 9 levels.
    /// </summary>
    public int MipLevels => hasMips ? 1 + (int)Math.Log2(Math.Max(PixelWidth, PixelHeight)) : 1;
    /// <summary>
    /// The card is told of wrapping only when the texture is created, so a change drops it and the
    /// next use creates it anew.
    /// </summary>
    public WrapMode Wrap { get => wrap; set { if (wrap != value) { wrap = value; Unload(); } } }
    /// <summary>Its number on the card, made at first use.</summary>
    internal uint Handle { get { if (handle == 0 || changed) Upload(); return handle; } }

    internal static void RegisterKinds()
    {
        Assets.Register<Texture>(".png", FromFile);
        Assets.Register<Texture>(".jpg", FromFile);
    }

    static Texture? FromFile(AssetFile file)
    {
        // Opens the file only for its size; no pixels are decoded here.
        using var codec = SKCodec.Create(file.File);
        if (codec is null)
        {
            Faults.Report(file.File, null, "this is no picture");
            return null;
        }
        return new Texture(file, codec.Info.Width, codec.Info.Height);
    }

    /// <summary>A texture of the picture's size; none when the bytes are no picture.</summary>
    public static Texture? FromBytes(byte[] picture)
    {
        using var data = SKData.CreateCopy(picture);
        using var codec = SKCodec.Create(data);
        if (codec is null || Decode(codec) is not { } pixels) return null;
        return new Texture(codec.Info.Width, codec.Info.Height, pixels);
    }

    /// <summary>Straight pixels, first row at the bottom.</summary>
    static unsafe byte[]? Decode(SKCodec codec)
    {
        // Asks for straight RGBA whatever the file holds. A file that is cut short still counts as
        // a picture.
        var info = new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        var bytes = GC.AllocateUninitializedArray<byte>(info.BytesSize);
        fixed (byte* p = bytes)
            if (codec.GetPixels(info, (nint)p, info.RowBytes, SKCodecOptions.Default) is not (SKCodecResult.Success or SKCodecResult.IncompleteInput)) return null;
        // Skia gives the top row first, the engine wants the bottom one first.
        Flip(bytes, info.RowBytes);
        return bytes;
    }

    static void Flip(byte[] bytes, int row)
    {
        Span<byte> spare = new byte[row];
        // Swaps rows from the outside inwards, in place: of five rows, 0 and 4 change places, then
        // 1 and 3, and 2 stays.
        for (int a = 0, b = bytes.Length - row; a < b; a += row, b -= row)
        {
            bytes.AsSpan(a, row).CopyTo(spare);
            bytes.AsSpan(b, row).CopyTo(bytes.AsSpan(a, row));
            spare.CopyTo(bytes.AsSpan(b, row));
        }
    }

    static void Premultiply(Span<byte> bytes)
    {
        for (int i = 0; i + 3 < bytes.Length; i += 4)
        {
            int a = bytes[i + 3];
            if (a == 255) continue;
            // Rounds to the nearest: 200 at alpha 128 becomes 100. At alpha 0 the colour becomes
            // black and cannot be brought back.
            for (int c = 0; c < 3; c++) bytes[i + c] = (byte)((bytes[i + c] * a + 127) / 255);
        }
    }

    internal static void Straighten(Span<byte> bytes)
    {
        for (int i = 0; i + 3 < bytes.Length; i += 4)
        {
            int a = bytes[i + 3];
            // Alpha 0 would divide by zero, and 255 changes nothing.
            if (a is 0 or 255) continue;
            // Undoes Premultiply only roughly: 100 at alpha 128 gives 199, where 200 went in. The
            // cap holds colours brighter than their alpha to 255.
            for (int c = 0; c < 3; c++) bytes[i + c] = (byte)Math.Min(255, (bytes[i + c] * 255 + a / 2) / a);
        }
    }

    /// <summary>Decodes on another thread, so that the first picture with it need not wait.</summary>
    public void ReadAhead()
    {
        // Nothing to gain without a file, when the card or memory already has the picture, or
        // while it is being decoded.
        if (file is null || handle != 0 || pixels is not null || decoding is not null || !Graphics.Device.IsReal) return;
        // The task only reads and converts bytes; making the texture on the card is left to
        // Upload.
        decoding = Task.Run(() => ReadFile(true));
    }

    /// <summary>What the card takes, or straight pixels for code.</summary>
    byte[]? ReadFile(bool forCard)
    {
        using var codec = SKCodec.Create(file!.File);
        if (codec is null || Decode(codec) is not { } bytes) return null;
        if (forCard && !premultipliedFile) Premultiply(bytes);
        if (!forCard && premultipliedFile) Straighten(bytes);
        return bytes;
    }

    private protected virtual unsafe void Upload()
    {
        CheckAlive();
        byte[]? bytes;
        if (pixels is not null)
        {
            // Works on a copy, since the kept pixels must stay straight. A rented array may be
            // longer than asked for, hence the slice below.
            bytes = System.Buffers.ArrayPool<byte>.Shared.Rent(pixels.Length);
            pixels.CopyTo(bytes, 0);
            Premultiply(bytes.AsSpan(0, pixels.Length));
        }
        else
        {
            // Waits if the task is still running. The bytes are not kept, so after an Unload the
            // file is decoded again.
            bytes = decoding is not null ? decoding.Result : file is not null ? ReadFile(true) : null;
            decoding = null;
        }
        if (bytes is null)
        {
            Log.Error($"The picture '{Name}' cannot be read.", this);
            // An unreadable picture becomes transparent, and drawing goes on.
            bytes = new byte[PixelWidth * PixelHeight * 4];
        }
        fixed (byte* p = bytes)
            if (handle != 0) Graphics.Device.UpdateTexture(handle, 0, 0, PixelWidth, PixelHeight, p, hasMips);
            else
            {
                handle = Graphics.Device.CreateTexture(PixelWidth, PixelHeight, p, hasMips, wrap == WrapMode.Repeat);
                Count(1);
            }
        if (pixels is not null) System.Buffers.ArrayPool<byte>.Shared.Return(bytes);
        changed = false;
        Graphics.Now.Uploads++;
        Graphics.Now.UploadedBytes += PixelWidth * PixelHeight * 4;
    }

    private protected void Count(int sign)
    {
        device = Graphics.Device;
        Graphics.TextureCount += sign;
        // The 4L makes the product long, so that large textures do not overflow. Mip levels are
        // not counted.
        Graphics.TextureBytes += sign * PixelWidth * PixelHeight * 4L;
    }

    /// <summary>Frees the card's memory; the next use brings it back.</summary>
    public void Unload()
    {
        // Makes a second call harmless: the texture is subtracted from the totals once.
        if (handle == 0) return;
        Graphics.Device.DeleteTexture(handle);
        handle = 0;
        Count(-1);
    }

    // --- pixels

    /// <summary>Straight RGBA, first row at the bottom. The array is the texture's own: call `Apply` after changing it.</summary>
    public virtual byte[] Pixels
    {
        get
        {
            CheckAlive();
            if (pixels is not null) return pixels;
            if (file is null) throw new InvalidOperationException($"The texture '{Name}' cannot be read.");
            // Decoded at the first reading and then kept; from here on Upload takes this array
            // instead of the file.
            return pixels = ReadFile(false) ?? new byte[PixelWidth * PixelHeight * 4];
        }
        set
        {
            if (value.Length != PixelWidth * PixelHeight * 4) throw new ArgumentException("The array has another size than the texture.", nameof(value));
            pixels = value;
            changed = true;
        }
    }

    /// <summary>Hands changed pixels to the card at its next use.</summary>
    public void Apply(bool mips = true)
    {
        changed = true;
        hasMips |= mips && hasMips;
    }

    public Color32 this[int x, int y]
    {
        get
        {
            int i = (Held(y, PixelHeight) * PixelWidth + Held(x, PixelWidth)) * 4;
            var p = Pixels;
            return new Color32(p[i], p[i + 1], p[i + 2], p[i + 3]);
        }
        set
        {
            // Changes only the array; a picture already on the card stays as it was until `Apply`.
            int i = (Held(y, PixelHeight) * PixelWidth + Held(x, PixelWidth)) * 4;
            var p = Pixels;
            (p[i], p[i + 1], p[i + 2], p[i + 3]) = (value.R, value.G, value.B, value.A);
        }
    }

    /// <summary>
    /// Brings a place outside back in. At size 4, repeating turns -1 into 3 and 5 into 1; clamping
    /// gives 0 and 3.
    /// </summary>
    int Held(int at, int size) => wrap == WrapMode.Repeat ? (at % size + size) % size : Numbers.Clamp(at, 0, size - 1);

    /// <summary>Between the pixels, at 0 to 1 of the size.</summary>
    public Color Sample(float u, float v)
    {
        // Pixel centres lie at halves, hence the 0.5: at width 4, u = 0.5 gives 1.5, halfway
        // between pixels 1 and 2. At u = 0 it is -0.5, and Floor gives -1, which the indexer wraps
        // or clamps.
        float x = u * PixelWidth - 0.5f, y = v * PixelHeight - 0.5f;
        int left = (int)MathF.Floor(x), low = (int)MathF.Floor(y);
        return Color.Lerp(Color.Lerp(this[left, low], this[left + 1, low], x - left), Color.Lerp(this[left, low + 1], this[left + 1, low + 1], x - left), y - low);
    }

    public Color[] GetColors(int mip = 0)
    {
        byte[] p = Pixels;
        int width = PixelWidth, height = PixelHeight;
        // Levels are worked out in memory from the full picture, not read from the card; past the
        // last one the size stays 1 by 1.
        for (; mip > 0; mip--) (p, width, height) = Halve(p, width, height);
        var colors = new Color[width * height];
        for (int i = 0; i < colors.Length; i++) colors[i] = new Color32(p[i * 4], p[i * 4 + 1], p[i * 4 + 2], p[i * 4 + 3]);
        return colors;
    }

    public Color32[] GetColors32(int mip = 0) => [.. GetColors(mip).Select(c => (Color32)c)];

    static (byte[], int, int) Halve(byte[] from, int width, int height)
    {
        int w = Math.Max(1, width / 2), h = Math.Max(1, height / 2);
        var to = new byte[w * h * 4];
        for (int y = 0; y < h; y++)
            for (int x = 0; x < w; x++)
                for (int c = 0; c < 4; c++)
                {
                    // The limit matters when a side is already 1 and has no second pixel. Of an
                    // odd side the last row or column is left out: 5 become 2, from pixels 0 to 3.
                    int x1 = Math.Min(x * 2 + 1, width - 1), y1 = Math.Min(y * 2 + 1, height - 1);
                    to[(y * w + x) * 4 + c] = (byte)((from[(y * 2 * width + x * 2) * 4 + c] + from[(y * 2 * width + x1) * 4 + c] + from[(y1 * width + x * 2) * 4 + c] + from[(y1 * width + x1) * 4 + c] + 2) / 4);
                }
        return (to, w, h);
    }

    public void SetColors(IReadOnlyList<Color> colors)
    {
        var p = new byte[PixelWidth * PixelHeight * 4];
        if (colors.Count * 4 != p.Length) throw new ArgumentException("The list has another size than the texture.", nameof(colors));
        for (int i = 0; i < colors.Count; i++)
        {
            Color32 c = colors[i];
            (p[i * 4], p[i * 4 + 1], p[i * 4 + 2], p[i * 4 + 3]) = (c.R, c.G, c.B, c.A);
        }
        // The setter marks the change, so no `Apply` is needed.
        Pixels = p;
    }

    public byte[] ToPng() => Encode(SKEncodedImageFormat.Png, 100);
    public byte[] ToJpeg(int quality = 75) => Encode(SKEncodedImageFormat.Jpeg, quality);

    unsafe byte[] Encode(SKEncodedImageFormat format, int quality)
    {
        // Flip works in place, and Pixels may be the texture's own array.
        var copy = (byte[])Pixels.Clone();
        var info = new SKImageInfo(PixelWidth, PixelHeight, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        Flip(copy, info.RowBytes);
        fixed (byte* p = copy)
        {
            using var map = new SKPixmap(info, (nint)p);
            using var data = map.Encode(format, quality);
            return data!.ToArray();
        }
    }

    ~Texture()
    {
        // Finalizers run on a thread of their own, so nothing is deleted on the card here;
        // Graphics gets the numbers together with the device they belong to.
        if (handle != 0 && device is not null) Graphics.Discard(device, handle, target, PixelWidth * PixelHeight * 4L);
    }

    protected override void OnReleased()
    {
        Unload();
        pixels = null;
    }

    /// <summary>
    /// The clone is needed because the constructor keeps the array it gets; shared, a change to one
    /// would show in the other.
    /// </summary>
    protected internal override Asset Duplicate() => new Texture(PixelWidth, PixelHeight, (byte[])Pixels.Clone(), hasMips) { Name = Name, Wrap = Wrap };
}
