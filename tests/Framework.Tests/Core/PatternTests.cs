/*
 * Checks the framework's building blocks: services, singletons, events, observers, states,
 * pausing, timers, delayed calls, commands, pools and a shuffle bag. The small classes at the top
 * are the least that each abstract base needs to be tried out. Most tests let callbacks write into
 * the log and compare it with the expected order, while the host steps frames and is told
 * beforehand which errors will be logged. Each test has its own instance and so starts with an
 * empty log.
 */
using System.Collections;
using Corvel.Collections;
using Corvel.Events;
using Corvel.Patterns.Commands;
using Corvel.Patterns.Pooling;
using Corvel.Patterns.Pooling.Generic;

namespace Corvel.Framework.Tests.Core;

public sealed class Manager : SingletonComponent<Manager>
{
    /// <summary>
    /// Counts the Initialize calls, so that a test can tell that a singleton was set up once.
    /// </summary>
    public int Begun;

    public override void Initialize()
    {
        base.Initialize();
        Begun++;
    }
}

public sealed class Plain : Singleton<Plain>
{
    public Plain? Seen;

    /// <summary>
    /// Asks for the instance while it is being set up. This gives the same object only if the
    /// instance is stored before Initialize is called.
    /// </summary>
    public override void Initialize() => Seen = Instance;
}

public sealed class Taste : TypeSafeEnum
{
    public static readonly Taste Sweet = new();
    public static readonly Taste Sour = new();
    /// <summary>
    /// A second field for the same object: it must neither rename Sweet nor count as a third
    /// member.
    /// </summary>
    public static readonly Taste Again = Sweet;
}

/// <summary>
/// Has a member of the same name as Taste, to show that names are kept apart by class.
/// </summary>
public sealed class Mood : TypeSafeEnum
{
    public static readonly Mood Sweet = new();
}

/// <summary>
/// Keeps its listeners in an open list instead of a delegate, so a test can count them and would
/// see a handler that was added twice.
/// </summary>
public sealed class Bell : ScriptableEvent<int>
{
    public readonly List<Action<int>?> Ears = [];
    public override event Action<int>? Invoked
    {
        add => Ears.Add(value);
        remove => Ears.Remove(value);
    }
}

public sealed class Waiter : ScriptableEventHandler<int>;

public sealed class PatternTests : IDisposable
{
    readonly TestHost host = new();
    readonly List<string> log = [];

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_line_that_does_not_fit_its_values_is_logged_as_it_is()
    {
        Log.Written += (text, _, _) => log.Add(text);
        // The line asks for two values and gets one. Formatting it fails, so it is written with
        // its placeholders.
        Zizorada.LogFormat("Pot", "{0} of {1}", 1);
        Assert.Equal(["Pot: {0} of {1}"], log);
    }

    [Fact]
    public void Services_are_found_by_the_exact_type()
    {
        var stream = new MemoryStream();
        CoreServices.Set<IDisposable>(stream);
        // A string is no IDisposable, so it is turned away and the stream stays registered.
        CoreServices.Set<IDisposable>("no");
        Assert.Same(stream, CoreServices.Get<IDisposable>());
        // The stream was registered as IDisposable and is not found under its own class.
        Assert.False(CoreServices.TryGet<MemoryStream>(out _));
        // With true the service is disposed as well as removed, which is why the stream can no
        // longer be read.
        CoreServices.Remove<IDisposable>(true);
        Assert.False(stream.CanRead || CoreServices.TryGet<IDisposable>(out _));
    }

    [Fact]
    public void A_singleton_is_found_made_and_kept()
    {
        host.AddScene("S", _ => { });
        // Nothing in the scene bears a Manager yet, so asking makes an object named after the
        // class. It outlives the scene loaded next.
        var first = Manager.Instance;
        Assert.Equal(("Manager", 1), (first.Name, first.Begun));
        Scenes.Load("S");
        Assert.Same(first, Manager.Instance);
        var second = new SceneObject("other").Add<Manager>();
        // A later one takes the place of the first, which stays alive.
        Assert.Same(second, Manager.Instance);
        EngineObject.DestroyNow(second);
        // Has to be checked before the next line, because reading Instance searches again and
        // finds the first one.
        Assert.True(Manager.IsInstanceNull);
        Assert.Same(first, Manager.Instance);
        Assert.Same(Plain.Instance, Plain.Instance.Seen);
    }

    sealed class Ear(Action heard) : IObserver
    {
        public void OnNotify(ISubject subject, object? argument) => heard();
    }

    [Fact]
    public void Observers_hear_in_order_and_the_list_is_live()
    {
        var subject = new BaseSubject();
        Ear late = new(() => log.Add("late"));
        // Declared apart from its creation, because the callback below uses the variable itself.
        Ear self = null!;
        self = new Ear(() =>
        {
            log.Add("self");
            subject.UnregisterObserver(self);
            subject.RegisterObserver(late);
        });
        subject.RegisterObserver(self);
        subject.RegisterObserver(new Ear(() => log.Add("next")));
        subject.RegisterObserver(new Ear(() => log.Add("last")));
        subject.NotifyObservers(1);
        // The list is walked by position while it changes. When self leaves place 0, next slides
        // into it and the walk goes on at place 1 with last; late is added at the end and is still
        // reached.
        Assert.Equal(["self", "last", "late"], log);
        subject.NotifyObservers(1);
        Assert.Equal(["next", "last", "late"], log[3..]);
    }

    [Fact]
    public void An_event_given_to_a_resting_handler_is_heard_once()
    {
        var bell = new Bell();
        var waiter = new SceneObject("Waiter").Add<Waiter>();
        waiter.Enabled = false;
        waiter.Event = bell;
        // The event was set while the handler was disabled. Enabling it must subscribe once, not
        // once for the setter and once more for the enabling.
        waiter.Enabled = true;
        Assert.Single(bell.Ears);
        waiter.Enabled = false;
        // Setting the event on a disabled handler must not subscribe, or destroying the handler
        // would leave an entry behind.
        waiter.Event = bell;
        EngineObject.DestroyNow(waiter);
        Assert.Empty(bell.Ears);
    }

    [Fact]
    public void A_state_may_be_told_in_every_frame_without_garbage()
    {
        var speaker = new SceneObject("Speaker").Add<Subject>();
        int heard = 0;
        speaker.RegisterObserver(new Ear(() => heard++));
        // The first call is made outside the measurement, so that what it sets up is not counted.
        speaker.NotifyObservers(DayOfWeek.Friday);
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 1000; i++)
            speaker.NotifyObservers(DayOfWeek.Friday);
        // The enum is passed as an object. Boxing it anew in each call would cost some 24,000
        // bytes, far over the 1000 allowed.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 1000);
        Assert.Equal(1001, heard);
    }

    [Fact]
    public void Members_bear_the_names_of_their_fields_and_are_found_in_their_own_class()
    {
        // Members are made without a name and take it from their field; the alias still answers
        // with Sweet.
        Assert.Equal(("Sweet", "Sweet"), (Taste.Again.Value, (string)Mood.Sweet));
        Assert.Same(Taste.Sweet, TypeSafeEnum.CastedImplicitOperator<Taste>("Sweet"));
        // An unknown name throws instead of giving null.
        Assert.Throws<InvalidCastException>(() => TypeSafeEnum.CastedImplicitOperator<Taste>("Bitter"));
        Assert.Equal(2, Taste.Sour.Values.Count);
    }

    /// <summary>
    /// Writes its id with + when it begins, plain in each update and with - when it ends, so the
    /// log shows the whole course.
    /// </summary>
    sealed class Step : State
    {
        public Action<string> Say = _ => { };

        public override void OnBegin()
        {
            base.OnBegin();
            Say(StateId + "+");
        }

        public override void OnEnd()
        {
            base.OnEnd();
            Say(StateId + "-");
        }

        public override void UpdateState()
        {
            Say(StateId);
            // Only state a finishes by itself, after one update; b runs until a test ends it.
            IsDone = StateId == "a";
        }
    }

    [Fact]
    public void A_done_state_gives_way_in_the_next_frame_and_the_pause_stops_all()
    {
        var context = new SceneObject("c").Add<Context>();
        foreach (string id in (string[])["a", "b"])
        {
            var state = context.Owner.Add<Step>();
            state.StateId = id;
            // No state is called none, so nothing follows b.
            state.NextStateID = id == "a" ? "b" : "none";
            state.Say = log.Add;
            context.States.Add(state);
        }
        // An empty entry in the list must not disturb assigning the context or finding a state.
        context.States.Add(null!);
        context.AssignContextToAllStates();
        context.SetCurrentState("a");
        host.Frames(3);
        // The first frame updates a, which is then done. The second ends it, begins b and updates
        // b at once, and the third updates b again.
        Assert.Equal(["a+", "a", "a-", "b+", "b", "b"], log);
        PauseManager.Instance.Pause();
        host.Frames(2);
        Assert.Equal(6, log.Count);
        PauseManager.Instance.Resume();
        context.CurrentState!.IsDone = true;
        host.Frame();
        // A finished state without a known successor leaves no current state, but its id is
        // remembered.
        Assert.Equal((null, "b"), (context.CurrentState, context.PreviousStateId));
    }

    sealed class Sleeper(Action pause) : IPausable
    {
        public void OnPause() => pause();

        public void OnResume() { }
    }

    [Fact]
    public void A_restless_or_failing_listener_leaves_nobody_awake()
    {
        PausableComponent mover = null!;
        // Registers itself again while the pause is being announced, and must still hear of it
        // only once.
        mover = new PausableComponent(
            new Sleeper(() =>
            {
                log.Add("mover");
                PauseManager.Instance.UnregisterListener(mover);
                PauseManager.Instance.RegisterListener(mover);
            })
        );
        PausableComponent leaver = null!;
        // Leaves during the announcement; the listeners after it must not be skipped.
        leaver = new PausableComponent(
            new Sleeper(() =>
            {
                log.Add("leaver");
                leaver.Unregister();
            })
        );
        // Creating the component registers it, so the result can be dropped. Its error is logged,
        // and the rest are still told.
        _ = new PausableComponent(new Sleeper(() => throw new InvalidOperationException("fridge")));
        var last = new PausableComponent(new Sleeper(() => log.Add("last")));
        // Announces the error to the host before the pause that raises it.
        host.Expect("fridge");
        PauseManager.Instance.Pause();
        Assert.Equal(["mover", "leaver", "last"], log);
        Assert.True(last.IsPaused && PauseManager.Instance.IsPaused);
        PauseManager.Instance.Resume();
        Assert.False(PauseManager.Instance.IsPaused);
        Assert.EndsWith("to use a PausableComponent.", Assert.Throws<ArgumentException>(() => new PausableComponent("x")).Message);
    }

    [Fact]
    public void Who_hears_of_the_pause_may_ask_for_its_end()
    {
        PauseManager.Paused += () =>
        {
            log.Add("paused");
            // Asks for a pause while one is beginning. The log holds the word once, so the second
            // request changes nothing.
            PauseManager.Instance.Pause();
        };
        PauseManager.Resumed += () => log.Add("resumed");
        // Asks for the end in the middle of the announcement. The listener after it still hears of
        // the pause, and only then does the resuming follow.
        _ = new PausableComponent(new Sleeper(PauseManager.Instance.Resume));
        var last = new PausableComponent(new Sleeper(() => log.Add("last")));
        PauseManager.Instance.Pause();
        Assert.Equal(["paused", "last", "resumed"], log);
        Assert.False(last.IsPaused || PauseManager.Instance.IsPaused);
    }

    [Fact]
    public void A_routine_that_is_cut_short_runs_its_last_blocks()
    {
        // Never ends by itself; its finally block runs only when the enumerator is disposed.
        IEnumerator Hold(string name)
        {
            try
            {
                while (true)
                    yield return null;
            }
            finally
            {
                log.Add(name);
            }
        }
        var cook = new SceneObject("Cook").Add<Subject>();
        // An iterator that was not yet started skips its finally block on disposal, so starting
        // must run it to the first yield at once.
        cook.StartStoppableCoroutine(Hold("stopped")).Stop();
        host.Frames(2);
        cook.StartStoppableCoroutine(Hold("destroyed"));
        // Destroying the component ends its routines just as Stop does.
        EngineObject.DestroyNow(cook);
        Assert.Equal(["stopped", "destroyed"], log);
    }

    [Fact]
    public void Timers_tell_of_every_change()
    {
        using var timer = new AutoTimer(0.1f);
        timer.Started += _ => log.Add("start");
        timer.Completed += t => log.Add("done" + t.IsCompleted);
        int ticks = 0;
        timer.Updated += _ => ticks++;
        // Resume also starts a timer that has not run yet.
        timer.Resume();
        host.Frames(10);
        Assert.Equal(["start", "doneTrue"], log);
        // Ten frames are more than 0.1 seconds take, so the ticks must stop with the timer. The
        // range leaves room for rounding.
        Assert.InRange(ticks, 5, 6);
        timer.Duration = 0;
        timer.Start();
        // Even with a duration of 0, Start reports only the start; the end is told in the next
        // frame.
        Assert.Equal(3, log.Count);
        host.Frame();
        Assert.Equal(4, log.Count);
        timer.IsHandlingPauseManager = true;
        timer.Start();
        // Runs once free and once held by its own Pause. The end of the general pause wakes the
        // first but must leave the second held.
        foreach (bool isHeld in (bool[])[false, true])
        {
            if (isHeld)
                timer.Pause();
            PauseManager.Instance.Pause();
            Assert.True(timer.IsPaused);
            PauseManager.Instance.Resume();
            Assert.Equal(isHeld, timer.IsPaused);
        }
        var light = new Corvel.Utilities.Timer(1) { OnDone = () => log.Add("light") };
        light.Start();
        // This timer is moved on by hand, without any frame, and its time left stops at exactly 0.
        for (int i = 0; i < 61; i++)
            light.Update();
        Assert.Equal(("light", true, 0f), (log[^1], light.IsDone, light.TimeLeft));
    }

    [Fact]
    public void Delayed_calls_come_in_their_frame_and_fail_alone()
    {
        // The frame number goes into the log, so the test fixes the very frame in which each call
        // comes.
        DelayCall.ByOneFrame(() => log.Add("frame" + Time.FrameCount));
        int id = DelayCall.BySeconds(0, () => throw new InvalidOperationException("burnt"));
        DelayCall.BySeconds(0.09f, () => log.Add("late" + Time.FrameCount), "t");
        Assert.Equal(1, id);
        host.Expect("burnt");
        // One failing call logs both its own error and this message, and the later call still
        // comes.
        host.Expect("Unable to invoke delayed call '[Non-Debug Build]'");
        host.Frames(10);
        Assert.Equal(["frame2", "late6"], log);
        DelayCall.BySeconds(1, () => log.Add("never"), "t");
        Assert.True(DelayCall.CancelWithTag("t"));
        // Nothing is left under the tag, an empty tag matches no call, and the id of a call that
        // was already made is no longer known.
        Assert.False(DelayCall.CancelWithTag("t") || DelayCall.CancelWithTag("") || DelayCall.CancelWithID(id));
        host.Frames(3);
        // When no call is waiting, DelayCall has no entry left in this part of the frame loop.
        Assert.Equal(-1, PlayerLoopHooks.GetSubsystemIndex(FrameLoop.Current.Children[6], typeof(DelayCall)));
    }

    [Fact]
    public void A_delayed_call_may_replace_itself()
    {
        void Again()
        {
            log.Add("again");
            // The running call cancels its own tag and then uses it again. The cancelling must not
            // strike the call that is added after it.
            DelayCall.CancelWithTag("t");
            if (log.Count < 3)
                DelayCall.BySeconds(0, Again, "t");
        }
        DelayCall.BySeconds(0, Again, "t");
        // More frames than the three calls need, so a fourth would show.
        host.Frames(6);
        Assert.Equal(3, log.Count);
    }

    [Fact]
    public void Commands_are_undone_and_done_again()
    {
        int[] value = [1];
        var invoker = new CommandInvoker();
        invoker.Execute(new SetPrivateValueCommand<int[], int>(value, 2, v => v[0], (v, n) => v[0] = n));
        invoker.RevertPrevious();
        Assert.Equal((1, true, false), (value[0], invoker.HasNext, invoker.HasPrevious));
        // Changed behind the invoker's back. Doing the command again reads the old value afresh,
        // so undoing it gives 7 and not the 1 of the first time.
        value[0] = 7;
        invoker.ExecuteNext();
        Assert.Equal(2, value[0]);
        invoker.RevertPrevious();
        Assert.Equal(7, value[0]);
    }

    [Fact]
    public void Pools_hand_out_the_latest_and_refuse_a_second_return()
    {
        int made = 0;
        var pool = new Pool<object>(() =>
        {
            made++;
            return new object();
        });
        pool.Fill(3);
        var one = pool.Get();
        pool.Release(one);
        // The object returned last is handed out first.
        Assert.Same(one, pool.Get());
        pool.Release(one);
        Assert.Equal(
            "Attempted to release an object that is already released to Pool.",
            Assert.Throws<Exception>(() => pool.Release(one)).Message
        );
        // All were served from the three made by Fill; the refused return changes no count.
        Assert.Equal((3, 3, 0), (made, pool.CountInactive, pool.CountActive));
        var objects = new SceneObject("pool").Add<GameObjectPool>();
        var template = new SceneObject("Cup", (SceneObject?)null);
        objects.Template = template;
        // Makes the objects spread over time rather than at once, so frames must run before they
        // are counted.
        objects.TemporalFill(3, 0.05f);
        host.Frames(30);
        Assert.Equal(3, objects.CountInactive);
        var cup = objects.Get();
        Assert.Equal(("Cup", true), (cup.Name, cup.Active));
        // The tag on the object knows its pool, so an object can be returned without a reference
        // to the pool.
        cup.Get<GameObjectPoolTag>()!.Release();
        Assert.False(cup.Active);
        var lost = objects.Get();
        EngineObject.DestroyNow(lost);
        // An object destroyed while it was out may be returned, but must not be handed out again.
        objects.Release(lost);
        Assert.False(objects.Get().IsDestroyed);
    }

    [Fact]
    public void A_shuffle_bag_never_repeats_over_its_seam()
    {
        var bag = new ShuffleBag<int>([1, 2, 3]);
        // No value is 0, so the first round has nothing to repeat.
        for (int round = 0, last = 0; round < 50; round++)
        {
            int[] drawn = [bag.GetNext(), bag.GetNext(), bag.GetNext()];
            Assert.Equal([1, 2, 3], drawn.Order());
            // Within a round each value comes once, so a repeat could only happen between the last
            // draw of one round and the first of the next.
            Assert.NotEqual(last, drawn[0]);
            last = drawn[2];
        }
    }

    [Fact]
    public void Rows_with_repeated_keys_survive_under_free_ones()
    {
        var colors = new StringColorDictionary();
        Fields.FromJson("""{"KeyValuePairList":[{"_key":"a2"},{"_key":"a"},{"_key":"a"},{"_key":""}]}""", colors);
        // The second a would become a2, but that key is in use, so it gets a3. Keys that were
        // unique keep their names, and the row with an empty key gets a number.
        Assert.Equal(["a2", "a", "a3", "3"], colors.Keys);
    }
}
