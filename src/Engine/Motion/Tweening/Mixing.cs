namespace Corvel.Engine;

/// <summary>How values of a type lie between two others, and how far these are apart.</summary>
sealed record Mixing<T>(Func<T, T, float, T> Between, Func<T, T, float> Distance);

static class Mixing
{
    public static readonly Mixing<float> Number = new((a, b, share) => a + (b - a) * share, (a, b) => MathF.Abs(b - a));
    public static readonly Mixing<Vector3> Space = new((a, b, share) => a + (b - a) * share, (a, b) => (b - a).Length);
    public static readonly Mixing<Quaternion> Turn = new(TurnBetween, Quaternion.Angle);

    /// <summary>The short way; shares beyond 1 swing over.</summary>
    static Quaternion TurnBetween(Quaternion a, Quaternion b, float share)
    {
        var way = a.Inverse * b;
        if (way.W < 0)
            way = new Quaternion(-way.X, -way.Y, -way.Z, -way.W);
        var axis = new Vector3(way.X, way.Y, way.Z);
        float half = MathF.Atan2(axis.Length, way.W);
        return half < 1e-6f ? b : a * Quaternion.AngleAxis(half * 2 * Numbers.ToDegrees * share, axis);
    }
}
