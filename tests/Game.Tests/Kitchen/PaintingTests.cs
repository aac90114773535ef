/*
 * Checks painting on a Canvas, the counting of what is painted, and touch input. NewCanvas makes a
 * quad of 256 by 256 units with a white brush, and Surface gives it a line of checkpoints 90 wide.
 * The evaluation tests call the hit methods directly instead of painting; the others ask the
 * canvas for stamps, texture places or lines. The touch test uses a canvas that counts lines
 * rather than drawing them.
 */
using Corvel.Gameplay.Drawing;
using Corvel.Gameplay.Drawing.Evaluation;
using Corvel.TouchInput;

namespace Corvel.Game.Tests.Kitchen;

public sealed class PaintingTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    Canvas NewCanvas()
    {
        var shown = new SceneObject("Canvas");
        shown.Transform.LocalScale = new Vector3(256, 256, 1);
        shown.Add<UnitQuad>();
        shown.Get<MeshPainter>()!.SharedMaterial = new Material();
        var canvas = shown.Add<Canvas>();
        canvas.BrushTexture = Texture.White;
        canvas.BrushScale = 0.25f;
        return canvas;
    }

    CanvasEvaluation Surface(Canvas canvas, float ratio)
    {
        var surface = new SceneObject("Surface").Add<CanvasEvaluation>();
        surface.Canvas = canvas;
        surface.CompleteRatio = ratio;
        surface.IsGeneratePointsAtStart = false;
        surface.BrushWidthApproximation = 78;
        surface.Owner.Add<BoxShape>().Size = new Vector3(90, 1, 1);
        surface.GenerateCheckpoints();
        return surface;
    }

    [Fact]
    public void A_stroke_covers_the_points_it_passes_and_an_eraser_frees_them()
    {
        var surface = Surface(NewCanvas(), 0.5f);
        Assert.Equal(10, surface.CheckPointCount);
        // Ten points over a width of 90, with one at either end, lie 10 apart, so this stroke
        // takes -45, -35 and -25.
        Assert.True(surface.TestHits(new Vector2(-45, 0), new Vector2(-20, 0), "Pink", true));
        Assert.Equal((3, false), (surface.HitCount, surface.IsCompleted));
        // Progress is measured against CompleteRatio: 3 of 10 points are 0.3, and 0.3 / 0.5 is
        // 0.6.
        Assert.Equal(0.6f, surface.Percentage, 3);
        surface.TestHits(new Vector2(-15, 0), new Vector2(15, 0), "Blue", true);
        Assert.True(surface.IsCompleted);
        Assert.False(surface.TestHits(default, new Vector2(45, 0), "Red", true)); // what is done is left alone
        Assert.Equal("Pink", surface.GetHighestPointValue());
        surface.ReverseHits(new Vector2(-45, 0), new Vector2(-20, 0), null);
        // Completion is not kept once reached; it goes with the freed points.
        Assert.False(surface.IsCompleted);
        surface.SetHits(null);
        Assert.True(surface.IsCompleted);
        surface.GenerateCheckpoints();
        Assert.Equal((0, false), (surface.HitCount, surface.IsCompleted));
    }

    [Theory, InlineData(0.5f, true), InlineData(2, false)]
    public void Paint_stays_counted_on_a_surface_that_changes_its_size(float size, bool isCompleted)
    {
        var camera = new SceneObject("Camera").Add<Camera>();
        (camera.IsMain, camera.OrthographicSize, camera.Transform.Position) = (true, 384, new Vector3(0, 0, -500));
        var canvas = NewCanvas();
        var surface = Surface(canvas, 0.9f);
        var shown = canvas.Get<MeshPainter>()!;
        shown.SharedMaterial!.MainTexture = Texture.White;
        surface.GenerateReadableTextureCheckpoints(shown, "_MainTex", true, true);
        surface.SetHits("Pink");
        int painted = surface.HitCount;
        shown.Transform.LocalScale *= size;
        // With false as last argument the hits outlast the new points. At half size there are
        // fewer points, so they stay covered; at double size the old count no longer reaches 0.9.
        surface.GenerateReadableTextureCheckpoints(shown, "_MainTex", true, false);
        Assert.Equal((Math.Min(painted, surface.CheckPointCount), isCompleted), (surface.HitCount, surface.IsCompleted));
    }

    [Fact]
    public void A_picture_that_was_handed_in_outlives_its_canvas()
    {
        var canvas = NewCanvas();
        var made = canvas.CanvasCamera!.RenderTexture!;
        var picture = canvas.CanvasTexture = Canvas.CreateCanvasTexture(64, 64);
        EngineObject.DestroyNow(canvas.Owner);
        host.Frame();
        // The canvas's own texture goes, while one assigned from outside still belongs to the
        // caller.
        Assert.Equal((true, false), (made.IsDestroyed, picture.IsDestroyed));
    }

    /// <summary>
    /// The count is the length divided by the step, rounded up: 10 / 3 gives 4. A step of 0 counts
    /// as 1, and a line without length still gets one stamp.
    /// </summary>
    [Theory, InlineData(10, 3, 4), InlineData(0, 3, 1), InlineData(9, 0, 9), InlineData(900, 3, 300)]
    public void Stamps_lie_evenly_along_a_line_and_never_run_out_of_room(float length, int step, int stamps)
    {
        var canvas = NewCanvas();
        canvas.BrushPixelStep = step;
        canvas.RenderLine(default, new Vector2(length, 0));
        // The buffer holds two numbers a stamp, x first. Four stamps on a length of 10 lie 2.5
        // apart, so the last is at 7.5 and not on the end itself.
        Assert.Equal((stamps - 1) * length / stamps, Canvas.VertexBuffer[2 * (stamps - 1)], 2);
    }

    [Fact]
    public void A_place_outside_is_told_and_moved_to_the_edge()
    {
        var canvas = NewCanvas();
        var camera = new SceneObject("Camera").Add<Camera>();
        Assert.Equal(new Vector2(256, 256), canvas.WorldPositionToTexturePosition(default, camera, out bool isInside));
        Assert.True(isInside);
        // The quad ends at 128, so 500 is outside; the place is held at the texture's edge, 512.
        Assert.Equal(new Vector2(512, 256), canvas.WorldPositionToTexturePosition(new Vector3(500, 0), camera, out isInside));
        Assert.False(isInside);
    }

    sealed class Strokes : TouchableCanvas
    {
        public int Count { get; private set; }

        public override void RenderLine(Vector2 start, Vector2 end) => Count++;
    }

    /// <summary>
    /// The fruit reaches from -30 to 30. The first move crosses it with both ends outside. The
    /// third passes x = -30 at a height of about 67, so it misses, although the box around the move
    /// overlaps the fruit.
    /// </summary>
    [Theory]
    [InlineData(-100, 0, 100, 0, 1)]
    [InlineData(-100, 0, -100, 100, 0)]
    [InlineData(-100, 20, 20, 100, 0)]
    public void A_quick_hand_also_paints_what_it_has_leapt_over(float x, float y, float toX, float toY, int strokes)
    {
        var camera = new SceneObject("Camera").Add<Camera>();
        (camera.IsMain, camera.OrthographicSize, camera.Transform.Position) = (true, 384, new Vector3(0, 0, -500));
        Cameras.CameraManager.Instance.RegisterCamera("GUICamera", camera, false);
        var shown = new SceneObject("Fruit");
        shown.Transform.LocalScale = new Vector3(60, 60, 1);
        shown.Add<UnitQuad>();
        shown.Get<MeshPainter>()!.SharedMaterial = new Material();
        var canvas = shown.Add<Strokes>();
        canvas.Camera = camera;
        canvas.OnTouchBegan(Touch(x, y));
        canvas.OnTouchMoved(Touch(toX, toY));
        Assert.Equal(strokes, canvas.Count);

        TouchEvent Touch(float x, float y) => new() { Position = (Vector2)camera.WorldToScreen(new Vector3(x, y)) };
    }
}
