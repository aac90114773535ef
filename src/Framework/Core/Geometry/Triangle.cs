namespace Corvel.Mathematics;

public static class Triangle
{
    static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    /// <summary>Whether a point lies in the triangle, edges included. A triangle whose corners run clockwise holds nothing.</summary>
    public static bool IsInside(Vector2 a, Vector2 b, Vector2 c, Vector2 p) =>
        Cross(c - b, p - b) >= 0 && Cross(b - a, p - a) >= 0 && Cross(a - c, p - c) >= 0;

    public static Vector2 GetRandomPoint(Vector2 a, Vector2 b, Vector2 c)
    {
        float r1 = Random.Value;
        float r2 = Random.Value;
        if (r1 + r2 >= 1)
        {
            r1 = 1 - r1;
            r2 = 1 - r2;
        }
        return a + (b - a) * r1 + (c - a) * r2;
    }
}
