/*
 * Describes a line by slope and offset, or by a constant X when it is upright, and computes
 * points, perpendicular feet and crossings from that. The constructor decides which form applies,
 * and IsVertical tells the other methods which one to use.
 */
namespace Corvel.Mathematics;

/// <summary>An endless line through two points. What it does not have, such as the slope of an upright one, is NaN.</summary>
public class Line
{
    public Line(Vector2 p1, Vector2 p2)
    {
        P1 = p1;
        P2 = p2;
        // Leaves M and B at NaN for equal X, where the slope would divide by zero; IsVertical
        // relies on that.
        if (p2.X - p1.X == 0)
            Constant = p1.X;
        else
        {
            M = (p2.Y - p1.Y) / (p2.X - p1.X);
            B = p1.Y - p1.X * M;
        }
    }

    public Vector2 P1 { get; set; }
    public Vector2 P2 { get; set; }
    public float M { get; set; } = float.NaN;
    public float B { get; set; } = float.NaN;
    public float Constant { get; set; } = float.NaN;
    public bool IsVertical => float.IsNaN(M) && float.IsNaN(B) && !float.IsNaN(Constant);

    /// <summary>
    /// On an upright line X at Constant meets every Y, shown as infinity, and any other X meets
    /// none, shown as NaN.
    /// </summary>
    public float GetY(float x) =>
        !IsVertical ? M * x + B
        : x == Constant ? float.PositiveInfinity
        : float.NaN;

    public float GetX(float y) => IsVertical ? Constant : (y - B) / M;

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
        // Scales the direction by the share of it that p - a covers. Equal a and b leave a zero
        // length and no usable result.
        return a + way * (Vector2.Dot(p - a, way) / way.SquaredLength);
    }

    public static Vector2 GetIntersection(Vector2 a, Vector2 b, Vector2 c, Vector2 d) => GetIntersection(new Line(a, b), new Line(c, d));

    public static Vector2 GetIntersection(Line line1, Line line2)
    {
        if (line1.IsVertical != line2.IsVertical)
            return line1.IsVertical
                ? new Vector2(line1.Constant, line2.GetY(line1.Constant))
                : new Vector2(line2.Constant, line1.GetY(line2.Constant));
        // Both lines are of the same kind here, so this catches two upright lines as well as equal
        // slopes.
        if (line1.IsVertical || line1.M == line2.M)
            return new Vector2(float.NaN, float.NaN);
        // For y = x and y = 2 - x this gives 2 / 2 = 1, and the line below finds Y = 1.
        float x = (line2.B - line1.B) / (line1.M - line2.M);
        return new Vector2(x, line2.B + x * line2.M);
    }

    public static float Dot(Line line1, Line line2) => Vector2.Dot((line1.P2 - line1.P1).Normalized, (line2.P2 - line2.P1).Normalized);
}
