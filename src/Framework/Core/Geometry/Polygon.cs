/*
 * Turns a list of local vertices into a triangle mesh, a collider and point queries. Refresh, run
 * on waking and when Render is switched on, first triangulates by ear clipping and then builds the
 * mesh, which passes itself on to the collider. The stored indices are shared by the mesh, the
 * collider, IsInside and GetRandomPoint, and stay null when no triangulation was found. Changing
 * vertices alone rebuilds nothing, so a caller must follow with Refresh.
 */
namespace Corvel.Mathematics;

/// <summary>An outline that becomes a mesh and a collider for its object.</summary>
[Needs(typeof(MeshHolder), typeof(MeshPainter), typeof(MeshShape))]
public class Polygon : Component
{
    public bool Visible;
    public bool StretchUV;
    public bool InvertU;
    public bool InvertV;
    public bool HideHandles;
    public bool DragAround;
    public bool DisplayTriangulation;
    public Color Color = Color.White;
    /// <summary>
    /// An equilateral triangle with its corners on the unit circle, listed counter-clockwise.
    /// </summary>
    public List<Vector3> Vertices = [new(1, 0, 0), new(-0.5f, 0.8660254f, 0), new(-0.5f, -0.8660254f, 0)];
    /// <summary>
    /// Limits how many leading vertices are projected and given UVs.
    /// </summary>
    public int VerticesCount = 3;
    public PlaneType ProjectedPlane;
    public bool UseColliderDepth;
    /// <summary>
    /// Full thickness along local Z, half to each side; used only with UseColliderDepth.
    /// </summary>
    public float ColliderDepth = 1;

    [Authored]
    bool _render;

    int[]? _triangulationIndices;
    Vector2[]? _projectedVertices;

    public bool IsValid => _triangulationIndices is not null;
    public int[]? TriangulationIndices => _triangulationIndices;

    public bool Render
    {
        get => _render;
        set
        {
            // Refresh runs while _render is still false, and CreateMesh copies that into the
            // painter, so the painter has to be enabled afterwards.
            if (value && !_render)
                Refresh();
            Get<MeshPainter>()?.Enabled = value;
            _render = value;
        }
    }

    public float Length
    {
        get
        {
            float length = 0;
            // Sums world-space edges from first to last vertex; the closing edge back to the first
            // is not counted.
            for (int i = 1; i < Vertices.Count; i++)
                length += Vector3.Distance(ToWorldSpaceVertice(i - 1), ToWorldSpaceVertice(i));
            return length;
        }
    }

    protected override void OnWake() => Refresh();

    public void Refresh()
    {
        // Must come first, as CreateMesh returns at once without indices.
        Triangulate();
        CreateMesh();
    }

    public void SetVertice(int index, Vector2 vertice)
    {
        // An index out of range is ignored, and the vertex loses its former Z.
        if (index >= 0 && index < Vertices.Count)
            Vertices[index] = new Vector3(vertice.X, vertice.Y);
    }

    public void SetVertice(int index, Vector3 vertice) => SetVertice(index, (Vector2)vertice);

    public void Triangulate()
    {
        ProjectVertices();
        // Ears are cut in local X and Y, whatever ProjectedPlane says.
        _triangulationIndices = Triangulate([.. Vertices.Select(v => (Vector2)v)]);
    }

    public void ProjectVertices() => _projectedVertices = [.. Vertices.Take(VerticesCount).Select(v => ToVector2(ToWorldSpaceVertice(v)))];

    public Vector2 ToVector2(Vector3 vertice) => Plane.ToVector2(vertice, ProjectedPlane);

    public Vector3 ToWorldSpaceVertice(int index) => ToWorldSpaceVertice(Vertices[index]);

    public Vector3 ToWorldSpaceVertice(Vector3 vertice) => Transform.ToWorld(vertice);

    public Vector3 ToLocalSpaceVertice(Vector3 vertice) => Transform.ToLocal(vertice);

    public Vector3[] GetWorldSpaceVertices() => [.. Vertices.Select(ToWorldSpaceVertice)];

    public void CreateMesh()
    {
        // A failed triangulation leaves the existing mesh and collider as they were.
        if (_triangulationIndices is not { } triangles || Vertices.Count <= 2)
            return;
        var holder = Get<MeshHolder>()!;
        string name = Id.ToString();
        // The Id as name marks the mesh as this object's own; one with another name is replaced,
        // not overwritten.
        var mesh = holder.Mesh is { } old && old.Name == name ? old : new Mesh(name);
        mesh.Clear();
        var outline = Vertices.Take(VerticesCount).ToArray();
        float minX = outline.Min(v => v.X);
        float minY = outline.Min(v => v.Y);
        float width = outline.Max(v => v.X) - minX;
        float height = outline.Max(v => v.Y) - minY;
        // Dividing both axes by the smaller side keeps the texture's proportions: a 4 by 2 outline
        // gets u from 0 to 2 and v from 0 to 1, while StretchUV fits both to 0 to 1.
        float smaller = MathF.Min(width, height);
        mesh.Vertices = [.. Vertices];
        mesh.Uv =
        [
            .. outline.Select(v =>
            {
                float u = (v.X - minX) / (StretchUV ? width : smaller);
                float w = (v.Y - minY) / (StretchUV ? height : smaller);
                return new Vector2(InvertU ? 1 - u : u, InvertV ? 1 - w : w);
            }),
        ];
        mesh.Triangles = triangles;
        holder.Mesh = mesh;
        CreateCollider(mesh);
        Get<MeshPainter>()?.Enabled = Render;
    }

    public void CreateCollider(Mesh mesh)
    {
        var shape = Get<MeshShape>()!;
        if (UseColliderDepth)
        {
            var deep = shape.Mesh is { } old && old.Name == GetMeshColliderName() ? old : new Mesh(GetMeshColliderName());
            deep.Clear();
            int n = Vertices.Count;
            var half = new Vector3(0, 0, ColliderDepth / 2);
            // The near copy takes indices 0 to n - 1 and the far copy n to 2n - 1, which the
            // offsets below depend on.
            deep.Vertices = [.. Vertices.Select(v => v - half), .. Vertices.Select(v => v + half)];
            // Reversing the indices flips the winding, so the far cap faces the opposite way.
            List<int> triangles = [.. _triangulationIndices!, .. _triangulationIndices!.Reverse().Select(i => i + n)];
            for (int i = 0; i < n; i++)
            {
                int j = (i + 1) % n;
                // Two triangles close the wall along each edge. With n = 3 and i = 2, j wraps to 0
                // and they are 2, 5, 3 and 2, 3, 0.
                triangles.AddRange([i, n + i, n + j, i, n + j, j]);
            }
            deep.Triangles = [.. triangles];
            mesh = deep;
        }
        // Going through null makes the next assignment a change even when the same mesh object was
        // reused.
        shape.Mesh = null;
        shape.Mesh = mesh;
    }

    public string GetMeshColliderName() => Id + " (Collider)";

    public bool IsInside(Vector3 position)
    {
        if (_triangulationIndices is not { } t)
            return false;
        // Position is in world space; the vertices are projected afresh below, so a moved object
        // is tested where it is now.
        var p = ToVector2(position);
        // Triangulate returns clockwise triangles and Triangle.IsInside needs counter-clockwise
        // ones, hence the corners are read backwards.
        for (int i = 0; i + 2 < t.Length; i += 3)
            if (
                Triangle.IsInside(
                    ToVector2(ToWorldSpaceVertice(t[i + 2])),
                    ToVector2(ToWorldSpaceVertice(t[i + 1])),
                    ToVector2(ToWorldSpaceVertice(t[i])),
                    p
                )
            )
                return true;
        return false;
    }

    /// <summary>
    /// Uses the projection stored by the last ProjectVertices, so the point lies on ProjectedPlane
    /// in world space as of then.
    /// </summary>
    public Vector2 GetRandomPoint() => GetRandomPoint(_projectedVertices ?? [], _triangulationIndices);

    public static Vector2 GetRandomPoint(Vector2[] vertices, int[]? triangulationIndices)
    {
        // Without triangles the answer is a NaN pair, not an exception.
        if (triangulationIndices is not { Length: > 0 } t)
            return new Vector2(float.NaN, float.NaN);
        // Multiplying by 3 lands on the first index of a triangle; the choice takes no account of
        // its area.
        int i = Random.Range(0, t.Length / 3) * 3;
        return Triangle.GetRandomPoint(vertices[t[i]], vertices[t[i + 1]], vertices[t[i + 2]]);
    }

    /// <summary>
    /// Starts at (1, 0) and goes counter-clockwise without repeating the first point; a count of 4
    /// gives the axis directions.
    /// </summary>
    public static Vector3[] GenerateUnitCircle(int verticesCount) =>
        verticesCount <= 0
            ? []
            :
            [
                .. Enumerable
                    .Range(0, verticesCount)
                    .Select(i => new Vector3(MathF.Cos(MathF.Tau * i / verticesCount), MathF.Sin(MathF.Tau * i / verticesCount))),
            ];

    public static float ComputeArea(Vector2[] vertices)
    {
        float area = 0;
        // The pair starts with the last and first vertex, so the closing edge is included. The
        // result is signed: a counter-clockwise unit square gives 1, a clockwise one -1.
        for (int p = vertices.Length - 1, q = 0; q < vertices.Length; p = q++)
            area += vertices[p].X * vertices[q].Y - vertices[q].X * vertices[p].Y;
        return area / 2;
    }

    /// <summary>Cuts off ear after ear; none for an outline that crosses itself.</summary>
    public static int[]? Triangulate(Vector2[] vertices)
    {
        if (vertices.Length < 3)
            return null;
        List<int> left = [.. Enumerable.Range(0, vertices.Length)];
        List<int> found = [];
        // Snip accepts only left turns, so a clockwise outline is walked backwards.
        if (ComputeArea(vertices) <= 0)
            left.Reverse();
        int v = left.Count - 1;
        // Allows two rounds over the remaining vertices without finding an ear before giving up.
        for (int attempts = 2 * left.Count; left.Count > 2; attempts--)
        {
            if (attempts <= 0)
                return null;
            // Takes three neighbouring positions in left, wrapping at the end: four vertices start
            // with 3, 0, 1.
            int u = v >= left.Count ? 0 : v;
            v = u + 1 >= left.Count ? 0 : u + 1;
            int w = v + 1 >= left.Count ? 0 : v + 1;
            if (!Snip(vertices, u, v, w, left.Count, left))
                continue;
            found.AddRange([left[u], left[v], left[w]]);
            left.RemoveAt(v);
            // The extra 1 makes up for the decrement that follows.
            attempts = 2 * left.Count + 1;
        }
        // Flips each triangle to clockwise: for a counter-clockwise square 3, 0, 1, 1, 2, 3
        // becomes 3, 2, 1, 1, 0, 3.
        found.Reverse();
        return [.. found];
    }

    static bool Snip(Vector2[] vertices, int u, int v, int w, int n, List<int> vertexArray)
    {
        Vector2 a = vertices[vertexArray[u]];
        Vector2 b = vertices[vertexArray[v]];
        Vector2 c = vertices[vertexArray[w]];
        // Twice the signed area of the corner; a flat or right-turning one is no ear.
        if ((b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X) < float.Epsilon)
            return false;
        // Another remaining vertex inside or on the edge of the triangle also rules it out, since
        // cutting there would cross the outline.
        for (int p = 0; p < n; p++)
            if (p != u && p != v && p != w && Triangle.IsInside(a, b, c, vertices[vertexArray[p]]))
                return false;
        return true;
    }
}
