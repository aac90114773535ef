namespace Corvel.Engine;

/// <summary>Holds the mesh that the painter beside it draws.</summary>
public sealed class MeshHolder : Component
{
    [Authored] Mesh? mesh;

    public Mesh? Mesh
    {
        get => mesh == null ? null : mesh;
        set
        {
            if (ReferenceEquals(mesh, value)) return;
            var painter = Owner.Get<MeshPainter>();
            if (painter is not null) mesh?.Users.Remove(painter);
            mesh = value;
            if (painter is not null) mesh?.Users.Add(painter);
            painter?.Look();
        }
    }
}

/// <summary>Draws the mesh of the holder beside it.</summary>
[Needs(typeof(MeshHolder))]
public sealed class MeshPainter : Renderer
{
    MeshHolder? holder;

    Mesh? Mesh => (holder is { IsDestroyed: false } ? holder : holder = owner.Get<MeshHolder>())?.Mesh;

    internal void Look() => DrawOrder.Report(Slot, DrawOrder.News.Looks);

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        if (Mesh is { } mesh && !mesh.Users.Contains(this)) mesh.Users.Add(this);
    }

    protected internal override void OnDestroyed()
    {
        base.OnDestroyed();
        holder?.Mesh?.Users.Remove(this);
    }

    public override Box Bounds => Mesh is { } mesh && mesh.VertexCount > 0 ? WorldBox(Transform, mesh.Bounds) : new Box(Transform.Position, Vector3.Zero);

    internal static Box WorldBox(Transform at, Box local)
    {
        ref readonly var w = ref at.World;
        var e = local.Extents;
        var extents = new Vector3(
            MathF.Abs(w.XX * e.X) + MathF.Abs(w.YX * e.Y) + MathF.Abs(w.ZX * e.Z),
            MathF.Abs(w.XY * e.X) + MathF.Abs(w.YY * e.Y) + MathF.Abs(w.ZY * e.Z),
            MathF.Abs(w.XZ * e.X) + MathF.Abs(w.YZ * e.Y) + MathF.Abs(w.ZZ * e.Z));
        return new Box { Center = w.Point(local.Center), Extents = extents };
    }

    internal override bool IsSprite(out Rectangle r)
    {
        r = default;
        if (Mesh is not { IsRectangle: true } mesh || Drawn is not { } material) return false;
        var v = mesh.Vertices;
        var uv = mesh.MainUv!;
        Vector2 scale = material.MainScale, offset = material.MainOffset;
        r = new Rectangle
        {
            Left = v[0].X, Bottom = v[0].Y, Right = v[3].X, Top = v[3].Y,
            U0 = uv[0].X * scale.X + offset.X, V0 = uv[0].Y * scale.Y + offset.Y, U1 = uv[3].X * scale.X + offset.X, V1 = uv[3].Y * scale.Y + offset.Y,
            Color = Vertex.Pack(mesh.Colors.Length == 4 ? mesh.Colors[0] * material.Color : material.Color),
        };
        return true;
    }

    internal override unsafe void Write(Batch batch)
    {
        if (Mesh is not { } mesh || Drawn is not { } material || material.Color.A <= 0) return;
        var v = mesh.Vertices;
        var triangles = mesh.Triangles;
        var colors = mesh.Colors;
        var uv = mesh.MainUv ?? [];
        Vector2 scale = material.MainScale, offset = material.MainOffset;
        ref readonly var w = ref Transform.World;
        uint plain = Vertex.Pack(material.Color);
        Vertex At(int i, in Affine w)
        {
            var p = v[i];
            var t = i < uv.Length ? uv[i] : default;
            return new Vertex(w.XX * p.X + w.YX * p.Y + w.ZX * p.Z + w.X, w.XY * p.X + w.YY * p.Y + w.ZY * p.Z + w.Y, t.X * scale.X + offset.X, t.Y * scale.Y + offset.Y,
                i < colors.Length ? Vertex.Pack(colors[i] * material.Color) : plain);
        }
        for (int i = 0; i + 2 < triangles.Length; i += 3)
        {
            int a = triangles[i], b = triangles[i + 1], c = triangles[i + 2];
            if ((uint)a >= v.Length || (uint)b >= v.Length || (uint)c >= v.Length) continue; // fewer corners than the old triangles speak of
            var to = batch.Take(1, material);
            to[0] = At(a, in w);
            to[1] = At(b, in w);
            to[2] = to[3] = At(c, in w);
        }
    }
}
