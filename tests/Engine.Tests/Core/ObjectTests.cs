/*
 * Checks the basic rules of scene objects: waking, starting and destroying, copying templates,
 * parents and places, routines, the frame loop and scene changes. Teller writes its life-cycle
 * calls into the shared static list calls, and Calling runs a delegate in each frame it takes part
 * in. Tests change objects directly, run frames through the host and compare the log or a counter,
 * so the number of frames run is part of what they check.
 */
using System.Collections;

namespace Corvel.Engine.Tests.Core;

public sealed class ObjectTests : IDisposable
{
    readonly TestHost host = new();
    static readonly List<string> calls = [];

    public ObjectTests() => calls.Clear();

    public void Dispose() => host.Dispose();

    class Teller : Component
    {
        public string Word = "";

        /// <summary>
        /// The attribute brings the private field into copies; without it the copied cup would have
        /// no friend.
        /// </summary>
        [Authored]
        Teller? friend;

        public int runTime = 0;

        /// <summary>
        /// Left out of copies: the template holds 7 and its copy begins with 0.
        /// </summary>
        [NotAuthored]
        public int Forgotten;
        public Teller? Friend
        {
            get => friend;
            set => friend = value;
        }

        /// <summary>
        /// Takes the name at the moment of the call, so the log tells a "Cup(Clone)" from its
        /// template.
        /// </summary>
        void Say(string what) => calls.Add($"{Name}.{what}");

        protected internal override void OnWake() => Say("wake");

        protected internal override void OnEnabled() => Say("on");

        protected internal override void OnStart() => Say("start");

        protected internal override void OnDisabled() => Say("off");

        protected internal override void OnDestroyed() => Say("gone");

        protected internal override void OnDiscarded() => Say("discarded");
    }

    sealed class Closer : Component
    {
        /// <summary>
        /// Switches the object off before its children had their turn, so they must not wake with
        /// the rest of the tree.
        /// </summary>
        protected internal override void OnWake() => Owner.Active = false;
    }

    /// <summary>
    /// The parameterless constructor is what Add uses; it sets a callback that does nothing until a
    /// test replaces Do.
    /// </summary>
    sealed class Calling(Action<Calling> frame) : Component
    {
        public Calling()
            : this(_ => { }) { }

        public Action<Calling> Do = frame;

        protected internal override void OnFrame() => Do(this);
    }

    [Fact]
    public void Added_components_wake_in_the_call_and_start_in_the_next_frame()
    {
        var o = new SceneObject("a");
        o.Add<Teller>();
        Assert.Equal(["a.wake", "a.on"], calls);
        host.Frame();
        Assert.Equal(["a.wake", "a.on", "a.start"], calls);
        EngineObject.DestroyNow(o);
        // Destroying a live component switches it off first and then tells it that it is gone.
        Assert.Equal(["a.off", "a.gone"], calls[3..]);
    }

    [Fact]
    public void Trees_wake_parents_first_and_leave_out_what_an_earlier_wake_switched_off()
    {
        host.AddScene("S", root =>
        {
            var closed = new SceneObject("closed", root);
            closed.Create(typeof(Closer));
            new SceneObject("below", closed).Create(typeof(Teller));
            var open = new SceneObject("open", root);
            open.Create(typeof(Teller));
            new SceneObject("child", open).Create(typeof(Teller));
            new SceneObject("last", root).Create(typeof(Teller));
        });
        Scenes.Load("S");
        // Goes down into "open" before it comes to "last", and "below" is missing because its
        // parent closed itself.
        Assert.Equal(["open.wake", "open.on", "child.wake", "child.on", "last.wake", "last.on"], calls);
        // The true lets the search find inactive objects. Were Closer to wake a second time, it
        // would switch itself off again and "below" would stay silent.
        SceneObject.FindFirst<Closer>(true)!.Owner.Active = true; // its wake is over
        Assert.Equal(["below.wake", "below.on"], calls[6..]);
    }

    [Fact]
    public void Templates_never_wake_and_their_copies_point_into_themselves()
    {
        var template = new SceneObject("Cup", (SceneObject?)null);
        var teller = (Teller)template.Create(typeof(Teller));
        var handle = (Teller)new SceneObject("Handle", template).Create(typeof(Teller));
        teller.Friend = handle;
        teller.Word = "hi";
        teller.Forgotten = 7;
        host.Frames(2);
        Assert.Empty(calls);
        // Copying a component copies its whole object and returns the counterpart of that
        // component.
        var copy = EngineObject.Copy(teller);
        Assert.Equal("Cup(Clone)", copy.Name);
        Assert.Same(copy.Owner.Child("Handle")!.Get<Teller>(), copy.Friend);
        Assert.Equal(("hi", 0), (copy.Word, copy.Forgotten));
        // Only the top of the copied tree gets "(Clone)"; the handle below keeps its name.
        Assert.Equal(["Cup(Clone).wake", "Cup(Clone).on", "Handle.wake", "Handle.on"], calls);
        EngineObject.DestroyNow(template);
        // A template never woke, so its end is reported as discarded and not as off and gone.
        Assert.Equal("Cup.discarded", calls[4]);
    }

    [Fact]
    public void Destroyed_objects_stay_until_the_end_of_the_frame_and_then_compare_to_null()
    {
        var o = new SceneObject("a");
        // Typed as the base class to show that its comparison with null already knows about
        // destruction.
        EngineObject teller = o.Add<Teller>();
        var child = new SceneObject("rescued", o);
        Assert.True(teller != null);
        EngineObject.Destroy(o);
        Assert.True(teller != null && teller.IsDoomed);
        // Moved out before the frame ends, the child escapes the destruction of its former parent.
        child.MoveUnder(null);
        host.Frame();
        Assert.True(teller == null && o == null && child != null);
        Assert.False(EngineObject.Alive(teller));
        Assert.Throws<DestroyedObjectException>(() => o!.Add<Teller>());
        // Destroying what is gone already must do nothing, in both forms.
        EngineObject.Destroy(o);
        EngineObject.DestroyNow(o);
    }

    [Fact]
    public void A_failing_callback_ends_only_its_own_turn()
    {
        int ran = 0;
        // Added first, so its exception comes before the good one's turn in each of the three
        // frames.
        new SceneObject("bad").Add<Calling>().Do = _ => throw new InvalidOperationException("broken spoon");
        new SceneObject("good").Add<Calling>().Do = _ => ran++;
        host.Expect("broken spoon");
        host.Frames(3);
        Assert.Equal(3, ran);
        Assert.Equal(3, host.Errors.Count);

        Window.AspectChanged += () => throw new InvalidOperationException("broken glass");
        Window.AspectChanged += () => ran = 0;
        host.Expect("broken glass");
        // Changing the aspect raises the event; ran goes from 3 to 0 only if the second handler
        // runs in spite of the first.
        Window.Aspect = Window.Widest;
        Assert.Equal(0, ran);

        var pressed = new AuthoredEvent();
        pressed.Add(() => throw new InvalidOperationException("broken button"));
        pressed.Add(() => ran = 1);
        host.Expect("broken button");
        pressed.Invoke();
        Assert.Equal(1, ran);
    }

    [Fact]
    public void A_new_parent_switches_what_moves_below_it()
    {
        int ran = 0;
        SceneObject on = new("on");
        SceneObject off = new("off") { Active = false };
        SceneObject moved = new("moved");
        new SceneObject("below", moved).Add<Calling>().Do = _ => ran++;
        // Goes through off, on, off again and no parent, so both directions of the switch are
        // covered.
        foreach (var (parent, runs) in new (SceneObject?, bool)[] { (off, false), (on, true), (off, false), (null, true) })
        {
            moved.MoveUnder(parent);
            // Set back after the move, so that only calls of the following frame count.
            ran = 0;
            host.Frame();
            Assert.Equal(runs ? 1 : 0, ran);
        }
    }

    [Fact]
    public void Places_survive_a_new_parent()
    {
        var parent = new SceneObject("p");
        parent.Transform.LocalPosition = new Vector3(100, 50, 5);
        parent.Transform.LocalScale = new Vector3(2, 0.5f, 1);
        var o = new SceneObject("o");
        o.Transform.Position = new Vector3(30, 40, -2);
        o.Transform.LocalEuler = new Vector3(0, 0, 370);
        // Angles come back within one turn: 370 reads as 10.
        Assert.Equal(10, o.Transform.LocalEuler.Z, 4);
        o.Transform.LocalEuler = Vector3.Zero;
        // World values stay, so the local ones change: x becomes (30 - 100) / 2 = -35, y becomes
        // (40 - 50) / 0.5 = -20, and z becomes -2 - 5 = -7.
        o.MoveUnder(parent);
        Assert.True(new Vector3(30, 40, -2) == o.Transform.Position);
        Assert.True(Vector3.One == o.Transform.WorldScale);
        parent.Transform.LocalPosition += new Vector3(1, 2);
        Assert.True(new Vector3(31, 42, -2) == o.Transform.Position);
        Assert.True(new Vector3(31, 42, -2) == parent.Transform.ToWorld(o.Transform.LocalPosition));
        o.Transform.Up = new Vector3(1, 0);
        // Pointing up along x is a quarter turn clockwise, which reads as 270 and not as -90.
        Assert.Equal(270, o.Transform.Euler.Z, 3);
    }

    [Fact]
    public void Routines_keep_their_frames()
    {
        var c = new SceneObject("a").Add<Calling>();
        var log = new List<string>();
        IEnumerator Inner()
        {
            log.Add("in" + Time.FrameCount);
            yield return null;
            log.Add("in" + Time.FrameCount);
        }
        IEnumerator Outer()
        {
            log.Add("a" + Time.FrameCount);
            yield return null;
            yield return Inner();
            log.Add("b" + Time.FrameCount);
            yield return Wait.Seconds(0.25f);
            log.Add("c" + Time.FrameCount);
        }
        c.StartRoutine(Outer());
        Assert.Equal(["a0"], log);
        host.Frames(30);
        // The first step runs inside StartRoutine, in frame 0. An inner routine begins in the
        // frame that yields it, and its caller goes on in the frame it ends, hence "in2" and "b2".
        // The wait takes 15 frames, so a frame lasts a sixtieth of a second.
        Assert.Equal(["a0", "in1", "in2", "b2", "c17"], log);
    }

    [Fact]
    public void Stopped_and_failed_routines_release_those_who_wait()
    {
        var c = new SceneObject("a").Add<Calling>();
        bool went = false;
        bool closed = false;
        IEnumerator Long()
        {
            try
            {
                while (true)
                    yield return null;
            }
            finally
            {
                // The loop above never ends by itself, so this runs only when the routine is
                // stopped and its iterator is closed.
                closed = true;
            }
        }
        IEnumerator Waiter(Routine other)
        {
            yield return other;
            went = true;
        }
        var routine = c.StartRoutine(Long())!;
        c.StartRoutine(Waiter(routine));
        host.Frames(3);
        Assert.False(went);
        // Has to do two things: close the stopped routine and let the one that waits for it
        // continue.
        routine.Stop();
        host.Frames(2);
        Assert.True(went && closed);
        for (int i = 0; i < 3; i++)
        {
            c.StopAllRoutines();
            c.StartRoutine(Long());
        }
        // Stopping and starting three times leaves only the last routine, so stopped ones do not
        // pile up.
        Assert.Single(c.Routines!);
        c.Enabled = false;
        host.Frame();
        // Disabling the component leaves its routine running; switching off its object, as below,
        // ends it at once.
        Assert.Single(c.Routines!);
        c.Owner.Active = false;
        Assert.Empty(c.Routines!);
    }

    [Fact]
    public void The_frame_loop_changes_while_it_runs()
    {
        var ran = new List<string>();
        // Builds a new loop in which only the children of Update differ; the loop passed in stays
        // as it is.
        FrameSystem With(FrameSystem loop, Func<FrameSystem[], IEnumerable<FrameSystem>> change) =>
            loop with
            {
                Children =
                [
                    .. loop.Children.Select(p => p.Id == typeof(FrameLoop.Update) ? p with { Children = [.. change(p.Children)] } : p),
                ],
            };
        // Declared first because the callback below refers to the very system it belongs to.
        FrameSystem own = null!;
        own = new FrameSystem(typeof(ObjectTests), () =>
        {
            ran.Add("own");
            // Replaces the loop in the middle of a frame: one system goes in front, the running
            // one takes itself out, and one goes to the end.
            FrameLoop.Current = With(FrameLoop.Current, c =>
                [
                    new FrameSystem(typeof(int), () => ran.Add("front")),
                    .. c.Where(s => s != own),
                    new FrameSystem(typeof(long), () => ran.Add("end")),
                ]
            );
        });
        FrameLoop.Current = With(FrameLoop.Current, c => [.. c, own, new FrameSystem(typeof(string), () => ran.Add("next"))]);
        host.Frame();
        // In the running frame "front" comes too late, as its place has been passed, while "end"
        // still gets its turn.
        Assert.Equal(["own", "next", "end"], ran);
        host.Frame();
        // From the next frame on the new order holds in full, and "own" is gone.
        Assert.Equal(["front", "next", "end"], ran[3..]);
    }

    [Fact]
    public void Kept_objects_survive_scene_changes()
    {
        host.AddScene("A", _ => { });
        host.AddScene("B", _ => { });
        var a = Scenes.Load("A")!;
        var kept = new SceneObject("kept");
        var lost = new SceneObject("lost");
        kept.Keep();
        var load = Scenes.LoadLater("B");
        // The old scene is still in use here; the change happens only in the frames that follow.
        Assert.False(load.IsDone);
        host.Frames(2);
        // The object that was not kept goes with scene A, although both were created in the same
        // way.
        Assert.True(load.Succeeded && lost == null && kept != null && !a.IsLoaded);
        Assert.Same(kept, SceneObject.Find("kept"));
        // An unknown scene gives a handle that has already failed, so waiting for it cannot hang.
        Assert.True(Scenes.LoadLater("Nowhere") is { IsDone: true, Succeeded: false });
    }
}
