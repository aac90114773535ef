/*
 * A solid shape made of a mesh's triangles. Rays that hit the bounds are tested against each
 * triangle in world space and the nearest meeting counts; points are answered by the bounds alone.
 */
namespace Corvel.Engine;

public sealed class MeshShape : SolidCollider
{
    [Authored]
    Mesh? mesh;
    public Mesh? Mesh
    {
        get => mesh.Live;
        set => mesh = value;
    }
    public override Box Bounds =>
        Mesh is { VertexCount: > 0 } m ? MeshPainter.WorldBox(Transform, m.Bounds) : new Box(Transform.Position, Vector3.Zero);

    /// <summary>
    /// An empty mesh has a box of no size at the transform, which must not hold even that point.
    /// </summary>
    internal override bool Holds(Vector3 point) => Mesh is { VertexCount: > 0 } && Bounds.Contains(point);

    private protected override bool IsHitExactly(Ray ray, ref float distance)
    {
        if (Mesh is not { } m)
            return false;
        var (corners, triangles) = (m.Vertices, m.Triangles);
        ref readonly var w = ref Transform.World;
        float nearest = float.PositiveInfinity;
        // One or two indices left over at the end make no triangle and are not read.
        for (int i = 0; i + 2 < triangles.Length; i += 3)
        {
            int a = triangles[i];
            int b = triangles[i + 1];
            int c = triangles[i + 2];
            // The cast turns a negative index into a huge one, so one comparison covers both ends;
            // such triangles are skipped.
            if ((uint)a >= corners.Length || (uint)b >= corners.Length || (uint)c >= corners.Length)
                continue;
            if (Meets(ray, w.Point(corners[a]), w.Point(corners[b]), w.Point(corners[c]), out float at))
                nearest = MathF.Min(nearest, at);
        }
        // Replaces the distance to the bounds, which may lie well before the surface.
        distance = nearest;
        return nearest < float.PositiveInfinity;
    }

    /// <summary>From both sides, edges included.</summary>
    static bool Meets(Ray ray, Vector3 a, Vector3 b, Vector3 c, out float distance)
    {
        const float Edge = 1e-5f;
        distance = 0;
        Vector3 ab = b - a;
        Vector3 ac = c - a;
        Vector3 p = Vector3.Cross(ray.Direction, ac);
        float area = Vector3.Dot(ab, p);
        if (MathF.Abs(area) < 1e-9f)
            return false; // seen from the side
        var to = ray.Origin - a;
        float u = Vector3.Dot(to, p) / area;
        var q = Vector3.Cross(to, ab);
        float v = Vector3.Dot(ray.Direction, q) / area;
        distance = Vector3.Dot(ac, q) / area;
        // u and v are the shares of ab and ac that lead from a to the meeting point; a negative
        // distance is behind the origin.
        return u >= -Edge && v >= -Edge && u + v <= 1 + Edge && distance >= 0;
    }
}
