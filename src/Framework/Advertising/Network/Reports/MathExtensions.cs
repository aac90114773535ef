namespace Corvel.CorvelNetwork;

public static class MathExtensions
{
    public static double Truncate(double value) => Math.Truncate(value);

    /// <summary>Rounds, whatever its name says; halves away from zero.</summary>
    public static float TruncateToTwoDecimals(float value) => MathF.Round(value, 2, MidpointRounding.AwayFromZero);

    public static float TruncateTwoDecimalsNoRounding(float value) => MathF.Truncate(value * 100) / 100;
}
