using Corvel.TouchInput;

namespace Corvel.Framework.Tests.Flow;

public sealed class TouchTests : IDisposable
{
    readonly TestHost host = new();
    readonly List<string> heard = [];

    sealed class Thing : Component, ITouchHandler
    {
        public List<string> Heard = null!;
        public bool Refuses;
        public Action? Taken;
        public readonly TouchHandler Handler = new();
        SceneObject? ITouchHandler.Owner => Owner;

        public bool FingerBegin(TouchEvent evt)
        {
            Heard.Add($"{Name}?");
            Taken?.Invoke();
            return !Refuses;
        }

        public void FingerCancel(TouchEvent evt)
        {
            ObjectDisposedException.ThrowIf(IsDestroyed, this);
            Heard.Add($"{Name} cancel");
        }

        public void FingerEnd(TouchEvent evt) => Heard.Add($"{Name} end");

        public void FingerMove(TouchEvent evt) => Heard.Add($"{Name} move");
    }

    public TouchTests()
    {
        var camera = new SceneObject("Camera").Add<Camera>();
        (camera.IsMain, camera.Transform.Position) = (true, new Vector3(0, 0, -500));
        TouchManager.PrewarmInstance();
    }

    public void Dispose() => host.Dispose();

    Thing Add(string name, float z, TouchPriority priority, bool swallows = true, bool refuses = false)
    {
        var thing = new SceneObject(name).Add<Thing>();
        thing.Transform.Position = new Vector3(0, 0, z);
        thing.Owner.Add<BoxShape>().Size = new Vector3(100, 100, 1);
        thing.Heard = heard;
        thing.Refuses = refuses;
        thing.Handler.Delegate = thing;
        thing.Handler.SwallowsTouches = swallows;
        thing.Handler.Priority = priority;
        TouchManager.Instance.AddTouchHandler(thing.Handler);
        return thing;
    }

    static Vector2 Centre => new(Window.Width / 2f, Window.Height / 2f);

    void Tap(Vector2 at)
    {
        host.Drag(at, at + new Vector2(5, 0));
        host.Frame();
    }

    [Theory]
    [InlineData(TouchPriority.Low, TouchPriority.Low, true, false, "a? a move a end")]
    [InlineData(TouchPriority.Low, TouchPriority.High, true, false, "b? b move b end")]
    [InlineData(TouchPriority.Low, TouchPriority.Low, false, false, "a? b? b move a move b end a end")]
    [InlineData(TouchPriority.Low, TouchPriority.Low, true, true, "a? b? b move b end")]
    public void Fingers_are_offered_by_priority_and_depth(
        TouchPriority front,
        TouchPriority back,
        bool swallows,
        bool refuses,
        string calls
    )
    {
        Add("b", 10, back);
        Add("a", 0, front, swallows, refuses);
        Tap(Centre);
        Assert.Equal(calls, string.Join(' ', heard));
        heard.Clear();
        Tap(Centre + new Vector2(60, 0));
        Assert.Empty(heard);
    }

    [Fact]
    public void Switching_off_cancels_what_is_held()
    {
        var a = Add("a", 0, TouchPriority.Low);
        Inputs.ReportDown(1, Centre);
        host.Frame();
        TouchManager.Instance.IsHandlingTouches = false;
        Inputs.ReportUp(1, Centre);
        host.Frame();
        Assert.Equal("a? a cancel", string.Join(' ', heard));
        TouchManager.Instance.IsHandlingTouches = true;
        TouchManager.Instance.AddToAllowableTouches(new TouchHandler());
        Tap(Centre);
        Assert.Equal(2, heard.Count);
        Assert.Empty(a.Handler.ClaimedTouches);
    }

    /// <summary>Each way in which a thing can lose the finger that holds it: the next tap is always its own.</summary>
    [Theory]
    [InlineData("off in the press", "a? a cancel a? a move a end")]
    [InlineData("off and on in the press", "a? a end a? a move a end")]
    [InlineData("removed", "a? a? a move a end")]
    [InlineData("removed while off", "a? a cancel a? a move a end")]
    [InlineData("lifted unseen", "a? a cancel a? a move a end")]
    [InlineData("destroyed", "a? b? b move b end")]
    [InlineData("destroyed, then off", "a? b? b move b end")]
    public void No_finger_is_lost(string way, string calls)
    {
        var touches = TouchManager.Instance;
        Add("b", 10, TouchPriority.Low);
        var a = Add("a", 0, TouchPriority.Low);
        if (way.Contains("in the press"))
            a.Taken = () =>
            {
                a.Taken = null;
                touches.IsHandlingTouches = false;
                touches.IsHandlingTouches = way.Contains("and on");
            };
        Inputs.ReportDown(1, Centre);
        host.Frame();
        if (way == "removed while off")
            touches.IsHandlingTouches = false;
        if (way.StartsWith("removed"))
            touches.RemoveTouchHandler(a.Handler);
        if (way.StartsWith("destroyed"))
            EngineObject.DestroyNow(a.Owner);
        if (way.EndsWith("then off"))
            touches.IsHandlingTouches = false;
        if (way == "lifted unseen")
            touches.Enabled = false;
        host.Frame();
        Inputs.ReportUp(1, Centre);
        host.Frame();
        touches.Enabled = true;
        touches.IsHandlingTouches = true;
        if (way.StartsWith("removed"))
            touches.AddTouchHandler(a.Handler);
        Tap(Centre);
        Assert.Equal(calls, string.Join(' ', heard));
    }

    sealed class Toy : Component, ITouchable
    {
        public int Fingers;

        public bool OnTouchBegan(TouchEvent evt) => ++Fingers > 0;

        public void OnTouchMoved(TouchEvent evt) { }

        public void OnTouchEnded(TouchEvent evt)
        {
            Fingers--;
            TouchManager.Instance.CancelTouches(Owner);
        }
    }

    [Theory]
    [InlineData(true, true)]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void A_thing_hears_of_the_end_of_each_finger_once(bool isFirstLifted, bool isSecondLifted)
    {
        var toy = new SceneObject("Toy").Add<Toy>();
        toy.Owner.Add<BoxShape>().Size = new Vector3(100, 100, 1);
        var component = new TouchableComponent(toy, true) { TouchHandler = { HandleMultipleTouch = true } };
        component.RegisterTouchComponent();
        Inputs.ReportDown(1, Centre);
        Inputs.ReportDown(2, Centre);
        host.Frame();
        Assert.Equal(2, toy.Fingers);
        if (isFirstLifted)
            Inputs.ReportUp(1, Centre);
        else
            Inputs.ReportCancel(1);
        host.Frame();
        if (isSecondLifted)
            Inputs.ReportUp(2, Centre);
        else
            TouchManager.Instance.IsHandlingTouches = false; // a pause takes it
        host.Frames(2);
        Assert.Equal(0, toy.Fingers);
    }

    [Fact]
    public void One_that_ends_leaves_the_fingers_to_the_next_one_on_its_object()
    {
        var owner = new SceneObject("Toy");
        owner.Add<BoxShape>().Size = new Vector3(100, 100, 1);
        var first = owner.Add<Toy>();
        new TouchableComponent(first, true).RegisterTouchComponent();
        EngineObject.Destroy(first);
        host.Frame();
        var second = owner.Add<Toy>();
        new TouchableComponent(second, true).RegisterTouchComponent();
        Inputs.ReportDown(1, Centre);
        host.Frame();
        Assert.Equal(1, second.Fingers);
    }

    /// <summary>What is meant reaches 30 points from the middle, the area 50, and what lies around it is in reach.</summary>
    [Theory]
    [InlineData("each counts", 0, 0.1f, 10, "0 1")]
    [InlineData("the first keeps it", 0, 0.1f, 10, "0")]
    [InlineData("the later takes it over", 0, 0.1f, 10, "1")]
    [InlineData("each counts", 0, 0.1f, 40, "0")]
    [InlineData("the later takes it over", 0, 0.1f, 40, "0")]
    [InlineData("the first keeps it", 40, 0.1f, 0, "1")]
    [InlineData("the first keeps it", 40, 0.1f, 45, "0")]
    [InlineData("each counts", 0, 0.1f, 80, "0")]
    [InlineData("the first keeps it", 80, 0.1f, 0, "1")]
    [InlineData("the first keeps it", 0, 0.6f, 10, "1")]
    public void A_thing_knows_whose_it_is_when_the_other_hand_comes(string rule, int first, float rest, int second, string holders)
    {
        var handler = Add("a", 0, TouchPriority.Low).Handler;
        handler.HandleMultipleTouch = true;
        handler.Reach = 50;
        handler.IsBeside = finger => finger.Position.X > Centre.X + 30;
        handler.KeepsFirstTouch = rule == "the first keeps it";
        handler.ShouldCancelPreviousTouches = rule == "the later takes it over";
        Inputs.ReportDown(1, Centre + new Vector2(first, 0));
        host.Seconds(rest);
        Inputs.ReportDown(2, Centre + new Vector2(second, 0));
        host.Frames(2);
        Assert.Equal(holders, string.Join(' ', handler.ClaimedTouches.Keys));
    }

    [Theory, InlineData(0.05f, 0), InlineData(0.3f, 1)]
    public void Of_two_hands_that_come_together_the_one_that_moves_gets_the_thing(float later, int holder)
    {
        var handler = Add("a", 0, TouchPriority.Low).Handler;
        handler.HandleMultipleTouch = handler.KeepsFirstTouch = true;
        Inputs.ReportDown(1, Centre);
        Inputs.ReportDown(2, Centre + new Vector2(20, 0));
        host.Seconds(later);
        Inputs.ReportMove(2, Centre + new Vector2(20, 30));
        host.Frames(2);
        Assert.Equal(holder, Assert.Single(handler.ClaimedTouches.Keys));
    }

    [Fact]
    public void What_a_finger_awaits_is_its_own_when_it_has_stopped_there()
    {
        var thing = Add("a", 0, TouchPriority.Low);
        (thing.Handler.AwaitsFinger, thing.Transform.Position) = (true, new Vector3(-200, 0, 0));
        Inputs.ReportDown(1, Centre);
        for (int x = -200; x < 200; x += 5)
        {
            thing.Transform.Position = new Vector3(x, 0, 0);
            host.Frame();
        }
        Assert.Empty(heard);
        thing.Transform.Position = default;
        host.Frames(2);
        Assert.Equal(["a?"], heard);
    }

    [Theory]
    [InlineData("held", 3f, "a? a move")]
    [InlineData("pulled", 1f, "a? a move a end")]
    [InlineData("pulled", 3f, "")]
    [InlineData("tapped", 0.3f, "a? a end")]
    [InlineData("tapped", 1f, "")]
    [InlineData("cancelled", 0.1f, "")]
    public void A_finger_that_comes_too_early_has_the_thing_in_its_turn(string gesture, float later, string calls)
    {
        foreach (bool isLocked in new[] { false, true })
        {
            heard.Clear();
            var thing = Add("a", 0, TouchPriority.Low);
            thing.Handler.TakesEarlyFinger = true;
            var nobody = new TouchHandler();
            if (isLocked)
                TouchManager.Instance.AddToAllowableTouches(nobody);
            else
                thing.Get<Collider>()!.Enabled = false;
            Inputs.ReportDown(1, Centre);
            host.Frames(3);
            if (gesture != "tapped")
                Inputs.ReportMove(1, Centre + new Vector2(200, 0));
            host.Frames(3);
            if (gesture == "cancelled")
                Inputs.CancelAll();
            if (gesture != "held")
                Inputs.ReportUp(1, Inputs.GetFinger(0).Position);
            host.Seconds(later);
            Assert.Empty(heard);
            thing.Get<Collider>()!.Enabled = true;
            TouchManager.Instance.RemoveFromAllowableTouches(nobody);
            host.Seconds(0.5f);
            Assert.Equal(calls, string.Join(' ', heard.Distinct()));
            if (gesture == "held")
                Inputs.ReportUp(1, Inputs.GetFinger(0).Position);
            host.Frame();
            Assert.Empty(thing.Handler.ClaimedTouches);
            EngineObject.DestroyNow(thing.Owner);
        }
    }

    [Theory]
    [InlineData(0, 0, "a? a end")]
    [InlineData(30, 30, "a? a move a end")]
    [InlineData(0, 30, "a? a cancel a? a end")]
    [InlineData(0, 0, "a? a end", true)]
    [InlineData(30, 30, "a? a move a end", true)]
    [InlineData(0, 0, "a? a end a? a end", false, 0.3f)]
    public void What_two_fingers_do_together_is_done_once(
        float first,
        float second,
        string calls,
        bool isLocked = false,
        float secondStays = 0
    )
    {
        var thing = Add("a", 0, TouchPriority.Low);
        thing.Handler.TakesEarlyFinger = thing.Handler.HandleMultipleTouch = thing.Handler.KeepsFirstTouch = true;
        var nobody = new TouchHandler();
        if (isLocked)
            TouchManager.Instance.AddToAllowableTouches(nobody);
        Inputs.ReportDown(1, Centre);
        Inputs.ReportDown(2, Centre);
        host.Seconds(0.3f);
        Inputs.ReportMove(1, Centre + new Vector2(first, 0));
        Inputs.ReportMove(2, Centre + new Vector2(second, 0));
        host.Frame();
        Inputs.ReportUp(1, Centre + new Vector2(first, 0));
        host.Frame();
        host.Seconds(secondStays);
        Inputs.ReportUp(2, Centre + new Vector2(second, 0));
        host.Frame();
        TouchManager.Instance.RemoveFromAllowableTouches(nobody);
        host.Seconds(0.5f);
        Assert.Equal(calls, string.Join(' ', heard.Where((call, i) => i == 0 || call != heard[i - 1])));
    }

    [Fact]
    public void Many_things_cost_no_garbage()
    {
        for (int i = 0; i < 500; i++)
            Add("t" + i, i, TouchPriority.Low, false).Heard.Clear();
        for (int finger = 1; finger <= 5; finger++)
            Inputs.ReportDown(finger, new Vector2(5 * finger, 5));
        void Round(int i)
        {
            for (int finger = 1; finger <= 5; finger++)
                Inputs.ReportMove(finger, new Vector2(5 * finger + i % 2, 5));
            host.Frame();
        }
        for (int i = 0; i < 50; i++)
            Round(i);
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 100; i++)
            Round(i);
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 2000);
    }
}
