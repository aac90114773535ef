using System.Buffers;
using K4os.Compression.LZ4;

namespace Corvel.Engine;

/// <summary>A texture that can be drawn into.</summary>
public sealed unsafe class TargetTexture : Texture
{
    const int RememberedAtOnce = 1 << 20;
    const int LongestFree = 3600; // frames

    static readonly List<TargetTexture> free = [];
    uint target;
    readonly List<byte[]> remembered = []; // packed pieces, premultiplied, for the case that the card loses its own
    int rememberedRows;
    int returnedIn;

    static TargetTexture() => Statics.OnReset(free.Clear);

    public TargetTexture(int width, int height, bool hasDepth = false)
        : base(width, height) => HasDepth = hasDepth;

    /// <summary>Only remembered: nothing needs a depth buffer.</summary>
    public bool HasDepth { get; }

    /// <summary>Number of the last frame that painted into it, until it is copied to memory; else -1.</summary>
    internal int PaintedIn { get; private set; } = -1;

    /// <summary>Nothing was painted since it was made or cleared.</summary>
    internal bool IsBlank = true;

    AreaInt Whole => new(0, 0, PixelWidth, PixelHeight);

    internal uint Target
    {
        get
        {
            _ = Handle;
            return target;
        }
    }

    /// <summary>Empty, or as it was when the card lost it.</summary>
    private protected override uint Create()
    {
        uint texture = Graphics.Device.CreateTexture(PixelWidth, PixelHeight, null, false, Wrap == WrapMode.Repeat);
        target = Graphics.Device.CreateTarget(texture);
        if (remembered.Count > 0)
            BringBack(texture);
        return texture;
    }

    int RowsAtOnce => Math.Clamp(RememberedAtOnce / PixelWidth / 4, 1, PixelHeight);

    void BringBack(uint texture)
    {
        using var piece = new RawMemory(RowsAtOnce * PixelWidth * 4);
        for (int i = 0; i < remembered.Count; i++)
        {
            int length = LZ4Codec.Decode(remembered[i], piece.Span);
            var rows = new AreaInt(0, i * RowsAtOnce, PixelWidth, length / PixelWidth / 4);
            Graphics.Device.UpdateTexture(texture, rows, piece.Start, false);
        }
    }

    internal void NotePainted()
    {
        PaintedIn = Time.FrameCount;
        IsBlank = false;
        rememberedRows = 0;
    }

    /// <summary>Copies the next piece to memory; true when all of it is there.</summary>
    internal bool Remember()
    {
        if (!IsDestroyed && IsOnCard && Graphics.Device.IsReal)
        {
            int rows = Math.Min(PixelHeight - rememberedRows, RowsAtOnce);
            byte[] room = ArrayPool<byte>.Shared.Rent(rows * PixelWidth * 4); // to get fresh memory takes longer than to read the card
            fixed (byte* piece = room)
                Graphics.Device.Read(target, new AreaInt(0, rememberedRows, PixelWidth, rows), piece);
            Keep(rememberedRows / RowsAtOnce, room.AsSpan(0, rows * PixelWidth * 4));
            ArrayPool<byte>.Shared.Return(room);
            rememberedRows += rows;
            if (rememberedRows < PixelHeight)
                return false;
        }
        PaintedIn = -1;
        rememberedRows = 0;
        return true;
    }

    /// <summary>Painted areas are mostly even, so that little of them remains.</summary>
    void Keep(int place, ReadOnlySpan<byte> piece)
    {
        byte[] room = ArrayPool<byte>.Shared.Rent(LZ4Codec.MaximumOutputSize(piece.Length));
        byte[] packed = room.AsSpan(0, LZ4Codec.Encode(piece, room)).ToArray();
        ArrayPool<byte>.Shared.Return(room);
        if (place < remembered.Count)
            remembered[place] = packed;
        else
            remembered.Add(packed);
    }

    /// <summary>Reads the card: once per need, never per frame.</summary>
    public override byte[] Pixels
    {
        get
        {
            CheckAlive();
            var bytes = new byte[PixelWidth * PixelHeight * 4];
            Read(Whole, bytes);
            return bytes;
        }
        set
        {
            var copy = new Texture(PixelWidth, PixelHeight, value);
            CopyFrom(copy);
            DestroyNow(copy);
        }
    }

    void Read(AreaInt part, byte[] into)
    {
        if (
            part.X < 0
            || part.Y < 0
            || part.Width <= 0
            || part.Height <= 0
            || part.X + part.Width > PixelWidth
            || part.Y + part.Height > PixelHeight
        )
            throw new ArgumentOutOfRangeException(nameof(part), $"{part} is not inside the {PixelWidth} x {PixelHeight} of '{Name}'.");
        fixed (byte* p = into)
            Graphics.Device.Read(Target, part, p);
        Straighten(into);
    }

    /// <summary>A copy in memory, (0, 0) bottom left in both. A rectangle beyond the target is an error.</summary>
    public Texture Read(AreaInt part, bool mips = false)
    {
        var bytes = GC.AllocateUninitializedArray<byte>(Math.Max(0, part.Width * part.Height * 4));
        Read(part, bytes);
        return new Texture(part.Width, part.Height, bytes, mips);
    }

    public Texture Read() => Read(Whole);

    /// <summary>Into a texture that exists, at a place in it.</summary>
    public void Read(AreaInt part, Texture into, int x = 0, int y = 0)
    {
        if (x < 0 || y < 0 || x + part.Width > into.PixelWidth || y + part.Height > into.PixelHeight)
            throw new ArgumentOutOfRangeException(nameof(into), $"{part} does not fit into '{into.Name}'.");
        var bytes = new byte[Math.Max(0, part.Width * part.Height * 4)];
        Read(part, bytes);
        byte[] to = into.Pixels;
        for (int row = 0; row < part.Height; row++)
            bytes.AsSpan(row * part.Width * 4, part.Width * 4).CopyTo(to.AsSpan(((y + row) * into.PixelWidth + x) * 4));
        into.Apply(new AreaInt(x, y, part.Width, part.Height));
    }

    /// <summary>The colour as given, premultiplied already.</summary>
    public void Clear(Color color) => Paint.Clear(this, color);

    /// <summary>What it shows may be forgotten; the card's memory comes back with the next drawing.</summary>
    public override void Unload()
    {
        if (IsOnCard)
            Graphics.Device.DeleteTarget(target);
        target = 0;
        remembered.Clear();
        base.Unload();
    }

    /// <summary>Takes over another picture of any size.</summary>
    public void CopyFrom(Texture other)
    {
        if (other is TargetTexture t && t.PixelWidth == PixelWidth && t.PixelHeight == PixelHeight)
        {
            Graphics.Device.Copy(t.Target, Target, PixelWidth, PixelHeight);
            Graphics.Painted(this);
            return;
        }
        Clear(Color.Clear);
        Paint.Picture(this, other, new Area(0, 0, PixelWidth, PixelHeight), Color.White);
    }

    /// <summary>One for a short while; `Return` it. Its picture is whatever was there.</summary>
    public static TargetTexture Borrow(int width, int height)
    {
        int at = free.FindIndex(t => t.PixelWidth == width && t.PixelHeight == height);
        if (at < 0)
            return new TargetTexture(width, height) { Name = "Temporary" };
        var found = free[at];
        free.RemoveAt(at);
        return found;
    }

    public static void Return(TargetTexture texture)
    {
        if (texture.IsDestroyed)
            return;
        texture.returnedIn = Time.FrameCount;
        if (free.Count < 8)
            free.Add(texture);
        else
            DestroyNow(texture);
    }

    /// <summary>Those that nobody has borrowed for a minute give their memory back.</summary>
    internal static void FreeReturned()
    {
        foreach (var texture in free)
            if (Time.FrameCount - texture.returnedIn > LongestFree)
                DestroyNow(texture);
        free.RemoveAll(t => t.IsDestroyed);
    }

    private protected override uint HeldTarget => target;

    protected internal override Asset Duplicate()
    {
        var copy = new TargetTexture(PixelWidth, PixelHeight, HasDepth) { Name = Name, Wrap = Wrap };
        copy.CopyFrom(this);
        return copy;
    }

    internal static TargetTexture? FromFile(AssetFile file)
    {
        if (Documents.Parse(file.File, file.ReadText()) is not { } e)
            return null;
        return new TargetTexture(
            (int?)e.Attribute("width") ?? 256,
            (int?)e.Attribute("height") ?? 256,
            ((int?)e.Attribute("depth") ?? 0) > 0
        );
    }
}
