using System.Runtime.CompilerServices;
using Corvel.Engine.Tests.Drawing;

namespace Corvel.Engine.Tests.Canvases;

public sealed class CanvasPictureTests : Studio
{
    readonly WidgetCanvas canvas;

    public CanvasPictureTests() => canvas = new SceneObject("Canvas").Add<WidgetCanvas>(); // after the host is made

    static string Here([CallerFilePath] string path = "") => path;

    WidgetImage Image(SceneObject parent, Color color, float size, float x = 0, float y = 0)
    {
        var image = new SceneObject("Image", parent).Add<WidgetImage>();
        (image.Color, image.Rect.SizeDelta, image.Rect.AnchoredPosition) = (color, new Vector2(size, size), new Vector3(x, y));
        return image;
    }

    [PictureFact]
    public void MasksCutWhatLiesBelow()
    {
        canvas.Mode = CanvasMode.WorldSpace;
        ((WidgetRect)canvas.Transform).SizeDelta = new Vector2(64, 64);
        canvas.Transform.Position = default;
        var half = Image(canvas.Owner, Color.Blue, 32, -16, 16);
        half.Owner.Add<WidgetMask>();
        Image(half.Owner, Color.Red, 30, 20);
        Image(canvas.Owner, Color.Green, 16, 16, -16);
        var seen = Look();
        Near(new Color32(0, 0, 255), seen[4, 60]);
        Near(new Color32(255, 0, 0), seen[28, 48]);
        Near(new Color32(0, 0, 0, 0), seen[36, 48]);
        Near(new Color32(0, 255, 0), seen[48, 16]);
        canvas.Owner.Add<WidgetGroup>().Opacity = 0.5f;
        Assert.InRange(Look()[48, 16].A, (byte)126, (byte)129);
    }

    [PictureFact]
    public void OverlaysLieOverTheCameras()
    {
        Assets.AddRoot(Path.Combine(Path.GetDirectoryName(Here())!, "../../../content"));
        Image(canvas.Owner, Color.Green, 200, -300);
        var text = new SceneObject("Text", canvas.Owner).Add<WidgetText>();
        (text.Text, text.FontSize, text.Anchor) = ("HH", 80, TextAnchor.MiddleCenter);
        text.Rect.SizeDelta = new Vector2(300, 100);
        Host.Frame();
        var picture = Engine.Window.LastPicture();
        var seen = picture.Read();
        Near(new Color32(0, 255, 0), seen[212, 384]);
        int lit = 0;
        for (int x = 412; x < 612; x++) for (int y = 334; y < 434; y++) if (seen[x, y].R > 128) lit++;
        Assert.InRange(lit, 500, 10000);
    }
}
