/*
 * Draws coloured squares through a camera into a small target, or paints straight into one, and
 * compares the pixels read back. Each test gets a new instance, and so its own host and window,
 * and builds its scene from the helpers Eye and Square. The target is 64 pixels wide and high for
 * 64 world units where the camera is used, so world 0 falls on pixel 32 and one unit is one pixel.
 */
namespace Corvel.Engine.Tests.Drawing;

/// <summary>Real pictures from a hidden window.</summary>
public sealed class PixelTests : IDisposable
{
    readonly TestHost host = new();
    readonly GameWindow window;

    public PixelTests()
    {
        window = new GameWindow("Test", 1024, 768, offscreen: true);
    }

    /// <summary>
    /// The field initialiser makes the host before the constructor opens the window; they are let
    /// go in reverse order.
    /// </summary>
    public void Dispose()
    {
        window.Dispose();
        host.Dispose();
    }

    /// <summary>
    /// The size is half the height seen: 32 shows -32 to 32. The camera is disabled, yet Draw still
    /// works, so a picture is made when a test asks for it.
    /// </summary>
    static Camera Eye(TargetTexture target, float size = 32)
    {
        var camera = new SceneObject("Camera").Add<Camera>();
        (camera.Target, camera.OrthographicSize, camera.Background, camera.Enabled) = (target, size, Color.Clear, false);
        // From here the camera looks towards larger z, so a smaller z is nearer.
        camera.Transform.Position = new Vector3(0, 0, -500);
        return camera;
    }

    static MeshPainter Square(Color color, float size = 16, Vector3 at = default, Shader? shader = null)
    {
        var painter = new SceneObject("Square").Add<MeshPainter>();
        // No MeshHolder is added here: adding the painter brings one along.
        painter.Get<MeshHolder>()!.Mesh = Mesh.Quad(size, size);
        painter.SharedMaterial = new Material(shader ?? Shaders.Plain) { Color = color };
        painter.Transform.Position = at;
        return painter;
    }

    [Fact]
    public void Nearer_things_cover_farther_ones_and_equal_depth_keeps_the_tree_order()
    {
        var target = new TargetTexture(64, 64);
        var camera = Eye(target);
        Square(Color.Red, 16, new Vector3(0, 0, 1));
        // Green is made later but stands farther away, so red must cover it.
        Square(Color.Green, 8, new Vector3(0, 0, 5));
        var blue = Square(Color.Blue, 8, new Vector3(12, 12, 0.001f));
        // It is 0.0001 farther than blue, which still counts as equal depth, so the later one in
        // the tree wins: yellow at 32 + 12 = 44.
        Square(Color.Yellow, 8, new Vector3(12, 12, 0.0011f));
        camera.Draw();
        var picture = target.Read();
        Assert.Equal(new Color32(255, 0, 0), picture[32, 32]);
        Assert.Equal(new Color32(0, 0, 0, 0), picture[2, 2]);
        Assert.Equal(new Color32(255, 235, 4), picture[44, 44]);
        // Blue moves to z = 0, now 0.0011 nearer than yellow, and that is enough to cover it.
        blue.Transform.Position -= new Vector3(0, 0, 0.001f);
        camera.Draw();
        Assert.Equal(new Color32(0, 0, 255), target.Read()[44, 44]);
    }

    [Fact]
    public void Every_shader_compiles_and_draws()
    {
        var target = new TargetTexture(64, 64);
        var camera = Eye(target);
        foreach (var shader in Shaders.All)
            foreach (bool tinted in (bool[])[false, true])
            {
                var square = Square(Color.White, 40, default, shader);
                square.SharedMaterial!.IsTinted = tinted;
                if (shader.Has("_CurrentZone")) square.SharedMaterial.SetFloat("_CurrentZone", 1);
                if (shader.Has("_MaskAlpha")) square.SharedMaterial.SetFloat("_MaskAlpha", 1);
                // Drawing stands outside the assertion, so the outline shader, excused from the
                // pixel check, is drawn as well.
                camera.Draw();
                Assert.True(shader.Name.EndsWith("Zone Outline") || target.Read()[32, 32].A > 200, shader.Name);
                // A square left standing would fill the middle for the next shader and hide that
                // it draws nothing.
                EngineObject.DestroyNow(square.Owner);
            }
    }

    [Fact]
    public void Clipping_follows_the_world_and_greys_become_three_tones()
    {
        var target = new TargetTexture(64, 64);
        var camera = Eye(target);
        var square = Square(Color.White, 40, default, Shaders.ByName("Corvel Studios/Clip Height"));
        square.OwnMaterial!.SetFloat("_PositionTop", 0);
        camera.Draw();
        var picture = target.Read();
        // The square covers rows 12 to 52 and is cut at world height 0, row 32: row 20 stays and
        // row 44 goes.
        Assert.Equal((255, 0), (picture[32, 20].A, picture[32, 44].A));
        // Black becomes a dark red and middle grey the full colour. The square's left half, from
        // column 12, shows the black pixel and its right half, up to 52, the grey one.
        square.SharedMaterial = new Material { IsTinted = true, Color = Color.Red, MainTexture = new Texture(2, 1, [0, 0, 0, 255, 128, 128, 128, 255]) };
        camera.Draw();
        picture = target.Read();
        Assert.True(picture[14, 32] is { R: < 150, G: < 10 });
        Assert.True(picture[50, 32] is { R: > 245, G: < 10 });
    }

    [Fact]
    public void Own_materials_leave_others_alone_and_blocks_leave_the_shared_one()
    {
        var target = new TargetTexture(64, 64);
        var camera = Eye(target);
        Square(Color.Red, 16, new Vector3(-20, 0));
        var right = Square(Color.Red, 16, new Vector3(20, 0));
        // Both squares now share the left one's material. OwnMaterial then gives the right one a
        // copy, so blue does not reach the left.
        right.SharedMaterial = SceneObject.FindAll<MeshPainter>()[0].SharedMaterial;
        right.OwnMaterial!.Color = Color.Blue;
        camera.Draw();
        var picture = target.Read();
        Assert.Equal((255, 255), (picture[12, 32].R, picture[52, 32].B));
        // A block outranks the material while drawing but does not write to it: green is seen, and
        // the material still says blue.
        var block = new PropertyBlock();
        block.SetColor("_Color", Color.Green);
        right.Block = block;
        camera.Draw();
        Assert.Equal(new Color32(0, 255, 0), target.Read()[52, 32]);
        Assert.Equal(Color.Blue, right.SharedMaterial!.Color);
    }

    [Fact]
    public void Pictures_stay_upright_and_keep_their_alpha_through_a_file()
    {
        var picture = new Texture(2, 2, [255, 0, 0, 255, 0, 255, 0, 128, 0, 0, 255, 64, 0, 0, 0, 0]);
        var back = Texture.FromBytes(picture.ToPng())!;
        Assert.Equal(picture.Pixels[..12], back.Pixels[..12]);
        var target = new TargetTexture(64, 64);
        Paint.Picture(target, back, new Area(0, 0, 64, 64), Color.White);
        var drawn = target.Read();
        Assert.Equal(new Color32(255, 0, 0), drawn[4, 4]);
        Assert.InRange(drawn[4, 60].B, 250, 255);
        // The upper left shows the third pixel with its alpha of 64, give or take 2.
        Assert.InRange(drawn[4, 60].A, 62, 66);
        Assert.Null(Texture.FromBytes([1, 2, 3]));
        Assert.Throws<ArgumentOutOfRangeException>(() => target.Read(new AreaInt(60, 0, 10, 10)));
    }

    [Fact]
    public void Strokes_are_there_when_the_call_returns()
    {
        var target = new TargetTexture(32, 32);
        target.Clear(Color.Clear);
        var brush = new Material();
        // The colour travels in the corners here, not in the brush. A stamp is 8 wide, so the one
        // at 28 ends at 36, past the target's 32.
        void Stamp(float x, Color color) { uint c = Vertex.Pack(color); Paint.Quads(target, brush, [new(x, 8, 0, 0, c), new(x + 8, 8, 1, 0, c), new(x, 16, 0, 1, c), new(x + 8, 16, 1, 1, c)]); }
        Stamp(28, Color.Red);
        Stamp(4, Color.Red);
        Assert.Equal((255, 255, 0), (target.Read()[30, 10].R, target.Read()[6, 10].A, target.Read()[20, 10].A));
        // A source factor of 0 keeps the stamp's white out and clears what lies under it; the
        // stroke at 28 is not touched.
        brush.SetInt("_SrcBlend", 0);
        Stamp(4, Color.White);
        Assert.Equal((0, 255), (target.Read()[6, 10].A, target.Read()[30, 10].A));
    }
}
