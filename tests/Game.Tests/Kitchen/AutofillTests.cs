/*
 * Checks how a finished drawing is filled in by the helper. The first test follows the path over a
 * plain canvas and the fade of the second canvas laid over it; the other records which zones get
 * painted. Both switch off point generation at the start and call InitiateCanvasAutofill
 * themselves.
 */
using Corvel.Gameplay.Drawing;
using Corvel.Gameplay.Drawing.Evaluation;

namespace Corvel.Game.Tests.Kitchen;

public sealed class AutofillTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    static Canvas NewCanvas(string name)
    {
        var shown = new SceneObject(name);
        shown.Transform.LocalScale = new Vector3(256, 256, 1);
        shown.Add<UnitQuad>();
        // Each canvas gets a material of its own, so fading one does not fade the other. The
        // painter is there only after UnitQuad has been added.
        shown.Get<MeshPainter>()!.SharedMaterial = new Material();
        // Dividing by the texture's width makes the brush 40 wide whatever the size of the white
        // texture.
        var canvas = shown.Add<Canvas>();
        (canvas.BrushTexture, canvas.BrushScale) = (Texture.White, 40f / Texture.White.Width);
        return canvas;
    }

    sealed class Helper : CanvasProgressionHelper
    {
        public List<Vector2> Path => DrawingPoints;
    }

    [Fact]
    public void The_second_canvas_is_painted_from_corner_to_corner_and_fades_in()
    {
        var painted = NewCanvas("Painted");
        // The limits of the path, 128 by 64, come from this texture, so it is set before the
        // helper starts.
        painted.CanvasTexture = Canvas.CreateCanvasTexture(128, 64);
        var surface = new SceneObject("Surface").Add<CanvasEvaluation>();
        surface.Canvas = painted;
        surface.IsGeneratePointsAtStart = false;
        var helper = surface.Owner.Add<Helper>();
        helper.AutofillCanvas = NewCanvas("Autofill");
        helper.Initialize(Color.White with { A = 0 }, 0.5f, true, false);
        Assert.Equal((0.5f, true), (surface.CompleteRatio, surface.ForceTestHits));

        helper.InitiateCanvasAutofill();

        Assert.Equal((128f, 64f, 24f), (helper.AutofillMaxWidth, helper.AutofillMaxHeight, helper.AutofillIncrement));
        // The path zigzags between the two edges that meet at the origin, 24 further out each
        // time. That is less than the brush's 40, so neighbouring strokes overlap. It ends at or
        // beyond the far corner.
        Assert.Equal([new(0, 0), new(24, 0), new(0, 24), new(48, 0), new(0, 48)], helper.Path.Take(5));
        Assert.True(helper.Path[^1].X >= 128 && helper.Path[^1].Y >= 64);
        Assert.Equal(0, helper.AutofillCanvas.Renderer!.OwnMaterial!.Color.A);
        host.Frames(30);
        Assert.Equal(1, helper.AutofillCanvas.Renderer.OwnMaterial.Color.A);
    }

    sealed class Zones : ZoneCanvas
    {
        public readonly HashSet<float> Painted = [];

        /// <summary>
        /// Notes the zone in force instead of painting. The set folds the many lines of one zone
        /// into a single entry.
        /// </summary>
        public override void RenderLine(Vector2 start, Vector2 end) => Painted.Add(CurrentZoneGreenValue);
    }

    [Fact]
    public void The_end_of_a_picture_by_numbers_is_painted_zone_by_zone()
    {
        var canvas = new SceneObject("Autofill").Add<Zones>();
        canvas.BrushTexture = Texture.White;
        canvas.BrushScale = 1;
        var zones = new SceneObject("Surface").Add<ZoneCanvasEvaluation>();
        // No points are generated, so the two zones are put into the list by hand.
        zones.IsGeneratePointsAtStart = false;
        ((List<float>)zones.AllZoneGreenValues).AddRange([0.25f, 0.5f]);
        var helper = zones.Owner.Add<ZoneCanvasProgressionHelper>();
        helper.AutofillCanvas = canvas;
        helper.InitiateCanvasAutofill();
        // A set promises no order, hence the sorting. Each zone must have had at least one line,
        // and no other value may appear.
        Assert.Equal([0.25f, 0.5f], canvas.Painted.Order());
    }
}
