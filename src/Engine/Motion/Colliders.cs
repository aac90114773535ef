/*
 * Keeps the enabled colliders in one shared list and answers which of them a ray or a point meets.
 * Enabling adds a shape to the list and disabling takes it out; Hits walks the list, filters by
 * layer and by flat or solid, then asks the shape. Rays are tested against Bounds alone, while
 * points go through Contains to Holds. Solid shapes hold what their world box holds; flat boxes
 * and polygons take the point back into their own coordinates first.
 */
namespace Corvel.Engine;

/// <summary>A shape that touches and drops can hit. Shapes and questions only: nothing falls or bounces.</summary>
public abstract class Collider : Component
{
    /// <summary>
    /// In the order of enabling, which is also the order in which Hits.At reports.
    /// </summary>
    internal static readonly List<Collider> Running = [];

    static Collider() => Statics.OnReset(Running.Clear);

    public bool IsTrigger;

    protected internal override void OnEnabled() => Running.Add(this);
    protected internal override void OnDisabled() => Running.Remove(this);

    /// <summary>The upright box around it in the world, as it stands now; real also when disabled or inactive.</summary>
    public abstract Box Bounds { get; }
    /// <summary>
    /// Decides which question a shape takes part in: Hits.Along skips the flat ones, Hits.At takes
    /// no others.
    /// </summary>
    internal abstract bool IsFlat { get; }

    /// <summary>Borders included; a disabled one contains nothing.</summary>
    public bool Contains(Vector3 point) => IsActiveAndEnabled && Holds(point);
    /// <summary>
    /// Contains has checked for active and enabled before, so an implementation looks at the
    /// geometry only.
    /// </summary>
    protected abstract bool Holds(Vector3 point);
    /// <summary>
    /// Answered by the bounding box, so for a round or turned shape the point may lie off the shape
    /// itself.
    /// </summary>
    public Vector3 Nearest(Vector3 point) => Bounds.Nearest(point);
}

public sealed class BoxShape : Collider
{
    public Vector3 Center;
    public Vector3 Size = Vector3.One;

    /// <summary>
    /// A mirrored size counts like a plain one: (-2, 1, 1) gives the box of (2, 1, 1).
    /// </summary>
    public override Box Bounds => MeshPainter.WorldBox(Transform, new Box(Center, new Vector3(MathF.Abs(Size.X), MathF.Abs(Size.Y), MathF.Abs(Size.Z))));
    internal override bool IsFlat => false;
    protected override bool Holds(Vector3 point) => Bounds.Contains(point);
}

public sealed class SphereShape : Collider
{
    public Vector3 Center;
    public float Radius = 0.5f;

    public override Box Bounds
    {
        get
        {
            var s = Transform.WorldScale;
            // The largest scale wins, so the shape stays round under uneven scaling: radius 0.5 at
            // scale (1, -3, 2) becomes 1.5, and the box 3 wide.
            float r = Radius * MathF.Max(MathF.Abs(s.X), MathF.Max(MathF.Abs(s.Y), MathF.Abs(s.Z)));
            return new Box(Transform.ToWorld(Center), new Vector3(r * 2, r * 2, r * 2));
        }
    }
    internal override bool IsFlat => false;
    protected override bool Holds(Vector3 point) => Bounds.Contains(point);
}

public sealed class MeshShape : Collider
{
    [Authored] Mesh? mesh;
    /// <summary>
    /// The patterns below test the bare reference and pass over an overloaded ==, so whatever ==
    /// calls null is handed out as a real null.
    /// </summary>
    public Mesh? Mesh { get => mesh == null ? null : mesh; set => mesh = value; }
    public override Box Bounds => Mesh is { } m ? MeshPainter.WorldBox(Transform, m.Bounds) : new Box(Transform.Position, Vector3.Zero);
    internal override bool IsFlat => false;
    /// <summary>
    /// Without a mesh the bounds shrink to a point at the transform; the null check keeps that
    /// point from counting.
    /// </summary>
    protected override bool Holds(Vector3 point) => Mesh is not null && Bounds.Contains(point);
}

/// <summary>Shapes in the picture plane; depth does not count.</summary>
public abstract class FlatCollider : Collider
{
    public Vector2 Offset;
    internal override bool IsFlat => true;

    /// <summary>Even-odd test over closed outlines, corners and borders included.</summary>
    internal static bool Inside(ReadOnlySpan<Vector2> path, Vector2 p)
    {
        bool inside = false;
        // j trails i by one and starts at the last point, so the closing edge is tested too. An
        // empty path runs no round and holds nothing.
        for (int i = 0, j = path.Length - 1; i < path.Length; j = i++)
        {
            Vector2 a = path[i], b = path[j];
            if (OnEdge(a, b, p)) return true;
            // Counts edges crossed to the right of p. For the square from (0,0) to (2,2) and p
            // (1,1), the edge at x = 2 flips the flag and the one at x = 0 does not, so p is
            // inside. Using > at both ends counts a shared corner once and keeps level edges out,
            // which would divide by zero.
            if (a.Y > p.Y != b.Y > p.Y && p.X < (b.X - a.X) * (p.Y - a.Y) / (b.Y - a.Y) + a.X) inside = !inside;
        }
        return inside;
    }

    static bool OnEdge(Vector2 a, Vector2 b, Vector2 p)
    {
        Vector2 way = b - a, to = p - a;
        float cross = way.X * to.Y - way.Y * to.X;
        // The cross product is the distance from the line times the edge's length, so the limit
        // grows with the length: an edge of 4 allows 4e-4, which is 1e-4 of distance.
        if (MathF.Abs(cross) > 1e-4f * MathF.Max(1, way.Length)) return false;
        float along = Vector2.Dot(way, to);
        return along >= 0 && along <= way.SquaredLength;
    }
}

public sealed class FlatBox : FlatCollider
{
    public Vector2 Size = Vector2.One;
    public override Box Bounds => MeshPainter.WorldBox(Transform, new Box(Offset, Size));
    protected override bool Holds(Vector3 point)
    {
        // The shape's own depth replaces that of the point, so a difference in Z cannot shift the
        // local X and Y.
        var local = Transform.ToLocal(new Vector3(point.X, point.Y, Transform.Position.Z));
        return MathF.Abs(local.X - Offset.X) <= MathF.Abs(Size.X) / 2 + 1e-4f && MathF.Abs(local.Y - Offset.Y) <= MathF.Abs(Size.Y) / 2 + 1e-4f;
    }
}

[Authored]
public sealed class FlatPath
{
    public Vector2[] Points = [];
}

public sealed class FlatPolygon : FlatCollider
{
    [Authored] Vector2[] Points = []; // the first path, as most documents write it
    [Authored] List<FlatPath> Paths = [];

    /// <summary>
    /// Without Paths there is still one outline, Points, which GetPath then returns for index 0.
    /// </summary>
    public int PathCount => Math.Max(1, Paths.Count);
    public Vector2[] GetPath(int index) => index < Paths.Count ? Paths[index].Points : Points;
    public void SetPath(int index, Vector2[] points)
    {
        if (Paths.Count == 0 && index == 0) { Points = points; return; }
        // Once Paths has an entry, Points is no longer read for index 0, so it moves over first.
        // SetPath(2, p) on a fresh polygon leaves Points, an empty outline and p.
        if (Paths.Count == 0) Paths.Add(new FlatPath { Points = Points });
        while (Paths.Count <= index) Paths.Add(new FlatPath());
        Paths[index].Points = points;
    }

    public Vector2 ToWorld(Vector2 point) => Transform.ToWorld(point + Offset);

    public override Box Bounds
    {
        get
        {
            // Starts inside out, so the first point replaces both corners; if min is still beyond
            // max at the end, there were no points.
            Vector2 min = new(float.PositiveInfinity, float.PositiveInfinity), max = -min;
            for (int i = 0; i < PathCount; i++)
                foreach (var p in GetPath(i)) { var w = ToWorld(p); (min, max) = (Vector2.Min(min, w), Vector2.Max(max, w)); }
            float z = Transform.Position.Z;
            return min.X > max.X ? new Box(Transform.Position, Vector3.Zero) : Box.FromMinMax(new Vector3(min.X, min.Y, z), new Vector3(max.X, max.Y, z));
        }
    }

    protected override bool Holds(Vector3 point)
    {
        // ToWorld adds the offset before the transform, so the way back takes it off after.
        Vector2 local = (Vector2)Transform.ToLocal(new Vector3(point.X, point.Y, Transform.Position.Z)) - Offset;
        bool inside = false;
        for (int i = 0; i < PathCount; i++) inside ^= Inside(GetPath(i), local); // inner outlines are holes
        return inside;
    }
}

/// <summary>An open line; it has no inside.</summary>
public sealed class FlatEdge : FlatCollider
{
    public Vector2[] Points = [];
    public override Box Bounds
    {
        get
        {
            if (Points.Length == 0) return new Box(Transform.Position, Vector3.Zero);
            Vector3 min = Transform.ToWorld(Points[0] + Offset), max = min;
            foreach (var p in Points) { var w = Transform.ToWorld(p + Offset); (min, max) = (Vector3.Min(min, w), Vector3.Max(max, w)); }
            return Box.FromMinMax(min, max);
        }
    }
    protected override bool Holds(Vector3 point) => false;
}

/// <summary>A collider met by a ray or a point.</summary>
public readonly record struct Hit(Collider Collider, float Distance, Vector3 Point)
{
    public Transform Transform => Collider.Transform;
}

/// <summary>Questions to the colliders; the answers go into the caller's list.</summary>
public static class Hits
{
    /// <summary>Every solid shape on the ray, nearest first.</summary>
    public static void Along(Ray ray, LayerMask mask, List<Hit> into)
    {
        into.Clear();
        var all = Collider.Running;
        for (int i = 0; i < all.Count; i++)
        {
            var c = all[i];
            if (c.IsFlat || !mask.Has(c.owner.Layer) || !c.Bounds.Hit(ray, out float distance)) continue;
            int at = into.Count; // few: straight insertion keeps it in order without garbage
            while (at > 0 && into[at - 1].Distance > distance) at--;
            // Farther hits move back: with 2 and 5 in the list, 3 goes in at index 1. Equal
            // distances keep the order of Running.
            into.Insert(at, new Hit(c, distance, ray.At(distance)));
        }
    }

    /// <summary>Every flat shape at a place.</summary>
    public static void At(float x, float y, LayerMask mask, List<Hit> into)
    {
        into.Clear();
        var point = new Vector3(x, y, 0);
        var all = Collider.Running;
        for (int i = 0; i < all.Count; i++)
            if (all[i] is { IsFlat: true } c && mask.Has(c.owner.Layer) && c.Contains(point)) into.Add(new Hit(c, 0, point));
    }
}
