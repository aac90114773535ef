/*
 * Holds a picture that lives only on the card and is drawn into there. The texture and its target
 * are made when first asked for; reading binds the target, fetches the bytes, binds the active
 * target again and turns the colours straight. Writing goes through CopyFrom, which copies on the
 * card or draws. Borrow and Return keep a small pool of used ones for short work.
 */
using System.Xml.Linq;

namespace Corvel.Engine;

/// <summary>A texture that can be drawn into.</summary>
public sealed unsafe class TargetTexture : Texture
{
    static readonly List<TargetTexture> free = [];

    static TargetTexture() => Statics.OnReset(free.Clear);

    public TargetTexture(int width, int height, bool hasDepth = false) : base(width, height, 0) => HasDepth = hasDepth;

    /// <summary>Only remembered: nothing needs a depth buffer.</summary>
    public bool HasDepth { get; }

    internal uint Target
    {
        // Reading Handle makes the texture first if there is none yet; the target is then built on
        // it.
        get
        {
            if (target == 0) target = Graphics.Device.CreateTarget(Handle);
            return target;
        }
    }

    private protected override void Upload()
    {
        handle = Graphics.Device.CreateTexture(PixelWidth, PixelHeight, null, false, Wrap == WrapMode.Repeat);
        Count(1);
    }

    /// <summary>Reads the card: once per need, never per frame.</summary>
    public override byte[] Pixels
    {
        get
        {
            // A new array at each reading, with the whole picture fetched again. The inherited
            // indexer comes through here too, so take the array once for many pixels.
            var bytes = new byte[PixelWidth * PixelHeight * 4];
            Graphics.Device.Bind(Target);
            fixed (byte* p = bytes) Graphics.Device.Read(new AreaInt(0, 0, PixelWidth, PixelHeight), p);
            // Without this, later drawing would land in this texture.
            Graphics.BindActive();
            Straighten(bytes);
            return bytes;
        }
        set
        {
            // Goes through an ordinary texture, whose upload premultiplies the straight values; it
            // is destroyed once drawn.
            var copy = new Texture(PixelWidth, PixelHeight, value);
            CopyFrom(copy);
            DestroyNow(copy);
        }
    }

    /// <summary>The colour as given, premultiplied already.</summary>
    public void Clear(Color color) => Paint.Clear(this, color);

    /// <summary>Takes over another picture of any size.</summary>
    public void CopyFrom(Texture other)
    {
        // Both sides are premultiplied and of one size, so the card copies without any conversion.
        if (other is TargetTexture t && t.PixelWidth == PixelWidth && t.PixelHeight == PixelHeight) { Graphics.Device.Copy(t.Target, Target, PixelWidth, PixelHeight); return; }
        Clear(Color.Clear);
        Paint.Picture(this, other, new Area(0, 0, PixelWidth, PixelHeight), Color.White);
    }

    /// <summary>A copy in memory, (0, 0) bottom left in both. A rectangle beyond the target is an error.</summary>
    public Texture Read(AreaInt part, bool mips = false)
    {
        if (part.X < 0 || part.Y < 0 || part.X + part.Width > PixelWidth || part.Y + part.Height > PixelHeight) throw new ArgumentOutOfRangeException(nameof(part));
        var bytes = new byte[part.Width * part.Height * 4];
        Graphics.Device.Bind(Target);
        fixed (byte* p = bytes) Graphics.Device.Read(part, p);
        Graphics.BindActive();
        Straighten(bytes);
        return new Texture(part.Width, part.Height, bytes, mips);
    }

    public Texture Read() => Read(new AreaInt(0, 0, PixelWidth, PixelHeight));

    /// <summary>One for a short while; `Return` it. Its picture is whatever was there.</summary>
    public static TargetTexture Borrow(int width, int height)
    {
        // Only the exact size fits. The found one leaves the list, so that nobody else gets it
        // meanwhile.
        int at = free.FindIndex(t => t.PixelWidth == width && t.PixelHeight == height);
        if (at < 0) return new TargetTexture(width, height) { Name = "Temporary" };
        var found = free[at];
        free.RemoveAt(at);
        return found;
    }

    public static void Return(TargetTexture texture)
    {
        if (texture.IsDestroyed) return;
        // Keeps at most eight. After returning, the caller must let go of it: the next Borrow of
        // that size may hand it out.
        if (free.Count < 8) free.Add(texture);
        else DestroyNow(texture);
    }

    protected override void OnReleased()
    {
        // It must stop being the active target before its target is deleted; the base then deletes
        // the texture itself.
        if (ReferenceEquals(Graphics.Active, this)) Graphics.Active = null;
        if (target != 0) Graphics.Device.DeleteTarget(target);
        target = 0;
        base.OnReleased();
    }

    protected internal override Asset Duplicate()
    {
        var copy = new TargetTexture(PixelWidth, PixelHeight, HasDepth) { Name = Name };
        copy.CopyFrom(this);
        return copy;
    }

    internal static TargetTexture? FromFile(AssetFile file)
    {
        if (Documents.Parse(file.File, file.ReadText()) is not { } e) return null;
        // A missing width or height counts as 256, a missing depth as none.
        return new TargetTexture((int?)e.Attribute("width") ?? 256, (int?)e.Attribute("height") ?? 256, ((int?)e.Attribute("depth") ?? 0) > 0);
    }
}
