/*
 * Provides plane geometry: Bezier curves, lines with their intersections, triangle tests and
 * sampling, and projection of 3D points onto an axis plane. A Line turns two points into slope and
 * offset, or a constant X when upright, and the intersection code branches on which of these it
 * has. The classes otherwise work independently on the values passed in.
 */
namespace Corvel.Mathematics;

public static class Bezier
{
    public static Vector3 Cubic(float t, Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3)
    {
        // At t = 0.5 the four weights are 1/8, 3/8, 3/8 and 1/8.
        float u = 1 - t;
        return p0 * (u * u * u) + p1 * (3 * u * u * t) + p2 * (3 * u * t * t) + p3 * (t * t * t);
    }

    /// <summary>
    /// Without the casts the call would bind to this overload again and never end.
    /// </summary>
    public static Vector2 Cubic(float t, Vector2 p0, Vector2 p1, Vector2 p2, Vector2 p3) =>
        Cubic(t, (Vector3)p0, (Vector3)p1, (Vector3)p2, (Vector3)p3);

    public static Vector3 Quadratic(float t, Vector3 p0, Vector3 p1, Vector3 p2) =>
        p0 * ((1 - t) * (1 - t)) + p1 * (2 * (1 - t) * t) + p2 * (t * t);

    public static Vector2 Quadratic(float t, Vector2 p0, Vector2 p1, Vector2 p2) => Quadratic(t, (Vector3)p0, (Vector3)p1, (Vector3)p2);
}

/// <summary>An endless line through two points. What does not apply is not a number.</summary>
public class Line
{
    public Line(Vector2 p1, Vector2 p2)
    {
        P1 = p1;
        P2 = p2;
        // An upright line would divide by zero, so M and B keep their NaN and Constant is set
        // instead. Through (1, 1) and (3, 5), M is 2 and B is -1.
        if (p2.X - p1.X == 0)
            Constant = p1.X;
        else
        {
            M = (p2.Y - p1.Y) / (p2.X - p1.X);
            B = p1.Y - p1.X * M;
        }
    }

    /// <summary>
    /// M, B and Constant are worked out in the constructor only; setting P1 or P2 later doesn't
    /// update them.
    /// </summary>
    public Vector2 P1 { get; set; }
    public Vector2 P2 { get; set; }
    public float M { get; set; } = float.NaN;
    public float B { get; set; } = float.NaN;
    public float Constant { get; set; } = float.NaN;
    public bool IsVertical => float.IsNaN(M) && float.IsNaN(B) && !float.IsNaN(Constant);

    public float GetY(float x) =>
        !IsVertical ? M * x + B
        : x == Constant ? float.PositiveInfinity
        : float.NaN;

    /// <summary>
    /// On a level line M is 0, so the division gives an infinity, or NaN when y equals B.
    /// </summary>
    public float GetX(float y) => IsVertical ? Constant : (y - B) / M;

    /// <summary>
    /// Checks the box around both ends, which settles the matter only for a point already known to
    /// lie on the line.
    /// </summary>
    public static bool IsWithinSegment(Vector2 start, Vector2 end, Vector2 p) =>
        p.X >= MathF.Min(start.X, end.X)
        && p.X <= MathF.Max(start.X, end.X)
        && p.Y >= MathF.Min(start.Y, end.Y)
        && p.Y <= MathF.Max(start.Y, end.Y);

    public static bool IsWithinSegment(Line line, Vector2 p) => IsWithinSegment(line.P1, line.P2, p);

    /// <summary>The foot of the perpendicular, on upright and level lines too.</summary>
    public static Vector2 GetNormalIntersectOnLine(Vector2 a, Vector2 b, Vector2 p)
    {
        var way = b - a;
        // For a (0, 0), b (4, 0) and p (1, 3) the factor is 4 / 16, giving (1, 0).
        return a + way * (Vector2.Dot(p - a, way) / way.SquaredLength);
    }

    public static Vector2 GetIntersection(Vector2 a, Vector2 b, Vector2 c, Vector2 d) => GetIntersection(new Line(a, b), new Line(c, d));

    public static Vector2 GetIntersection(Line line1, Line line2)
    {
        // With one upright line X is already known, and the slope formula below would only carry
        // its NaN along.
        if (line1.IsVertical != line2.IsVertical)
            return line1.IsVertical
                ? new Vector2(line1.Constant, line2.GetY(line1.Constant))
                : new Vector2(line2.Constant, line1.GetY(line2.Constant));
        // Parallel lines, identical ones included, have no single crossing and give NaN, which
        // callers must check for.
        if (line1.IsVertical || line1.M == line2.M)
            return new Vector2(float.NaN, float.NaN);
        // Solves M1 * x + B1 = M2 * x + B2.
        float x = (line2.B - line1.B) / (line1.M - line2.M);
        return new Vector2(x, line2.B + x * line2.M);
    }

    /// <summary>
    /// Gives the cosine of the angle between the directions from P1 to P2, so swapping the points
    /// of one line flips the sign.
    /// </summary>
    public static float Dot(Line line1, Line line2) => Vector2.Dot((line1.P2 - line1.P1).Normalized, (line2.P2 - line2.P1).Normalized);
}

public static class Triangle
{
    /// <summary>
    /// Positive when b lies counter-clockwise from a, which is the sign IsInside asks of all three
    /// edges.
    /// </summary>
    static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    /// <summary>Edges belong to it; only counter-clockwise ones hold anything.</summary>
    public static bool IsInside(Vector2 a, Vector2 b, Vector2 c, Vector2 p) =>
        Cross(c - b, p - b) >= 0 && Cross(b - a, p - a) >= 0 && Cross(a - c, p - c) >= 0;

    public static Vector2 GetRandomPoint(Vector2 a, Vector2 b, Vector2 c)
    {
        float r1 = Random.Value;
        float r2 = Random.Value;
        // The two factors span a parallelogram; mirroring its far half brings the point back into
        // the triangle, as 0.8 and 0.6 become 0.2 and 0.4.
        if (r1 + r2 >= 1)
        {
            r1 = 1 - r1;
            r2 = 1 - r2;
        }
        return a + (b - a) * r1 + (c - a) * r2;
    }
}

public enum PlaneType
{
    Xy,
    Yz,
    Xz,
}

public static class Plane
{
    /// <summary>
    /// Drops the axis the plane lacks; Xz turns (1, 2, 3) into (1, 3).
    /// </summary>
    public static Vector2 ToVector2(Vector3 vertice, PlaneType planeType) =>
        planeType switch
        {
            PlaneType.Xy => new Vector2(vertice.X, vertice.Y),
            PlaneType.Yz => new Vector2(vertice.Y, vertice.Z),
            PlaneType.Xz => new Vector2(vertice.X, vertice.Z),
            _ => default,
        };
}
