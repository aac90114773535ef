/*
 * Describes a flat shape by one or more closed outlines and tells whether a point lies in it.
 * Holds takes the point into local coordinates once and flips its answer for each outline that
 * contains it, so a point in an outer and an inner outline is outside. Outlines come from Points
 * until SetPath needs a second one, and from Paths after that.
 */
namespace Corvel.Engine;

[Authored]
public sealed class FlatPath
{
    public Vector2[] Points = [];
}

/// <summary>Closed outlines; one inside another is a hole.</summary>
public sealed class FlatPolygon : FlatCollider
{
    [Authored]
    Vector2[] Points = []; // the first path, as most documents write it

    [Authored]
    List<FlatPath> Paths = [];

    public int PathCount => Math.Max(1, Paths.Count);

    public Vector2[] GetPath(int index) => index < Paths.Count ? Paths[index].Points : Points;

    public void SetPath(int index, Vector2[] points)
    {
        if (Paths.Count == 0 && index == 0)
        {
            Points = points;
            return;
        }
        // Keeps the first outline at index 0, since GetPath prefers Paths as soon as it has
        // entries.
        if (Paths.Count == 0)
            Paths.Add(new FlatPath { Points = Points });
        while (Paths.Count <= index)
            Paths.Add(new FlatPath());
        Paths[index].Points = points;
    }

    public override Box Bounds
    {
        get
        {
            // The later outlines widen this box; one without points leaves it as it is.
            var box = BoundsOf(GetPath(0));
            for (int i = 1; i < PathCount; i++)
                box = BoundsOf(GetPath(i), box);
            return box;
        }
    }

    internal override bool Holds(Vector3 point)
    {
        if (!TryLocal(point, out var local))
            return false;
        bool inside = false;
        for (int i = 0; i < PathCount; i++)
            inside ^= IsInside(GetPath(i), local);
        return inside;
    }

    static bool IsInside(ReadOnlySpan<Vector2> path, Vector2 p)
    {
        bool inside = false;
        for (int i = 0, j = path.Length - 1; i < path.Length; j = i++)
        {
            Vector2 a = path[i];
            Vector2 b = path[j];
            if (IsOnEdge(a, b, p))
                return true;
            // Only edges with ends on different sides of p.Y get to the division, so it is never
            // by zero.
            if (a.Y > p.Y != b.Y > p.Y && p.X < (b.X - a.X) * (p.Y - a.Y) / (b.Y - a.Y) + a.X)
                inside = !inside;
        }
        return inside;
    }

    static bool IsOnEdge(Vector2 a, Vector2 b, Vector2 p)
    {
        Vector2 way = b - a;
        Vector2 to = p - a;
        float across = way.X * to.Y - way.Y * to.X;
        float along = Vector2.Dot(way, to);
        return MathF.Abs(across) <= 1e-4f * MathF.Max(1, way.Length) && along >= 0 && along <= way.SquaredLength;
    }
}
