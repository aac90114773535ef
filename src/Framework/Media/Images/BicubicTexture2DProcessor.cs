namespace Corvel.Images;

/// <summary>
/// Brings a picture to another size: half the nearest pixel, which keeps drawn lines crisp, and half a Catmull-Rom curve, which keeps them smooth.
/// </summary>
public sealed class BicubicTexture2DProcessor : ITexture2DProcessor
{
    const float Smoothness = 0.5f;

    /// <summary>The new size in pixels; fractions are cut off.</summary>
    public Vector2 Size { get; set; }

    public Texture Process(Texture texture) => SampleBicubic(texture, Size);

    /// <summary>The new picture belongs to the caller.</summary>
    public static Texture SampleBicubic(Texture texture, Vector2 size)
    {
        ArgumentNullException.ThrowIfNull(texture);
        var result = new Texture((int)size.X, (int)size.Y);
        var columns = Taps(result.PixelWidth, size.X, texture.PixelWidth);
        var rows = Taps(result.PixelHeight, size.Y, texture.PixelHeight);
        for (int y = 0; y < rows.Length; y++)
        for (int x = 0; x < columns.Length; x++)
        {
            Color nearest = texture[columns[x].Nearest, rows[y].Nearest];
            result[x, y] = Color.LerpFree(nearest, Cubic(texture, columns[x], rows[y]), Smoothness);
        }
        result.Apply(mips: false);
        return result;
    }

    static Color Cubic(Texture texture, in Tap x, in Tap y) =>
        texture.Sample(x.First, y.First) * x.FirstWeight * y.FirstWeight
        + texture.Sample(x.Second, y.First) * x.SecondWeight * y.FirstWeight
        + texture.Sample(x.First, y.Second) * x.FirstWeight * y.SecondWeight
        + texture.Sample(x.Second, y.Second) * x.SecondWeight * y.SecondWeight;

    /// <summary>Where one column or row of the result reads: a curve through four pixels is a mix of two samples between pixels.</summary>
    readonly record struct Tap(int Nearest, float First, float FirstWeight, float Second, float SecondWeight);

    static Tap[] Taps(int count, float size, int sourceCount)
    {
        var taps = new Tap[count];
        for (int i = 0; i < count; i++)
        {
            float share = (float)i / count;
            float position = size * share;
            float center = MathF.Floor(position - 0.5f) + 0.5f;
            float t = position - center;
            float t2 = t * t;
            float t3 = t2 * t;
            float w0 = t2 - 0.5f * (t + t3);
            float w1 = 1.5f * t3 - 2.5f * t2 + 1;
            float w3 = 0.5f * (t3 - t2);
            float w2 = 1 - w0 - w1 - w3;
            float first = w0 + w1;
            float second = w2 + w3;
            taps[i] = new Tap(
                (int)(share * sourceCount),
                (center - 1 + w1 / first) / size,
                first,
                (center + 1 + w3 / second) / size,
                second
            );
        }
        return taps;
    }
}
