/*
 * Drives buttons, scrolling pages, toggles, sliders and panels with made-up fingers, and checks
 * edge placement, line breaking and the space service by direct calls. The constructor registers a
 * camera and prepares the touch manager before a test builds anything. Touch tests build objects
 * at chosen world places, often through Make, then send steps through Finger, which advances the
 * host frame by frame. Observers and callbacks append to the shared list heard, so an assertion on
 * it checks order as well as content.
 */
using Corvel.Cameras;
using Corvel.TouchInput;
using Corvel.UI;
using Corvel.UI.Components;
using Corvel.UI.Components.Text;
using Corvel.UI.Components.UIButtonEffects;

namespace Corvel.Framework.Tests.Interface;

public sealed class WorldInterfaceTests : IDisposable
{
    /// <summary>
    /// Field initialisers run before the constructor body, so the host already exists when the
    /// camera object is made.
    /// </summary>
    readonly TestHost host = new();
    readonly List<string> heard = [];
    readonly Camera camera;

    public WorldInterfaceTests()
    {
        // The camera looks at the origin from z -500. The slider cases rely on one window pixel
        // being one world unit: a finger 50 pixels right of the centre must give a ratio of 0.75
        // between -100 and 100.
        camera = new SceneObject("Camera").Add<Camera>();
        (camera.IsMain, camera.OrthographicSize, camera.Transform.Position) = (true, 384, new Vector3(0, 0, -500));
        CameraManager.Instance.RegisterCamera("GUICamera", camera, false);
        TouchManager.PrewarmInstance();
    }

    /// <summary>
    /// The test runner makes a new instance of this class for each case and disposes it afterwards,
    /// so each case has its own host and its own heard.
    /// </summary>
    public void Dispose() => host.Dispose();

    /// <summary>
    /// Takes offsets from the centre of the window, so At(0, 0) touches an object that stands at
    /// the world origin.
    /// </summary>
    static Vector2 At(float x, float y) => new(Window.Width / 2f + x, Window.Height / 2f + y);

    /// <summary>
    /// The object stays inactive until prepare has run and the observer is registered, so settings
    /// are in place at activation. The box is 100 wide and reaches 50 to each side: At(20, 0) is
    /// still on it, At(200, 0) is not.
    /// </summary>
    T Make<T>(string name, Vector3 at, Action<T>? prepare = null)
        where T : BaseTouchable
    {
        var o = new SceneObject(name) { Active = false };
        o.Transform.Position = at;
        o.Add<BoxShape>().Size = new Vector3(100, 100, 1);
        var made = o.Add<T>();
        prepare?.Invoke(made);
        made.RegisterObserver(new Ear((s, a) => heard.Add($"{a}")));
        o.Active = true;
        return made;
    }

    sealed class Ear(Action<ISubject, object?> hear) : IObserver
    {
        public void OnNotify(ISubject subject, object? argument) => hear(subject, argument);
    }

    /// <summary>
    /// Gives each step a frame of its own, so a press and a release are not reported within the
    /// same frame, then runs two more for late reactions. 'd' is down, 'm' is move, and any other
    /// letter counts as up.
    /// </summary>
    void Finger(params (int Id, char Kind, Vector2 At)[] steps)
    {
        foreach (var (id, kind, at) in steps)
        {
            if (kind == 'd')
                Inputs.ReportDown(id, at);
            else if (kind == 'm')
                Inputs.ReportMove(id, at);
            else
                Inputs.ReportUp(id, at);
            host.Frame();
        }
        host.Frames(2);
    }

    [Fact]
    public void A_button_tells_its_state_while_it_is_told_and_only_then()
    {
        var button = Make<UIButton>("Play", default);
        // Reads the state inside the callback. The expected order shows that this event comes
        // before the observers are told, and that the state is already ButtonFire by then.
        button.ButtonFiredResponse += () => heard.Add("fired " + button.ButtonComponentState);
        host.Frame();
        Finger((1, 'd', At(0, 0)), (1, 'u', At(0, 0)));
        Assert.Equal(["ButtonDown", "fired ButtonFire", "ButtonFire"], heard);
        Assert.Equal(ButtonComponentState.ButtonIdle, button.ButtonComponentState);
        heard.Clear();
        // The finger lifts 200 away from the centre, outside the box, so the press ends with a
        // cancel and does not fire.
        Finger((1, 'd', At(0, 0)), (1, 'm', At(200, 0)), (1, 'u', At(200, 0)));
        Assert.Equal(["ButtonDown", "ButtonUp", "ButtonCancel"], heard);
        heard.Clear();
        Finger((1, 'd', At(0, 0)));
        // Switching the object off in mid-press must cancel at once or by the next frames, and the
        // release that follows must add nothing.
        button.Owner.Active = false;
        Finger((1, 'u', At(0, 0)));
        Assert.Equal(["ButtonDown", "ButtonCancel"], heard);
        button.Owner.Active = true;
        heard.Clear();
        button.SetEnabled(false);
        Finger((1, 'd', At(0, 0)), (1, 'u', At(0, 0)));
        Assert.Empty(heard);
    }

    [Fact]
    public void A_finger_that_trembles_on_a_button_is_heard_once()
    {
        float loudest = 0;
        // Keeps the highest sample heard so far. Appending the old maximum also keeps Max from
        // throwing on an empty block.
        Sound.Device = new NoSoundDevice { Heard = (samples, _) => loudest = samples.Append(loudest).Max() };
        // The click lasts one second at level 0.1, so two overlapping clicks add up to about 0.2.
        // The peak therefore tells how often it was started.
        Make<UIButton>("Play", default, b => b.ButtonDownSFX = new SoundClip("click", [.. Enumerable.Repeat(0.1f, 8000)], 1, 8000));
        host.Frame();
        Finger((1, 'd', At(0, 0)), (1, 'm', At(1, 0)), (1, 'm', At(0, 0)), (1, 'm', At(1, 0)));
        Assert.InRange(loudest, 0.05f, 0.15f);
        Finger((1, 'm', At(200, 0)), (1, 'm', At(0, 0))); // away and back
        Assert.InRange(loudest, 0.15f, 0.25f);
    }

    [Fact]
    public void A_press_that_travels_too_far_is_over()
    {
        // A move of exactly 20 already reaches the threshold. The finger is still inside the box
        // then, so the release is reported as ButtonUp after the cancel, without a fire.
        var button = Make<UIButton>("Play", default, b => b.CancelThreshold = 20);
        host.Frame();
        Finger((1, 'd', At(0, 0)), (1, 'm', At(20, 0)), (1, 'u', At(20, 0)));
        Assert.Equal(["ButtonDown", "ButtonCancel", "ButtonUp"], heard);
    }

    /// <summary>
    /// Presses the button before any frame has run, when the LateStart effect is not set up. The
    /// first round must leave the height at 60. After three frames the second round gives 60 - 7 =
    /// 53 and returns to 60, which shows that the resting place was recorded correctly.
    /// </summary>
    [Fact]
    public void A_button_that_is_pressed_at_once_keeps_its_place()
    {
        var button = Make<UIButton>("Play", new Vector3(50, 60), b =>
        {
            var effect = b.Owner.Add<UIButtonScaleAndOffsetEffect>();
            TestHost.Author(effect, "_offset", new Vector3(0, -7));
            TestHost.Author(effect, "_setupTiming", UIButtonScaleAndOffsetEffect.SetupTiming.LateStart);
        });
        List<float> heights = [];
        for (int i = 0; i < 2; i++)
        {
            button.OnButtonDown();
            heights.Add(button.Transform.Position.Y);
            button.OnButtonFire();
            heights.Add(button.Transform.Position.Y);
            host.Frames(3);
        }
        Assert.Equal([60, 60, 53, 60], heights);
    }

    [Fact]
    public void A_long_page_follows_one_finger_at_a_time()
    {
        var window = new SceneObject("Window") { Active = false };
        window.Add<BoxShape>().Size = new Vector3(400, 300, 1);
        var page = new SceneObject("Page", window);
        page.Add<BoxShape>().Size = new Vector3(400, 2000, 1);
        var view = window.Add<ScrollableView>();
        view.ScrollingObject = page;
        window.Active = true;
        host.Frame();
        // Aligned by its top, the page would stand at 150 - 1000 = -850. The expected -820 is 30
        // higher, the second finger's move from 20 to 50; the first finger's 20 leave no trace.
        Finger((1, 'd', At(0, -100)), (2, 'd', At(0, 0)), (2, 'm', At(0, 20)), (2, 'm', At(0, 50)), (1, 'm', At(0, -80)));
        Assert.Equal(-820, page.Transform.Position.Y);
        // With the second finger gone the first one leads. -780 is 40 above -820, the length of
        // its last step, and the range leaves up to 10 for coasting.
        Finger((2, 'u', At(0, 50)), (1, 'm', At(0, -60)), (1, 'm', At(0, -40)), (1, 'm', At(0, 0)));
        Assert.InRange(page.Transform.Position.Y, -780, -770); // it coasted a little in between
        view.IsClipBoxToScreen = true;
        // At y 500 the window spans 350 to 650, so most of it lies above the camera's top edge at
        // 384. Clipping there must not shrink the box for good: in the middle it has its full 300
        // again.
        for (float y = 500; y >= 0; y -= 100) // it slides in from outside
        {
            window.Transform.Position = new Vector3(0, y);
            host.Frame();
        }
        Assert.Equal(300, window.Get<BoxShape>()!.Size.Y);
    }

    [Fact]
    public void One_toggle_of_a_group_is_on()
    {
        var a = Make<UIToggleButton>("a", default, t =>
        {
            t.UIButtonID = 1;
            t.ButtonOn = true;
        });
        var b = Make<UIToggleButton>("b", new Vector3(200, 0), t =>
        {
            t.UIButtonID = 2;
            t.ButtonOn = false;
        });
        // The buttons get their on and off states before activation, and the group gets its list
        // before the first frame, so it starts with exactly one button on.
        var group = new SceneObject("group").Add<ToggleButtonGroup>();
        group.ToggleButtons.AddRange([a, b]);
        host.Frame();
        Finger((1, 'd', At(200, 0)), (1, 'u', At(200, 0)));
        Assert.Equal((false, true), (a.ButtonOn, b.ButtonOn));
        Finger((1, 'd', At(200, 0)), (1, 'u', At(200, 0)));
        Assert.True(b.ButtonOn); // a tap on the one that is on leaves it on
    }

    /// <summary>
    /// The ratio is (finger + 100) / 200, held between 0 and 1, and the value is 10 + 10 * ratio.
    /// For 50 that gives 0.75 and 17.5; -300 and 300 lie beyond the ends and stop at them.
    /// </summary>
    [Theory]
    [InlineData(-300, 0, 10)]
    [InlineData(0, 0.5f, 15)]
    [InlineData(50, 0.75f, 17.5f)]
    [InlineData(300, 1, 20)]
    public void A_slider_keeps_between_its_ends(float finger, float ratio, float value)
    {
        var o = new SceneObject("Slider") { Active = false };
        // The box reaches 500 to each side, so a finger at 300 is past the slider's end but still
        // on its touch area.
        o.Add<BoxShape>().Size = new Vector3(1000, 50, 1);
        var slider = o.Add<UISlider>();
        Transform Point(float x)
        {
            var p = new SceneObject("p", o).Transform;
            p.LocalPosition = new Vector3(x, 0);
            return p;
        }
        (slider.MinBound, slider.MaxBound, slider.Slider, slider.MinValue, slider.MaxValue) = (Point(-100), Point(100), Point(0), 10, 20);
        o.Active = true;
        host.Frame();
        Finger((1, 'd', At(0, 0)), (1, 'm', At(finger, 0)));
        Assert.Equal((ratio, value), (slider.Ratio, slider.CurrentValue));
        Assert.Equal(-100 + 200 * ratio, slider.Slider.Position.X, 2);
    }

    /// <summary>
    /// The authored place, y 300, is the hidden one, and the shown place is 300 - 200 = 100.
    /// </summary>
    [Fact]
    public void A_panel_that_is_called_back_on_its_way_tells_where_it_goes()
    {
        var o = new SceneObject("Panel") { Active = false };
        var panel = o.Add<UIPanel>();
        (panel.HiddenPositionDiff, panel.IsHiddenAtStart, o.Transform.LocalPosition) = (new Vector3(0, 200), true, new Vector3(10, 300));
        o.Active = true;
        host.Frame();
        Assert.True(panel.IsHidden);
        panel.PanelAnimationComplete = hidden => heard.Add(hidden ? "hidden" : "shown");
        panel.Show(true);
        host.Frames(5);
        // Called while the panel is still on its way in. The interrupted Show reports at once,
        // with the new goal "hidden", and the finished Hide reports again; "shown" is not heard.
        panel.Hide(true);
        Assert.Equal(["hidden"], heard);
        host.Frames(40);
        Assert.Equal(["hidden", "hidden"], heard);
        Assert.Equal(300, o.Transform.LocalPosition.Y, 2);
        panel.Show(false);
        host.Frames(40);
        Assert.Equal(100, o.Transform.LocalPosition.Y, 2);
    }

    sealed class TakenCorner : SafeAreaScreenSpaceReservation
    {
        public override Area Area => new(300, 0, 100, 768);
    }

    /// <summary>
    /// 533.333 is four thirds of 400, just as 1365.333 is four thirds of 1024. With YOnly the x
    /// stays as it was, and a height of 768 leaves y at 100 in both rows.
    /// </summary>
    [Theory]
    [InlineData(RepositiontoResizeCamAxis.XOnly, 400, 100, 533.333f, 100)]
    [InlineData(RepositiontoResizeCamAxis.YOnly, 400, 100, 400, 100)]
    public void Things_keep_their_distance_from_the_edge(RepositiontoResizeCamAxis axis, float x, float y, float nowX, float nowY)
    {
        CoreServices.Set<IUIService>(new UIService());
        new SceneObject("Taken").Add<TakenCorner>(); // they stand beside it
        var o = new SceneObject("Corner").Add<RepositionToResizeCam>();
        o.RepositionAxis = axis;
        o.StartPosition = new Vector3(x, y);
        var at = o.GetNewPosition(1365.333f, 768);
        Assert.Equal(nowX, at.X, 2);
        Assert.Equal(nowY, at.Y, 2);
    }

    [Fact]
    public void Words_break_where_the_line_ends()
    {
        // Each character counts 10. "one two" takes 70 of 100 and "one two three" would take 130,
        // so the break falls before "three".
        static float Width(string s) => s.Length * 10;
        Assert.Equal("one two\nthree", LocalizedTextUtility.FormatMultiline("one two three", 100, Width));
        Assert.Equal("one\n\ntwo", LocalizedTextUtility.FormatMultiline("one\n\ntwo", 100, Width));
        // "hello !" takes 70 of 80, so the mark stays with its word and does not begin the next
        // line. Spaces are removed to leave open where they are kept.
        Assert.Equal("hello!\nyou", LocalizedTextUtility.FormatMultiline("hello !you", 80, Width).Replace(" ", ""));
    }

    [Fact]
    public void Elements_are_found_by_name_and_places_are_taken_once()
    {
        var service = new UIService();
        var place = new Taken("HUD", new Area(0, 0, 10, 10));
        service.Add(place);
        // Names are compared without regard to case, so "hud" collides with "HUD" when added and
        // finds it when refreshed. An unknown name returns false and adds nothing, which Single
        // confirms below.
        Assert.Throws<ArgumentException>(() => service.Add(new Taken("hud", default)));
        Assert.True(service.RefreshOccupiedSpace(new Taken("hud", new Area(1, 1, 1, 1))));
        Assert.False(service.RefreshOccupiedSpace(new Taken("other", default)));
        Assert.Equal(1, service.GetScreenSpaceReservations().Single().Area.X);
    }

    sealed record Taken(string ID, Area Area) : IScreenSpaceReservation;
}
