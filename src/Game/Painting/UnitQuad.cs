namespace Corvel.Gameplay.Drawing;

/// <summary>The square on which a painted picture is shown: 1 by 1, as large as the object's scale.</summary>
[Needs(typeof(MeshHolder), typeof(MeshPainter))]
public sealed class UnitQuad : Component
{
    protected override void OnWake() => Get<MeshHolder>()!.Mesh = Mesh.Quad();
}
