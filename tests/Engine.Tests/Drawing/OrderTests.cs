/*
 * Checks what covers what, and which material a renderer ends up using, by reading single pixels
 * of small rendered scenes. Squares and lines are placed in the world, Look renders them, and its
 * result is indexed by x and y with the world's origin at (32, 32), so a thing at (12, 12) is
 * found at [44, 44]. A smaller Z is nearer. Many tests change the scene and look again, so later
 * expectations build on the state left by earlier steps.
 */
namespace Corvel.Engine.Tests.Drawing;

public sealed class OrderTests : Studio
{
    [PictureFact]
    public void Nearer_things_cover_farther_ones_and_equal_depth_keeps_the_tree_order()
    {
        Square(Color.Red, 16, new Vector3(0, 0, 1));
        Square(Color.Green, 8, new Vector3(0, 0, 5));
        var blue = Square(Color.Blue, 8, new Vector3(12, 12, 0.001f));
        // White is farther by only 0.0001, which counts as equal depth, so being later in the tree
        // puts it on top.
        Square(Color.White, 8, new Vector3(12, 12, 0.0011f));
        var seen = Look();
        Assert.Equal((new Color32(255, 0, 0), new Color32(0, 0, 0, 0)), (seen[32, 32], seen[2, 2]));
        Assert.Equal(new Color32(255, 255, 255), seen[44, 44]);
        // Now blue is nearer by 0.0011, enough to outweigh the tree order.
        blue.Transform.Position -= new Vector3(0, 0, 0.001f);
        Assert.Equal(new Color32(0, 0, 255), Look()[44, 44]);
        // With false the local position is kept, so blue takes on its new parent's depth of 50 and
        // falls behind white.
        blue.Transform.MoveUnder(new SceneObject("Far") { Transform = { Position = new Vector3(0, 0, 50) } }.Transform, false);
        Assert.Equal(new Color32(255, 255, 255), Look()[44, 44]);
    }

    [PictureFact]
    public void All_renderers_of_an_object_follow_it_also_when_something_lies_between_them()
    {
        var square = Square(Color.Red, 8, new Vector3(-20, 0));
        var line = square.Owner.Add<LineStrip>();
        line.SharedMaterial = new Material { Color = Color.Blue };
        // The points are relative to the square's object, so the line has to move along when only
        // that object is moved.
        line.WorldSpace = false;
        line.Width = 8;
        line.SetPoints([new Vector3(-4, 16, -10), new Vector3(4, 16, -10)]);
        // Lies in depth between the square at 0 and the line at -10, so the two renderers of one
        // object cannot be drawn next to each other.
        Square(Color.Green, 8, new Vector3(-20, 16, -5));
        Assert.Equal(new Color32(0, 0, 255), Look()[12, 48]);
        square.Transform.Position = new Vector3(20, 0);
        var seen = Look();
        Assert.Equal((new Color32(255, 0, 0), new Color32(0, 0, 255), new Color32(0, 255, 0)), (seen[52, 32], seen[52, 48], seen[12, 48]));
    }

    [PictureFact]
    public void A_moved_thing_is_drawn_where_it_stands_whatever_moves_before_or_after_it()
    {
        var square = Square(Color.Red, 8).Transform;
        var carrier = new SceneObject("Carrier").Transform;
        // The cases build on each other: each move starts from the transforms the previous one
        // left, with a picture drawn in between.
        square.MoveUnder(carrier);
        (string Case, Action Move, int X, int Y)[] moves =
        [
            ("alone", () => square.LocalPosition = new Vector3(20, 0), 52, 32),
            ("in front", () => square.LocalPosition = new Vector3(-20, 0, -5), 12, 32),
            (
                "after its carrier turned",
                () =>
                {
                    carrier.LocalAngle = 90;
                    // A quarter turn takes (20, 0) to (0, 20), hence the pixel (32, 52).
                    square.LocalPosition = new Vector3(20, 0);
                },
                32,
                52
            ),
            (
                "before its carrier moved",
                () =>
                {
                    square.LocalPosition = default;
                    carrier.Position = new Vector3(20, 20);
                },
                52,
                52
            ),
            ("with something below it", () => new SceneObject("Rider", square.Owner).Transform.Position = default, 52, 52),
            ("and again", () => square.LocalPosition = new Vector3(0, 40), 12, 52),
        ];
        foreach (var (name, move, x, y) in moves)
        {
            move();
            var seen = Look();
            Assert.True(seen[x, y].R == 255, name);
            // The transform must agree with the picture, so a wrong pixel can be told from a wrong
            // position.
            Assert.True(Vector2.Distance(new Vector2(x - 32, y - 32), square.Position) < 0.001f, name);
        }
    }

    [PictureFact]
    public void Own_materials_leave_others_alone_and_blocks_leave_the_shared_one()
    {
        var left = Square(Color.Red, 16, new Vector3(-20, 0));
        var right = Square(left.SharedMaterial!, 16, new Vector3(20, 0));
        var shared = left.SharedMaterial!;
        // Reading OwnMaterial gives this renderer a material of its own, so the left square, which
        // had the same one, stays red.
        right.OwnMaterial!.Color = Color.Blue;
        var seen = Look();
        Assert.Equal((255, 255), (seen[12, 32].R, seen[52, 32].B));
        right.SharedMaterial = shared;
        var block = new PropertyBlock();
        block.SetColor("_Color", Color.Green);
        right.Block = block;
        // Changing the block after it was assigned has no effect; the renderer keeps the values
        // from the moment of assignment.
        block.SetColor("_Color", Color.White);
        Assert.Equal(new Color32(0, 255, 0), Look()[52, 32]);
        shared.MainTexture = Plain(255, 128, 255);
        Assert.Equal(new Color32(0, 128, 0), Look()[52, 32]); // the rest still comes from the shared one
        right.Block = null;
        // Without the block the shared red is back, and the texture's 255, 128, 255 leaves red
        // untouched.
        Assert.Equal(new Color32(255, 0, 0), Look()[52, 32]);
        Assert.Equal(Color.Red, shared.Color);
    }

    [Fact]
    public void An_own_material_dies_with_its_renderer_unless_another_one_took_it()
    {
        var first = Square(Color.Red);
        var second = Square(Color.Red);
        var third = Square(Color.Red);
        // Three ways to come by a material: made by the renderer and kept there, made by it but
        // then given to another square, and made outside and assigned.
        var (own, given, set) = (first.OwnMaterial!, second.OwnMaterial!, new Material());
        Square(given);
        third.OwnMaterial = set;
        Assert.Same(set, third.OwnMaterial);
        foreach (var painter in (MeshPainter[])[first, second, third])
            EngineObject.DestroyNow(painter.Owner);
        // The variables still hold references; a destroyed object compares equal to null. Only the
        // material that nobody else took has died with its renderer.
        Assert.Equal((true, false, false), (own == null, given == null, set == null));
    }

    [PictureFact]
    public void Solid_pictures_hide_what_is_behind_them_until_they_fade()
    {
        Square(Color.Red, 64, new Vector3(0, 0, 10));
        var front = Square(new Material { MainTexture = new Texture(1, 1, [0, 0, 255, 255]) { IsOpaque = true } });
        Assert.Equal(new Color32(0, 0, 255), Look()[32, 32]);
        // IsOpaque speaks for the texture alone; a tint with alpha below 1 must bring the red
        // behind it back into the picture.
        front.SharedMaterial!.Color = new Color(1, 1, 1, 0.5f);
        Near(new Color32(127, 0, 128), Look()[32, 32]);
        front.SharedMaterial.Color = Color.Clear;
        Assert.Equal(new Color32(255, 0, 0), Look()[32, 32]);
    }

    [PictureFact]
    public void Layers_decide_who_is_seen_also_between_pictures_of_one_frame()
    {
        // Parts 0 and 1 form the lower row, 2 and 3 the upper one, from left to right.
        var parts = Enumerable.Range(0, 4).Select(i => Square(Color.White, 16, new Vector3(i % 2 * 32 - 16, i / 2 * 32 - 16))).ToArray();
        for (int i = 0; i < 4; i++)
            parts[i].Owner.Layer = 8 + i;
        List<string> pictures = [];
        foreach (int mask in (int[])[0b0001, 0b1010, 0b1111, 0])
        {
            // The parts sit on layers 8 to 11, so the mask is shifted by 8: 0b1010 shows parts 1
            // and 3, giving ".x.x".
            Eye.Mask = new LayerMask(mask << 8);
            pictures.Add(Quarters());
        }
        parts[0].Owner.Active = false;
        Eye.Mask = LayerMask.Everything;
        pictures.Add(Quarters());
        Assert.Equal(["x...", ".x.x", "xxxx", "....", ".xxx"], pictures);
    }

    [PictureFact]
    public void Neighbours_that_differ_in_tint_and_place_only_draw_in_one_call()
    {
        var page = Drawn("RG", "BW");
        // Every square has a separate material, so a single call is possible only if tint and
        // place do not split the batch.
        for (int i = 0; i < 20; i++)
            Square(
                new Material
                {
                    MainTexture = page,
                    Color = new Color(1, i / 20f, 1),
                    MainScale = new Vector2(0.5f, 1),
                },
                8,
                new Vector3(i, 0)
            );
        Look();
        Host.Frame();
        // Twenty squares of four corners make 80 vertices.
        Assert.Equal((1, 20 * 4), (Graphics.Last.Calls, Graphics.Last.Vertices));
    }

    [Fact]
    public void A_shorter_list_of_corners_under_old_triangles_is_no_fault()
    {
        var mesh = Mesh.Quad(10, 10);
        Square(Color.White).Get<MeshHolder>()!.Mesh = mesh;
        // The quad's triangles still point at corners that the new list of two no longer has.
        mesh.Vertices = [new Vector3(0, 0), new Vector3(5, 5)];
        Look();
        mesh.Clear();
        Look();
        Assert.Empty(Host.Errors);
    }

    [PictureFact]
    public void Lines_have_their_width_and_colours_and_stand_at_the_depth_of_their_middle()
    {
        var line = new SceneObject("Line").Add<LineStrip>();
        line.SharedMaterial = new Material();
        line.Width = 10;
        line.StartColor = Color.Red;
        line.EndColor = Color.Blue;
        line.SetPoints([new Vector3(-30, 0, -10), new Vector3(30, 0, 30)]);
        // The line's middle lies at depth (-10 + 30) / 2 = 10, just before this square at 11,
        // though its right end is far behind it.
        Square(Color.White, 12, new Vector3(0, 0, 11));
        var seen = Look();
        // Half the width is 5: row 36 is 4 above the middle and covered, row 38 is 6 above it and
        // empty.
        Assert.Equal((255, 255, 0), (seen[32, 36].A, seen[20, 36].A, seen[20, 38].A));
        Near(new Color32(127, 0, 128), seen[32, 32], 4);
        // Column 3 is world X -29, one sixtieth of the way from red to blue: 255 * 59 / 60 gives
        // 251.
        Near(new Color32(251, 0, 4), seen[3, 32], 6);
        // The length of 60 plus half the width at either end.
        Assert.Equal(70, line.Bounds.Size.X);
    }
}
