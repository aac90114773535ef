namespace Corvel.Engine;

public sealed class BoxShape : SolidCollider
{
    public Vector3 Center;
    public Vector3 Size = Vector3.One;

    Box Local => new(Center, new Vector3(MathF.Abs(Size.X), MathF.Abs(Size.Y), MathF.Abs(Size.Z)));
    public override Box Bounds => MeshPainter.WorldBox(Transform, Local);

    private protected override bool IsHitExactly(Ray ray, ref float distance)
    {
        ref readonly var w = ref Transform.World;
        if (w.XY == 0 && w.XZ == 0 && w.YX == 0 && w.YZ == 0 && w.ZX == 0 && w.ZY == 0) return true; // upright: the bounds are the shape
        var back = w.Inverse;
        if (back.XX == 0 && back.YX == 0 && back.ZX == 0) return true; // an axis is squashed to nothing
        var way = back.Direction(ray.Direction);
        float stretch = way.Length;
        if (!Local.Hit(new Ray(back.Point(ray.Origin), way), out distance)) return false;
        distance /= stretch;
        return true;
    }
}
