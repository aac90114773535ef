/*
 * Compares floats within a tolerance and snaps them to a multiple, a power or a listed value.
 */
namespace Corvel.Extensions;

public static class SingleExtensions
{
    public static bool Approximately(this float self, float other, float tolerance) => MathF.Abs(self - other) <= tolerance;

    /// <summary>
    /// Halves go away from zero: with factor 1, 2.5 gives 3 and -2.5 gives -3.
    /// </summary>
    public static float ToNearestMultiple(this float self, float factor) =>
        (float)Math.Round((double)(self / factor), MidpointRounding.AwayFromZero) * factor;

    public static float ToNearestPower(this float self, float @base)
    {
        if (self <= 0)
            throw new ArgumentOutOfRangeException(nameof(self));
        if (@base <= 1)
            throw new ArgumentOutOfRangeException("base");
        // Rounding happens on the exponent, not on the distance: for base 10, 4 has the exponent
        // 0.602 and gives 10, though 1 is closer.
        return (float)Math.Pow(@base, Math.Round((float)(Math.Log(self) / Math.Log(@base))));
    }

    public static float ToNearestValue(this float self, IEnumerable<float> values)
    {
        ArgumentNullException.ThrowIfNull(values);
        float best = self;
        float bestDistance = float.MaxValue;
        // On a tie the earlier value wins; an empty sequence returns self.
        foreach (float v in values)
            if (MathF.Abs(self - v) is var d && d < bestDistance)
            {
                best = v;
                bestDistance = d;
            }
        return best;
    }
}
