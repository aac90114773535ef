/*
 * Checks how canvas layout adapts to the room it is given: flowing rows, a scaled grid, a split
 * row, and a prefab whose scale follows the camera's aspect. The host is created before the canvas
 * because field initializers run in textual order, and it is disposed after each test. The tests
 * build rects under the canvas through Below, write private component fields by name with
 * TestHost.Author, then cause a layout and compare plain numbers. Because those field names are
 * strings, renaming a component field breaks a test only when it runs.
 */
using Corvel.Cameras;
using Corvel.UI;

namespace Corvel.Framework.Tests.Interface;

public sealed class CanvasAdaptationTests : IDisposable
{
    readonly TestHost host = new();
    readonly SceneObject canvas = new SceneObject("Canvas").Add<WidgetCanvas>().Owner;

    public void Dispose() => host.Dispose();

    WidgetRect Below(SceneObject parent, string name, float width, float height = 20)
    {
        var rect = new SceneObject(name, parent).Add<WidgetRect>();
        rect.SizeDelta = new Vector2(width, height);
        return rect;
    }

    /// <summary>
    /// The rows are 300 wide and the children 100. With no gap three fit, and the two left over are
    /// centred from (300 - 200) / 2 = 50. With a gap of 10 three would need 320, so two go in a
    /// row: 210 wide, hence a right-aligned start at 90. LowerLeft puts the short row on top, with
    /// the first two children in it, and two rows of 20 end at 200, so they begin at 160.
    /// </summary>
    [Theory]
    [InlineData(TextAnchor.UpperCenter, 0, "0,0 100,0 200,0 50,20 150,20")]
    [InlineData(TextAnchor.UpperRight, 10, "90,0 200,0 90,30 200,30 200,60")]
    [InlineData(TextAnchor.LowerLeft, 0, "0,160 100,160 0,180 100,180 200,180")]
    public void Children_flow_in_rows(TextAnchor alignment, float gap, string expected)
    {
        var group = Below(canvas, "Flow", 300, 200).Owner.Add<FlowLayoutGroup>();
        group.Alignment = alignment;
        TestHost.Author(group, "_spacing", new Vector2(gap, gap));
        // The rect is made 10 wide but LayoutSize prefers 100, so the expected positions also
        // prove that the group uses the preferred size.
        for (int i = 0; i < 5; i++)
            Below(group.Owner, "Child" + i, 10).Owner.Add<LayoutSize>().Preferred = new Vector2(100, 20);
        Layout.Now(group.Rect);
        Assert.Equal(
            expected,
            string.Join(
                ' ',
                group
                    .Owner.Children.Select(c => (WidgetRect)c.Transform)
                    .Select(r => $"{r.AnchoredPosition.X - r.Size.X / 2:0},{-r.AnchoredPosition.Y - r.Size.Y / 2:0}")
            )
        );
    }

    [Fact]
    public void Cells_fill_the_width_and_go_back()
    {
        var parent = Below(canvas, "Parent", 330);
        var rect = Below(parent.Owner, "Grid", 100);
        var grid = rect.Owner.Add<WidgetGrid>();
        grid.Columns = 3;
        grid.Spacing = new Vector2(10, 10);
        var scaler = rect.Owner.Add<GridLayoutGroupScaler>();
        TestHost.Author(scaler, "_parentRectTransform", parent);
        // The resize comes after the scaler is added and no layout pass is requested, so the
        // scaler has to react to the new size. Cell and spacing shrink by the same factor, 0.95:
        // 100 becomes 95 and 10 becomes 9.5.
        rect.SizeDelta = new Vector2(330, 100);
        Assert.Equal((new Vector2(95, 95), new Vector2(9.5f, 9.5f)), (grid.CellSize, grid.Spacing));
        // Disabling must bring back the values held before scaling. Without that, enabling it
        // again would start from 95 and shrink further.
        scaler.Enabled = false;
        Assert.Equal((new Vector2(100, 100), new Vector2(10, 10)), (grid.CellSize, grid.Spacing));
    }

    [Fact]
    public void A_hidden_side_leaves_its_room()
    {
        var parent = Below(canvas, "Parent", 400);
        var (left, right) = (Below(parent.Owner, "Left", 1), Below(parent.Owner, "Right", 1));
        var content = Below(right.Owner, "Content", 10);
        var split = Below(parent.Owner, "Row", 400).Owner.Add<SplitLayoutGroup>();
        foreach (
            var (field, value) in new (string, object)[]
            {
                ("_parentRectTransform", parent),
                ("_leftTransform", left),
                ("_rightTransform", right),
                ("_rightChildren", new List<WidgetRect> { content }),
                ("_leftChildren", new List<WidgetRect> { Below(left.Owner, "Picture", 10) }),
            }
        )
            TestHost.Author(split, field, value);
        Layout.Now(split.Rect);
        Assert.Equal((300, 100), (left.Size.X, right.Size.X));
        // Content is the only entry in _rightChildren. With it inactive the right side falls to 0
        // and the left takes the full 400, although the Right object itself is still active.
        // Showing it again restores 300 and 100.
        content.Owner.Active = false;
        Layout.Now(split.Rect);
        Assert.Equal((400, 0), (left.Size.X, right.Size.X));
        content.Owner.Active = true;
        Layout.Now(split.Rect);
        Assert.Equal((300, 100), (left.Size.X, right.Size.X));
    }

    /// <summary>
    /// The bounds are 4:3 and 16:9 and the scale runs from 1 to 2. At 1.5 exact fractions give 1 +
    /// 0.1667 / 0.4444 = 1.375, so the third decimal of 1.376 depends on how the bounds are
    /// rounded. ClampToRange leaves the authored scale of 5 alone at 1.25, which is below 4:3,
    /// while the other two modes stop at the nearer end, 2 or 1.
    /// </summary>
    [Theory]
    [InlineData("ClampToRange", 1.5f, 1.376f)]
    [InlineData("ClampToRange", 1.25f, 5)]
    [InlineData("ClampToMinOnly", 2, 2)]
    [InlineData("ClampToMaxOnly", 1.25f, 1)]
    public void Things_grow_with_the_proportions_of_the_screen(string mode, float aspect, float expected)
    {
        string folder = Path.Combine(host.DataFolder, "content");
        Directory.CreateDirectory(folder + "/Prefabs/Cameras");
        File.WriteAllText(folder + "/Prefabs/Cameras/GUICamera.template.xml", "<object name=\"GUICamera\"><Camera/></object>");
        File.WriteAllText(
            folder + "/Fitted.template.xml",
            $"""
            <object name="Fitted" scale="5">
              <AspectRatioTransform>
                <_transformers><item _aspectMin="4 3" _aspectMax="16 9" _clampMode="{mode}"><_transformables><item _roots="#" _scale="true"><_scaleRange Min="1" Max="2"/></item></_transformables></item></_transformers>
              </AspectRatioTransform>
            </object>
            """
        );
        Assets.AddRoot(folder);
        // The aspect has to be set before the copy is made, since the scale is read straight after
        // copying with no frame in between.
        CameraManager.Instance.GUICamera!.Aspect = aspect;
        Assert.Equal(expected, EngineObject.Copy(Assets.ByPath<SceneObject>("Fitted")!).Transform.LocalScale.X, 3);
    }
}
