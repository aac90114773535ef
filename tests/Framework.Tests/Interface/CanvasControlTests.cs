/*
 * Checks toggles, arrow key links and an expandable row on a shared canvas. Add creates a
 * component on its own child object and, where that has a WidgetRect, puts it at the given place,
 * which the navigation test needs for its distances. Change events are gathered in lists, so the
 * tests prove their order and number as well as the final state.
 */
using Corvel.UI;
using Corvel.UI.Navigation;

namespace Corvel.Framework.Tests.Interface;

public sealed class CanvasControlTests : IDisposable
{
    readonly TestHost host = new();
    readonly SceneObject canvas = new SceneObject("Canvas").Add<WidgetCanvas>().Owner;

    public void Dispose() => host.Dispose();

    T Add<T>(float x = 0, float y = 0)
        where T : Component
    {
        var made = new SceneObject(typeof(T).Name, canvas).Add<T>();
        if (made.Transform is WidgetRect rect)
            rect.AnchoredPosition = new Vector3(x, y);
        return made;
    }

    [Fact]
    public void A_group_tells_once_which_toggle_is_on()
    {
        var group = Add<CUIToggleGroup>();
        CUIToggle a = Add<CUIToggle>();
        CUIToggle b = Add<CUIToggle>();
        List<WidgetToggle?> told = [];
        group.ActiveToggleChanged += told.Add;
        // Adding a twice must not make the group report its changes twice.
        foreach (var toggle in new[] { a, b, a })
            group.AddToggle(toggle);
        a.IsOn = true;
        b.IsOn = true;
        // Turning off the only active toggle is refused by the group, so nothing is told.
        // SetAllOff does get past this and is reported as null. After its removal a can turn on
        // without the group saying so.
        b.IsOn = false; // one stays on
        Assert.Equal([a, b], told);
        group.SetAllOff();
        group.RemoveToggle(a);
        a.IsOn = true;
        Assert.Equal([a, b, null], told);
    }

    [Fact]
    public void A_switch_that_was_turned_while_it_was_hidden_shows_where_it_stands()
    {
        var toggle = Add<CUIToggleSwitch>();
        WidgetRect Part(string field, float x)
        {
            var part = Add<WidgetRect>(x);
            TestHost.Author(toggle, field, part);
            return part;
        }
        Part("_offPositionAnchor", -20);
        Part("_onPositionAnchor", 20);
        var knob = Part("_stateIndicator", -20);
        toggle.Owner.Active = false;
        toggle.IsOn = true;
        // The indicator must be right as soon as the object is active again: no frame runs before
        // the check, so it has to jump from -20 to 20 and not slide there.
        toggle.Owner.Active = true;
        Assert.Equal(20, knob.AnchoredPosition.X);
    }

    [Fact]
    public void Arrow_keys_lead_to_neighbours_that_are_there()
    {
        var group = canvas.Add<NavigationGroup>();
        CUIButton left = Add<CUIButton>(-200);
        CUIButton middle = Add<CUIButton>();
        CUIButton right = Add<CUIButton>(200);
        CUIButton hidden = Add<CUIButton>(0, 200);
        CUIButton above = Add<CUIButton>(0, 400);
        CUIButton aside = Add<CUIButton>(-900, 200);
        // Must happen before the links are updated. The hidden button at (0, 200) is nearer to the
        // middle than the one at (0, 400), and would otherwise become its upper neighbour.
        hidden.Owner.Active = false;
        group.UpdateNavigationLinks();
        Assert.Equal(
            (left, right, above, null),
            (middle.Navigation.Left, middle.Navigation.Right, middle.Navigation.Up, middle.Navigation.Down)
        );
        Assert.Equal((middle, above), (left.Navigation.Right, left.Navigation.Up));
        // From (200, 0) the hidden button is about 283 away but inactive, and right itself is at
        // distance 0 but may not be its own neighbour. That leaves above at about 447 against
        // aside at about 1118.
        Assert.Same(above, right.FindNearestSelectable([hidden, above, aside, right]));
    }

    [Fact]
    public void A_row_opens_as_far_as_its_content_is_tall_and_hides_it_when_closed()
    {
        var element = Add<CUIExpandableLayoutElement>();
        void Set(string field, object value) => TestHost.Author(element, field, value);
        var content = new SceneObject("Content", typeof(WidgetRect)) { Active = false };
        content.MoveUnder(element.Owner, false);
        content.Add<LayoutSize>().Preferred = new Vector2(100, 140);
        Set("_matchContentHeight", true);
        Set("_toggleObjects", new SceneObject?[] { content });
        // A preferred height of 0 is the closed state. Opening takes the height from the content,
        // 140, because _matchContentHeight is set.
        element.Preferred = new Vector2(-1, 0);
        List<string> told = [];
        element.OpenStarted += () => told.Add("begins");
        element.Opened += () => told.Add("open");
        element.Closed += () => told.Add("closed");
        element.Open();
        // Opening and closing take time, so 30 frames are run before the end state is read. The
        // content becomes active on opening and is hidden again once closed.
        host.Frames(30);
        Assert.Equal((140, true, true), (element.Preferred.Y, element.IsOpen, content.Active));
        element.Close();
        host.Frames(30);
        Assert.Equal((0, true, false), (element.Preferred.Y, element.IsClosed, content.Active));
        // OpenStarted is heard only for the opening; closing reports nothing but its end.
        Assert.Equal(["begins", "open", "closed"], told);
    }
}
