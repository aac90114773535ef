/*
 * Checks panels and layouts on bare scene objects, without starting the game. Each test builds its
 * objects by hand, lets TestHost run frames or seconds, and reads the state before and after a
 * transition. Window.Aspect is shared by the whole process, so the layout test sets it before each
 * step that depends on it.
 */
using Corvel.QZB;
using Corvel.QZB.UI;
using Corvel.UI;

namespace Corvel.Tests.Interface;

public sealed class PanelTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    static ScaleTransitionAsset Scaling()
    {
        var asset = DataAsset.Create<ScaleTransitionAsset>();
        asset.Duration = 0.2f;
        return asset;
    }

    /// <summary>
    /// Show is called either in the very frame in which the panel becomes active (0) or one frame
    /// later (1); both must end the same way.
    /// </summary>
    [Theory, InlineData(0), InlineData(1)]
    public void Controls_answer_only_while_the_panel_is_shown(int frameOfShow)
    {
        var panel = new SceneObject("Panel") { Active = false }.Add<Panel>();
        var button = new SceneObject("Button", panel.Owner).Add<WidgetButton>();
        foreach (string name in new[] { "_showTransition", "_hideTransition" })
            TestHost.Author(panel, name, Scaling());
        // The button has to be a child already, since this call collects the controls that the
        // panel switches.
        panel.CacheSelectablesInChildren();
        panel.Owner.Active = true;
        host.Frames(frameOfShow);
        panel.Show();
        host.Frame();
        // The panel counts as shown from the call of Show, but its button waits for the 0.2 s
        // transition; the 0.3 s below outlast it. Hide works the other way round and shuts the
        // button off at once.
        Assert.Equal((true, false), (panel.IsShownOrShowing, button.Interactable));
        host.Seconds(0.3f);
        Assert.True(button.Interactable);
        panel.Hide();
        Assert.Equal((false, false), (panel.IsShownOrShowing, button.Interactable));
        // With this off the panel leaves its controls alone, so the button stays as Hide left it.
        panel.IsSettingSelectables = false;
        panel.Show();
        host.Seconds(0.3f);
        Assert.False(button.Interactable);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void The_pause_button_leaves_also_while_a_held_button_hides_it(bool isHidden)
    {
        new SceneObject("PausePanelContainer").Add<BoxShape>();
        var panel = new SceneObject("Controller").Add<BakingPausePanelController>();
        SceneObject.Find("PausePanelContainer")!.MoveUnder(panel.Owner);
        panel.Show();
        host.Seconds(0.5f);
        Assert.False(panel.IsHidden);
        // For the hidden case Hide is called on an inactive object, and the panel must still be
        // hidden once the object is active again.
        panel.Owner.Active = !isHidden;
        panel.Hide();
        panel.Owner.Active = true;
        host.Seconds(0.5f);
        Assert.True(panel.IsHidden);
    }

    [Fact]
    public void The_nearest_layout_is_taken_once()
    {
        var rect = new SceneObject("Rectangle").Add<WidgetRect>();
        var layout = rect.Owner.Add<DynamicRectTransform>();
        rect.SizeDelta = new Vector2(40, 30);
        rect.AnchoredPosition = new Vector3(1, 2);
        rect.LocalScale = new Vector3(2, 2, 1);
        layout.AddCurrentAspect();
        Window.Aspect = 16 / 9f;
        rect.SizeDelta = new Vector2(160, 90);
        layout.AddCurrentAspect();
        layout.AddCurrentAspect(); // replaces
        Assert.Equal(
            2,
            (
                (List<DynamicRectTransform.ScreenRectTransform>)
                    Fields.Find(typeof(DynamicRectTransform), "_rectByAspectRatios")!.Get(layout)!
            ).Count
        );
        // The size is wiped so that the copy can get 40 by 30 only from its stored layouts. At 1.4
        // the entry for 16:9 (about 1.78) is the farther one, so the first entry wins.
        rect.SizeDelta = default;
        Window.Aspect = 1.4f;
        var copy = EngineObject.Copy(rect.Owner).Get<WidgetRect>()!;
        Assert.Equal(
            (new Vector2(40, 30), new Vector3(1, 2), new Vector3(2, 2, 1)),
            (copy.SizeDelta, copy.AnchoredPosition, copy.LocalScale)
        );
        // A later change of aspect must leave the copy alone, though an entry for exactly 16:9
        // exists.
        Window.Aspect = 16 / 9f;
        host.Frame();
        Assert.Equal(new Vector2(40, 30), copy.SizeDelta);
    }
}
