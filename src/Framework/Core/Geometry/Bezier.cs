/*
 * Evaluates cubic and quadratic Bezier curves as weighted sums of their control points. The
 * weights add up to 1, and t is not clamped: 0 gives the first point, 1 the last.
 */
namespace Corvel.Mathematics;

public static class Bezier
{
    public static Vector3 Cubic(float t, Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3)
    {
        float u = 1 - t;
        return p0 * (u * u * u) + p1 * (3 * u * u * t) + p2 * (3 * u * t * t) + p3 * (t * t * t);
    }

    /// <summary>
    /// The casts select the Vector3 overload; without them this method would call itself.
    /// </summary>
    public static Vector2 Cubic(float t, Vector2 p0, Vector2 p1, Vector2 p2, Vector2 p3) =>
        Cubic(t, (Vector3)p0, (Vector3)p1, (Vector3)p2, (Vector3)p3);

    public static Vector3 Quadratic(float t, Vector3 p0, Vector3 p1, Vector3 p2) =>
        p0 * ((1 - t) * (1 - t)) + p1 * (2 * (1 - t) * t) + p2 * (t * t);

    public static Vector2 Quadratic(float t, Vector2 p0, Vector2 p1, Vector2 p2) => Quadratic(t, (Vector3)p0, (Vector3)p1, (Vector3)p2);
}
