/*
 * Runs the lunchbox part of the game inside a test host and checks what a child would see. Some
 * tests copy the LunchboxManager prefab and call its layers directly; others load the recipe
 * "Lunchbox" and play a text script of touches, waits and expectations, then read the same manager
 * from RecipeManager. xUnit builds the class anew for each test, so no test inherits the game of
 * another. Time passes when the host is told to run frames, seconds or a script, so a check on
 * something that moves must come after such a step. Where paint matters, a recording camera is put
 * in place of the canvas's own.
 */
using Corvel.Audio;
using Corvel.Extensions;
using Corvel.Gameplay.Drawing;
using Corvel.Gameplay.Stickers;
using Corvel.QZB;
using Corvel.Sprites;
using Corvel.TouchInput;
using Corvel.UI.Scrollers;
using Corvel.UI.Scrollers.Draggable;

namespace Corvel.Game.Tests.Lunchbox;

public sealed class LunchboxTests : IDisposable
{
    readonly Play.CookingGame game = new();
    TestHost host => game.Host;

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Gives a box without loading the recipe, so there are no views to walk through and the test
    /// picks the shape itself through ShapeLayer. The frame that is run here lets the copy live
    /// through one update before a layer is used.
    /// </summary>
    LunchboxManager Box()
    {
        var box = EngineObject.Copy(Assets.ByPath<SceneObject>("Prefabs/GameScene/RecipeItem/LunchBoxManager")!).Get<LunchboxManager>()!;
        host.Frame();
        return box;
    }

    [Fact]
    public void Another_shape_takes_over_what_was_made_on_the_lid()
    {
        var box = Box();
        box.ShapeLayer!.SwitchLunchboxShape("Lunchbox1");
        box.BackgroundLayer!.SwitchBackground("YellowStarsBackgroundTile");
        var first = box.CurrentShape!;
        // Asking for the shape that is already there must not build it anew: the instance stays
        // the same. The call with another name replaces it.
        box.ShapeLayer.SwitchLunchboxShape("Lunchbox1");
        Assert.Same(first, box.CurrentShape);
        box.ShapeLayer.SwitchLunchboxShape("Lunchbox8");
        host.Seconds(0.2f); // the old one leaves
        Assert.True(first.IsDestroyed);
        // The three layers outlive the shape: they are hung under the new lid's mask, each at its
        // own depth. A smaller Z lies nearer to the viewer, so stickers (-2) cover the painting
        // (-1), which covers the pattern (0).
        var lid = box.CurrentShape!.Owner.Child("Moving/Closed/NullMask");
        foreach (
            var (layer, depth) in ((LunchboxLayer, float)[])[(box.StickerLayer!, -2), (box.DrawingLayer!, -1), (box.BackgroundLayer, 0)]
        )
        {
            Assert.Same(lid, layer.Owner.Parent);
            Assert.Equal(new Vector3(0, 0, depth), layer.Transform.LocalPosition);
        }
        // The pattern was chosen on the first shape and has to be still showing on the second, at
        // its full size. "Empty" is a choice like the others, but it switches the renderer off.
        var pattern = box.BackgroundLayer.m_BackgroundMeshRenderer!;
        Assert.Equal((true, new Vector3(1000, 1000, 1)), (pattern.Enabled, pattern.Transform.LocalScale));
        box.BackgroundLayer.SwitchBackground("Empty");
        Assert.False(pattern.Enabled);
        box.ShapeLayer.SwitchLunchboxShape("Lunchbox99"); // kept by a later version
        // An unknown name falls back to Lunchbox1, both in the name that is reported and in the
        // shape that is built, so a saved choice this game doesn't have still gives a box.
        Assert.Equal(("Lunchbox1", "Lunchbox1"), (box.ShapeLayer.LunchboxName, box.CurrentShape!.Name));
    }

    [Fact]
    public void The_lid_tells_once_when_it_is_open_and_its_latch_waits_for_it()
    {
        var box = Box();
        box.ShapeLayer!.SwitchLunchboxShape("Lunchbox3");
        host.Frame();
        int opened = 0;
        int pressed = 0;
        box.EnableLatchButton(true, () => pressed++);
        box.OpenLunchbox(() => opened++);
        host.Seconds(0.3f);
        // The button is fired directly, past touch handling, so it is the box that must ignore a
        // latch pressed 0.3 seconds into the opening. The drawing layer is already switched off by
        // then.
        box.CurrentShape!.m_LatchButton!.OnButtonFire();
        Assert.Equal((0, 0), (opened, pressed));
        Assert.False(box.DrawingLayer!.Owner.Active);
        host.Seconds(2);
        box.CurrentShape.m_LatchButton.OnButtonFire();
        // The press counter stands at 1 and not 2, so the early press was dropped and not stored
        // up until the lid was open. The opening callback has run once.
        Assert.Equal((1, 1), (opened, pressed));
        box.CloseLunchbox(null);
        host.Seconds(1);
        Assert.True(box.DrawingLayer.Owner.Active);
    }

    /// <summary>
    /// Stands in for the camera that paints on the canvas and keeps the first number of each batch
    /// of vertices, which the tests read as a horizontal position. One call gives one entry,
    /// whatever its vertex count.
    /// </summary>
    sealed class Stamps : CanvasCamera
    {
        public readonly List<float> At = [];

        public override void RenderLine(float[] vertexData, int vertexCount) => At.Add(vertexData[0]);
    }

    [Theory]
    [InlineData(10, new float[] { 10, 60, 120, 180 })]
    [InlineData(100, new float[] { 3, 56, 112, 168 })]
    public void Hearts_keep_their_distance_however_fast_the_finger_goes(int move, float[] hearts)
    {
        var canvas = new SceneObject("Canvas").Add<LunchboxCanvas>();
        var stamps = new SceneObject("Stamps").Add<Stamps>();
        canvas.CanvasCamera = stamps;
        canvas.SetHeartModeShader();
        // Each piece starts where the last one ended, so the distance left over from one call has
        // to be carried into the next. The loop makes 20 calls for a move of 10 and 2 for a move
        // of 100.
        for (int x = 0; x < 200; x += move)
            canvas.RenderLine(new(x, 0), new(x + move, 0));
        Assert.Equal(hearts, stamps.At.Select(x => MathF.Round(x)));
    }

    [Fact]
    public void Two_hands_paint_at_the_same_time()
    {
        Assert.True(RecipeManager.Instance.LoadRecipe("Lunchbox"));
        host.Play(
            "wait view LUNCH_BOX_SHAPE\nwait 1\ntouch ItemContainer0\nwait 1\ntouch Next/Button\nwait view LUNCH_BOX_DRAWING\nwait 1"
        );
        // The recorder is put in once the drawing view is there, so it holds the strokes of the
        // next script and nothing from before.
        var stamps = new SceneObject("Stamps").Add<Stamps>();
        ((LunchboxManager)RecipeManager.Instance.GetRecipeItem("LunchBoxManager")!).DrawingLayer!.DrawingCanvas!.CanvasCamera = stamps;
        host.Play("drag Paint -150,60 to Paint +150,60\nand drag Paint +150,-60 to Paint -150,-60");
        // The fingers start 300 apart, cross in the middle and end 300 apart again. When both
        // paint together, the last stamps come in turn from near -150 and near +150, so they
        // spread over more than 200. Stamps from the end of a single stroke would lie close
        // together.
        var last = stamps.At.TakeLast(10).ToArray();
        Assert.True(last.Max() - last.Min() > 200);
    }

    [Fact]
    public void A_stroke_may_begin_beside_the_lid_but_not_on_the_tray()
    {
        Assert.True(RecipeManager.Instance.LoadRecipe("Lunchbox"));
        host.Play(
            "wait view LUNCH_BOX_SHAPE\nwait 1\ntouch ItemContainer0\nwait 1\ntouch Next/Button\nwait view LUNCH_BOX_DRAWING\nwait 1"
        );
        var stamps = new SceneObject("Stamps").Add<Stamps>();
        ((LunchboxManager)RecipeManager.Instance.GetRecipeItem("LunchBoxManager")!).DrawingLayer!.DrawingCanvas!.CanvasCamera = stamps;
        // The first drag starts on the tray at x 870 and runs onto the lid; the second stays
        // beside the lid from start to end. Neither may leave a stamp, and as nothing has been
        // painted, the object Stroking is there after the wait.
        host.Play("drag 870,300 to Paint\ndrag 20,200 to 20,500\nwait 7\nexpect object Stroking");
        Assert.Empty(stamps.At);
        // This one starts beside the lid too, but runs onto it, and that counts as painting. The
        // same wait of 7 now passes without Stroking.
        host.Play("drag 20,500 to Paint\nwait 7\nexpect not object Stroking");
        Assert.NotEmpty(stamps.At);
    }

    [Fact]
    public void Who_hammers_on_the_arrow_gets_to_paint_all_the_same()
    {
        Assert.True(RecipeManager.Instance.LoadRecipe("Lunchbox"));
        host.Play("wait view LUNCH_BOX_SHAPE\nwait 1\ntouch ItemContainer0\nwait 1");
        // The place is read once, before the hammering, so the twelve taps hit the same point of
        // the screen even while the arrow moves or is away. Touching it by name would depend on
        // where it is at that moment. One tap too many taken as a step would end in a later view
        // than the drawing.
        var arrow = TouchScript.PlaceOf(SceneObject.Find("Next")!.Child("Button")!)!.Value;
        host.Play($"repeat 12\ntouch {arrow.X:0},{arrow.Y:0}\nwait 0.4\nend\nexpect view LUNCH_BOX_DRAWING");
    }

    [Fact]
    public void Who_comes_back_to_the_shapes_finds_the_box_as_it_was_and_in_another_one_the_painting_stays_above_the_pattern()
    {
        Assert.True(RecipeManager.Instance.LoadRecipe("Lunchbox"));
        host.Play("wait view LUNCH_BOX_SHAPE\nwait 1");
        var box = (LunchboxManager)RecipeManager.Instance.GetRecipeItem("LunchBoxManager")!;
        foreach (int shape in (int[])[1, 2, 0])
        {
            host.Play($"touch ItemContainer{shape}\nwait 1");
            // Place and size are noted before the step forward, because the drawing view may show
            // the box elsewhere or larger. Coming back has to restore both, within a small
            // tolerance.
            var (place, size) = (box.CurrentShape!.Transform.Position, box.CurrentShape.Transform.WorldScale);
            host.Play("touch Next/Button\nwait view LUNCH_BOX_DRAWING\nwait 1");
            // Each round puts a new shape under the layers, so the order of depth is checked again
            // every time: the painting needs the smaller Z to stay above the pattern.
            Assert.True(box.DrawingLayer!.Transform.Position.Z < box.BackgroundLayer!.Transform.Position.Z);
            host.Play("touch PauseButton\nwait view PAUSE_POPUP\nwait 1\ntouch Panel/Back\nwait view LUNCH_BOX_SHAPE\nwait 1");
            Assert.False(box.DrawingLayer.DrawingCanvas!.IsEnabled); // there are no crayons here
            Assert.Equal(0, (box.CurrentShape.Transform.Position - place).Length, 0.1f);
            Assert.Equal(0, (box.CurrentShape.Transform.WorldScale - size).Length, 0.001f);
        }
        host.Play("touch Next/Button\nwait view LUNCH_BOX_DRAWING"); // with the box that is there
    }

    /// <summary>
    /// Lunchbox1 to Lunchbox12; the second argument of Range is a count, not an end. Tests that
    /// loop over these put the name into their failure message, since the loop stops at the first
    /// shape that fails.
    /// </summary>
    static readonly string[] s_shapes = [.. Enumerable.Range(1, 12).Select(i => $"Lunchbox{i}")];

    [Fact]
    public void A_dish_keeps_under_the_lid_while_that_lies_on_it_and_stands_as_before_when_it_is_open()
    {
        var box = Box();
        box.ShapeLayer!.SwitchLunchboxShape("Lunchbox1");
        host.Frame();
        // The dish starts switched off, as it would lie under a closed lid, so the opening itself
        // has to switch it on. It must be handed to the animation events before OpenLunchbox is
        // called.
        var dish = new SceneObject("Dish") { Active = false };
        dish.Transform.Position = new Vector3(0, -60, 0);
        box.CurrentShape!.LunchboxAnimation!.Get<LunchboxAnimationEvents>()!.m_ItemToDeactivateWhenClosed = dish;
        box.OpenLunchbox(null);
        host.Seconds(0.2f);
        Assert.True(dish.Active);
        // While the lid is still low the dish is pressed flat, to between 0.1 and 0.7 of its
        // height, so that it doesn't stick out through the lid. At the end it must have its full
        // height and its old place back.
        Assert.InRange(dish.Transform.LocalScale.Y, 0.1f, 0.7f);
        host.Seconds(1);
        AssertStands();
        box.CloseLunchbox(null);
        host.Seconds(0.5f);
        Assert.InRange(dish.Transform.LocalScale.Y, 0.1f, 0.7f);
        host.Seconds(1);
        Assert.False(dish.Active);
        // The flattening must be undone on the hidden dish as well. If it kept the squeezed scale
        // or a shifted place, the next opening would start from wrong values.
        AssertStands();

        void AssertStands()
        {
            Assert.Equal(1, dish.Transform.LocalScale.Y, 0.001f);
            Assert.Equal(-60, dish.Transform.Position.Y, 0.1f);
        }
    }

    [Fact]
    public void What_a_kept_lunchbox_wears_ends_under_the_frame_of_its_lid()
    {
        // For each shape this finds the left and right edge of the mask at many heights and asks
        // whether the frame's picture is opaque there. An edge that showed beside the frame would
        // let the pattern or paint end in plain sight.
        var box = Box();
        foreach (string shape in s_shapes)
        {
            box.ShapeLayer!.SwitchLunchboxShape(shape);
            host.Seconds(0.5f);
            box.CurrentShape!.EnableAndScaleTextures(QZLunchbox.eMaskType.creating, true);
            var mask = box.CurrentShape.QZLunchBoxTextures!.SurfaceTexture!.Get<WorldSpaceMask>()!;
            var (outline, frame) = (mask.m_MaskTexture!, box.CurrentShape.Owner.Child("Moving/Closed/Gloss")!.Get<MeshPainter>()!);
            for (float height = 0.2f; height < 0.8f; height += 0.02f)
                foreach (int side in (int[])[-1, 1])
                {
                    if (outline.Sample(0.5f, height).A <= 0.5f)
                        continue; // below the lid, or above it
                    float across = 0.5f;
                    // Walks from the middle outwards in thousandths of the texture's width until
                    // the mask turns clear, so the edge is found to within one such step. It
                    // relies on the mask being clear somewhere on both sides.
                    while (outline.Sample(across, height).A > 0.5f)
                        across += side * 0.001f;
                    // Turns texture coordinates into a place in the world, with the anchor at
                    // (0.5, 0.5). For a mask 400 wide, across = 0.8 gives 0.3 * 400 = 120 to the
                    // right of the anchor.
                    var edge =
                        mask.m_MaskAnchor!.Position + Vector3.Scale((Vector3)mask.m_RawMaskTextureSize, new(across - 0.5f, height - 0.5f));
                    Assert.True(AlphaAt(frame, edge) > 0.9f, $"{shape} at {edge}");
                }
        }

        // Reads a picture's alpha at a place in the world. The corner with the smallest X + Y is
        // the lower left and the one with the largest is the upper right; their texture
        // coordinates bound the part of the texture in use, which need not be all of it. A place a
        // quarter of the way across the bounds reads a quarter of the way from low.X to high.X.
        // This holds for an upright rectangle, not a turned one.
        static float AlphaAt(MeshPainter picture, Vector3 place)
        {
            var (seen, mesh) = (picture.Bounds, picture.Get<CorvelSprite>()!.SpriteMesh!);
            var corners = mesh.Vertices.Zip(mesh.Uv).OrderBy(corner => corner.First.X + corner.First.Y);
            var (low, high) = (corners.First().Second, corners.Last().Second);
            var at = place - seen.Min;
            return picture
                .SharedMaterial!.MainTexture!.Sample(
                    Numbers.Lerp(low.X, high.X, at.X / seen.Size.X),
                    Numbers.Lerp(low.Y, high.Y, at.Y / seen.Size.Y)
                )
                .A;
        }
    }

    [Fact]
    public void The_latch_of_no_box_jumps_when_that_begins_to_open()
    {
        var box = Box();
        foreach (string shape in s_shapes)
        {
            box.ShapeLayer!.SwitchLunchboxShape(shape);
            host.Seconds(0.5f);
            var moving = box.CurrentShape!.Owner.Child("Moving")!;
            // The lid has one latch for its closed state and another for its opened state, and the
            // second takes over during the animation. The child sees a single latch, so the two
            // must nearly coincide at the change.
            var (shut, open) = (moving.Child("Closed/Latch")!, moving.Child("Opened/Latch")!);
            box.OpenLunchbox(null);
            while (!open.ActiveInScene)
                host.Frame();
            // Measured in the first frame in which the opened latch is active, since later the lid
            // has moved on. The cast to Vector2 leaves depth out, because a difference in Z
            // doesn't show as a jump.
            Assert.True(((Vector2)(open.Transform.Position - shut.Transform.Position)).Length < 5, shape);
        }
    }

    [Fact]
    public void A_sticker_at_the_edge_of_any_lid_comes_onto_it_however_it_is_turned_and_sized()
    {
        var box = Box();
        var sticker = EngineObject.Copy(Assets.ByPath<SceneObject>("Prefabs/GameScene/Stickers/StickerFox")!);
        var outline = sticker.Get<FlatPolygon>()!;
        foreach (string shape in s_shapes)
        {
            box.ShapeLayer!.SwitchLunchboxShape(shape);
            host.Seconds(0.5f);
            var lid = box.CurrentShape!.StickerCollider!;
            foreach (float angle in (float[])[0, 50, 90, 140, 180, 230, 270, 320])
            {
                var (sin, cos) = MathF.SinCos(angle / Numbers.ToDegrees);
                // Puts the sticker on the ellipse that fits into the lid's bounds: angle 0 is the
                // right end, 90 the top. The same angle also turns the sticker and sets its size,
                // from 0.5 at 0 degrees to 1.3 at 320, so one loop covers many mixtures.
                sticker.Transform.Position = lid.Bounds.Center + Vector3.Scale(lid.Bounds.Extents, new Vector3(cos, sin));
                sticker.Transform.LocalAngle = angle;
                sticker.Transform.LocalScale = new Vector3(1, 1, 1) * (0.5f + angle / 400);
                // FindWayIn gives an offset and moves nothing itself, so the test adds it. Asked
                // again from the new place it must give next to nothing, or a sticker would creep
                // each time it is let go.
                sticker.Transform.Position += lid.FindWayIn(outline, 0.9f);
                // The outline is shrunk to 0.6 around the sticker's centre before its corners are
                // counted, so thin tips may hang over the edge. At least 70 percent of the
                // shrunken corners must lie on the lid.
                int inside = outline.GetPath(0).Count(corner => lid.Contains(sticker.Transform.ToWorld((Vector3)(corner * 0.6f))));
                Assert.True(inside >= 0.7f * outline.GetPath(0).Length, $"{shape} at {angle} degrees: {inside}");
                Assert.True(lid.FindWayIn(outline, 0.85f).Length < 1); // it stays there
            }
        }
    }

    [Theory]
    [InlineData(460, 460, 0.7f, 0.3f)] // a pizza
    [InlineData(410, 400, 0.86f, 0.35f)] // a cake's plate
    [InlineData(620, 450, 0.7f, 0.3f)] // kebabs
    public void A_plate_lies_within_the_opening_of_every_lunchbox_and_fills_it(float width, float height, float flat, float leastShare)
    {
        var box = Box();
        var dish = new SceneObject("Dish").Add<RecipeItem>();
        // The plate hangs off centre in its dish and is marked by the FoodProp layer. Pack gets
        // the dish alone, so it has to find the plate inside it and make up for the shift of (40,
        // -70).
        var plate = new SceneObject("Plate", dish.Owner) { Layer = Layers.ByName(SaveDessertManager.FoodProp) };
        plate.Transform.LocalPosition = new Vector3(40, -70);
        plate.Transform.LocalScale = new Vector3(width, height, 1);
        plate.Add<MeshHolder>().Mesh = Mesh.Quad();
        var seen = plate.Add<MeshPainter>();
        foreach (string shape in s_shapes)
        {
            box.ShapeLayer!.SwitchLunchboxShape(shape);
            host.Seconds(0.5f);
            // The scale is set afresh for each shape, because Pack works on this same dish and one
            // packing must not build on the last.
            dish.Transform.LocalScale = new Vector3(1, flat, 1);
            var open = box.CurrentShape!;
            LunchboxRoom.Pack(dish, open, default, 1);
            // Takes x and y from -1 to 1 across the plate's bounds, with (0, 0) as its middle. The
            // bounds are read as coordinates of the opening and turned into world ones before
            // Contains is asked.
            bool IsInOpening(float x, float y) =>
                open.Opening!.Contains(
                    open.Opening.Transform.ToWorld(seen.Bounds.Center + Vector3.Scale(seen.Bounds.Extents, new Vector3(x, y)))
                );
            // Left, right and top are checked at the very edge, the bottom at 0.8 of the half
            // height. The plate may therefore reach below the opening by up to a tenth of its
            // height.
            Assert.True(IsInOpening(-1, 0) && IsInOpening(1, 0) && IsInOpening(0, 1) && IsInOpening(0, -0.8f), shape);
            var opening = open.Opening!.GetPath(0);
            // Lying inside is not enough, as a tiny plate would pass. A plate 300 wide in an
            // opening 600 wide has a share of 0.5, which is above the 0.3 or 0.35 asked for.
            float share = seen.Bounds.Size.X / (opening.Max(p => p.X) - opening.Min(p => p.X));
            Assert.True(share > leastShare, $"{shape}: {share}");
        }
    }

    [Fact]
    public void A_sticker_stays_where_it_is_when_the_child_has_gone_back_to_the_patterns()
    {
        Assert.True(RecipeManager.Instance.LoadRecipe("Lunchbox"));
        host.Play("wait view LUNCH_BOX_SHAPE\nwait 1\ntouch ItemContainer0\nwait 1");
        foreach (string next in (string[])["DRAWING", "BACKGROUND", "STICKER"])
            host.Play($"touch Next/Button\nwait view LUNCH_BOX_{next}\nwait 1.5");
        host.Play("touch ItemContainer0\nwait 1\ntouch PauseButton\nwait view PAUSE_POPUP\nwait 1\ntouch Panel/Back");
        host.Play("wait view LUNCH_BOX_BACKGROUND\nwait 1");
        // Single also checks that the one tap made exactly one sticker and that it outlived the
        // step back.
        var sticker = ((LunchboxManager)RecipeManager.Instance.GetRecipeItem("LunchBoxManager")!).StickerLayer!.Stickers.Single();
        var place = sticker.Transform.Position;
        // Would carry the sticker 90 to the right if it could still be grabbed. In the pattern
        // step it must not react to touch.
        host.Play("drag StickerCat to StickerCat +90,0\nwait 0.5");
        Assert.Equal(0, (sticker.Transform.Position - place).Length, 0.01f);
    }

    [Fact]
    public void A_sticker_is_as_large_in_the_hand_as_on_the_lid_and_glides_home_as_small_as_it_was()
    {
        Assert.True(RecipeManager.Instance.LoadRecipe("Lunchbox"));
        host.Play("wait view LUNCH_BOX_SHAPE\nwait 1\ntouch ItemContainer0\nwait 1");
        foreach (string next in (string[])["DRAWING", "BACKGROUND", "STICKER"])
            host.Play($"touch Next/Button\nwait view LUNCH_BOX_{next}\nwait 1.5");
        host.Play("touch ItemContainer0\nwait 0.5"); // the first one shows that it can be turned and sized
        var box = (LunchboxManager)RecipeManager.Instance.GetRecipeItem("LunchBoxManager")!;
        var (inTray, inHand, _) = Carry(TouchScript.PlaceOf(SceneObject.Find("Paint")!)!.Value);
        // The tapped sticker is at index 0, so the carried one is at index 1: new ones are added
        // at the end of this list.
        var sticker = box.StickerLayer!.Stickers[1];
        var onLid = sticker.GetInChildren<Renderer>()!.Bounds;
        Assert.Equal(0, (onLid.Size - inHand.Size).Length, 1f);
        Assert.Equal(0, ((Vector2)(onLid.Center - inHand.Center)).Length, 1f);
        var lid = box.CurrentShape!.StickerCollider!;
        var top = lid.Transform.ToWorld((Vector3)lid.GetPath(0).MaxBy(corner => corner.Y));
        // Aims 48 above the highest corner of the lid, where the sticker is not accepted and goes
        // back to the tray. World (0, 0) is the middle of the screen at (512, 384), hence the two
        // numbers added.
        var (_, _, picture) = Carry(new Vector2(512 + top.X, 384 + top.Y + 48)); // hardly touches it
        host.Seconds(0.25f);
        Assert.Equal(0, (picture.Bounds.Size - inTray.Size).Length, 3f);

        (Box InTray, Box InHand, Renderer Picture) Carry(Vector2 to)
        {
            var place = SceneObject.Find("ItemContainer1")!;
            var picture = place.Get<ItemContainer>()!.Item!.Get<Renderer>()!;
            var inTray = picture.Bounds;
            var from = TouchScript.PlaceOf(place)!.Value;
            Inputs.ReportDown(1, from);
            host.Frames(2);
            for (int step = 1; step <= 10; step++)
            {
                Inputs.ReportMove(1, Vector2.Lerp(from, to, step / 10f));
                host.Frame();
            }
            host.Seconds(0.1f);
            var inHand = picture.Bounds;
            Inputs.ReportUp(1, to);
            host.Frame();
            return (inTray, inHand, picture);
        }
    }

    [Fact]
    public void A_thing_that_was_carried_over_is_chosen_and_framed_like_one_that_was_tapped()
    {
        Assert.True(RecipeManager.Instance.LoadRecipe("Lunchbox"));
        host.Play("wait view LUNCH_BOX_SHAPE\nwait 1\ndrag ItemContainer1 to 300,400 in 0.2\nwait 0.5");
        var box = (LunchboxManager)RecipeManager.Instance.GetRecipeItem("LunchBoxManager")!;
        Assert.Equal("Lunchbox2", box.ShapeLayer!.LunchboxName);
        var shapes = SceneObject.FindAll<ItemContainer>();
        // Looks at the highlights anew on each call, while the list of containers is fetched once.
        // Comparing with a list of one name shows that the frame moves to the new choice and
        // doesn't stay on the old one as well.
        ItemContainer[] Framed() => [.. shapes.Where(c => c != null && c.ScrollDataItem?.GetHighlightItem() is { ActiveInScene: true })];
        Assert.Equal(["Lunchbox2"], Framed().Select(c => c.ItemID));
        host.Play("touch ItemContainer2\nwait 0.5");
        Assert.Equal(["Lunchbox3"], Framed().Select(c => c.ItemID));
    }

    [Fact]
    public void A_crayon_falls_silent_also_when_another_finger_has_taken_the_eraser()
    {
        Assert.True(RecipeManager.Instance.LoadRecipe("Lunchbox"));
        host.Play(
            "wait view LUNCH_BOX_SHAPE\nwait 1\ntouch ItemContainer1\nwait 1\ntouch Next/Button\nwait view LUNCH_BOX_DRAWING\nwait 1"
        );
        var paint = ((LunchboxManager)RecipeManager.Instance.GetRecipeItem("LunchBoxManager")!).DrawingLayer!.DrawingCanvas!;
        // This finger is passed straight to the canvas, so the script's touch on the eraser comes
        // as a second one while the first is still down. Its end arrives when the crayon is no
        // longer the tool in use, and the crayon's looping sound must stop all the same.
        TouchEvent finger = new() { Position = new(500, 300) };
        paint.OnTouchBegan(finger);
        Assert.True(IsAnythingHeard());
        host.Play("touch Eraser\nwait 0.5");
        paint.OnTouchEnded(finger);
        host.Seconds(1);
        Assert.False(IsAnythingHeard());
        static bool IsAnythingHeard() =>
            AudioManager.Instance!.LoopingSFXs.Values.Any(sound => sound.LoopAudioSource is { IsPlaying: true });
    }

    [Fact]
    public void A_child_makes_a_lunchbox()
    {
        // Walks the whole way once. Before a shape is chosen there is no arrow. In the sticker
        // step the first thing is tapped, the second dropped on the lid and the third beside it,
        // so two stickers are to be expected.
        Assert.True(RecipeManager.Instance.LoadRecipe("Lunchbox"));
        host.Play(
            """
            wait view LUNCH_BOX_SHAPE
            wait 1
            expect not object Next/Button
            touch ItemContainer1
            wait 1
            touch Next/Button
            wait view LUNCH_BOX_DRAWING
            wait 1
            drag Paint -100,-80 to Paint +150,80
            touch Next/Button
            wait view LUNCH_BOX_BACKGROUND
            wait 1
            touch Next/Button
            wait view LUNCH_BOX_STICKER
            wait 1
            touch ItemContainer0
            drag ItemContainer1 to Paint -150,60
            drag ItemContainer2 to Paint -400,-200
            wait 0.5
            """
        );
        var box = (LunchboxManager)RecipeManager.Instance.GetRecipeItem("LunchBoxManager")!;
        Assert.Equal("Lunchbox2", box.ShapeLayer!.LunchboxName);
        // No colour was touched on the way, so red is what the child starts with.
        Assert.Equal("Red", box.DrawingLayer!.DrawingCanvas!.m_ColorID);
        // This is the manager's living list, not a snapshot: the checks further down read it again
        // after stickers have come and gone.
        var stickers = box.StickerLayer!.Stickers;
        Assert.Equal(["StickerCat", "StickerDog"], stickers.Select(s => s.Get<DroppedItem>()!.ItemId));
        var dog = stickers[1]; // the first one shows meanwhile that it can be turned and sized
        Assert.Equal(
            (new Vector3(0.875f, 0.875f, 1), 1.25f),
            (dog.Transform.LocalScale, dog.Get<TransformableController>()!.MaxScaleRatio)
        );
        host.Play("drag StickerDog to Paint 0,100\nwait 0.2\ndrag StickerCat to Paint -400,-200\nwait 0.2");
        Assert.Equal([dog], stickers);
        var game = StickerGameManager.Instance!;
        foreach (
            var (place, picture) in ((Vector3, string)[])
                [(game.DeleteButton!.Transform.Position, "ButtonBinPressed"), (default, "ButtonBin")]
        )
        {
            // Calls the handler directly with a place in the world: at the bin its button shows
            // the pressed picture, and at the origin, away from it, the plain one comes back.
            game.StickerDrag(dog, place);
            Assert.Equal(picture, game.DeleteButton.Sprite!.CurrentSprite);
        }
        host.Play("hold StickerDog for 0.6\nand hold StickerDog +10,0 for 0.2\nand key Up for 0.4\nwait 0.2");
        Assert.InRange(dog.Transform.LocalScale.X, 1, 1.15f); // grows on from where it was, also after a second finger
        var look = (dog.Transform.LocalScale, dog.Transform.LocalAngle);
        host.Play("hold StickerDog for 1\nand drag ItemContainer2 to Paint -400,-200\nwait 0.5"); // the other hand is busy elsewhere
        Assert.Equal(look, (dog.Transform.LocalScale, dog.Transform.LocalAngle));
        // Coming back, the child can go on with what is there.
        RecipeManager.Instance.GoToPreviousStep();
        host.Play(
            "wait view LUNCH_BOX_BACKGROUND\nwait 1\ntouch Next/Button\nwait view LUNCH_BOX_STICKER\nwait 1\ndrag StickerDog to Bin\nwait 0.2"
        );
        Assert.Empty(stickers);
        var lid = box.CurrentShape!.StickerCollider!;
        var beside = lid.Bounds.Center + new Vector3(0, lid.Bounds.Size.Y / 2 + 100);
        // Makes sure that the chosen place, 100 above the top of the lid's bounds, really is off
        // the lid; otherwise the empty list below would prove nothing.
        Assert.False(lid.Contains(beside));
        host.Play($"drag ItemContainer1 to {512 + beside.X:0},{384 + beside.Y:0}\nwait 0.5");
        Assert.Empty(stickers);
        // The bin takes a sticker out of the hand, and the way on comes back.
        host.Play("touch ItemContainer0\nwait 0.5");
        var next = SceneObject.Find("Next")!.Child("Button")!.Transform;
        var shown = next.Position;
        // The bin is pressed while the other finger still holds the sticker, so that finger lifts
        // from something that is gone. The arrow must nevertheless return to the place it had
        // before.
        host.Play("hold StickerCat for 1.5\nand hold Bin/Button for 0.3\nwait 1");
        Assert.Empty(stickers);
        Assert.Equal(shown, next.Position);
    }
}
