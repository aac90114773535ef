/*
 * Maps a share of time to an eased share by one formula per curve. Where a curve has none of its
 * own, Out or Both derives it from the In curve by calling At again with changed time.
 */
namespace Corvel.Engine;

public static class Eases
{
    /// <summary>
    /// Makes the Back curves overshoot: InBack at 0.5 gives about -0.088.
    /// </summary>
    const float Over = 1.70158f;

    /// <summary>The eased share for a share of time; an unset ease slows down at the end.</summary>
    public static float At(this Ease ease, float t) =>
        ease switch
        {
            Ease.Linear => t,
            Ease.InSine => 1 - MathF.Cos(t * MathF.PI / 2),
            Ease.OutSine => MathF.Sin(t * MathF.PI / 2),
            Ease.InOutSine => (1 - MathF.Cos(t * MathF.PI)) / 2,
            Ease.InQuad => t * t,
            Ease.InOutQuad => Both(Ease.InQuad, t),
            Ease.InCubic => t * t * t,
            Ease.OutCubic => Out(Ease.InCubic, t),
            Ease.InOutCubic => Both(Ease.InCubic, t),
            Ease.InExpo => t <= 0 ? 0 : MathF.Pow(2, 10 * (t - 1)),
            Ease.OutExpo => Out(Ease.InExpo, t),
            Ease.InOutExpo => Both(Ease.InExpo, t),
            Ease.InCirc => 1 - MathF.Sqrt(MathF.Max(0, 1 - t * t)),
            Ease.OutCirc => Out(Ease.InCirc, t),
            Ease.InOutCirc => Both(Ease.InCirc, t),
            Ease.InBack => t * t * ((Over + 1) * t - Over),
            Ease.OutBack => Out(Ease.InBack, t),
            Ease.InOutBack => Both(Ease.InBack, t),
            _ => 1 - (1 - t) * (1 - t),
        };

    /// <summary>
    /// The In curve turned around: OutCubic at 0.5 is 1 - 0.125 = 0.875.
    /// </summary>
    static float Out(Ease ease, float t) => 1 - ease.At(1 - t);

    /// <summary>
    /// Two half-size copies that meet at 0.5: InOutQuad gives 0.125 at 0.25 and 0.875 at 0.75.
    /// </summary>
    static float Both(Ease ease, float t) => t < 0.5f ? ease.At(t * 2) / 2 : 1 - ease.At(2 - t * 2) / 2;
}
