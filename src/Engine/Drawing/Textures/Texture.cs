using System.Buffers;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Corvel.Engine;

public enum WrapMode
{
    Clamp,
    Repeat,
}

/// <summary>
/// A picture. Pixels are straight RGBA with the first row at the bottom; the card gets them premultiplied when it first draws them.
/// One that came from a file loads its pixels when it first comes onto a renderer; destroying it frees only these, and the next use brings them back.
/// </summary>
public partial class Texture : Asset
{
    static readonly Lazy<Texture> white = new(() => new Texture(1, 1, [255, 255, 255, 255]) { Name = "White", IsOpaque = true });

    const int LongestSide = 8192;
    const int BytesAtOnce = 1 << 18;
    const int CardEdge = 64; // pixels that a driver may add

    readonly AssetFile? file;
    readonly byte[]? encoded; // in place of the file
    Task<RawMemory?>? decoding;
    byte[]? pixels; // straight; of textures made in code, and of files once code has asked for them
    readonly bool isPremultipliedFile;
    readonly bool isPacked;
    readonly bool hasMips;
    WrapMode wrap;
    AreaInt changed; // part that the card does not have yet
    bool makesMips;
    bool isExpected;
    RawMemory? cardRoom;
    uint arriving; // on the card, but not all of it yet
    int arrivingEpoch;
    int arrivedRows;
    int epoch;
    private protected uint handle;

    /// <summary>
    /// Which parts hide what is behind; null for pictures that code has changed or that were not read for the graphics card.
    /// </summary>
    internal Coverage? Coverage { get; private set; }

    /// <summary>Pixels per unit that the display can show; what is stored denser is read smaller. Set it before the first picture.</summary>
    public static float LargestDensity { get; set; } = 2;

    /// <summary>A white texture that is always there.</summary>
    public static Texture White => white.Value;

    public Texture(int width, int height, bool mips = false)
        : this(width, height, new byte[width * height * 4], mips) { }

    public Texture(int width, int height, byte[] pixels, bool mips = false)
        : this(width, height)
    {
        if (pixels.Length != width * height * 4)
            throw new ArgumentException("The array has another size than the texture.", nameof(pixels));
        this.pixels = pixels;
        hasMips = mips;
        IsReadable = true;
    }

    private protected Texture(int width, int height)
    {
        if (width <= 0 || height <= 0)
            throw new ArgumentOutOfRangeException(nameof(width), "A texture has at least one pixel.");
        Width = width;
        Height = height;
        PixelWidth = width;
        PixelHeight = height;
    }

    Texture(byte[] encoded, SKImageInfo info)
        : this(info.Width, info.Height)
    {
        this.encoded = encoded;
        IsReadable = true;
        IsOpaque = info.AlphaType == SKAlphaType.Opaque;
    }

    Texture(AssetFile file, SKImageInfo info)
    {
        this.file = file;
        isPacked = file.File.EndsWith(PackedPicture.Ending, StringComparison.Ordinal);
        int density = file.Whole("density") ?? 1;
        float share = isPacked ? MathF.Min(1, LargestDensity / (file.Whole("dense") ?? density)) : 1;
        PixelWidth = (int)MathF.Ceiling(info.Width * share);
        PixelHeight = (int)MathF.Ceiling(info.Height * share);
        Width = file.Whole("width") ?? info.Width / density;
        Height = file.Whole("height") ?? info.Height / density;
        isPremultipliedFile = file.Has("premultiplied");
        IsReadable = file.Has("readable") || !isPremultipliedFile && density == 1;
        IsOpaque = file.Has("opaque") || info.AlphaType == SKAlphaType.Opaque;
        IsTinted = file.Has("tinted");
        hasMips = file.Has("mips");
        if (file.Options.GetValueOrDefault("wrap") == "repeat")
            wrap = WrapMode.Repeat;
    }

    /// <summary>The drawn size, also when the stored one is denser.</summary>
    public int Width { get; }
    public int Height { get; }
    public int PixelWidth { get; }
    public int PixelHeight { get; }

    /// <summary>Code may read its pixels, which then stay in memory.</summary>
    public bool IsReadable { get; }

    /// <summary>Has no transparent pixel, so that it hides what is behind.</summary>
    public bool IsOpaque { get; set; }

    /// <summary>Drawn in greys that stand for three tones; the build marks it.</summary>
    public bool IsTinted { get; init; }
    public int MipLevels => hasMips ? 1 + (int)Math.Log2(Math.Max(PixelWidth, PixelHeight)) : 1;

    public WrapMode Wrap
    {
        get => wrap;
        set
        {
            if (wrap == value)
                return;
            wrap = value;
            if (IsOnCard)
                Graphics.Device.SetRepeat(handle, wrap == WrapMode.Repeat);
        }
    }

    internal bool IsOnCard => handle != 0 && epoch == Graphics.Epoch;

    /// <summary>Its number on the card, made at first use.</summary>
    internal uint Handle
    {
        get
        {
            if (IsOnCard && changed.Width == 0)
                return handle;
            CheckAlive();
            if (!IsOnCard)
            {
                double begun = Costs.Begin();
                handle = Create();
                Costs.End(begun, this);
                epoch = Graphics.Epoch;
                Graphics.Count(1, Bytes, this is TargetTexture);
            }
            else
                Update();
            changed = default;
            return handle;
        }
    }

    long Bytes => PixelWidth * PixelHeight * 4L;
    AreaInt Whole => new(0, 0, PixelWidth, PixelHeight);

    // --- files

    internal static void RegisterKinds()
    {
        Assets.Register<Texture>(PackedPicture.Ending, FromPacked);
        Assets.Register<Texture>(".png", FromFile);
        Assets.Register<Texture>(".jpg", FromFile);
    }

    static Texture? FromPacked(AssetFile file)
    {
        if (PackedPicture.SizeOf(file.File) is { } size)
            return new Texture(file, new SKImageInfo(size.Width, size.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        Faults.Report(file.File, null, "this is no picture");
        return null;
    }

    static Texture? FromFile(AssetFile file)
    {
        using var codec = SKCodec.Create(file.File);
        if (codec is not null)
            return new Texture(file, codec.Info);
        Faults.Report(file.File, null, "this is no picture");
        return null;
    }

    /// <summary>A texture of the picture's size; none when the bytes are no picture, or one that no card could hold.</summary>
    public static unsafe Texture? FromBytes(byte[] picture)
    {
        using var data = SKData.CreateCopy(picture);
        using var codec = SKCodec.Create(data);
        if (codec is null || Math.Max(codec.Info.Width, codec.Info.Height) > LongestSide)
            return null;
        var bytes = new byte[codec.Info.Width * codec.Info.Height * 4];
        fixed (byte* p = bytes)
            if (!Decode(codec, SKAlphaType.Unpremul, p))
                return null;
        return new Texture(codec.Info.Width, codec.Info.Height, bytes) { IsOpaque = codec.Info.AlphaType == SKAlphaType.Opaque };
    }

    /// <summary>The same, but decoded when it is first wanted, by another thread where there is time: for pictures that the game wrote itself.</summary>
    public static Texture? FromOwnBytes(byte[] picture)
    {
        using var data = SKData.CreateCopy(picture);
        using var codec = SKCodec.Create(data);
        return codec is null ? null : new Texture(picture, codec.Info);
    }

    bool HasSource => file is not null || encoded is not null;

    SKCodec? OpenSource()
    {
        if (encoded is null)
            return SKCodec.Create(file!.File);
        using var data = SKData.CreateCopy(encoded);
        return SKCodec.Create(data);
    }

    /// <summary>First row at the bottom. What a cut-off or damaged file still holds is shown.</summary>
    internal static unsafe bool Decode(SKCodec codec, SKAlphaType alpha, byte* into)
    {
        var info = new SKImageInfo(
            codec.Info.Width,
            codec.Info.Height,
            SKColorType.Rgba8888,
            codec.Info.AlphaType == SKAlphaType.Opaque ? SKAlphaType.Opaque : alpha
        );
        new Span<byte>(into, info.BytesSize).Clear();
        if (
            codec.GetPixels(info, (nint)into, info.RowBytes, SKCodecOptions.Default)
            is not (SKCodecResult.Success or SKCodecResult.IncompleteInput or SKCodecResult.ErrorInInput)
        )
            return false;
        Flip(new Span<byte>(into, info.BytesSize), info.RowBytes);
        return true;
    }

    static void Flip(Span<byte> bytes, int row)
    {
        byte[] spare = ArrayPool<byte>.Shared.Rent(row);
        for (int a = 0, b = bytes.Length - row; a < b; a += row, b -= row)
        {
            bytes.Slice(a, row).CopyTo(spare);
            bytes.Slice(b, row).CopyTo(bytes[a..]);
            spare.AsSpan(0, row).CopyTo(bytes[b..]);
        }
        ArrayPool<byte>.Shared.Return(spare);
    }

    /// <summary>Another thread decodes it, later frames bring it to the card: the first picture with it need not wait.</summary>
    public void ReadAhead()
    {
        if (isExpected || IsOnCard || !HasSource && pixels is null || !Graphics.Device.IsReal)
            return;
        isExpected = true;
        Graphics.Expect(this);
    }

    /// <summary>
    /// Drivers that keep pictures in the computer's memory take it on this thread. So what they will need is taken here as well, fetched
    /// from the system by the other thread, and given back just before.
    /// </summary>
    internal void BeginReading()
    {
        if (pixels is not null || decoding is not null)
            return;
        var room = new RawMemory((PixelWidth + CardEdge) * (PixelHeight + CardEdge) * 4, isForDriver: true);
        var memory = new RawMemory((int)Bytes);
        cardRoom = room;
        decoding = Task.Run(() =>
        {
            room.Touch();
            return ReadForCard(memory);
        });
    }

    void FreeCardRoom()
    {
        cardRoom?.Dispose();
        cardRoom = null;
    }

    internal enum Arrival
    {
        Read, // by another thread
        InPieces,
        Complete,
    }

    /// <summary>Has it read, then brings the next piece to the card.</summary>
    internal Arrival Arrive()
    {
        if (!IsDestroyed && !IsOnCard && isExpected)
        {
            if (pixels is null)
            {
                BeginReading();
                if (!decoding!.IsCompleted)
                    return Arrival.Read;
                if (decoding.Result is { } read && !hasMips && !TryBringPiece(read))
                    return Arrival.InPieces;
            }
            _ = Handle;
        }
        isExpected = false;
        return Arrival.Complete;
    }

    /// <summary>True when the rest may come at once.</summary>
    unsafe bool TryBringPiece(RawMemory read)
    {
        if (arrivingEpoch != Graphics.Epoch)
        {
            FreeCardRoom();
            arriving = Graphics.Device.CreateTexture(PixelWidth, PixelHeight, null, false, wrap == WrapMode.Repeat);
            arrivingEpoch = Graphics.Epoch;
            arrivedRows = 0;
        }
        BringRows(read, Math.Max(1, BytesAtOnce / PixelWidth / 4));
        return arrivedRows == PixelHeight;
    }

    unsafe void BringRows(RawMemory read, int most)
    {
        int rows = Math.Min(PixelHeight - arrivedRows, most);
        if (rows == 0)
            return;
        byte* from = (byte*)read.Start + arrivedRows * PixelWidth * 4L;
        Graphics.Device.UpdateTexture(arriving, new AreaInt(0, arrivedRows, PixelWidth, rows), from, false);
        arrivedRows += rows;
    }

    /// <summary>What has come of a picture that is no longer wanted.</summary>
    void DropPieces()
    {
        if (arriving != 0 && arrivingEpoch == Graphics.Epoch)
            Graphics.Device.DeleteTexture(arriving);
        arriving = 0;
        arrivingEpoch = 0;
    }

    RawMemory? ReadForCard(RawMemory memory)
    {
        if (TryReadForCard(memory))
            return memory;
        memory.Dispose();
        return null;
    }

    unsafe bool TryReadForCard(RawMemory memory)
    {
        if (isPacked)
        {
            if (!PackedPicture.Read(file!.File, PixelWidth, PixelHeight, (byte*)memory.Start))
                return false;
            if (!isPremultipliedFile && !IsOpaque)
                Premultiply(memory.Span);
            if (!IsOpaque && !hasMips)
                Coverage ??= new Coverage((uint*)memory.Start, PixelWidth, PixelHeight);
            return true;
        }
        using var codec = OpenSource();
        return codec is not null
            && codec.Info.Width == PixelWidth
            && codec.Info.Height == PixelHeight
            && Decode(codec, isPremultipliedFile ? SKAlphaType.Unpremul : SKAlphaType.Premul, (byte*)memory.Start); // premultiplied bytes are taken as they stand
    }

    unsafe byte[] ReadForCode()
    {
        var bytes = new byte[Bytes];
        fixed (byte* p = bytes)
            if (isPacked)
                PackedPicture.Read(file!.File, PixelWidth, PixelHeight, p);
            else
            {
                using var codec = OpenSource();
                if (codec is null || codec.Info.Width != PixelWidth || codec.Info.Height != PixelHeight)
                    return bytes;
                Decode(codec, SKAlphaType.Unpremul, p);
            }
        if (isPremultipliedFile)
            Straighten(bytes);
        return bytes;
    }

    // --- the card

    private protected virtual unsafe uint Create()
    {
        bool repeats = wrap == WrapMode.Repeat;
        if (pixels is null && !Graphics.Device.IsReal)
            return Graphics.Device.CreateTexture(PixelWidth, PixelHeight, null, hasMips, repeats);
        Graphics.Now.TextureUploads++;
        Graphics.Now.TextureBytes += Bytes;
        if (pixels is not null)
        {
            byte[] bytes = Premultiplied(Whole);
            fixed (byte* p = bytes)
                handle = Graphics.Device.CreateTexture(PixelWidth, PixelHeight, p, hasMips, repeats);
            GiveBack(bytes);
            return handle;
        }
        using var read = decoding is not null ? Costs.Wait(decoding, this) : ReadForCard(new RawMemory((int)Bytes));
        decoding = null;
        FreeCardRoom();
        if (read is null)
            Log.Error($"The picture '{Name}' cannot be read.", this);
        else if (arriving != 0 && arrivingEpoch == Graphics.Epoch)
        {
            BringRows(read, PixelHeight);
            Graphics.Device.SetRepeat(arriving, repeats); // it may have changed meanwhile
            uint whole = arriving;
            arriving = 0;
            arrivingEpoch = 0;
            return whole;
        }
        return Graphics.Device.CreateTexture(PixelWidth, PixelHeight, read is null ? null : read.Start, hasMips, repeats);
    }

    unsafe void Update()
    {
        _ = Pixels; // of a file, perhaps not read yet
        byte[] bytes = Premultiplied(changed);
        fixed (byte* p = bytes)
            Graphics.Device.UpdateTexture(handle, changed, p, makesMips);
        makesMips = false;
        GiveBack(bytes);
        Graphics.Now.TextureUploads++;
        Graphics.Now.TextureBytes += changed.Width * changed.Height * 4;
    }

    byte[] Premultiplied(AreaInt part)
    {
        if (IsOpaque && part == Whole)
            return pixels!;
        int row = part.Width * 4;
        byte[] bytes = ArrayPool<byte>.Shared.Rent(row * part.Height);
        for (int y = 0; y < part.Height; y++)
            pixels.AsSpan(((part.Y + y) * PixelWidth + part.X) * 4, row).CopyTo(bytes.AsSpan(y * row));
        if (!IsOpaque)
            Premultiply(bytes.AsSpan(0, row * part.Height));
        return bytes;
    }

    void GiveBack(byte[] bytes)
    {
        if (!ReferenceEquals(bytes, pixels))
            ArrayPool<byte>.Shared.Return(bytes);
    }

    private protected static void Premultiply(Span<byte> bytes) => Convert(bytes, premultiplied);

    private protected static void Straighten(Span<byte> bytes) => Convert(bytes, straight);

    static readonly byte[] premultiplied = Table((value, alpha) => (value * alpha + 127) / 255);
    static readonly byte[] straight = Table((value, alpha) => alpha == 0 ? value : Math.Min(255, (value * 255 + alpha / 2) / alpha));

    /// <summary>What becomes of each value under each alpha: to divide takes ten times as long.</summary>
    static byte[] Table(Func<int, int, int> convert)
    {
        var table = new byte[1 << 16];
        for (int i = 0; i < table.Length; i++)
            table[i] = (byte)convert(i & 255, i >> 8);
        return table;
    }

    static void Convert(Span<byte> bytes, byte[] table)
    {
        foreach (ref uint pixel in MemoryMarshal.Cast<byte, uint>(bytes))
        {
            uint p = pixel;
            uint alpha = p >> 24;
            if (alpha == 255 || p == 0)
                continue;
            var row = table.AsSpan((int)alpha << 8, 256);
            pixel = row[(byte)p] | (uint)row[(byte)(p >> 8)] << 8 | (uint)row[(byte)(p >> 16)] << 16 | alpha << 24;
        }
    }

    /// <summary>Frees the card's memory; the next use brings the picture back.</summary>
    public virtual void Unload()
    {
        isExpected = false;
        decoding?.ContinueWith(t => t.Result?.Dispose(), TaskContinuationOptions.ExecuteSynchronously);
        decoding = null;
        cardRoom = null; // the other thread may still touch it
        DropPieces();
        if (IsOnCard)
        {
            Graphics.Device.DeleteTexture(handle);
            Graphics.Count(-1, Bytes, this is TargetTexture);
        }
        handle = 0;
    }

    protected override void OnReleased()
    {
        Unload();
        pixels = null;
    }

    private protected virtual uint HeldTarget => 0;

    ~Texture()
    {
        if (handle != 0)
            Graphics.Discard(handle, HeldTarget, epoch, Bytes);
    }

    protected internal override Asset Duplicate() =>
        new Texture(PixelWidth, PixelHeight, (byte[])Pixels.Clone(), hasMips)
        {
            Name = Name,
            Wrap = Wrap,
            IsOpaque = IsOpaque,
            IsTinted = IsTinted,
        };
}
