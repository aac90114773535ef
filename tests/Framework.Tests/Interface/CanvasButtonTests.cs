/*
 * Drives a canvas button with simulated touches and checks what its events, its effects and the
 * input system registry do. The constructor places one button on a canvas and writes its events
 * into the shared list heard, so a test can compare the whole sequence and catch a missing or
 * doubled event. Touches go in either as a complete host.Drag or as ReportDown and ReportUp, each
 * followed by a frame that delivers it. The last test leaves the button aside and works on
 * InputSystemHandler, whose state is static.
 */
using Corvel.AgeGates;
using Corvel.UI;

namespace Corvel.Framework.Tests.Interface;

public sealed class CanvasButtonTests : IDisposable
{
    readonly TestHost host = new();
    readonly List<string> heard = [];
    readonly CUIButton button;

    public void Dispose() => host.Dispose();

    public CanvasButtonTests()
    {
        var canvas = new SceneObject("Canvas").Add<WidgetCanvas>();
        var place = new SceneObject("Button", canvas.Owner);
        place.Add<CUIImage>();
        button = place.Add<CUIButton>();
        // Released and Deselected are logged under different words because a press can end without
        // a release: "left" alone means that the finger or the press was lost.
        button.Pressed += _ => heard.Add("pressed");
        button.Released += _ => heard.Add("released");
        button.Deselected += _ => heard.Add("left");
    }

    static CUIEventSystem AddEvents() => new SceneObject("Events").Add<CUIEventSystem>();

    /// <summary>
    /// The button lies under (512, 384). A finger lifted 28 further on still releases it, while one
    /// lifted at 700 is off the button and only deselects it. The last case shows that a button
    /// also works with no CUIEventSystem in the scene.
    /// </summary>
    [Theory]
    [InlineData(true, 512, "pressed released left")]
    [InlineData(true, 540, "pressed released left")] // beyond the threshold: from the click
    [InlineData(true, 700, "pressed left")]
    [InlineData(false, 512, "pressed released left")]
    public void One_tap_releases_once(bool hasEvents, float x, string expected)
    {
        if (hasEvents)
            AddEvents();
        host.Drag(new Vector2(512, 384), new Vector2(x, 384));
        Assert.Equal(expected, string.Join(' ', heard));
    }

    [Fact]
    public void A_button_that_hid_itself_hears_the_next_tap()
    {
        AddEvents();
        // The button is deactivated from inside its own Released event, so "left" has to arrive
        // once although the object is already hidden.
        void Hide(ICUIButton _) => button.Owner.Active = false;
        button.Released += Hide;
        host.Drag(new Vector2(512, 384));
        Assert.Equal("pressed released left", string.Join(' ', heard));
        // The handler must go before the second tap, or the button would hide again. Removal works
        // because delegates made from the same method and target are equal.
        button.Released -= Hide;
        button.Owner.Active = true;
        heard.Clear();
        // The second tap moves 28 on purpose, so that a press state left over from the hidden
        // button would show up in the longer path as well.
        host.Drag(new Vector2(512, 384), new Vector2(540, 384));
        Assert.Equal("pressed released left", string.Join(' ', heard));
    }

    [Fact]
    public void A_touch_that_is_taken_away_releases_nothing()
    {
        var events = AddEvents();
        Inputs.ReportDown(0, new Vector2(512, 384));
        host.Frame();
        // Cancelling while the finger is still down ends the press with "left" and no "released".
        // The later tap with IsListening off must add nothing, so the count stays at 2.
        WidgetEvents.CancelPresses();
        Assert.Equal(["pressed", "left"], heard);
        events.IsListening = false;
        host.Drag(new Vector2(512, 384));
        Assert.Equal(2, heard.Count);
    }

    [Fact]
    public void A_scroll_area_that_took_the_finger_keeps_the_button_still()
    {
        AddEvents();
        // The button's parent is the canvas, so the scroll area surrounds it. The finger travels
        // 36 and comes back to within 1 of its start: the release is over the button but belongs
        // to the scroll.
        button.Transform.Parent!.Owner.Add<WidgetScroll>();
        host.Drag(new Vector2(512, 384), new Vector2(512, 420), new Vector2(512, 385));
        Assert.DoesNotContain("released", heard);
    }

    [Fact]
    public void Effects_follow_the_button_and_the_settings_from_afar()
    {
        // Launching comes first because Configuration is used below without a null check.
        CUIInitializer.OnApplicationLaunch();
        var configuration = CUIInitializer.Configuration!;
        button.Transform.LocalScale = new Vector3(2, 2, 1);
        var scale = button.Owner.Add<ScaleButtonEffect>();
        // The down scale is absolute and not a factor: the button goes from 2 to 1.8, not to 3.6.
        // On release it returns to the 2 it had when the effect was added, not to 1.
        TestHost.Author(scale, "_downScale", new Vector3(1.8f, 1.8f, 1));
        var flow = button.Owner.Add<FlowButtonEffect>();
        flow.ConfigID = "Home";
        flow.Action = "OWN";

        Inputs.ReportDown(0, new Vector2(512, 384));
        host.Frame();
        Assert.Equal(1.8f, button.Transform.LocalScale.X);
        Inputs.ReportUp(0, new Vector2(512, 384));
        host.Frame();
        Assert.Equal(2, button.Transform.LocalScale.X);

        // An empty FlowAction does not override the button's own action, so "OWN" stays until a
        // configuration gives a real value.
        configuration.LoadFromJsonString("""{"ButtonEffects": {"Home": {"FlowAction": ""}, "": {}}}""");
        Assert.Equal("OWN", flow.Action);
        configuration.LoadFromJsonString("""{"ButtonEffects": {"Home": {"FlowAction": "OTHER", "UseAgeGate": true}}}""");
        Assert.Equal("OTHER", flow.Action);
        // The setting is handed back through the ref argument, so it starts as false to make sure
        // that the true comes from the configuration.
        bool useAgeGate = false;
        configuration.ButtonEffectsSettings["Home"]!.UseAgeGate(ref useAgeGate);
        Assert.True(useAgeGate);
        configuration.LoadFromJsonString("""{"Other": 1}""");
        // One entry means two things: a load without ButtonEffects keeps the earlier "Home", and
        // the entry with the empty key was not stored.
        Assert.Single(configuration.ButtonEffectsSettings);
    }

    [Fact]
    public void Only_a_black_key_is_lighter_while_it_is_held()
    {
        var image = button.Get<CUIImage>()!;
        var effect = button.Owner.Add<PressedButtonEffect>();
        TestHost.Author(effect, "_image", image);
        // Black changes to the highlight colour while held and red does not. Both must show their
        // own colour again after the release, so the effect cannot leave a tint behind.
        foreach (var colour in (Color[])[Color.Black, Color.Red])
        {
            image.Color = colour;
            Inputs.ReportDown(0, new Vector2(512, 384));
            host.Frame();
            Assert.Equal(colour == Color.Black ? effect.HighlightedColor : colour, image.Color);
            Inputs.ReportUp(0, new Vector2(512, 384));
            host.Frame();
            Assert.Equal(colour, image.Color);
        }
    }

    /// <summary>
    /// Records whether the handler has switched it on. Two instances may share an Id, which lets a
    /// test tell an object from its namesake.
    /// </summary>
    sealed class InputSystem(string id) : IInputSystemController
    {
        public string Id => id;
        public bool IsOn;

        public void DisableInputSystem() => IsOn = false;

        public void EnableInputSystem() => IsOn = true;
    }

    [Fact]
    public void One_input_system_is_on_and_the_one_before_comes_back()
    {
        var (d, v, w, twin) = (new InputSystem("D"), new InputSystem("V"), new InputSystem("W"), new InputSystem("V"));
        // The handler is static and may still hold a system from elsewhere, so the test first
        // brings it to a state where none is current.
        InputSystemHandler.DisableCurrentSystemAndEnableDefault();
        void On(InputSystem? expected)
        {
            Assert.Equal(expected?.Id, InputSystemHandler.CurrentSystemId);
            // Compares by reference and not by Id, because v and twin are both "V" and only one of
            // them may be on.
            foreach (var system in (InputSystem[])[d, v, w, twin])
                Assert.Equal(ReferenceEquals(system, expected), system.IsOn);
        }
        On(null);
        InputSystemHandler.RegisterDefaultSystem(d);
        // With false a system is only registered and D stays on; with true, as for v below, it
        // takes over at once.
        InputSystemHandler.RegisterSystem(w, false);
        On(d);
        InputSystemHandler.RegisterSystem(v, true);
        On(v);
        InputSystemHandler.RegisterSystem(twin, true);
        Assert.Contains(host.Errors, e => e.Contains("existing ID, V"));
        host.Expect("existing ID, V");
        InputSystemHandler.DeregisterSystem(twin); // its namesake stays
        InputSystemHandler.ActivateSystem("W");
        On(w);
        // V was on before W. Once it is deregistered it can no longer be returned to, so
        // deactivating W falls back to the default D. Deactivating again leaves D on.
        InputSystemHandler.DeregisterSystem(v);
        On(w);
        InputSystemHandler.DeactivateCurrentSystem();
        On(d);
        InputSystemHandler.DeactivateCurrentSystem();
        On(d);
        InputSystemHandler.ActivateSystem("W");
        InputSystemHandler.DisableCurrentSystemAndEnableDefault();
        On(d);
    }
}
