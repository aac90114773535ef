/*
 * A box that rays hit exactly even when it is turned: after the world bounds are hit, the ray is
 * taken into the box's own space and tested there.
 */
namespace Corvel.Engine;

public sealed class BoxShape : SolidCollider
{
    public Vector3 Center;
    public Vector3 Size = Vector3.One;

    Box Local => new(Center, new Vector3(MathF.Abs(Size.X), MathF.Abs(Size.Y), MathF.Abs(Size.Z)));
    public override Box Bounds => MeshPainter.WorldBox(Transform, Local);

    private protected override bool IsHitExactly(Ray ray, ref float distance)
    {
        var (w, local) = (Transform.World, Local);
        if (w.XY == 0 && w.XZ == 0 && w.YX == 0 && w.YZ == 0 && w.ZX == 0 && w.ZY == 0)
            return true; // upright: the bounds are the shape
        // A zero depth row has no inverse, so a unit depth across the picture stands in and the
        // box becomes a flat plate.
        if (w.ZX == 0 && w.ZY == 0 && w.ZZ == 0) // scaled in the picture only
        {
            var depth = Vector3.Cross(new Vector3(w.XX, w.XY, w.XZ), new Vector3(w.YX, w.YY, w.YZ)).Normalized;
            w.ZX = depth.X;
            w.ZY = depth.Y;
            w.ZZ = depth.Z;
            local.Center.Z = 0;
            local.Extents.Z = 0;
        }
        var back = w.Inverse;
        var way = back.Direction(ray.Direction);
        float stretch = way.Length;
        if (stretch == 0 || !local.Hit(new Ray(back.Point(ray.Origin), way), out distance))
            return false;
        // Back to world units: at scale 2 a unit direction shrinks to 0.5, so 3 local units are 6.
        distance /= stretch;
        return true;
    }
}
