/*
 * Drives the widgets through the whole engine: layout, pointer, keys, scrolling and values. Each
 * test builds a small tree below one canvas with Below, reports input as a device would, and lets
 * the host run a frame so that it takes effect. The canvas covers a window of 1024 by 768, so a
 * widget at (0, 0) has its middle at (512, 384), which is why most taps go there. Input and
 * selection are static, so the order of reports and frames within a test matters.
 */
namespace Corvel.Engine.Tests.Canvases;

public sealed class WidgetTests : IDisposable
{
    readonly TestHost host = new();
    /// <summary>
    /// Must stay below the host, since initialisers run from top to bottom and the canvas needs a
    /// running engine.
    /// </summary>
    readonly WidgetCanvas canvas = new SceneObject("Canvas").Add<WidgetCanvas>();

    public void Dispose() => host.Dispose();

    WidgetRect Root => (WidgetRect)canvas.Transform;

    /// <summary>
    /// The anchors stay in the parent's middle unless a test moves them, so width and height are
    /// the real size and x and y count from that middle.
    /// </summary>
    static WidgetRect Below(WidgetRect parent, string name, float width = 100, float height = 100, float x = 0, float y = 0)
    {
        var rect = new SceneObject(name, parent.Owner).Add<WidgetRect>();
        rect.SizeDelta = new Vector2(width, height);
        rect.AnchoredPosition = new Vector3(x, y);
        return rect;
    }

    /// <summary>
    /// A drag with a single point is a press and a release in one place.
    /// </summary>
    void Tap(float x, float y) => host.Drag(new Vector2(x, y));

    [Fact]
    public void Rectangles_follow_their_anchors()
    {
        Assert.Equal(new Vector2(1024, 768), Root.Size);
        var panel = Below(Root, "Panel", -24, 100);
        panel.AnchorMin = new Vector2(0, 1);
        panel.AnchorMax = new Vector2(1, 1);
        panel.Pivot = new Vector2(0.5f, 1);
        // Stretched over 1024 less 24. The pivot is on the upper edge, 384 above the middle of the
        // canvas.
        Assert.Equal(new Vector2(1000, 100), panel.Size);
        Assert.Equal(new Vector3(0, 384), panel.LocalPosition);
        var corner = Below(panel, "Corner", 10, 10);
        corner.AnchorMin = corner.AnchorMax = new Vector2(1, 0);
        // The panel's lower right corner: 1024 - 12 across and 768 - 100 up.
        Assert.Equal(new Vector3(1012, 668), corner.Position);

        // Moves only the lower left corner, to 512 from the left and 200 below the top. The right
        // edge stays 12 short, which leaves 1024 - 12 - 512 = 500, and the child follows its
        // anchor without a change of its own offset.
        panel.OffsetMin = new Vector2(512, -200);
        Assert.Equal((new Vector2(500, 200), new Vector2(-12, 0)), (panel.Size, panel.OffsetMax));
        Assert.Equal(new Vector3(1012, 568), corner.Position);
        Assert.Equal(Vector3.Zero, corner.AnchoredPosition);

        var copy = EngineObject.Copy(panel.Owner, Root).Get<WidgetRect>()!;
        Assert.Equal((panel.Size, panel.Position), (copy.Size, copy.Position));
        corner.MoveUnder(Root);
        // A new parent must not move it on the screen.
        Assert.Equal(new Vector3(1012, 568), corner.Position);
        // This is the lower right corner of the canvas, where its anchor is, so only the depth is
        // left over.
        corner.LocalPosition = new Vector3(512, -384, 5);
        Assert.Equal(new Vector3(0, 0, 5), corner.AnchoredPosition);
    }

    [Fact]
    public void A_mouse_that_presses_nothing_highlights()
    {
        // They span x 362 to 462 and 562 to 662, with a gap around 512.
        var (left, right) = (Button("Left", -100), Button("Right", 100));
        host.Frame();
        Assert.Equal((ControlState.Normal, ControlState.Normal), (left.State, right.State));
        Inputs.ReportMouse(new Vector2(412, 384));
        host.Frame();
        Assert.Equal((ControlState.Highlighted, ControlState.Normal), (left.State, right.State));
        Inputs.ReportMouse(new Vector2(612, 384));
        host.Frame();
        Assert.Equal((ControlState.Normal, ControlState.Highlighted), (left.State, right.State));
        Inputs.ReportMouseButton(0, true, new Vector2(612, 384));
        host.Frame();
        Assert.Equal(ControlState.Pressed, right.State);
        Inputs.ReportMouseButton(0, false, new Vector2(612, 384));
        host.Frame();
        // Unlike a lifted finger, the mouse is still over the button after the release.
        Assert.Equal(ControlState.Highlighted, right.State);
        Inputs.ReportMouse(new Vector2(512, 100));
        host.Frame();
        Assert.Equal(ControlState.Normal, right.State);

        WidgetButton Button(string name, float x)
        {
            var rect = Below(Root, name, x: x);
            rect.Owner.Add<WidgetImage>();
            return rect.Owner.Add<WidgetButton>();
        }
    }

    [Fact]
    public void A_mouse_over_widgets_makes_no_garbage()
    {
        for (int i = 0; i < 20; i++)
        {
            // One button every 45 from x 62 to 917, each 40 wide.
            var rect = Below(Root, "Button", 40, 40, i * 45 - 450);
            rect.Owner.Add<WidgetImage>();
            rect.Owner.Add<WidgetButton>();
        }
        long before = 0;
        for (int i = 0; i < 400; i++)
        {
            // The first two sweeps may allocate, for code compiled on first use and lists that
            // grow; only the last two count.
            if (i == 200)
                before = GC.GetAllocatedBytesForCurrentThread();
            // Nine pixels a frame, a hundred frames a sweep: the mouse keeps entering and leaving
            // buttons. The 200 measured frames may take 10 bytes each on average.
            Inputs.ReportMouse(new Vector2(62 + i % 100 * 9, 384));
            host.Frame();
        }
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 2000);
    }

    [Fact]
    public void Canvases_cover_their_screen()
    {
        canvas.Owner.Add<WidgetScaler>();
        host.Frame();
        // The scaler makes the canvas 1440 by 1080 units, so a unit is 1024 / 1440 = 0.711 pixels.
        Assert.Equal(new Vector2(1440, 1080), Root.Size);
        var eye = new SceneObject("Camera").Add<Camera>();
        eye.Transform.Position = new Vector3(2000, 100, -500);
        canvas.Mode = CanvasMode.ScreenSpaceCamera;
        canvas.Camera = eye;
        host.Frame();
        Assert.Equal(new Vector2(1440, 1080), Root.Size);
        var inCorner = Root.ToWorld(new Vector3(720, 540));
        // The corner lies 720 * 0.711 = 512 right of the camera and 540 * 0.711 = 384 above it.
        Assert.Equal(2512, inCorner.X, 0.01f);
        Assert.Equal(484, inCorner.Y, 0.01f);
        var button = Below(Root, "Button", x: 300).Owner;
        button.Add<WidgetImage>();
        int clicks = 0;
        button.Add<WidgetButton>().Clicked.Add(() => clicks++);
        // The touch has to go through the moved camera to find the button.
        host.Play("touch Button");
        Assert.Equal(1, clicks);
    }

    /// <summary>
    /// Writes down each pointer call as a word, so that a test can compare the whole order at once.
    /// </summary>
    sealed class Recorder : Component, IPointerOver, IPressed, IClicked, IDragged
    {
        public readonly List<string> Heard = [];

        public void OnPointerEntered(PointerEvent e) => Heard.Add("enter");

        public void OnPointerLeft(PointerEvent e) => Heard.Add("exit");

        public void OnPressed(PointerEvent e) => Heard.Add("down");

        public void OnReleased(PointerEvent e) => Heard.Add("up");

        public void OnClicked(PointerEvent e) => Heard.Add("click");

        public void OnDragBegan(PointerEvent e) => Heard.Add("begin");

        public void OnDragged(PointerEvent e) => Heard.Add("drag");

        public void OnDragEnded(PointerEvent e) => Heard.Add("end");
    }

    [Fact]
    public void Fingers_reach_the_topmost_widget()
    {
        var low = Below(Root, "Low", 400, 400).Owner;
        low.Add<WidgetImage>();
        var heard = low.Add<Recorder>().Heard;
        var high = Below(Root, "High").Owner;
        high.Add<WidgetImage>();
        int clicks = 0;
        high.Add<WidgetButton>().Clicked.Add(() => clicks++);

        Tap(512, 384);
        Assert.Equal((1, 0), (clicks, heard.Count));
        Assert.Null(WidgetEvents.Selected); // a press does not select
        var group = high.Add<WidgetGroup>();
        // A button that is switched off still stops the finger; only without BlocksRays does the
        // tap fall through to Low.
        group.Interactable = false;
        Tap(512, 384);
        Assert.Equal((1, 0), (clicks, heard.Count));
        group.BlocksRays = false;
        Tap(512, 384);
        Assert.Equal(["enter", "down", "up", "click", "exit"], heard);

        heard.Clear();
        Inputs.ReportDown(0, new Vector2(512, 384));
        host.Frame();
        // Still on Low, which ends at x 712, and far enough to begin a drag; 900 is outside. The
        // drag goes on there after the exit, and no click follows the release.
        Inputs.ReportMove(0, new Vector2(530, 384));
        host.Frame();
        Inputs.ReportMove(0, new Vector2(900, 384));
        host.Frame();
        Inputs.ReportUp(0, new Vector2(900, 384));
        host.Frame();
        Assert.Equal(["enter", "down", "begin", "drag", "exit", "drag", "end", "up"], heard);

        heard.Clear();
        var events = new SceneObject("Events").Add<WidgetEvents>();
        // A disabled WidgetEvents in the scene stops the delivery altogether.
        events.Enabled = false;
        Tap(512, 384);
        Assert.Empty(heard);
        Assert.False(WidgetEvents.IsDelivering);
    }

    [Fact]
    public void Scrolling_takes_the_finger_from_a_button()
    {
        var view = Below(Root, "View", 200, 200);
        view.Owner.Add<WidgetImage>();
        view.Owner.Add<WidgetMask>();
        // 600 high in a view of 200, so 400 can be scrolled. The position is 1 at the top and 0 at
        // the bottom.
        var content = Below(view, "Content", 200, 600);
        content.Pivot = new Vector2(0.5f, 1);
        content.AnchorMin = new Vector2(0.5f, 1);
        content.AnchorMax = new Vector2(0.5f, 1);
        content.AnchoredPosition = default;
        var scroll = view.Owner.Add<WidgetScroll>();
        scroll.Content = content;
        content.Owner.Add<WidgetImage>();
        int clicks = 0;
        content.Owner.Add<WidgetButton>().Clicked.Add(() => clicks++);
        Assert.Equal(1, scroll.VerticalPosition);

        Inputs.ReportDown(0, new Vector2(512, 300));
        host.Frame();
        for (int i = 1; i <= 10; i++)
        {
            Inputs.ReportMove(0, new Vector2(512, 300 + i * 15));
            host.Frame();
        }
        // Holding still before the release keeps a swing from carrying the content further.
        host.Frames(30);
        Inputs.ReportUp(0, new Vector2(512, 450));
        host.Frames(2);
        Assert.Equal(0, clicks);
        // 150 of 400 would give 0.625; the range allows for 120 to 160.
        Assert.InRange(scroll.VerticalPosition, 0.6f, 0.7f);
        scroll.VerticalPosition = 0;
        Assert.Equal(400, content.AnchoredPosition.Y, 0.01f);
        Tap(512, 384);
        Tap(512, 200); // outside the mask
        Assert.Equal(1, clicks);

        // A y that divides by 50 presses the finger, any other moves it. The first finger moves
        // once more after the second is down.
        foreach (var (finger, y) in new[] { (0, 350), (0, 340), (1, 450), (1, 440), (0, 335) })
        {
            if (y % 50 == 0)
                Inputs.ReportDown(finger, new Vector2(512, y));
            else
                Inputs.ReportMove(finger, new Vector2(512, y));
            host.Frame();
        }
        Assert.Equal(400, content.AnchoredPosition.Y, 0.01f); // it follows the second finger only
        Inputs.ReportUp(1, new Vector2(512, 440));
        Inputs.ReportUp(0, new Vector2(512, 335));
        host.Frame();

        // The wheel works only over the view: at y 200 the content stays at the bottom, at 384 one
        // notch takes it 80 to 160 up.
        foreach (var (mouse, least, most) in new[] { (new Vector2(512, 200), 0f, 0.01f), (new Vector2(512, 384), 0.2f, 0.4f) })
        {
            Inputs.ReportMouse(mouse);
            Inputs.ReportWheel(1);
            host.Frames(90);
            Assert.InRange(scroll.VerticalPosition, least, most);
        }

        scroll.Bar = Below(Root, "Bar", x: 400).Owner.Add<WidgetSlider>();
        content.SizeDelta = new Vector2(200, 1000); // a row has opened
        // This changes the position without any scrolling, and the bar has to follow.
        host.Frame();
        Assert.Equal(scroll.VerticalPosition, scroll.Bar.Share, 0.001f);
    }

    [Fact]
    public void Inputs_take_the_keys()
    {
        var line = Below(Root, "Line", 300, 40).Owner;
        line.Add<WidgetImage>();
        var input = line.Add<WidgetInput>();
        input.Label = Below((WidgetRect)line.Transform, "Label").Owner.Add<WidgetText>();
        input.MostSigns = 4;
        List<string> heard = [];
        input.Changed.Add(text => heard.Add((string)text!));
        input.Ended.Add(text => heard.Add("end " + text));
        // Comes before the line is tapped, so it must be dropped and not kept for later.
        Inputs.ReportText("no");
        host.Frame();
        Tap(512, 384);
        Inputs.ReportText("a<b\bcde");
        host.Frame();
        Tap(10, 10);
        // One call for each sign that changes the text. \b takes back the b, and the e is refused
        // without a call because four signs are there.
        Assert.Equal(["a", "a<", "a<b", "a<", "a<c", "a<cd", "end a<cd"], heard);
        Assert.Equal("a<cd", input.Label.Text);
    }

    [Fact]
    public void Keys_move_and_submit()
    {
        int clicks = 0;
        var left = Below(Root, "Left", x: -200).Owner.Add<WidgetButton>();
        var right = Below(Root, "Right", x: 200).Owner.Add<WidgetButton>();
        right.Clicked.Add(() => clicks++);
        WidgetEvents.Selected = left.Owner;
        // Nothing lies above, so Up keeps the selection; Right moves it and Enter clicks. Each key
        // is let go before the next.
        foreach (var key in new[] { Key.Up, Key.Right, Key.Enter })
        {
            Inputs.ReportKey(key, true);
            host.Frame();
            Inputs.ReportKey(key, false);
            host.Frame();
        }
        Assert.Equal((right.Owner, 1), (WidgetEvents.Selected, clicks));
    }

    [Fact]
    public void Values_tell_their_listeners()
    {
        var slider = Below(Root, "Slider", 200, 20).Owner.Add<WidgetSlider>();
        slider.Owner.Add<WidgetImage>();
        (slider.Most, slider.Handle) = (10, Below((WidgetRect)slider.Transform, "Handle", 20, 20));
        List<object?> values = [];
        slider.Changed.Add(values.Add);
        slider.Value = 20;
        Tap(462, 384);
        // 20 is held to the most, 10. The tap is 50 along the 200 of the slider, a quarter of 10.
        Assert.Equal([10f, 2.5f], values);
        Assert.Equal(462, slider.Handle.Position.X, 0.01f);

        var group = Root.Owner.Add<WidgetToggleGroup>();
        var (a, b) = (Below(Root, "A").Owner.Add<WidgetToggle>(), Below(Root, "B").Owner.Add<WidgetToggle>());
        a.Group = b.Group = group;
        a.IsOn = true;
        // Switches a off, as the group allows one at a time.
        b.IsOn = true;
        b.IsOn = false; // one stays on
        Assert.Equal([b], group.ActiveToggles);

        var dropdown = Below(Root, "Dropdown", y: 200).Owner.Add<WidgetDropdown>();
        var list = Below((WidgetRect)dropdown.Transform, "List");
        var row = Below(list, "Row").Owner;
        row.Add<WidgetImage>();
        row.Add<WidgetButton>();
        dropdown.List = list.Owner;
        dropdown.Row = row;
        dropdown.Options = ["one", "two"];
        dropdown.OnSubmitted();
        host.Frame();
        // Picks the option at index 1 and closes the list.
        host.Play("touch Row #2");
        host.Frame();
        Assert.Equal((1, false), (dropdown.Index, dropdown.IsOpen));
    }

    [Fact]
    public void Groups_place_their_children()
    {
        var row = Below(Root, "Row", 300, 50);
        var layout = row.Owner.Add<WidgetRow>();
        layout.Spacing = 10;
        layout.Padding = new Vector4(5, 5, 5, 5);
        layout.ExpandsHeight = true;
        var (a, b) = (Below(row, "A"), Below(row, "B"));
        a.Owner.Add<LayoutSize>().Preferred = new Vector2(40, 10);
        b.Owner.Add<LayoutSize>().Flexible = new Vector2(1, 0);
        // Inactive, so it takes neither room nor a gap.
        Below(row, "Off").Owner.Active = false;
        host.Frame();
        // 300 less 10 of padding, 10 of gap and 40 for A leaves B 240. Its middle is at 5 + 40 +
        // 10 + 120 = 175 from the left.
        Assert.Equal((new Vector2(40, 40), new Vector2(240, 40)), (a.Size, b.Size));
        Assert.Equal(new Vector2(175, -25), (Vector2)b.AnchoredPosition);
        row.SetSize(0, 400);
        host.Frame();
        Assert.Equal(340, b.Size.X);

        var column = Below(Root, "Column", 100, 10);
        column.Owner.Add<WidgetRow>().IsVertical = true;
        column.Owner.Add<ContentFitter>().Down = Fit.Preferred;
        for (int i = 0; i < 3; i++)
            Below(column, "Line").Owner.Add<LayoutSize>().Preferred = new Vector2(40, 20);
        host.Frame();
        // The column grows from 10 to three lines of 20.
        Assert.Equal((60, 20), (column.Size.Y, column.Child(2).Get<WidgetRect>()!.Size.Y));

        var grid = Below(Root, "Grid", 250, 10);
        grid.Owner.Add<WidgetGrid>();
        grid.Owner.Add<ContentFitter>().Down = Fit.Preferred;
        for (int i = 0; i < 5; i++)
            Below(grid, "Cell");
        // Lays out at once, without waiting for a frame.
        Layout.Now(grid);
        // Two cells of 100 fit into 250, so five need three rows. The fifth is alone in the third,
        // its middle 250 below the top.
        Assert.Equal(300, grid.Size.Y);
        Assert.Equal(new Vector2(50 + 25 - 25, -250), (Vector2)grid.Child(4).Get<WidgetRect>()!.AnchoredPosition);
    }
}
