/*
 * A ball that rays hit on its true surface, once its bounding cube is hit.
 */
namespace Corvel.Engine;

public sealed class SphereShape : SolidCollider
{
    public Vector3 Center;
    public float Radius = 0.5f;

    float WorldRadius => Transform.WorldScale is var s ? Radius * MathF.Max(MathF.Abs(s.X), MathF.Max(MathF.Abs(s.Y), MathF.Abs(s.Z))) : 0;
    public override Box Bounds => new(Transform.ToWorld(Center), Vector3.One * (WorldRadius * 2));

    private protected override bool IsHitExactly(Ray ray, ref float distance)
    {
        var to = Transform.ToWorld(Center) - ray.Origin;
        float along = Vector3.Dot(to, ray.Direction);
        float radius = WorldRadius;
        // Squared distance from the centre to the ray's line, by Pythagoras; this needs a
        // direction of length 1.
        float gap = to.SquaredLength - along * along;
        if (gap > radius * radius)
            return false;
        // From inside the ball the entry lies behind the origin, so the distance becomes 0.
        distance = MathF.Max(0, along - MathF.Sqrt(radius * radius - gap));
        return true;
    }
}
