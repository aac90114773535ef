namespace Corvel.Flow.LoadingScreens;

/// <summary>A mesh of side 1 around the origin that fades out towards one side.</summary>
sealed class SoftEdgedSquare
{
    const int CornersOfBoth = 8;
    static readonly int[] s_triangles = [0, 3, 1, 2, 3, 0, 4, 7, 5, 6, 7, 4];

    readonly Vector2 _side;
    readonly Vector2 _across;
    readonly Vector3[] _corners = new Vector3[CornersOfBoth];
    readonly Vector4[] _places = new Vector4[CornersOfBoth];

    /// <param name="side">Of length 1, along an axis.</param>
    public SoftEdgedSquare(Vector2 side)
    {
        _side = side / 2;
        _across = new Vector2(_side.Y, _side.X);
        Fade(1);
        Mesh.Colors = Array.ConvertAll(_corners, c => Color.White.WithAlpha(0.5f - Vector2.Dot((Vector2)c, side)));
        Array.Fill(Mesh.Colors, Color.White, 0, CornersOfBoth / 2);
    }

    public Mesh Mesh { get; } = new("SoftEdgedSquare");

    /// <param name="width">Of the part that fades, from 0 to 1.</param>
    public void Fade(float width)
    {
        var seam = _side * (1 - 2 * width);
        Lay(0, -_side, seam);
        Lay(CornersOfBoth / 2, seam, _side);
        Mesh.Set(_corners, _places, s_triangles);
    }

    void Lay(int first, Vector2 from, Vector2 to)
    {
        var (a, b) = (from - _across, to + _across);
        var (low, high) = (Vector2.Min(a, b), Vector2.Max(a, b));
        for (int i = 0; i < CornersOfBoth / 2; i++)
        {
            var corner = new Vector2(i % 2 == 0 ? low.X : high.X, i < 2 ? low.Y : high.Y);
            _corners[first + i] = (Vector3)corner;
            _places[first + i] = new Vector4(corner.X + 0.5f, corner.Y + 0.5f, 0, 0);
        }
    }
}
