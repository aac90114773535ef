/*
 * A rectangle in the picture plane; points are tested in its own coordinates, so turning and
 * scaling count, with 1e-4 of tolerance.
 */
namespace Corvel.Engine;

public sealed class FlatBox : FlatCollider
{
    public Vector2 Size = Vector2.One;

    public override Box Bounds => MeshPainter.WorldBox(Transform, new Box(Offset, new Vector3(MathF.Abs(Size.X), MathF.Abs(Size.Y))));

    internal override bool Holds(Vector3 point) =>
        TryLocal(point, out var p) && MathF.Abs(p.X) <= MathF.Abs(Size.X) / 2 + 1e-4f && MathF.Abs(p.Y) <= MathF.Abs(Size.Y) / 2 + 1e-4f;
}
