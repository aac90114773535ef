namespace Corvel.Engine.Tests.Drawing;

/// <summary>The form in which nearly all pictures are stored.</summary>
public sealed unsafe class PackedPictureTests : IDisposable
{
    const int Width = 5;
    const int Height = 130; // two bands and a piece
    readonly string file = Path.GetTempFileName();

    public void Dispose() => File.Delete(file);

    static byte[] Pixels()
    {
        var pixels = new byte[Width * Height * 4];
        new System.Random(3).NextBytes(pixels);
        return pixels;
    }

    byte[]? Read(byte[] packed)
    {
        File.WriteAllBytes(file, packed);
        var into = new byte[Width * Height * 4];
        fixed (byte* p = into)
            return PackedPicture.Read(file, Width, Height, p) ? into : null;
    }

    [Fact]
    public void Every_pixel_comes_back() => Assert.Equal(Pixels(), Read(PackedPicture.Pack(Width, Height, Pixels())));

    [Theory]
    [InlineData(0)]
    [InlineData(7)] // in its header
    [InlineData(12)] // no band at all
    [InlineData(14)] // in the length of a band
    [InlineData(1000)]
    [InlineData(-1)]
    public void A_file_that_was_cut_off_is_no_picture(int length)
    {
        byte[] packed = PackedPicture.Pack(Width, Height, Pixels());
        Assert.Null(Read(packed[..(length < 0 ? packed.Length + length : length)]));
    }

    [Theory]
    [InlineData(0, 1)] // another kind of file
    [InlineData(7, 127)] // wider than any card takes
    [InlineData(12, 255)] // a band that is said to be longer
    [InlineData(15, 127)] // than the file
    [InlineData(15, 255)] // or shorter than nothing
    public void A_damaged_file_is_no_picture(int at, byte value)
    {
        byte[] packed = PackedPicture.Pack(Width, Height, Pixels());
        packed[at] = value;
        Assert.Null(Read(packed));
    }
}
