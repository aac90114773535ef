namespace Corvel.Engine;

/// <summary>An open line; it has no inside.</summary>
public sealed class FlatEdge : FlatCollider
{
    public Vector2[] Points = [];

    public override Box Bounds => BoundsOf(Points);

    internal override bool Holds(Vector3 point) => false;
}
