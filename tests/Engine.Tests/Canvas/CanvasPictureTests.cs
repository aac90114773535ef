/*
 * Draws canvases and checks single pixels of the result: shaped text, masks, opacity and the
 * overlay. The constructor puts one canvas into the scene that Studio has prepared, and each test
 * fills it through Image. Three tests turn it into a 64 by 64 square in the world and read it with
 * Look; the overlay test leaves its mode alone and reads the window's last picture. Pixels count
 * from the lower left, so a widget at (0, 0) has its middle at (32, 32) in the small pictures.
 */
using System.Runtime.CompilerServices;
using Corvel.Engine.Tests.Drawing;

namespace Corvel.Engine.Tests.Canvases;

public sealed class CanvasPictureTests : Studio
{
    /// <summary>
    /// Not set by an initialiser, since C# runs those before the constructor of the base class.
    /// </summary>
    readonly WidgetCanvas canvas;

    public CanvasPictureTests() => canvas = new SceneObject("Canvas").Add<WidgetCanvas>(); // after the host is made

    /// <summary>
    /// The compiler fills in the path of this source file, from which the tests with text find the
    /// content folder; the sources must therefore still lie there when the tests run.
    /// </summary>
    static string Here([CallerFilePath] string path = "") => path;

    WidgetImage Image(SceneObject parent, Color color, float size, float x = 0, float y = 0)
    {
        var image = new SceneObject("Image", parent).Add<WidgetImage>();
        (image.Color, image.Rect.SizeDelta, image.Rect.AnchoredPosition) = (color, new Vector2(size, size), new Vector3(x, y));
        return image;
    }

    /// <summary>
    /// Lifts the corners right of its middle by By and lowers the others, and notes how many
    /// corners it was handed.
    /// </summary>
    sealed class RaisedText : WidgetText
    {
        /// <summary>
        /// A plain field that tells nobody when it changes, so the next picture shows it only if
        /// OnMesh runs again.
        /// </summary>
        public float By;
        public int Corners;
        protected override bool ShapesMesh => true;

        protected override void OnMesh(Span<Vertex> corners)
        {
            Corners = corners.Length;
            foreach (ref var corner in corners)
                corner.Y += corner.X > 0 ? By : -By;
        }
    }

    [PictureFact]
    public void A_graphic_moves_its_finished_corners()
    {
        Assets.AddRoot(Path.Combine(Path.GetDirectoryName(Here())!, "../../../content"));
        canvas.Mode = CanvasMode.WorldSpace;
        ((WidgetRect)canvas.Transform).SizeDelta = new Vector2(64, 64);
        canvas.Transform.Position = default;
        Image(canvas.Owner, Color.Blue, 4);
        var text = new SceneObject("Text", canvas.Owner).Add<RaisedText>();
        (text.Rect.SizeDelta, text.Rect.LocalScale) = (new Vector2(32, 16), new Vector3(2, 2, 1));
        text.Text = "HH HH";
        text.FontSize = 8;
        text.Anchor = TextAnchor.MiddleCenter;
        text.Color = Color.Red;
        Assert.Equal((0, 0), (Red(0, 20), Red(44, 64)));
        // Four letters with four corners each; the space has none, and those of the blue image are
        // not among them.
        Assert.Equal(16, text.Corners);
        // The scale of 2 makes this 20 pixels: the right word moves up to about y 52, the left one
        // down to about 12, and the middle rows are left empty.
        text.By = 10;
        Assert.True(Red(0, 20) > 0 && Red(44, 64) > 0 && Red(24, 40) == 0);

        // Counts the red pixels in the rows from the first up to, but not including, the last, in
        // a new picture each time.
        int Red(int from, int to)
        {
            var seen = Look();
            int found = 0;
            for (int y = from; y < to; y++)
            for (int x = 0; x < 64; x++)
                if (seen[x, y].R > 100)
                    found++;
            return found;
        }
    }

    [PictureFact]
    public void An_image_cuts_what_lies_below_to_its_shape()
    {
        canvas.Mode = CanvasMode.WorldSpace;
        ((WidgetRect)canvas.Transform).SizeDelta = new Vector2(64, 64);
        canvas.Transform.Position = default;
        Image(canvas.Owner, Color.Green, 64);
        var shape = Image(canvas.Owner, Color.White, 32, -16, 16);
        shape.Texture = Drawn("K.", ".K"); // lower left and upper right quarter
        shape.Owner.Add<WidgetMask>().ByImage = true;
        // Reaches from x -14 to 46 and from y 18 to 78, well past the shape, so the cut alone
        // decides where red shows.
        Image(shape.Owner, Color.Red, 60);
        Image(canvas.Owner, Color.Blue, 8, 24, -24);
        // The second picture must match the first: nothing that a mask leaves behind may cut the
        // next one.
        for (int i = 0; i < 2; i++)
        {
            var seen = Look();
            Near(new Color32(255, 0, 0), seen[4, 36]);
            Near(new Color32(255, 0, 0), seen[28, 60]);
            Near(new Color32(0, 255, 0), seen[28, 36]);
            Near(new Color32(0, 255, 0), seen[4, 60]);
            // Inside the red image but outside the shape's rectangle, which ends at x 32.
            Near(new Color32(0, 255, 0), seen[40, 40]);
            Near(new Color32(0, 0, 255), seen[56, 8]);
        }
    }

    [PictureFact]
    public void Masks_cut_what_lies_below()
    {
        canvas.Mode = CanvasMode.WorldSpace;
        ((WidgetRect)canvas.Transform).SizeDelta = new Vector2(64, 64);
        canvas.Transform.Position = default;
        var half = Image(canvas.Owner, Color.Blue, 32, -16, 16);
        half.Owner.Add<WidgetMask>();
        // Its middle is at x 16 + 20 = 36, so it spans 21 to 51 and the mask ends it at 32: x 28
        // is red, x 36 stays empty.
        Image(half.Owner, Color.Red, 30, 20);
        Image(canvas.Owner, Color.Green, 16, 16, -16);
        var seen = Look();
        Near(new Color32(0, 0, 255), seen[4, 60]);
        Near(new Color32(255, 0, 0), seen[28, 48]);
        Near(new Color32(0, 0, 0, 0), seen[36, 48]);
        Near(new Color32(0, 255, 0), seen[48, 16]);
        canvas.Owner.Add<WidgetGroup>().Opacity = 0.5f;
        // Half of 255 is 127.5, with a little room for rounding.
        Assert.InRange(Look()[48, 16].A, (byte)126, (byte)129);
    }

    [PictureFact]
    public void Overlays_lie_over_the_cameras()
    {
        Assets.AddRoot(Path.Combine(Path.GetDirectoryName(Here())!, "../../../content"));
        Image(canvas.Owner, Color.Green, 200, -300);
        var text = new SceneObject("Text", canvas.Owner).Add<WidgetText>();
        text.Text = "HH";
        text.FontSize = 80;
        text.Anchor = TextAnchor.MiddleCenter;
        text.Rect.SizeDelta = new Vector2(300, 100);
        Host.Frame();
        var picture = Engine.Window.LastPicture();
        var seen = picture.Read();
        // The middle of the green image: 512 - 300 = 212.
        Near(new Color32(0, 255, 0), seen[212, 384]);
        int lit = 0;
        for (int x = 412; x < 612; x++)
        for (int y = 334; y < 434; y++)
            if (seen[x, y].R > 128)
                lit++;
        // The field has 20000 pixels: too few lit means no text, more than half means a filled
        // block instead of letters.
        Assert.InRange(lit, 500, 10000);
    }
}
