namespace Corvel.QZB;

/// <summary>A dial of an hour: 6 degrees a minute, clockwise is negative.</summary>
static class KitchenTimer
{
    public const float BAKE_OVEN_TIMER_MAX_DURATION = 60;

    public static float AngleOf(float minutes) =>
        -360 * Numbers.Clamp01(minutes % BAKE_OVEN_TIMER_MAX_DURATION / BAKE_OVEN_TIMER_MAX_DURATION);

    /// <summary>Whole degrees above -360, up to 0.</summary>
    public static float Standard(float degrees) => MathF.Round(degrees) % 360 is var rest && rest > 0 ? rest - 360 : rest;
}
