/*
 * Holds the corners, triangles, colours and texture places of a shape, and tells the painters that
 * use it when any of them change. The setters store their data and end in Changed, which drops the
 * cached answers about the shape and reports each user's slot to DrawOrder. IsQuads and
 * IsRectangle work out their answers on first request and keep them until the next change. Arrays
 * given for corners, triangles and colours are kept, not copied, so their owner can still edit
 * them.
 */
namespace Corvel.Engine;

/// <summary>Corners and triangles, kept as stored.</summary>
public sealed class Mesh : Asset
{
    Vector3[] vertices = [];
    int[] triangles = [];
    Color[] colors = [];
    /// <summary>
    /// Eight channels, each null until set. Places are stored with four components, though the
    /// public accessors give and take two.
    /// </summary>
    readonly Vector4[]?[] uvs = new Vector4[8][];
    internal readonly List<MeshPainter> Users = [];
    /// <summary>
    /// Null means not yet checked since the last change.
    /// </summary>
    bool? isRectangle;
    bool? isQuads;

    public Mesh() { }

    public Mesh(string name) => Name = name;

    /// <summary>A square of side 1 around the origin.</summary>
    public static Mesh Quad(float width = 1, float height = 1) =>
        new("Quad")
        {
            Vertices =
            [
                new Vector3(-width / 2, -height / 2),
                new Vector3(width / 2, -height / 2),
                new Vector3(-width / 2, height / 2),
                new Vector3(width / 2, height / 2),
            ],
            Triangles = [0, 3, 1, 2, 3, 0],
            Uv = [new Vector2(0, 0), new Vector2(1, 0), new Vector2(0, 1), new Vector2(1, 1)],
        };

    public int VertexCount => vertices.Length;
    public Vector3[] Vertices
    {
        get => vertices;
        set
        {
            vertices = value;
            RecomputeBounds();
            Changed();
        }
    }
    public int[] Triangles
    {
        get => triangles;
        set
        {
            triangles = value;
            Changed();
        }
    }
    public Color[] Colors
    {
        get => colors;
        set
        {
            colors = value;
            Changed();
        }
    }
    public Vector2[] Uv
    {
        // Builds a new array on each read, so editing the result leaves the mesh as it was; assign
        // it back to apply the edit.
        get => uvs[0] is { } uv ? Array.ConvertAll(uv, v => (Vector2)v) : [];
        set
        {
            uvs[0] = Array.ConvertAll(value, v => (Vector4)v);
            Changed();
        }
    }

    internal Vector4[]? MainUv => uvs[0];

    public void GetUv(int channel, List<Vector2> into)
    {
        // The list is emptied even when the channel is unset, so no old values remain. A channel
        // outside 0 to 7 throws.
        into.Clear();
        if (uvs[channel] is { } uv)
            foreach (var v in uv)
                into.Add(v);
    }

    public void SetUv(int channel, List<Vector2> from)
    {
        uvs[channel] = [.. from.Select(v => (Vector4)v)];
        Changed();
    }

    /// <summary>Shows shared arrays, which stay as they are; nothing is copied.</summary>
    public void Set(Vector3[] corners, Vector4[] uv, int[] indices)
    {
        (vertices, uvs[0], triangles) = (corners, uv, indices);
        // Bounds follow the new corners before users are told. Colours are left as they were.
        RecomputeBounds();
        Changed();
    }

    /// <summary>Changes the colour of all corners without a new array.</summary>
    public void Fill(Color color)
    {
        // Only a different corner count needs a new array; otherwise the present one is
        // overwritten, including one that was passed in through Colors.
        if (colors.Length != vertices.Length)
            colors = new Color[vertices.Length];
        Array.Fill(colors, color);
        Changed();
    }

    public Box Bounds { get; set; }

    public void RecomputeBounds()
    {
        // Without corners there is no first one to start from, so the box is the default.
        if (vertices.Length == 0)
        {
            Bounds = default;
            return;
        }
        Vector3 min = vertices[0];
        Vector3 max = min;
        foreach (var v in vertices)
        {
            min = Vector3.Min(min, v);
            max = Vector3.Max(max, v);
        }
        Bounds = Box.FromMinMax(min, max);
    }

    public void Clear()
    {
        vertices = [];
        triangles = [];
        colors = [];
        Bounds = default;
        Array.Clear(uvs);
        Changed();
    }

    /// <summary>Call it after changing the arrays in place, so that the change shows.</summary>
    public void Changed()
    {
        // The cached answers go before the report, so whoever asks afterwards gets one for the new
        // data.
        isRectangle = isQuads = null;
        for (int i = 0; i < Users.Count; i++)
            DrawOrder.Report(Users[i].Slot, DrawOrder.News.Looks);
    }

    /// <summary>Four corners after four: bottom left, bottom right, top left, top right, with the usual triangles.</summary>
    internal bool IsQuads
    {
        get
        {
            return isQuads ??= Check();

            bool Check()
            {
                // Each four corners need six indices, so 8 corners must come with exactly 12.
                if (vertices.Length == 0 || vertices.Length % 4 != 0 || triangles.Length != vertices.Length / 4 * 6)
                    return false;
                // i / 6 is the quad, and the digit is the corner within it. For i = 8 that is quad
                // 1 and digit 1, so the index must be 4 + 1 = 5. The same triangles in another
                // order fail.
                for (int i = 0; i < triangles.Length; i++)
                    if (triangles[i] != i / 6 * 4 + "031230"[i % 6] - '0')
                        return false;
                return true;
            }
        }
    }

    /// <summary>One upright quad in one colour.</summary>
    internal bool IsRectangle
    {
        get
        {
            return isRectangle ??= Check();

            bool Check()
            {
                if (vertices.Length != 4 || !IsQuads || MainUv is not { Length: 4 } uv)
                    return false;
                if (colors.Length == 4 && !(colors[0].Equals(colors[1]) && colors[0].Equals(colors[2]) && colors[0].Equals(colors[3])))
                    return false;
                Vector3 a = vertices[0];
                Vector3 b = vertices[1];
                Vector3 c = vertices[2];
                Vector3 d = vertices[3];
                // Exact comparison: left and right corners share X, bottom and top corners share
                // Y, and all lie at Z 0. The texture places must line up the same way, so a turned
                // picture fails too.
                return a.Y == b.Y
                    && c.Y == d.Y
                    && a.X == c.X
                    && b.X == d.X
                    && uv[0].Y == uv[1].Y
                    && uv[2].Y == uv[3].Y
                    && uv[0].X == uv[2].X
                    && uv[1].X == uv[3].X
                    && a.Z == 0
                    && b.Z == 0
                    && c.Z == 0
                    && d.Z == 0;
            }
        }
    }

    protected internal override Asset Duplicate()
    {
        // Triangles and colours go straight to the fields; corners go through the property, which
        // also computes the bounds.
        var copy = new Mesh(Name)
        {
            triangles = [.. triangles],
            colors = [.. colors],
            Vertices = [.. vertices],
        };
        // Filling the channels after that needs no further report, as the copy has no users and no
        // cached answers yet.
        for (int i = 0; i < 8; i++)
            copy.uvs[i] = uvs[i] is { } uv ? [.. uv] : null;
        return copy;
    }
}
