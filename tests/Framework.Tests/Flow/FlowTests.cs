/*
 * Tests how `FlowManager` loads, stacks, covers and closes screens. The screens are played by
 * `StandIn`, a view that notes its calls and can be told by static fields to be slow, to fail or
 * never to finish. `Start` registers a scene and a set of actions for each view name, launches the
 * first view and waits; a test then sets the fields, triggers actions and calls `Settle`, which
 * demands that the flow comes to rest and takes touches again. The outcome is read from `Stack`
 * and `StandIn.Calls`. The last tests read flow documents, check them for faults and walk at
 * random through the game's own flow.
 */
using Corvel.Flow;
using Corvel.Flow.LoadingScreens;
using Corvel.Framework.Tests.Services;
using Corvel.TouchInput;

namespace Corvel.Framework.Tests.Flow;

public sealed class FlowTests : IDisposable
{
    /// <summary>
    /// The scenes create these views, so a test can't reach one before it loads. That is why the
    /// switches are static: they hold for all views, which are told apart by `Key`.
    /// </summary>
    sealed class StandIn : View
    {
        /// <summary>
        /// Calls in the order they came, written as "A.close".
        /// </summary>
        public static List<string> Calls = [];
        /// <summary>
        /// Length of a sequence in frames of 0.016 seconds. At 0 it ends inside the call that
        /// starts it, which is the hardest case for code that sets its state after the call.
        /// </summary>
        public static int Slowness;
        /// <summary>
        /// The call, such as "B.open", that throws each time it comes.
        /// </summary>
        public static string? Failing;
        /// <summary>
        /// Key of the view that closes itself while it is being opened.
        /// </summary>
        public static string? Shy;
        /// <summary>
        /// Key of the view whose opening breaks later, in a timer, so it never reports that it has
        /// opened.
        /// </summary>
        public static string? Forgetful;
        /// <summary>
        /// The state whose sequence never reports its end, whichever view is in it.
        /// </summary>
        public static ViewStateId? Endless;
        /// <summary>
        /// When the call comes, the view triggers the action from inside it.
        /// </summary>
        public static (string Call, string Action)? Asking;

        void Note(string call)
        {
            Calls.Add($"{Key}.{call}");
            // The wish comes before the failure, so a view can ask for an action and still throw
            // in the same call.
            if (Asking is { } asking && asking.Call == $"{Key}.{call}")
                FlowManager.Instance.TriggerAction(asking.Action);
            if (Failing == $"{Key}.{call}")
                throw new InvalidOperationException("a view failed");
        }

        void End(Action end)
        {
            // The state is read when the sequence starts. Without a call of `end` the view stays
            // in this state until the flow stops waiting for it.
            if (Endless == CurrentStateId)
                return;
            if (Slowness == 0)
                end();
            else
                After(Slowness * 0.016f, end);
        }

        public override void OnViewLoaded(Dictionary<string, object?>? parameters)
        {
            base.OnViewLoaded(parameters);
            Note("load");
        }

        public override void OpenView(Dictionary<string, object?>? parameters)
        {
            // Noted before the base call: a failure here strikes before the base has begun to open
            // the view. Closing and both changes of focus work the same way.
            Note("open");
            base.OpenView(parameters);
            // The base has already begun to open the view, so here opening and closing meet in one
            // call.
            if (Shy == Key)
                CloseView(null);
        }

        public override void CloseView(Dictionary<string, object?>? parameters)
        {
            Note("close");
            base.CloseView(parameters);
        }

        public override void GainFocus(Dictionary<string, object?>? parameters)
        {
            Note("gain");
            base.GainFocus(parameters);
        }

        public override void LoseFocus(Dictionary<string, object?>? parameters)
        {
            Note("lose");
            base.LoseFocus(parameters);
        }

        public override void HandleAction(string action, Dictionary<string, object?>? parameters) => Note("handle");

        public override void StartOpeningSequence()
        {
            // The exception comes 0.1 seconds after this method has returned, so no `try` around
            // the call can catch it.
            if (Forgetful == Key)
                After(0.1f, () => throw new InvalidOperationException("a view failed"));
            else
                End(OnViewOpened);
        }

        public override void OnViewOpened()
        {
            base.OnViewOpened();
            // The state has to be right as soon as the base returns, not a frame later.
            Assert.Equal(ViewStateId.Opened, State);
        }

        public override void StartClosingSequence() => End(OnViewClosed);

        public override void StartFocusGainingSequence() => End(OnFocusGain);

        public override void StartFocusLosingSequence() => End(OnFocusLost);
    }

    readonly TestHost host = new();
    readonly FlowManager flow;

    /// <summary>
    /// Static fields outlive a test, so each test must start by clearing them. `host` is a field
    /// initialiser and therefore stands before the managers are first asked for.
    /// </summary>
    public FlowTests()
    {
        StandIn.Calls = [];
        StandIn.Slowness = 0;
        StandIn.Failing = null;
        StandIn.Shy = null;
        StandIn.Forgetful = null;
        StandIn.Endless = null;
        StandIn.Asking = null;
        TouchManager.PrewarmInstance();
        flow = FlowManager.Instance;
    }

    public void Dispose() => host.Dispose();

    /// <summary>
    /// Needs at least one name. For "B" it makes the scene BScene and the actions GO_B, POPUP_B,
    /// RELOAD_B, ALONE_B and QUEUED_B, and every view gets CLOSE as its default action.
    /// </summary>
    void Start(params string[] views)
    {
        foreach (string view in views)
        {
            flow.Views[view] = new ViewNode(view, view + "Scene") { DefaultAction = "CLOSE" };
            host.AddScene(view + "Scene", root => root.Add<StandIn>());
        }
        void Add(ActionNode action) => flow.FlowActions[action.Key] = action;
        Add(new ActionNode("CLOSE", ""));
        foreach (string view in views)
        {
            Add(new ActionNode("GO_" + view, view));
            Add(new ActionNode("POPUP_" + view, view, popup: true));
            Add(new ActionNode("RELOAD_" + view, view, loading: true, reload: true));
            Add(new ActionNode("ALONE_" + view, view, popup: true, unstackAllPopup: true));
            Add(new ActionNode("QUEUED_" + view, view, popup: true, queue: true));
        }
        flow.Launch("", "", views[0]);
        Settle();
    }

    /// <summary>
    /// Waits until the flow rests. The second check finds touches that were locked for a change of
    /// screens and never released.
    /// </summary>
    void Settle()
    {
        Assert.True(host.Until(() => !flow.IsBusy, 10), "the flow is stuck");
        Assert.True(TouchManager.Instance.IsHandlingTouches);
    }

    /// <summary>
    /// Keys from the bottom up: "A B" means that B lies over A.
    /// </summary>
    string Stack => string.Join(' ', flow.Stack.Select(v => v.Key));

    /// <summary>
    /// Each case has the steps before, the action, the stack and the calls it causes. A page
    /// replaces the whole stack, and popups that vanish with it get no close call of their own, as
    /// GO_D over B and C shows. A popup takes the focus from the view below. If the wanted view is
    /// already in front, it only handles the action; if it lies deeper, those above it close and it
    /// gains the focus.
    /// </summary>
    [Theory]
    [InlineData("", "GO_B", "B", "A.close B.load B.open")]
    [InlineData("", "POPUP_B", "A B", "A.lose B.load B.open")]
    [InlineData("POPUP_B", "CLOSE", "A", "B.close A.gain")]
    [InlineData("POPUP_B", "POPUP_B", "A B", "B.handle")]
    [InlineData("POPUP_B", "POPUP_C", "A B C", "B.lose C.load C.open")]
    [InlineData("POPUP_B POPUP_C", "ALONE_D", "A D", "B.close C.close D.load D.open")]
    [InlineData("POPUP_B POPUP_C", "GO_D", "D", "D.load D.open")]
    [InlineData("", "GO_A", "A", "A.handle")]
    [InlineData("", "RELOAD_A", "A", "A.close A.load A.open")]
    [InlineData("POPUP_B POPUP_C", "POPUP_A", "A", "B.close C.close A.gain")]
    public void Actions_stack_views(string before, string action, string stack, string calls)
    {
        Start("A", "B", "C", "D");
        foreach (string step in before.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            Assert.True(flow.TriggerAction(step));
            Settle();
        }
        // Drops the calls of the launch and of the steps before, so only the last action is
        // compared.
        StandIn.Calls.Clear();
        Assert.True(flow.TriggerAction(action));
        Settle();
        Assert.Equal((stack, calls), (Stack, string.Join(' ', StandIn.Calls)));
    }

    [Fact]
    public void Popups_lie_in_front()
    {
        Start("A", "B", "C");
        flow.TriggerAction("POPUP_B");
        Settle();
        flow.TriggerAction("POPUP_C");
        Settle();
        // From the bottom up, each view has a smaller Z than the one below it.
        Assert.Equal([0f, -3f, -4f], flow.Stack.Select(v => v.Transform.LocalPosition.Z));
    }

    [Fact]
    public void What_comes_while_the_flow_is_busy_waits_or_is_lost()
    {
        Start("A", "B", "C");
        flow.TriggerAction("POPUP_B");
        // B is still on its way, so all three calls return false. That doesn't tell whether an
        // action waits or is lost: GO_C is gone, while QUEUED_C runs once B is open.
        Assert.False(flow.TriggerAction("GO_C"));
        Assert.False(flow.TriggerAction("QUEUED_B"));
        Assert.False(flow.TriggerAction("QUEUED_C"));
        Settle();
        Assert.Equal("A B C", Stack);
    }

    [Fact]
    public void Parameters_of_the_caller_win()
    {
        Start("A", "B");
        flow.Views["B"].AddParameter("x", "view");
        flow.Views["B"].AddParameter("y", "view");
        // The caller wins over the view for `x`, and `y` comes from the view. `FROM` is the
        // exception: the flow sets it itself, so "me" is replaced by "A".
        flow.TriggerAction("GO_B", new() { ["x"] = 1, ["FROM"] = "me" });
        Settle();
        Assert.Equal(
            (1, "view", "A", "GO_B"),
            (
                flow.CurrentView!.GetParameter("x"),
                flow.CurrentView.GetParameter("y"),
                flow.CurrentView.GetParameter("FROM"),
                flow.CurrentView.GetParameter("ACTION")
            )
        );
    }

    /// <summary>
    /// No home action is set here and no view lies below, so B stays in the stack even if it failed
    /// to load or open.
    /// </summary>
    [Theory]
    [InlineData("A.close")]
    [InlineData("B.load")]
    [InlineData("B.open")]
    public void A_view_that_fails_does_not_freeze_the_game(string call)
    {
        Start("A", "B");
        host.Expect("a view failed");
        StandIn.Failing = call;
        flow.TriggerAction("GO_B");
        Settle();
        Assert.Equal("B", Stack);
    }

    /// <summary>
    /// The named state never ends by itself, so the flow has to give up waiting and move on. In the
    /// last case the close call throws as well, and the popup must still go.
    /// </summary>
    [Theory]
    [InlineData(ViewStateId.Closing, "GO_B", "B", "")]
    [InlineData(ViewStateId.Opening, "GO_B", "B", "")]
    [InlineData(ViewStateId.FocusLosing, "POPUP_B", "A B", "")]
    [InlineData(ViewStateId.Opening, "POPUP_B CLOSE", "A", "")]
    [InlineData(ViewStateId.Opening, "POPUP_B CLOSE", "A", "B.close")]
    public void What_a_screen_waits_for_in_vain_is_not_waited_for(ViewStateId waiting, string actions, string stack, string failing)
    {
        Start("A", "B");
        host.Expect("a view failed");
        // Set only after `Start`, so that A has opened normally.
        StandIn.Failing = failing;
        StandIn.Endless = waiting;
        foreach (string action in actions.Split(' '))
        {
            Assert.True(flow.TriggerAction(action));
            // Giving up takes longer than a normal change, so this waits with a higher limit than
            // `Settle` does.
            Assert.True(host.Until(() => !flow.IsBusy, 30));
        }
        Assert.Equal((stack, ViewStateId.Opened), (Stack, flow.CurrentView!.State));
    }

    /// <summary>
    /// When the page B fails, the home action brings A back. When the popup C fails, B below it
    /// comes to the front again and no home action is needed. In the last case B throws as it
    /// regains the focus and still ends up open.
    /// </summary>
    [Theory]
    [InlineData("B.load", "", "GO_B", "A")]
    [InlineData("B.open", "", "GO_B", "A")]
    [InlineData("", "B", "GO_B", "A")]
    [InlineData("C.open", "", "POPUP_C", "B")]
    [InlineData("", "C", "POPUP_C", "B")]
    [InlineData("B.gain", "", "POPUP_C CLOSE", "B")]
    public void From_a_screen_that_cannot_open_the_child_comes_home(string failing, string forgetful, string actions, string stack)
    {
        Start("A", "B", "C");
        flow.HomeAction = "RELOAD_A";
        // The expected stack also tells the setup: B is opened as the page before the failure is
        // set.
        if (stack == "B")
        {
            flow.TriggerAction("GO_B");
            Settle();
        }
        host.Expect("a view failed");
        StandIn.Failing = failing;
        StandIn.Forgetful = forgetful;
        // Counts the callbacks. Each action must report back exactly once, even if its screen
        // never opened, or a caller would wait for ever.
        int told = 0;
        string[] steps = actions.Split(' ');
        foreach (string action in steps)
        {
            flow.TriggerAction(action, null, () => told++);
            Settle();
        }
        Assert.Equal((stack, ViewStateId.Opened, steps.Length), (Stack, flow.CurrentView!.State, told));
    }

    [Fact]
    public void From_a_screen_that_cannot_open_the_child_goes_also_when_something_waits()
    {
        Start("A", "B", "C");
        host.Expect("a view failed");
        StandIn.Failing = "B.open";
        // The failed popup has to leave the stack before the waiting action runs; otherwise the
        // result would be "A B C".
        flow.TriggerAction("POPUP_B");
        flow.TriggerAction("QUEUED_C");
        Settle();
        Assert.Equal("A C", Stack);
    }

    /// <summary>
    /// At 0 the popup that closes itself may be done before its opening call returns; at 3 the
    /// opening still runs when the close comes. Both orders must leave the same state.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(3)]
    public void A_popup_that_never_comes_or_goes_at_once_leaves_nothing_behind(int slowness)
    {
        Start("A", "B");
        flow.OverlayTemplate = new SceneObject("Overlay");
        // No scene is registered under this name, so the popup can't load.
        flow.Views["X"] = new ViewNode("X", "Nowhere");
        flow.FlowActions["POPUP_X"] = new ActionNode("POPUP_X", "X", popup: true);
        host.Expect("scene");
        StandIn.Slowness = slowness;
        StandIn.Shy = "B";
        foreach (string action in (string[])["POPUP_X", "POPUP_B", "POPUP_A"])
        {
            Assert.True(flow.TriggerAction(action));
            // Comes while the flow may still be busy, so an action can be waiting when the popup
            // fails or closes.
            flow.TriggerAction("QUEUED_A");
            host.Frames(20);
            Settle();
            Assert.Equal(("A", ViewStateId.Opened), (Stack, flow.CurrentView!.State));
            // Each popup brings a copy of the overlay. One left behind would mean that a vanished
            // popup wasn't cleaned up.
            Assert.Null(SceneObject.Find("Overlay(Clone)"));
        }
    }

    /// <summary>
    /// A and B both know ON, but A's leads to C and B's to D. The action comes while B opens, so it
    /// must be looked up in B, and the stack ends with D.
    /// </summary>
    [Fact]
    public void What_comes_while_a_screen_opens_is_meant_for_it()
    {
        Start("A", "B", "C", "D");
        flow.Views["A"].Actions["ON"] = new ActionNode("ON", "C", queue: true);
        flow.Views["B"].Actions["ON"] = new ActionNode("ON", "D", queue: true);
        StandIn.Slowness = 5;
        flow.TriggerAction("GO_B");
        Assert.True(host.Until(() => flow.CurrentView is { Key: "B", State: ViewStateId.Opening }));
        host.Frame();
        Assert.False(flow.TriggerAction("ON"));
        Settle();
        Assert.Equal("D", Stack);
    }

    /// <summary>
    /// An action triggered from inside a loading view isn't lost, even without a queue, unlike one
    /// that comes from outside while the flow is busy. It waits until the view is open: with CLOSE
    /// asked for in B.load, B.open still comes before B.close.
    /// </summary>
    [Theory]
    [InlineData("B.load", "CLOSE", "A", "A.lose B.load B.open B.close A.gain")]
    [InlineData("B.load", "GO_C", "C", "A.lose B.load B.open C.load C.open")]
    [InlineData("B.open", "QUEUED_C", "A B C", "A.lose B.load B.open B.lose C.load C.open")]
    public void What_a_new_screen_asks_for_comes_when_it_has_opened(string call, string action, string stack, string calls)
    {
        Start("A", "B", "C");
        StandIn.Calls.Clear();
        StandIn.Slowness = 3;
        StandIn.Asking = (call, action);
        flow.TriggerAction("POPUP_B");
        Settle();
        Assert.Equal((stack, calls), (Stack, string.Join(' ', StandIn.Calls)));
    }

    [Fact]
    public void The_old_screen_stays_until_the_closed_curtain_is_in_the_picture()
    {
        Start("A", "B");
        flow.FlowActions["LOAD_B"] = new ActionNode("LOAD_B", "B", loading: true);
        flow.LoadingScreenTemplate = new SceneObject("Curtain").Add<LoadingScreen>();
        // While this is set, a closed curtain isn't enough: the flow keeps A through all 20 frames
        // and changes to B only once it is cleared.
        Window.IsCatchingUp = true;
        flow.TriggerAction("LOAD_B");
        host.Frames(20);
        Assert.True(flow.LoadingScreen is { IsClosed: true });
        Assert.Equal("A", Stack);
        Window.IsCatchingUp = false;
        Settle();
        Assert.Equal("B", Stack);
    }

    /// <summary>
    /// Takes 0.2 seconds to close and as long to open, so the flow has to wait for the curtain as
    /// well as for the view.
    /// </summary>
    sealed class SlowCurtain : LoadingScreen
    {
        protected override void StartShowSequence() => After(0.2f, OnShown);

        protected override void StartHideSequence() => After(0.2f, OnHidden);
    }

    [Fact]
    public void The_flow_is_busy_until_the_curtain_is_open()
    {
        Start("A", "B");
        flow.FlowActions["LOAD_A"] = new ActionNode("LOAD_A", "A", loading: true);
        flow.LoadingScreenTemplate = new SceneObject("Curtain").Add<SlowCurtain>();
        flow.TriggerAction("LOAD_A");
        Settle();
        // `Settle` returned because the flow was at rest, so the curtain must have finished
        // opening by then.
        Assert.False(flow.LoadingScreen!.IsBusy);
        flow.TriggerAction("POPUP_B");
        Settle();
        var popup = flow.CurrentView!;
        // LOAD_A leads back to the page below the popup, so the popup goes anyway. Its own close
        // call a few frames later must not take A away too.
        flow.TriggerAction("LOAD_A");
        host.Frames(5);
        popup.CloseView(null); // once more, while the curtain falls
        Settle();
        Assert.Equal(("A", ViewStateId.Opened), (Stack, flow.CurrentView!.State));
    }

    /// <summary>
    /// Hiding ends by switching the object off. If an end from the first `Hide` still counted after
    /// the second `Show`, the curtain would vanish in the middle of loading.
    /// </summary>
    [Fact]
    public void A_curtain_that_is_closed_anew_before_it_opened_stays_closed()
    {
        string folder = Path.Combine(host.DataFolder, "r");
        string[] clips = ["Start", "Cycle", "End"];
        foreach (string clip in clips)
            TestHost.Write($"{folder}/{clip}.clip.xml", "<clip length='0.2'/>");
        Assets.AddRoot(folder);
        // Kept inactive until the player has its clips, so the screen doesn't start without them.
        var curtain = new SceneObject("Curtain") { Active = false };
        var player = curtain.Add<ClipPlayer>();
        foreach (string clip in clips)
            player.Add(Assets.ByPath<Clip>(clip)!);
        var screen = curtain.Add<AnimatedLoadingScreen>();
        curtain.Active = true;
        screen.Show(null, null);
        // Longer than the 0.2 seconds of the first clip, so the curtain is closed when `Hide`
        // comes.
        host.Seconds(0.3f);
        screen.Hide(null);
        screen.Show(null, null);
        // Long enough for a late end of the first `Hide` to show itself.
        host.Seconds(2);
        Assert.True(screen.IsClosed && curtain.Active);
        screen.Hide(null);
        host.Seconds(1);
        Assert.False(curtain.Active);
    }

    /// <summary>
    /// The scene "Nowhere" isn't registered, so loading fails after the change has begun, and the
    /// stack must still hold A.
    /// </summary>
    [Fact]
    public void A_missing_scene_leads_back()
    {
        Start("A");
        host.Expect("scene");
        flow.Views["X"] = new ViewNode("X", "Nowhere");
        flow.FlowActions["GO_X"] = new ActionNode("GO_X", "X");
        flow.TriggerAction("GO_X");
        host.Frames(5);
        Settle();
        Assert.Equal("A", Stack);
    }

    [Fact]
    public void A_view_may_close_by_itself()
    {
        Start("A", "B");
        flow.TriggerAction("POPUP_B");
        Settle();
        // The view is closed directly and not by an action. The flow must notice and take it off
        // the stack.
        flow.CurrentView!.CloseView(null);
        Settle();
        Assert.Equal("A", Stack);
    }

    [Fact]
    public void Nothing_stays_of_a_popup_that_closes_below_another()
    {
        Start("A", "B", "C");
        flow.OverlayTemplate = new SceneObject("Overlay");
        // C comes without an overlay, so a copy that is found can only belong to B.
        flow.FlowActions["POPUP_C"] = new ActionNode("POPUP_C", "C", popup: true, overlay: false);
        flow.TriggerAction("POPUP_B");
        Settle();
        flow.TriggerAction("POPUP_C");
        Settle();
        Assert.NotNull(SceneObject.Find("Overlay(Clone)"));
        // Index 1 is B, below C. The checks follow without a wait, because at slowness 0 the close
        // is done when the call returns.
        flow.Stack[1].CloseView(null);
        Assert.Equal("A C", Stack);
        Assert.Null(SceneObject.Find("Overlay(Clone)"));
    }

    [Fact]
    public void A_popup_that_closes_while_another_covers_it_does_not_come_back()
    {
        Start("A", "B", "C");
        flow.TriggerAction("POPUP_B");
        Settle();
        StandIn.Slowness = 5;
        flow.TriggerAction("POPUP_C");
        // The length is read when a sequence starts: B is already losing the focus over 5 frames,
        // while its close now ends at once. The late end of the lost focus must not bring B back.
        StandIn.Slowness = 0;
        flow.CurrentView!.CloseView(null);
        Settle();
        Assert.Equal("A C", Stack);
    }

    /// <summary>
    /// A is in front, so GO_A is only handled, and from there A asks for B. When the outer call
    /// returns, the change to B is under way, so touches must already be off.
    /// </summary>
    [Fact]
    public void A_page_that_leads_on_at_once_keeps_the_fingers_off()
    {
        Start("A", "B");
        StandIn.Asking = ("A.handle", "GO_B");
        flow.TriggerAction("GO_A");
        Assert.False(TouchManager.Instance.IsHandlingTouches);
        Settle();
        Assert.Equal("B", Stack);
    }

    /// <summary>
    /// A part that destroys another part while the view is asking its parts about an action.
    /// </summary>
    sealed class Part : ViewComponent
    {
        public Part? TakenAway;

        public override bool OnTriggerAction(string action, Dictionary<string, object?>? parameters)
        {
            if (TakenAway is { } part)
                EngineObject.DestroyNow(part);
            return Owner.ActiveInScene;
        }
    }

    [Fact]
    public void A_screen_can_be_left_when_a_part_of_it_is_gone()
    {
        Start("A", "B");
        var owner = flow.CurrentView!.Owner;
        var part = owner.Add<Part>();
        // C# evaluates the left side first, so the part that destroys is added before the part it
        // takes away. The victim is therefore still ahead in the round when it vanishes.
        owner.Add<Part>().TakenAway = owner.Add<Part>();
        // The view collects its parts here. The one destroyed next is gone before the round
        // begins, the other goes during it.
        flow.CurrentView.InitViewComponents();
        EngineObject.DestroyNow(part);
        Assert.True(flow.TriggerAction("GO_B"));
    }

    [Fact]
    public void The_back_key_leads_back_and_only_then()
    {
        Start("A", "B");
        flow.SetBackButton(FlowInitializer.CreateBackButton());
        flow.TriggerAction("POPUP_B");
        // Pressed while B is still coming, so it must do nothing. Only the key after `Settle` runs
        // B's default action, CLOSE.
        flow.BackButton!.Press();
        Settle();
        Assert.Equal("A B", Stack);
        Inputs.ReportKey(Key.Escape, true);
        host.Frame();
        Settle();
        Assert.Equal("A", Stack);
    }

    [Fact]
    public void Documents_are_read_as_written()
    {
        string folder = Path.Combine(host.DataFolder, "r/XML/Flow");
        Directory.CreateDirectory(folder);
        // The value " TRUE " shows that blanks and case don't matter, and "(2)" is read as minus
        // 2. The overlay value "0" doesn't switch the overlay off.
        File.WriteAllText(
            folder + "/a.xml",
            """<flow loadingDepth="-50"><action key="A" view="V" popup=" TRUE " overlay="0"><parameter key="ACTION">x</parameter><parameter key="n">1</parameter></action><view key="V" name="S" overlayOffset="(2)"/></flow>"""
        );
        // A broken document is reported, and those before and after it are still read.
        File.WriteAllText(folder + "/b.xml", "<flow><view");
        // V is defined in a.xml too, and the first one counts: its name stays S. W has its own
        // action A, which wins over the common one, so it leads to W and not to V.
        File.WriteAllText(
            folder + "/c.xml",
            """<flow><view key="V" name="Other"/><view key="W" name="T" defaultAction="A"><action key="A" view="W"/></view></flow>"""
        );
        Assets.AddRoot(Path.Combine(host.DataFolder, "r"));
        host.Expect("is no good");
        var (views, actions) = FlowManager.Load("XML/Flow");
        // The key of the action replaces the written parameter "x" under `ACTION`, while other
        // parameters stay.
        Assert.Equal(
            (true, true, "A", "1"),
            (actions["A"].Popup, actions["A"].Overlay, actions["A"].Parameters["ACTION"], actions["A"].Parameters["n"])
        );
        Assert.Equal(
            ("S", -2f, 1f, "W"),
            (views["V"].Name, views["V"].OverlayOffset!.Value, views["W"].OverlayOffset!.Value, views["W"].GetAction("A")!.View)
        );
    }

    [Fact]
    public void A_launch_goes_on_with_its_action()
    {
        Start("A", "B");
        string folder = Path.Combine(host.DataFolder, "r/XML");
        Directory.CreateDirectory(folder);
        File.WriteAllText(
            folder + "/Flow.xml",
            """<flow><action key="GO_B" view="B"/><view key="A" name="AScene"/><view key="B" name="BScene"/></flow>"""
        );
        Assets.AddRoot(Path.Combine(host.DataFolder, "r"));
        int launched = 0;
        // The scenes AScene and BScene are known from `Start`. A is shown first and then GO_B
        // runs; the callback belongs to the launch and comes once, although two screens are shown.
        flow.LaunchWithAction("XML/Flow", "A", clearViews: true, onViewDisplayed: () => launched++, actionOnLoaded: "GO_B");
        host.Frames(5);
        Settle();
        Assert.Equal(("B", 1), (Stack, launched));
    }

    [Fact]
    public void Faults_of_the_flow_are_found()
    {
        List<string> faults = [];
        // The game's own documents have to be free of faults before a broken one is tried.
        Assets.AddRoot(Launch.Content);
        new FlowCheck().Check(faults.Add);
        Assert.Empty(faults);
        string folder = Path.Combine(host.DataFolder, "r/XML");
        Directory.CreateDirectory(folder);
        File.WriteAllText(
            folder + "/Flow.xml",
            """
            <flow>
            <action key="A" view="NOWHERE" popup="yes"/>
            <action key="A" colour="red"/>
            <action key="GO_TO_X_RECIPE_STEP" view="V" loading="true"/>
            <action key="SHUT" queue="true"/>
            <view key="V" defaultAction="B"><parameter key="NEXT_ACTION">C</parameter><action key="D" view="W"/></view>
            </flow>
            """
        );
        // Forgets the root of the game's content, so the second check sees only the document
        // written above.
        Statics.Reset();
        Assets.AddRoot(Path.Combine(host.DataFolder, "r"));
        new FlowCheck().Check(faults.Add);
        Assert.Equal(
            [
                "(2,2): popup=\"yes\" is neither true nor false",
                "(3,2): there is no attribute colour",
                "(3,2): A is defined twice",
                "(2,2): there is no view NOWHERE",
                "(4,2): a step needs loading and reload, or two of one kind cannot follow each other",
                "(5,2): queue needs a view to go to",
                "(6,2): the view has no scene",
                "(6,2): there is no action B",
                "(6,2): there is no action C",
                "(6,76): there is no view W",
            ],
            faults.Select(f => f.Replace("XML/Flow.xml", ""))
        );
    }

    /// <summary>A child taps wildly through the whole game for hours. More walks with WALKS=200, or a part of them with WALKS=50..100.</summary>
    [Fact]
    public void Random_walks_never_get_stuck()
    {
        Assets.AddRoot(Launch.Content);
        // `is var` always matches; it only gives the result a name for the next line.
        flow.Views = FlowManager.Load("XML/Flow") is var data ? data.Views : [];
        flow.FlowActions = data.FlowActions;
        // Views may share a scene, and each scene is registered once.
        foreach (string scene in flow.Views.Values.Select(v => v.Name).Distinct())
            host.AddScene(scene, root => root.Add<StandIn>());
        flow.Launch("", "", "MAIN_MENU");
        Settle();
        string[] actions = [.. flow.FlowActions.Keys];
        // "200" runs walks 0 to 199, "50..100" runs 50 to 99: the end isn't included.
        string[] walks = (Environment.GetEnvironmentVariable("WALKS") ?? "8").Split("..");
        for (int walk = walks.Length > 1 ? int.Parse(walks[0]) : 0; walk < int.Parse(walks[^1]); walk++)
        {
            // The number of the walk is the seed, so the same walk draws the same random numbers
            // again.
            var random = new System.Random(walk);
            // Sequences of 0, 1 and 2 frames take turns from walk to walk.
            StandIn.Slowness = walk % 3;
            for (int step = 0; step < 1000; step++)
            {
                var node = flow.CurrentViewNode;
                // In one of four steps it takes an action of the current view, if that has any;
                // otherwise any action of the flow, whether it makes sense there or not.
                string action =
                    node is { Actions.Count: > 0 } && random.Next(4) == 0
                        ? node.Actions.Keys.ElementAt(random.Next(node.Actions.Count))
                        : actions[random.Next(actions.Length)];
                // One step in ten presses back instead. The chosen action isn't triggered then,
                // although a failure message would still name it.
                if (random.Next(10) == 0)
                    flow.OnBackButtonPressed();
                else
                    flow.TriggerAction(action);
                // One step in three goes on without waiting, so the next action hits a busy flow.
                if (random.Next(3) == 0)
                    continue;
                int frames = 0;
                // Gives the flow 300 frames to come to rest; one that is still busy then counts as
                // stuck.
                while (flow.IsBusy && frames++ < 300)
                    host.Frame();
                // A stack of more than 12 would mean that popups pile up and aren't cleared.
                if (flow.IsBusy || flow.CurrentViewNode is null || !TouchManager.Instance.IsHandlingTouches || flow.Stack.Count > 12)
                    Assert.Fail(
                        $"walk {walk}, step {step}: {action} from {node?.Key}: busy {flow.IsBusy}, stack {Stack}, touches {TouchManager.Instance.IsHandlingTouches}"
                    );
            }
            // The flow isn't launched anew: the next walk starts from the screen where this one
            // ended. Only the notes are dropped, so they don't grow from walk to walk.
            host.Frames(30);
            StandIn.Calls.Clear();
            host.Lines.Clear();
        }
    }
}
