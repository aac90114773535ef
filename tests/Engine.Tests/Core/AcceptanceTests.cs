/*
 * Checks the order of life-cycle calls, timers, routines, copies and shutdown as a game would
 * notice them. The nested components write what happens to them into the shared static list calls,
 * and a test compares that list with the expected order. Objects created while the host runs wake
 * in the call that adds them, while starts, frame calls and the end of a frame come only when the
 * test runs host.Frame or host.Frames.
 */
using System.Collections;

namespace Corvel.Engine.Tests.Core;

public sealed class AcceptanceTests : IDisposable
{
    readonly TestHost host = new();
    /// <summary>
    /// Static so that the nested components can reach it; the constructor empties it before a test.
    /// </summary>
    static readonly List<string> calls = [];

    public AcceptanceTests() => calls.Clear();

    public void Dispose() => host.Dispose();

    class Part : Component
    {
        [NotAuthored]
        public Action<Part>? Wakes;

        [NotAuthored]
        public Action<Part>? Frames;

        /// <summary>
        /// An ordinary method without any check, so it also works on a component that has not woken
        /// yet.
        /// </summary>
        public void Call() => calls.Add($"{Name} called");

        protected internal override void OnWake()
        {
            calls.Add($"{Name} wakes");
            Wakes?.Invoke(this);
        }

        protected internal override void OnStart() => calls.Add($"{Name} starts");

        protected internal override void OnFrame() => Frames?.Invoke(this);
    }

    sealed class Screen : Part
    {
        protected internal override void OnWake()
        {
            // Runs before the switch so that the wake is in the list when the object goes off.
            base.OnWake();
            Owner.Active = false;
        }
    }

    sealed class First : Part
    {
        protected internal override void OnWake()
        {
            base.OnWake();
            // Adding during a wake is the point: Added and the Helper it needs must wake inside
            // this call.
            Owner.Add<Added>();
        }
    }

    sealed class Second : Component
    {
        protected internal override void OnWake() => calls.Add("second wakes");
    }

    sealed class Helper : Component
    {
        protected internal override void OnWake() => calls.Add("helper wakes");
    }

    [Needs(typeof(Helper))]
    sealed class Added : Component
    {
        protected internal override void OnWake() => calls.Add("added wakes");
    }

    static SceneObject Template<T>(string name)
        where T : Component
    {
        // The explicit null parent makes a template, which does not wake; the constructor with a
        // name alone makes a live object.
        var template = new SceneObject(name, (SceneObject?)null);
        template.Create(typeof(T));
        return template;
    }

    [Fact]
    public void A_screen_that_switches_itself_off_is_usable_before_it_shows()
    {
        var screen = EngineObject.Copy(Template<Screen>("screen"));
        // The screen has already switched itself off in its wake, so this copy arrives below an
        // inactive parent and does not wake yet.
        var view = EngineObject.Copy(Template<Part>("view"), screen.Transform).Get<Part>()!;
        view.Call();
        host.Frame();
        // Wakes the view inside the assignment, before its second call. The screen does not wake
        // again, and both start in the next frame, the parent first.
        screen.Active = true;
        view.Call();
        host.Frame();
        Assert.Equal(
            [
                "screen(Clone) wakes",
                "view(Clone) called",
                "view(Clone) wakes",
                "view(Clone) called",
                "screen(Clone) starts",
                "view(Clone) starts",
            ],
            calls
        );
    }

    [Fact]
    public void What_a_wake_adds_wakes_at_once_and_the_others_keep_their_turn()
    {
        host.AddScene("S", root =>
        {
            root.Create(typeof(First));
            root.Create(typeof(Second));
        });
        Scenes.Load("S");
        // Helper comes before Added because Added needs it, and both come before Second, which was
        // in the scene already.
        Assert.Equal(["S wakes", "helper wakes", "added wakes", "second wakes"], calls);
    }

    [Fact]
    public void An_inactive_copy_wakes_and_starts_when_first_activated()
    {
        var template = Template<Part>("cup");
        // Templates are switched off before copying, so the copy starts inactive and two frames
        // pass without a sound.
        template.Active = false;
        var copy = EngineObject.Copy(template);
        host.Frames(2);
        Assert.Empty(calls);
        copy.Active = true;
        Assert.Equal(["cup(Clone) wakes"], calls);
        host.Frame();
        Assert.Equal("cup(Clone) starts", calls[^1]);
    }

    [Fact]
    public void What_a_notification_destroys_stays_alive_for_the_others_of_the_frame()
    {
        var doomed = new SceneObject("doomed").Add<Part>();
        bool seen = false;
        new SceneObject("a").Add<Part>().Frames = _ => EngineObject.Destroy(doomed.Owner);
        // Runs after "a" in the same frame and must still find the object that "a" has just
        // destroyed.
        new SceneObject("b").Add<Part>().Frames = _ => seen |= doomed != null;
        host.Frame();
        Assert.True(seen && doomed == null);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(0)] // game time stands
    public void A_timer_of_no_time_ends_once_in_a_later_frame(float scale)
    {
        Time.Scale = scale;
        int ended = 0;
        new SceneObject("a").Add<Part>().After(0, () => ended++);
        // Even a delay of zero must not run the action inside the call.
        Assert.Equal(0, ended);
        // More frames than needed, to show that the timer does not fire again, and that it fires
        // even when game time stands still.
        host.Frames(3);
        Assert.Equal(1, ended);
    }

    [Fact]
    public void Stopping_reaches_into_inner_waits_also_from_inside()
    {
        var part = new SceneObject("a").Add<Part>();
        var log = new List<string>();
        IEnumerator Inner()
        {
            try
            {
                // Ten seconds are far more than the three frames of the test, so only stopping can
                // bring the finally block to run.
                yield return Wait.Seconds(10);
            }
            finally
            {
                log.Add("inner ends");
            }
        }
        IEnumerator Outer()
        {
            yield return Inner();
            log.Add("must not come");
        }
        IEnumerator Suicide()
        {
            yield return null;
            // Stops the routine that is running this very line. The step goes on to its next
            // yield, and after that nothing resumes it.
            part.StopAllRoutines();
            log.Add("finishes its step");
            yield return null;
            log.Add("must not come");
        }
        part.StartRoutine(Outer());
        part.StartRoutine(Suicide());
        host.Frames(3);
        // The inner wait is closed during StopAllRoutines itself, hence before the next entry of
        // the stopping routine.
        Assert.Equal(["inner ends", "finishes its step"], log);
    }

    [Fact]
    public void The_end_of_a_frame_comes_after_everything_else_of_it()
    {
        var part = new SceneObject("a").Add<Part>();
        IEnumerator Photograph()
        {
            yield return Wait.EndOfFrame;
            calls.Add("photograph " + Time.FrameCount);
            yield return Wait.EndOfFrame;
            calls.Add("photograph " + Time.FrameCount);
        }
        part.Frames = p =>
        {
            // Started before "frame 1" is logged, yet the photograph has to come after it in the
            // same frame.
            if (Time.FrameCount == 1)
                p.StartRoutine(Photograph());
            calls.Add("frame " + Time.FrameCount);
        };
        // Takes out the wake that adding the component has logged already.
        calls.Clear();
        host.Frames(2);
        // The second wait leads to the end of the next frame, not to the end of the one that is
        // just ending.
        Assert.Equal(["a starts", "frame 1", "photograph 1", "frame 2", "photograph 2"], calls);
    }

    [Fact]
    public void Everything_has_started_before_the_routine_that_waits_for_the_load_goes_on()
    {
        host.AddScene("S", root => root.Create(typeof(Part)));
        IEnumerator Open()
        {
            // The true leaves the open scene in place; otherwise the object that runs this routine
            // would go with it.
            var load = Scenes.LoadLater("S", true);
            yield return load;
            calls.Add("opened " + load.Succeeded);
        }
        new SceneObject("flow").Add<Helper>().StartRoutine(Open());
        host.Frames(3);
        // The new part starts before the waiting routine resumes, so code behind the yield finds
        // the scene ready.
        Assert.Equal(["helper wakes", "S wakes", "S starts", "opened True"], calls);
    }

    sealed class Slot : Component
    {
        public string Item = "";
        public List<Transform> Anchors = [];
        public Slot?[] Neighbours = [];
        public AuthoredEvent Pressed = new();
        /// <summary>
        /// Private and without [Authored], so a copy begins with false where the public fields
        /// carry over.
        /// </summary>
        bool wasCopied;
        public bool WasCopied
        {
            get => wasCopied;
            set => wasCopied = value;
        }

        [Callable]
        void Press() => Item += "!";
    }

    [Fact]
    public void A_live_copy_keeps_its_fields_and_leaves_out_what_happened()
    {
        var board = new SceneObject("board");
        board.Transform.LocalScale = new Vector3(2, 2, 1);
        var slot = new SceneObject("slot", board).Add<Slot>();
        var inner = new SceneObject("icon", slot.Owner).Add<Slot>();
        slot.Transform.LocalPosition = new Vector3(5, 6, 7);
        (slot.Item, slot.Anchors, slot.Neighbours, slot.WasCopied) = (
            "plum",
            [inner.Transform, board.Transform],
            [inner, null, slot],
            true
        );
        // The resolver answers any name with the icon's object, so "#x.Press" calls Press on
        // inner.
        slot.Pressed = AuthoredEvent.Parse(
            "#x.Press",
            (Type _, string _, out string? fault) =>
            {
                fault = null;
                return inner.Owner;
            },
            out _
        );
        int heard = 0;
        // A listener added while running is no authored content, and the copy must not take it
        // along.
        slot.Pressed.Add(() => heard++);

        var copy = EngineObject.Copy(slot, board.Transform);
        var copiedInner = copy.Owner.Child("icon")!.Get<Slot>()!;
        Assert.Equal(("slot(Clone)", "plum", false), (copy.Name, copy.Item, copy.WasCopied));
        // References into the copied tree move to their counterparts, while the board lies outside
        // it and stays the same object.
        Assert.Equal([copiedInner.Transform, board.Transform], copy.Anchors);
        Assert.Equal([copiedInner, null, copy], copy.Neighbours);
        Assert.True(new Vector3(5, 6, 7) == copy.Transform.LocalPosition);
        copy.Pressed.Invoke();
        // The copy's event presses the copied icon only: the first icon stays empty and the added
        // listener hears nothing.
        Assert.Equal(("", "!", 0), (inner.Item, copiedInner.Item, heard));

        var small = new SceneObject("small");
        small.Transform.LocalScale = new Vector3(0.5f, 0.5f, 1);
        // Keeping the world place changes the local one. The board gives the slot a world scale of
        // 2, so below a parent of 0.5 the copy needs a local scale of 4.
        var moved = EngineObject.Copy(slot, small.Transform, keepWorld: true);
        Assert.True(slot.Transform.Position == moved.Transform.Position && slot.Transform.WorldScale == moved.Transform.WorldScale);
    }

    [Fact]
    public void Quitting_tells_all_and_then_destroys()
    {
        var part = new SceneObject("a").Add<Part>();
        bool running = true;
        // Starts as false, so that it can be true only if the handler ran while the part was still
        // alive.
        bool alive = false;
        App.Quitting += () =>
        {
            running = App.IsRunning;
            alive = part != null;
        };
        App.Shutdown();
        Assert.True(running && alive && !App.IsRunning && part == null);
    }
}
