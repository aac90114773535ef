namespace Corvel.Rendering;

/// <summary>Gives its object a flat square of one unit to paint on.</summary>
[Needs(typeof(MeshHolder))]
public sealed class FlatPicture : Component
{
    protected override void OnWake() => Get<MeshHolder>()!.Mesh ??= Mesh.Quad();
}
