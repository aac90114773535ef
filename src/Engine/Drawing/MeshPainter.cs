namespace Corvel.Engine;

/// <summary>Draws the mesh of the holder beside it.</summary>
[Needs(typeof(MeshHolder))]
public sealed class MeshPainter : Renderer
{
    MeshHolder? holder;
    Mesh? followed; // which tells this renderer of its changes

    Mesh? Mesh => (holder is { IsDestroyed: false } ? holder : holder = owner.Get<MeshHolder>())?.Mesh;

    internal void Follow()
    {
        var next = IsRunning ? Mesh : null;
        if (!ReferenceEquals(followed, next))
        {
            followed?.Users.Remove(this);
            next?.Users.Add(this);
            followed = next;
        }
        LooksChanged();
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        Follow();
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        Follow();
    }

    public override Box Bounds =>
        Mesh is { } mesh && mesh.VertexCount > 0 ? WorldBox(Transform, mesh.Bounds) : new Box(Transform.Position, Vector3.Zero);

    internal static Box WorldBox(Transform at, Box local)
    {
        ref readonly var w = ref at.World;
        var e = local.Extents;
        var extents = new Vector3(
            MathF.Abs(w.XX * e.X) + MathF.Abs(w.YX * e.Y) + MathF.Abs(w.ZX * e.Z),
            MathF.Abs(w.XY * e.X) + MathF.Abs(w.YY * e.Y) + MathF.Abs(w.ZY * e.Z),
            MathF.Abs(w.XZ * e.X) + MathF.Abs(w.YZ * e.Y) + MathF.Abs(w.ZZ * e.Z)
        );
        return new Box { Center = w.Point(local.Center), Extents = extents };
    }

    internal override bool IsSprite(out Rectangle r)
    {
        r = default;
        if (DrawnCount != 1 || Mesh is not { IsRectangle: true } mesh || Drawn is not { } material)
            return false;
        var v = mesh.Vertices;
        var uv = mesh.MainUv!;
        Vector2 scale = material.MainScale;
        Vector2 offset = material.MainOffset;
        r = new Rectangle
        {
            Left = v[0].X,
            Bottom = v[0].Y,
            Right = v[3].X,
            Top = v[3].Y,
            U0 = uv[0].X * scale.X + offset.X,
            V0 = uv[0].Y * scale.Y + offset.Y,
            U1 = uv[3].X * scale.X + offset.X,
            V1 = uv[3].Y * scale.Y + offset.Y,
            Color = Vertex.Pack(mesh.Colors.Length == 4 ? mesh.Colors[0] * material.Color : material.Color),
        };
        return true;
    }

    internal override void Write(Batch batch)
    {
        if (Mesh is { } mesh)
            for (int i = 0; i < DrawnCount; i++)
                if (DrawnAt(i) is { Color.A: > 0 } material)
                    Write(batch, mesh, material);
    }

    unsafe void Write(Batch batch, Mesh mesh, Material material)
    {
        var writer = new CornerWriter(mesh, material, in Transform.World);
        if (mesh.IsQuads)
        {
            for (int i = 0; i < mesh.VertexCount; i += 4)
            {
                var to = batch.Take(1, material);
                for (int corner = 0; corner < 4; corner++)
                    to[corner] = writer.At(i + corner);
            }
            return;
        }
        var triangles = mesh.Triangles;
        for (int i = 0; i + 2 < triangles.Length; i += 3)
        {
            int a = triangles[i];
            int b = triangles[i + 1];
            int c = triangles[i + 2];
            if ((uint)Math.Max(a, Math.Max(b, c)) >= mesh.VertexCount)
                continue; // fewer corners than the old triangles speak of
            var to = batch.Take(1, material);
            to[0] = writer.At(a);
            to[1] = writer.At(b);
            to[2] = to[3] = writer.At(c);
        }
    }

    readonly ref struct CornerWriter(Mesh mesh, Material material, ref readonly Affine world)
    {
        readonly Vector3[] places = mesh.Vertices;
        readonly Vector4[]? uv = mesh.MainUv;
        readonly Color[] colors = mesh.Colors;
        readonly Color tint = material.Color;
        readonly uint plain = Vertex.Pack(material.Color);
        readonly Vector2 scale = material.MainScale;
        readonly Vector2 offset = material.MainOffset;
        readonly ref readonly Affine w = ref world;

        public Vertex At(int i)
        {
            var p = places[i];
            var t = i < uv?.Length ? uv[i] : default;
            return new Vertex(
                w.XX * p.X + w.YX * p.Y + w.ZX * p.Z + w.X,
                w.XY * p.X + w.YY * p.Y + w.ZY * p.Z + w.Y,
                t.X * scale.X + offset.X,
                t.Y * scale.Y + offset.Y,
                i < colors.Length ? Vertex.Pack(colors[i] * tint) : plain
            );
        }
    }
}
