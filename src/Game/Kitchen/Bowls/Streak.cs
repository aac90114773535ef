/*
 * Bends a flat picture into a swirl by moving the points of a fine grid. The constructor swaps the
 * picture's four-cornered mesh for that grid and keeps the undistorted points; DrawOut turns them
 * about the middle of the surface and writes the result into the mesh's array.
 */
namespace Corvel.QZB;

/// <summary>A picture on a stirred surface: what lies nearer to the middle goes ahead, and so draws it out.</summary>
public sealed class Streak
{
    const int Cells = 20;

    readonly CorvelSprite _picture;
    readonly Vector3[] _whole = new Vector3[(Cells + 1) * (Cells + 1)];
    readonly Vector3[] _drawnOut = new Vector3[(Cells + 1) * (Cells + 1)];

    public Streak(CorvelSprite picture)
    {
        _picture = picture;
        if (picture.SpriteMesh is not { VertexCount: 4 } mesh)
            return;
        var corners = mesh.Vertices;
        var uv = mesh.Uv;
        var uvs = new Vector4[_whole.Length];
        var indices = new int[Cells * Cells * 6];
        for (int i = 0; i < _whole.Length; i++)
        {
            var (row, column) = Math.DivRem(i, Cells + 1);
            float x = (float)column / Cells;
            float y = (float)row / Cells;
            _whole[i] = Vector3.Lerp(Vector3.Lerp(corners[0], corners[1], x), Vector3.Lerp(corners[2], corners[3], x), y);
            uvs[i] = (Vector4)Vector2.Lerp(Vector2.Lerp(uv[0], uv[1], x), Vector2.Lerp(uv[2], uv[3], x), y);
        }
        for (int cell = 0; cell < Cells * Cells; cell++)
        {
            // Rows hold 21 points but 20 cells: cell 25 is row 1, column 5, so its corner is point
            // 26 and the one above it 47.
            int corner = cell / Cells * (Cells + 1) + cell % Cells;
            int above = corner + Cells + 1;
            int i = cell * 6;
            (indices[i], indices[i + 1], indices[i + 2]) = (corner, above + 1, corner + 1);
            (indices[i + 3], indices[i + 4], indices[i + 5]) = (above, above + 1, corner);
        }
        _whole.CopyTo(_drawnOut, 0);
        // DrawOut writes into this same array and then only reports the change, so the array
        // itself is handed over, not a copy.
        mesh.Set(_drawnOut, uvs, indices);
        picture.UpdateColors();
    }

    public float Alpha
    {
        set
        {
            if (_picture.Alpha != value)
                _picture.Alpha = value;
        }
    }

    /// <summary>
    /// Turns by so many radians for each unit that lies nearer to the middle of a surface than the given place, on circles
    /// that are seen as flat as this.
    /// </summary>
    public void DrawOut(Transform surface, Vector2 place, float flatness, float radians)
    {
        // Also passes over pictures that the constructor left without a grid.
        if (_picture.SpriteMesh is not { } mesh || mesh.VertexCount != _whole.Length)
            return;
        var at = _picture.Transform;
        Vector2 origin = surface.ToLocal(at.Position);
        Vector2 across = (Vector2)surface.ToLocal(at.ToWorld(Vector3.Right)) - origin;
        Vector2 up = (Vector2)surface.ToLocal(at.ToWorld(Vector3.Up)) - origin;
        // Zero when the picture is squashed to a line or point; the way back into its own space
        // would then divide by zero.
        float area = across.X * up.Y - across.Y * up.X;
        if (area == 0)
            return;
        float home = new Vector2(place.X, place.Y / flatness).Length;
        for (int i = 0; i < _whole.Length; i++)
        {
            // Starts from the undistorted point, so radians is the whole twist so far and not a
            // step to add.
            var corner = _whole[i];
            var from = origin + across * corner.X + up * corner.Y;
            var seenFromAbove = new Vector2(from.X, from.Y / flatness);
            // With home 2 and radians 0.5, a point at distance 1 turns by 0.5, one at 2 stays, and
            // one at 3 turns by -0.5. Distances are taken with Y divided by flatness, which makes
            // the seen ellipses circles.
            var (sin, cos) = MathF.SinCos((home - seenFromAbove.Length) * radians);
            var to =
                new Vector2(seenFromAbove.X * cos - seenFromAbove.Y * sin, (seenFromAbove.X * sin + seenFromAbove.Y * cos) * flatness)
                - origin;
            // Solves to = across * x + up * y for x and y, which brings the point back into the
            // picture's space.
            _drawnOut[i] = new Vector3((to.X * up.Y - to.Y * up.X) / area, (across.X * to.Y - across.Y * to.X) / area, corner.Z);
        }
        mesh.RecomputeBounds();
        mesh.Changed();
    }
}
