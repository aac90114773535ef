/*
 * Reads a menu from an XML template, copies it into the scene and checks where its rectangles land
 * and that its button works. The template is written into the host's data folder first, because
 * the asset is looked up by its path below an added root, without the file's endings.
 */
namespace Corvel.Engine.Tests.Canvases;

public sealed class CanvasDocumentTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    [Fact]
    public void Documents_place_rectangles()
    {
        string folder = Path.Combine(host.DataFolder, "content/Prefabs");
        Directory.CreateDirectory(folder);
        File.WriteAllText(
            Path.Combine(folder, "Menu.template.xml"),
            """
            <object name="Menu">
              <WidgetCanvas SortingOrder="3"/>
              <object name="Bar" anchors="0 1 1 1" pivot="0.5 1" size="-24 80" at="0 -10">
                <WidgetImage Color="#ff0000"/>
                <object name="Close" anchors="1 0.5 1 0.5" size="60 60" at="-40 0">
                  <WidgetImage/>
                  <WidgetButton Clicked="#Bar.Deactivate"/>
                  <object name="Cross"><WidgetText Text="x"/></object>
                </object>
              </object>
            </object>
            """
        );
        Assets.AddRoot(Path.Combine(host.DataFolder, "content"));
        var menu = EngineObject.Copy(Assets.ByPath<SceneObject>("Prefabs/Menu")!);
        host.Frame();
        var close = menu.Child("Bar/Close")!;
        // The bar spans 1024 - 24 = 1000 and hangs 10 below the top, from y 678 to 758. Its right
        // middle is (1012, 718), and 40 to the left of that lies Close.
        Assert.Equal(new Vector2(1000, 80), menu.Child("Bar")!.Get<WidgetRect>()!.Size);
        Assert.Equal(new Vector3(972, 718), close.Transform.Position);
        Assert.Equal("x", close.Child("Cross")!.Get<WidgetText>()!.Text);
        host.Play("touch Close");
        // The click must reach the Bar of the copy, not that of the template.
        Assert.False(menu.Child("Bar")!.Active);
    }
}
