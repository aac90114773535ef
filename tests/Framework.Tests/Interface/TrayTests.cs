/*
 * Drives draggable scroll trays and a transformable thing with simulated fingers, and checks where
 * things end up and which events are heard. Make builds a tray under an inactive root, wakes it
 * and lets it settle. Tests then report touches through Inputs and run a frame after each, since
 * the scene reacts during frames. An Ears manager writes the tray's callbacks into the shared
 * heard list, so the order of its words is the order of events. Positions are offsets from the
 * window's centre, used both as pixels and as world units.
 */
using System.Globalization;
using Corvel.Cameras;
using Corvel.TouchInput;
using Corvel.UI.Components;
using Corvel.UI.Scrollers;
using Corvel.UI.Scrollers.Draggable;

namespace Corvel.Framework.Tests.Interface;

public sealed class TrayTests : IDisposable
{
    /// <summary>
    /// Things of 100 with a padding of 20 repeat every 120 units along the strip of 800. Many
    /// numbers in the tests follow from these three values.
    /// </summary>
    const float Strip = 800;
    const float ItemSize = 100;
    readonly TestHost host = new();
    readonly List<string> heard = [];

    /// <summary>
    /// The camera and the touch manager have to be there before a tray is built. The assertions
    /// take one pixel as one world unit, so changing the orthographic size would upset them.
    /// </summary>
    public TrayTests()
    {
        var camera = new SceneObject("Camera").Add<Camera>();
        (camera.IsMain, camera.OrthographicSize, camera.Transform.Position) = (true, 384, new Vector3(0, 0, -500));
        CameraManager.Instance.RegisterCamera("GUICamera", camera, false);
        CameraManager.Instance.MainCamera = camera;
        TouchManager.PrewarmInstance();
    }

    public void Dispose() => host.Dispose();

    /// <summary>
    /// Turns an offset from the middle of the window into the window coordinates that Inputs
    /// expects.
    /// </summary>
    static Vector2 At(float x, float y) => new(Window.Width / 2f + x, Window.Height / 2f + y);

    /// <summary>
    /// Translates callbacks into short words such as "tap i2". Make assigns the list before the
    /// root wakes, so no callback meets the null it starts with.
    /// </summary>
    sealed class Ears : ItemManager
    {
        public List<string> Heard = null!;

        protected override void OnItemTouchTap(ItemContainer c) => Heard.Add("tap " + c.ItemID);

        protected override void OnItemTouchDrag(ItemContainer c)
        {
            // A drag reports again and again while it lasts. Repeats directly after each other
            // become one entry, but a drag that follows some other event is written anew.
            if (Heard.LastOrDefault() != "drag " + c.ItemID)
                Heard.Add("drag " + c.ItemID);
        }

        protected override void OnItemTouchDrop(ItemContainer c) => Heard.Add("drop " + c.ItemID);

        protected override void OnButtonFire(UIButton button) => Heard.Add("fire " + button.Name);

        protected override void OnScrollFinished() => Heard.Add("finished");

        protected override void OnScrollTouchCancel(ScrollTouchController t) => Heard.Add("cancel");
    }

    (DraggableScrollItemController Tray, ScrollTouchController Area, ScrollData Data) Make(
        int items,
        bool vertical = false,
        Action<DraggableScrollItemController>? prepare = null
    )
    {
        // Everything is assembled while the root is inactive, so the components wake with their
        // references already set.
        var root = new SceneObject("Tray") { Active = false };
        var data = new SceneObject("Data", root).Add<ScrollData>();
        for (int i = 0; i < items; i++)
        {
            // The id carries no leading zeros, so item 7 is named "007" but is found as "i7".
            var item = new SceneObject(i.ToString("D3", CultureInfo.InvariantCulture), data.Owner).Add<DraggableScrollDataItem>();
            (item.ItemID, item.ToBeDisplayed) = ("i" + i, new SceneObject("picture" + i, item.Owner));
            item.ToBeDisplayed.Add<BoxShape>().Size = new Vector3(ItemSize, ItemSize, 1);
        }
        var manager = new SceneObject("Places", root).Add<DraggableItemContainerManager>();
        var tray = new SceneObject("Controller", root).Add<DraggableScrollItemController>();
        // A vertical tray runs downwards, so its beginning at -400 along the strip lies at a
        // height of +400.
        Transform Point(float along)
        {
            var p = new SceneObject("p", root).Transform;
            p.LocalPosition = vertical ? new Vector3(0, -along) : new Vector3(along, 0);
            return p;
        }
        (
            tray.IsVertical,
            tray.BeginClippingPoint,
            tray.EndClippingPoint,
            tray.InitialScrollData,
            tray.ItemContainersManager,
            tray.FixedPadding
        ) = (vertical, Point(-Strip / 2), Point(Strip / 2), data, manager, 20);
        tray.LayerMask = "Default";
        // Runs after the defaults, so a test can override them, and before the root wakes, so the
        // tray starts with the changed values.
        prepare?.Invoke(tray);
        var area = new SceneObject("Area", root).Add<ScrollTouchController>();
        area.ScrollItemController = tray;
        area.Owner.Add<BoxShape>().Size = vertical ? new Vector3(ItemSize, Strip, 1) : new Vector3(Strip, ItemSize, 1);
        area.Transform.LocalPosition = new Vector3(0, 0, -5); // before the things: it lets the finger through
        var ears = new SceneObject("Ears", root).Add<Ears>();
        ears.Heard = heard;
        ears.SubjectsList.Add(tray);
        root.Active = true;
        // Gives the tray time to fill its containers, which the tests read straight away.
        host.Frames(2);
        return (tray, area, data);
    }

    /// <summary>
    /// Moves finger 1 in equal steps with a frame after each: 600 units in 5 frames is 120 per
    /// frame. Equal ends make a tap. With lifts set to false the finger stays down, and the caller
    /// has to report it up.
    /// </summary>
    void Drag(Vector2 from, Vector2 to, int frames, bool lifts = true)
    {
        Inputs.ReportDown(1, from);
        host.Frame();
        for (int i = 1; i <= frames; i++)
        {
            Inputs.ReportMove(1, from + (to - from) * ((float)i / frames));
            host.Frame();
        }
        if (lifts)
            Inputs.ReportUp(1, to);
        host.Frame();
    }

    /// <summary>
    /// Sorts by position because the order of the container list need not be the order on screen.
    /// The vertical axis is negated so that a column reads from the top.
    /// </summary>
    static string Shown(ScrollItemController tray) =>
        string.Join(
            " ",
            tray.ItemContainers.OrderBy(c => tray.IsVertical ? -c.Transform.Position.Y : c.Transform.Position.X)
                .Select(c => c.Get<ItemContainer>()!.ItemID)
        );

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_tray_follows_the_finger_and_rests_at_its_ends(bool vertical)
    {
        var (tray, _, _) = Make(25, vertical);
        Assert.Equal("i0 i1 i2 i3 i4 i5 i6 i7 i8 i9", Shown(tray));
        // The leading edge of the first container, which is its centre less half a thing. At rest
        // it is -400 + 20 = -380.
        float First() => tray.ItemContainers.Min(c => vertical ? -c.Transform.Position.Y : c.Transform.Position.X) - ItemSize / 2;
        Assert.Equal(-Strip / 2 + 20, First(), 2);
        Vector2 Along(float a) => vertical ? At(0, -a) : At(a, 0);
        Drag(Along(-300), Along(300), 10); // nothing before the first
        host.Frames(60);
        Assert.Equal(-Strip / 2 + 20, First(), 2);
        // Twelve pulls of 600 cover 7200 units, far more than the 25 things need, so the tray is
        // certain to meet its far end.
        for (int i = 0; i < 12; i++)
            Drag(Along(300), Along(-300), 5);
        host.Frames(60);
        Assert.EndsWith("i24", Shown(tray));
        Assert.Equal(
            Strip / 2 - 20,
            tray.ItemContainers.Max(c => vertical ? -c.Transform.Position.Y : c.Transform.Position.X) + ItemSize / 2,
            2
        );
    }

    [Fact]
    public void A_tap_is_no_drag_and_a_pull_across_takes_the_thing_out()
    {
        var (tray, _, _) = Make(25);
        float x = tray.ItemContainers[2].Transform.Position.X;
        Drag(At(x, 0), At(x, 0), 1);
        Assert.Equal(["tap i2"], heard);
        heard.Clear();
        Drag(At(x, 0), At(x, 200), 10, lifts: false);
        // A replacement has already taken the place of the thing pulled out. The tray still has
        // ten containers showing the same ids, and the dragged one is held by the manager.
        Assert.Equal(10, tray.ItemContainers.Count);
        var dragged = Assert.Single(tray.ItemContainersManager!.CurrentDraggableItemContainers);
        Assert.Equal(200, dragged.Transform.Position.Y, 1);
        Assert.Equal("i0 i1 i2 i3 i4 i5 i6 i7 i8 i9", Shown(tray));
        Inputs.ReportUp(1, At(x, 200));
        // The drop destroys the dragged container, and two frames are given for that to happen.
        host.Frames(2);
        Assert.Equal(["drag i2", "drop i2"], heard);
        Assert.True(dragged.IsDestroyed);
        Drag(At(x, 0), At(x, 0), 1);
        Assert.Equal("tap i2", heard[^1]); // its copy answers like the first one
    }

    [Fact]
    public void A_slow_pull_takes_the_thing_out_although_the_hand_drifts_along_the_tray()
    {
        var (tray, _, _) = Make(25);
        var finger = At(tray.ItemContainers[2].Transform.Position.X, 0);
        Inputs.ReportDown(1, finger);
        host.Frame();
        for (int i = 1; i <= 60; i++)
        {
            // Five steps of 2 upwards, then one of 1 sideways: after 60 steps the finger is 100 up
            // and 10 to the left. No single step is large, so the pull has to be recognised from
            // the sum of them.
            finger += i % 6 == 0 ? new Vector2(-1, 0) : new Vector2(0, 2);
            Inputs.ReportMove(1, finger);
            host.Frame();
        }
        Assert.Equal(["drag i2"], heard);
    }

    [Fact]
    public void A_tray_at_its_end_comes_back_with_the_finger()
    {
        var (tray, _, _) = Make(25);
        float x = tray.ItemContainers[5].Transform.Position.X;
        // Pulls 250 past the beginning and keeps holding, so the tray is beyond its end when the
        // finger turns round.
        Drag(At(0, 0), At(250, 0), 10, lifts: false);
        for (int i = 1; i <= 10; i++)
        {
            Inputs.ReportMove(1, At(250 - 20 * i, 0));
            host.Frame();
        }
        // The finger came back by 200 and the tray lies 200 before its resting place. The distance
        // pulled past the end does not have to be undone first.
        Assert.Equal(x - 200, tray.ItemContainers[5].Transform.Position.X, 2);
        Inputs.ReportUp(1, At(50, 0));
        host.Frame();
        Assert.Equal(["finished"], heard);
    }

    [Theory]
    [InlineData(false, 0)]
    [InlineData(false, 100)] // pulls across
    [InlineData(true, 0)]
    public void A_finger_that_rests_while_another_one_scrolls_takes_nothing(bool hasButtons, float pull)
    {
        var (tray, _, _) = Make(25, prepare: made =>
        {
            made.DetectButtonsInItemContainer = hasButtons;
            // The root is still inactive when this runs, so the search has to include inactive
            // items. The buttons let touches through, so the tray hears the resting finger too.
            foreach (var item in hasButtons ? made.InitialScrollData!.GetAllInChildren<ScrollDataItem>(true) : [])
                item.ToBeDisplayed!.Add<UIButton>().SwallowsTouches = false;
        });
        var resting = At(tray.ItemContainers[1].Transform.Position.X, 0);
        Inputs.ReportDown(2, resting);
        host.Frame();
        // Finger 1 scrolls by 120 while finger 2 stays on i1. Finger 2 moves or lifts half a
        // second later, and neither a tap, a drag nor a fired button may come of it.
        Drag(At(300, 0), At(180, 0), 10);
        host.Seconds(0.5f);
        Inputs.ReportMove(2, resting + new Vector2(0, pull));
        host.Frame();
        Inputs.ReportUp(2, resting + new Vector2(0, pull));
        host.Frame();
        Assert.Equal(["cancel", "finished"], heard);
    }

    [Theory]
    [InlineData(3, 20, 0, "")] // they all fit, with wide gaps between them
    [InlineData(25, 8, 0, "cancel")] // these scroll
    [InlineData(25, 8, -200, "finished")] // a push
    public void A_tap_beside_a_thing_chooses_nothing(int things, float beside, float slide, string expected)
    {
        var (tray, _, _) = Make(things);
        // Starts at the right edge of the first thing. With 25 things the gap is 20 wide, so 8
        // beyond the edge touches neither neighbour.
        float x = tray.ItemContainers[0].Transform.Position.X + ItemSize / 2 + beside;
        Drag(At(x, 0), At(x + slide, 0), 3);
        Assert.Equal(expected, string.Join(' ', heard));
    }

    /// <summary>
    /// Half a thing is 50, so the finger lifts at 48 or at 52 from the centre. At a scale of 0.9
    /// the edge shrinks to 45, so 48 counts as a tap only if the full size is used.
    /// </summary>
    [Theory]
    [InlineData(ItemSize / 2 - 2, "tap i0")]
    [InlineData(ItemSize / 2 + 2, "")]
    public void What_gets_smaller_when_it_is_pressed_is_tapped_in_its_whole_size(float lifted, string expected)
    {
        var (tray, _, _) = Make(3);
        var place = tray.ItemContainers[0].Transform;
        Drag(At(place.Position.X, 0), At(place.Position.X, 0), 1, lifts: false);
        // Shrinks the place while the finger is down, as a pressed look would. The size at the
        // press and at the lift therefore differ.
        place.LocalScale = new Vector3(0.9f, 0.9f, 0.9f);
        Inputs.ReportMove(1, At(place.Position.X + lifted, 0));
        host.Frame();
        Inputs.ReportUp(1, At(place.Position.X + lifted, 0));
        host.Frame();
        Assert.Equal(expected, string.Join(' ', heard));
    }

    [Fact]
    public void Scrolling_to_a_thing_takes_the_shorter_way_round()
    {
        var (tray, _, _) = Make(12, prepare: t =>
        {
            t.IsLoopable = true;
            t.SnapItems = true;
        });
        // From the first of twelve looping things, i11 is one step backwards or eleven forwards.
        tray.ScrollTo(2000, 11);
        // The limit of 300 frames makes a scroll that does not end fail at the assertion instead
        // of hanging the run.
        for (int i = 0; i < 300 && tray.IsScrolling; i++)
            host.Frame();
        Assert.Equal("i11", tray.GetSelectedComponent()!.ItemID);
        tray.SnapToItem("i4");
        host.Frame();
        Assert.Contains("i4", Shown(tray));
        // An unknown id has to be tolerated: nothing is asserted afterwards, so the test fails
        // here only if the call throws.
        tray.ScrollTo(100, "nobody");
    }

    [Theory]
    [InlineData(ScrollItemBehaviour.Standard)]
    [InlineData(ScrollItemBehaviour.Oneslide)]
    public void A_tray_that_is_left_exactly_on_a_thing_has_arrived(ScrollItemBehaviour behaviour)
    {
        var (tray, _, _) = Make(25, prepare: t =>
        {
            t.ScrollBehaviourType = behaviour;
            t.SnapItems = true;
            t.SnapSpeed = 800;
            t.FirstItemAtBegin = false;
        });
        tray.SnapToItem("i12");
        // The drag of 120 is exactly one thing and its gap, so the tray is let go with nothing
        // left to snap. It must report the finish at once, without a further frame.
        Drag(At(0, 0), At(-ItemSize - 20, 0), 10);
        Assert.Equal(["finished"], heard);
        Assert.False(tray.IsItemControllerMoved);
    }

    [Theory]
    [InlineData(ScrollItemBehaviour.Standard, false)]
    [InlineData(ScrollItemBehaviour.Momentum, false)]
    [InlineData(ScrollItemBehaviour.Momentum, true)]
    [InlineData(ScrollItemBehaviour.Oneslide, false)]
    public void Wild_fingers_never_break_a_tray(ScrollItemBehaviour behaviour, bool loops)
    {
        var (tray, _, data) = Make(40, prepare: t =>
        {
            t.ScrollBehaviourType = behaviour;
            t.IsLoopable = loops;
            t.SnapItems = true;
            t.SnapSpeed = 800;
        });
        // The fixed seed repeats the same gestures on each run, so a failure can be reproduced.
        var random = new System.Random(5);
        var at = new Vector2[3];
        var down = new bool[3];
        // The TOUCHES environment variable sets the number of steps for a longer or shorter run.
        // Without a readable number there are 4000.
        int touches = int.TryParse(Environment.GetEnvironmentVariable("TOUCHES"), out int n) ? n : 4000;
        for (int i = 0; i < touches; i++)
        {
            int finger = random.Next(3);
            var to = At(random.Next(-450, 450), random.Next(-150, 150));
            if (!down[finger])
                Inputs.ReportDown(finger + 1, at[finger] = At(random.Next(-400, 400), random.Next(-60, 60)));
            else if (random.Next(4) == 0)
                Inputs.ReportUp(finger + 1, at[finger]);
            else
                Inputs.ReportMove(finger + 1, at[finger] = at[finger] + (to - at[finger]) * 0.3f);
            if (!down[finger] || random.Next(4) == 0)
                down[finger] = Inputs.Fingers.Count > 0 && !down[finger] || down[finger];
            host.Frame();
            for (int f = 0; f < 3; f++)
                down[f] = IsDown(f + 1);
            // About once in 200 steps a scroll by code cuts into whatever the fingers are doing,
            // and about once in 400 the touches are cancelled together.
            if (random.Next(200) == 0)
                tray.ScrollTo(1000, random.Next(40));
            if (random.Next(400) == 0)
                Inputs.CancelAll();
        }
        // Held fingers are lifted first, because the checks below describe a tray at rest. The 400
        // frames then let scrolling and snapping run out.
        for (int f = 0; f < 3; f++)
            if (down[f])
                Inputs.ReportUp(f + 1, at[f]);
        host.Frames(400);
        Assert.Empty(tray.ItemContainersManager!.CurrentDraggableItemContainers);
        Assert.Equal(10, tray.ItemContainers.Count(c => c != null));
        // Containers are compared as neighbours on screen, so they are sorted by position first.
        var places = tray.ItemContainers.Select(c => c.Get<ItemContainer>()!).OrderBy(c => c.Transform.Position.X).ToList();
        for (int i = 1; i < places.Count; i++)
        {
            Assert.Equal(ItemSize + 20, places[i].Transform.Position.X - places[i - 1].Transform.Position.X, 1);
            // Neighbours hold consecutive data, and the remainder covers the seam of a loop: index
            // 39 is followed by (39 + 1) % 40 = 0.
            Assert.Equal((data.GetIndex(places[i - 1].ItemID) + 1) % 40, data.GetIndex(places[i].ItemID));
            Assert.True(places[i].Item!.ActiveInScene);
            // A picture must sit in the container that claims it, or a thing would be shown in the
            // wrong place or left behind.
            Assert.Same(places[i].Owner, places[i].Item!.Parent);
        }
        // A last tap on the thing nearest the middle shows that the tray still answers after all
        // this. The list is cleared so that an older tap cannot satisfy the check.
        heard.Clear();
        var middle = places.MinBy(p => MathF.Abs(p.Transform.Position.X))!;
        string id = middle.ItemID!;
        Drag(At(middle.Transform.Position.X, 0), At(middle.Transform.Position.X, 0), 1);
        Assert.Contains("tap " + id, heard);

        static bool IsDown(int device)
        {
            foreach (var f in Inputs.Fingers)
                if (f.Phase is not (FingerPhase.Ended or FingerPhase.Canceled))
                    return true;
            return false;
        }
    }

    [Fact]
    public void Two_fingers_size_and_turn_a_thing()
    {
        var o = new SceneObject("Sticker") { Active = false };
        o.Add<BoxShape>().Size = new Vector3(100, 100, 1);
        o.Add<TransformableController>();
        o.Active = true;
        host.Frames(2);
        Inputs.ReportDown(1, At(0, 0));
        host.Frame();
        Inputs.ReportDown(2, At(150, 0));
        host.Frames(2);
        // The second finger goes from right of the first to above it, a quarter turn. Its distance
        // grows from 150 to 350, yet the expected scale is 2.
        Inputs.ReportMove(2, At(0, 350));
        host.Frames(2);
        Assert.Equal(2, o.Transform.LocalScale.X, 3);
        Assert.Equal(90, o.Transform.LocalEuler.Z, 1);
        Inputs.ReportDown(3, At(100, 100)); // a third one takes over, and the second is still there when it leaves
        host.Frames(2);
        Inputs.ReportUp(3, At(100, 100));
        host.Frames(2);
        // Half of the 350 from before, so the scale goes from 2 back to 1. The second finger must
        // have been taken up again where it stood when the third left.
        Inputs.ReportMove(2, At(0, 175));
        host.Frames(2);
        Assert.Equal(1, o.Transform.LocalScale.X, 3);
        Inputs.ReportUp(2, At(0, 175));
        host.Frames(2);
        // With one finger left the thing is moved, not sized: 50 to the right for the finger's 50.
        Inputs.ReportMove(1, At(50, 20));
        host.Frames(2);
        Assert.Equal(50, o.Transform.Position.X, 1);
        // Destroyed at once while finger 1 still holds it. The next thing is made in the same
        // spot, and the old hold must not keep finger 1 from taking it.
        DestroyHeld(o);
        var other = new SceneObject("Other") { Active = false };
        other.Add<BoxShape>().Size = new Vector3(100, 100, 1);
        other.Add<TransformableController>();
        other.Active = true;
        host.Frames(2);
        Inputs.ReportUp(1, At(50, 20));
        host.Frames(2);
        Drag(At(0, 0), At(80, 0), 4); // somebody else's hold died with it
        Assert.Equal(80, other.Transform.Position.X, 1);
        // This finger lies well outside the thing at 80. It must not count as the second finger of
        // a pinch, so the scale stays 1 during the drag.
        Inputs.ReportDown(5, At(-300, 0)); // a hand that rests there
        host.Frames(40);
        Drag(At(80, 0), At(160, 0), 4);
        Assert.Equal((160, 1), (MathF.Round(other.Transform.Position.X), other.Transform.LocalScale.X));
    }

    [Fact]
    public void A_thing_that_lost_its_finger_unheard_can_be_taken_again()
    {
        var o = new SceneObject("Sticker") { Active = false };
        o.Add<BoxShape>().Size = new Vector3(100, 100, 1);
        var controller = o.Add<TransformableController>();
        o.Active = true;
        host.Frames(2);
        Inputs.ReportDown(1, At(0, 0));
        host.Frames(2);
        controller.UpdateTouchHandlerProperties(); // leaves the touches and comes back
        // With the finger controller's owner inactive, the lift reported next goes unheard, and
        // the thing may still believe that it is held.
        SceneObject.FindFirst<FingerController>()!.Owner.Active = false;
        Inputs.ReportUp(1, At(0, 0));
        host.Frames(2);
        // The search has to include inactive objects, since the owner was switched off above.
        SceneObject.FindFirst<FingerController>(true)!.Owner.Active = true;
        // The same finger id comes down anew, and the forgotten hold must not block it.
        Drag(At(0, 0), At(80, 0), 4);
        Assert.Equal(80, o.Transform.Position.X, 1);
    }

    static void DestroyHeld(SceneObject o) => EngineObject.DestroyNow(o);
}
