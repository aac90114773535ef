/*
 * Gives the drawing tests a host, a hidden window, a target and a camera, with helpers to build
 * squares, materials and small pictures. A test places squares, then calls Look or Quarters, which
 * draw through Eye and read Target back. Pixel (32, 32) is the world's origin, with y going up.
 * Dispose ends a test and also fails it if the graphics reported an error.
 */
namespace Corvel.Engine.Tests.Drawing;

/// <summary>A hidden window and a camera that looks at 64 x 64 units and draws them into as many pixels.</summary>
public abstract class Studio : IDisposable
{
    protected readonly TestHost Host = new();
    /// <summary>
    /// Null where OpenGL is missing, so users have to allow for that. Fields are set up from top to
    /// bottom: the host is there before the window, and the window before the target.
    /// </summary>
    protected readonly GameWindow? Window = OpenGl.Missing is null ? new GameWindow("Test", 1024, 768, offscreen: true) : null;
    protected readonly TargetTexture Target = new(64, 64);
    protected readonly Camera Eye = new SceneObject("Camera").Add<Camera>();

    protected Studio()
    {
        Eye.Target = Target;
        Eye.OrthographicSize = 32;
        Eye.Background = Color.Clear;
        Eye.Enabled = false;
        Eye.Transform.Position = new Vector3(0, 0, -500);
    }

    public void Dispose()
    {
        // The error is fetched while the window still exists but asserted last, so that a failure
        // does not keep window and host from being released. Another kind of device gives null and
        // passes.
        string? fault = (Graphics.Device as OpenGlGraphics)?.Error;
        Window?.Dispose();
        Host.Dispose();
        Assert.Null(fault);
        GC.SuppressFinalize(this);
    }

    protected static MeshPainter Square(Material material, float size = 64, Vector3 at = default)
    {
        var painter = new SceneObject("Square").Add<MeshPainter>();
        painter.Get<MeshHolder>()!.Mesh = Mesh.Quad(size, size);
        painter.SharedMaterial = material;
        painter.Transform.Position = at;
        return painter;
    }

    protected static MeshPainter Square(Color color, float size = 64, Vector3 at = default) =>
        Square(new Material { Color = color }, size, at);

    /// <summary>
    /// An unknown name throws at once, so a misspelt shader is not mistaken for one that draws
    /// wrongly.
    /// </summary>
    protected static Material Named(string shader) =>
        new(Shaders.ByName("Corvel Studios/" + shader) ?? throw new ArgumentException(shader));

    protected static Texture Plain(byte r, byte g, byte b, byte a = 255) => new(1, 1, [r, g, b, a]);

    /// <summary>Bottom row first; letters are colours, a point is nothing.</summary>
    protected static Texture Drawn(params string[] rows)
    {
        // The first string sets the width, so the others should be as long. Drawn("R.", "..") is
        // red at lower left only.
        var texture = new Texture(rows[0].Length, rows.Length);
        for (int y = 0; y < rows.Length; y++)
        for (int x = 0; x < rows[y].Length; x++)
            texture[x, y] = rows[y][x] switch
            {
                'R' => new(255, 0, 0),
                'G' => new(0, 255, 0),
                'B' => new(0, 0, 255),
                'W' => new(255, 255, 255),
                'K' => new(0, 0, 0),
                'M' => new(128, 128, 128),
                _ => new(0, 0, 0, 0),
            };
        return texture;
    }

    protected Texture Look()
    {
        Eye.Draw();
        return Target.Read();
    }

    /// <summary>Whether something is seen in the middle of each of the four quarters, lower left, lower right, upper left, upper right.</summary>
    protected string Quarters()
    {
        var seen = Look();
        // Alpha must be above 127, so a faint remainder counts as nothing.
        return string.Concat(new[] { (16, 16), (48, 16), (16, 48), (48, 48) }.Select(p => seen[p.Item1, p.Item2].A > 127 ? 'x' : '.'));
    }

    protected static void Near(Color32 expected, Color32 actual, int by = 2) =>
        Assert.True(
            Math.Abs(expected.R - actual.R) <= by
                && Math.Abs(expected.G - actual.G) <= by
                && Math.Abs(expected.B - actual.B) <= by
                && Math.Abs(expected.A - actual.A) <= by,
            $"{actual} is not {expected}"
        );
}
