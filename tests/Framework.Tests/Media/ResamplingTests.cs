/*
 * Resizes a 4 by 2 texture with the bicubic processor and compares the outcome byte for byte with
 * stored hex, so a change in weights, rounding or wrapping at the edges shows up. A pixel is eight
 * hex digits, and Pixels turns source and expectation into bytes the same way.
 */
using Corvel.Images;

namespace Corvel.Framework.Tests.Media;

public sealed class ResamplingTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    static readonly string[] Source = ["FF00FF17 00D000FF FF4305F4 FF00B100", "00FFFF00 3A9AFFFF D1FFB6FF 2F67FF00"];

    [Theory]
    [InlineData(4, 2, WrapMode.Clamp, "FF00FF17 409C40C5 BF6604F7 FF11863D", "40BFFF06 449ADFC2 AAD592FE 7769CD3E")]
    [InlineData(4, 2, WrapMode.Repeat, "C52DF50E 27B560C2 C1773AF8 DF35A63E", "46ACF503 449ADFC2 AAD592FE 7769CD3E")]
    [InlineData(2.9f, 1.2f, WrapMode.Clamp, null)]
    [InlineData(2, 1, WrapMode.Clamp, "E21BF124 CC5B29D9")]
    [InlineData(
        3,
        5,
        WrapMode.Clamp,
        "FF00FF17 40A22BD7 EA4421CC",
        "FC03FF17 3FA32DD7 E94523CC",
        "D926FF14 36AF42D7 DD5539CD",
        "26D9FF03 46A6E1D5 B6CBB1D4",
        "03FCFF00 3EB2F7D5 AADCC6D4"
    )]
    public void Gives_exactly_these_pixels(float width, float height, WrapMode wrap, params string[]? rows)
    {
        var source = new Texture(4, 2, Pixels(Source)) { Wrap = wrap };

        var result = new BicubicTexture2DProcessor { Size = new Vector2(width, height) }.Process(source);

        // The cast drops the fraction: a size of 2.9 by 1.2 must give 2 by 1 pixels. That case
        // passes null for the rows and so checks the size alone.
        Assert.Equal(((int)width, (int)height), (result.Width, result.Height));
        if (rows is not null)
            Assert.Equal(Convert.ToHexString(Pixels(rows)), Convert.ToHexString(result.Pixels));
        // Resizing must leave the source's own pixels unchanged.
        Assert.Equal(Pixels(Source), source.Pixels);
    }

    /// <summary>Bottom row first.</summary>
    static byte[] Pixels(string[] rows) => Convert.FromHexString(string.Concat(rows).Replace(" ", ""));

    [Fact]
    public void A_missing_picture_is_named() =>
        Assert.Throws<ArgumentNullException>("texture", () => new BicubicTexture2DProcessor().Process(null!));
}
