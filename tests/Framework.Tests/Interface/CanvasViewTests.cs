/*
 * Checks how a view applies the parameters it is opened with, when it accepts touches, and when a
 * rect counts as being on the screen. The constructor builds a canvas under the screen object and
 * links it to the view, which the tests then drive by calling its lifecycle methods directly. The
 * nested Screen class exists to reach the inherited canvas and style fields.
 */
using Corvel.UI;

namespace Corvel.Framework.Tests.Interface;

public sealed class CanvasViewTests : IDisposable
{
    sealed class Screen : CUIView
    {
        public CUICanvas Canvas
        {
            get => _canvas!;
            set => _canvas = value;
        }
        public CUIStyleResource? StyleInForce => _style;
    }

    readonly TestHost host = new();
    readonly Screen screen = new SceneObject("Screen").Add<Screen>();
    readonly WidgetCanvas canvas;

    public CanvasViewTests()
    {
        // The expected error is announced before the canvas parts are made, since building them
        // without a registered camera reports it.
        host.Expect("Camera is not registered");
        canvas = new SceneObject("Canvas", screen.Owner).Add<WidgetCanvas>();
        canvas.Owner.Add<WidgetGroup>();
        screen.Canvas = canvas.Owner.Add<CUICanvas>();
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void Who_opens_a_screen_chooses_its_looks()
    {
        // An inactive child must receive the style too, or it would have the wrong looks when it
        // is shown later.
        var hidden = new SceneObject("Hidden", canvas.Owner) { Active = false }.Add<CUIToggle>();
        var style = DataAsset.Create<CUIStyleResource>();
        screen.OnViewLoaded(
            new()
            {
                ["STYLE"] = style,
                ["CANVAS_RENDER_MODE"] = "ScreenSpaceOverlay",
                ["DISABLE_CAMERA"] = "perhaps",
            }
        );
        Assert.Equal((style, style, CanvasMode.ScreenSpaceOverlay), (screen.StyleInForce, hidden.Style, canvas.Mode));
        host.Expect("Failed to load CUIResource: \"UI/Nowhere\".");
        // A style path that cannot be loaded is reported and the toggle keeps its earlier style.
        // An empty render mode likewise changes nothing.
        screen.OnViewLoaded(
            new()
            {
                ["STYLE"] = "UI/Nowhere",
                ["CANVAS_RENDER_MODE"] = "",
                ["NUMBER"] = null,
            }
        );
        Assert.Equal((style, CanvasMode.ScreenSpaceOverlay), (hidden.Style, canvas.Mode));
        Assert.Equal(
            (0, 0, null),
            (screen.GetParameterValue<int>("NUMBER"), screen.GetParameterValue<int>("OTHER"), screen.GetParameterValue<string>(""))
        );
    }

    [Fact]
    public void Only_the_screen_on_top_takes_fingers()
    {
        List<bool> takes = [];
        foreach (
            var happens in (Action[])
                [() => screen.OnViewLoaded(null), screen.OnFocusLost, screen.OnViewOpened, screen.OnFocusLost, screen.OnFocusGain]
        )
        {
            happens();
            takes.Add(screen.Canvas.IsTouchable);
        }
        Assert.Equal([true, false, true, false, true], takes);
    }

    [Fact]
    public void A_button_may_stick_out_of_the_screen_a_little()
    {
        canvas.Mode = CanvasMode.ScreenSpaceOverlay;
        var button = new SceneObject("Button", canvas.Owner).Add<WidgetRect>();
        button.SizeDelta = new Vector2(100, 100);
        // The button is 100 wide, so its left edge lies at minus beyond. The margin of -100 lets
        // it stick out up to 100: at 50 half of it is outside and it still counts, at 150 it has
        // gone too far.
        foreach (var (beyond, isSeen) in ((int, bool)[])[(-10, true), (50, true), (150, false)])
        {
            button.Position = new Vector3(50 - beyond, Window.Height / 2f, 0);
            Assert.Equal(isSeen, CUIAutoScroller.IsRectTransformOnScreen(canvas, button, -100));
        }
    }
}
