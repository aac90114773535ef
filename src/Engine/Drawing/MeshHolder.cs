namespace Corvel.Engine;

/// <summary>Holds the mesh that the painter beside it draws.</summary>
public sealed class MeshHolder : Component
{
    [Authored]
    Mesh? mesh;

    public Mesh? Mesh
    {
        get => mesh.Live;
        set
        {
            if (ReferenceEquals(mesh, value))
                return;
            mesh = value;
            Owner.Get<MeshPainter>()?.Follow();
        }
    }
}
