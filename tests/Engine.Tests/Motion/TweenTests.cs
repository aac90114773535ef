/*
 * Checks tweens, which move values over time and call back when done. Tests start them through the
 * static Tweens, step the host at 60 frames a second and compare values and a log. Say adds the
 * frame number to each word, so 'end120' states both that the call came and when: 0.1 seconds are
 * 6 frames. A new host starts counting at 0, so the numbers hold for each test by itself.
 */
namespace Corvel.Engine.Tests.Motion;

public sealed class Fader : Component, IAnchored
{
    public Vector3 AnchoredPosition { get; set; }
    public float Alpha;

    /// <summary>
    /// Reads Owner, so it needs a component that still lives; a tween that calls it has to end with
    /// the component.
    /// </summary>
    [Callable]
    public void SetAlpha(float alpha)
    {
        if (Owner.Active)
            Alpha = alpha;
    }
}

public sealed class TweenTests : IDisposable
{
    /// <summary>
    /// Must stay the first field: initialisers run in the order written, and the transform below is
    /// made in the host's engine.
    /// </summary>
    readonly TestHost host = new();
    readonly Transform t = new SceneObject("a").Transform;
    readonly List<string> log = [];

    public void Dispose() => host.Dispose();

    void Say(string word) => log.Add($"{word}{Time.FrameCount}");

    [Fact]
    public void Nothing_to_do_sets_the_value_now_and_completes_once_in_the_next_frame()
    {
        Tweens.Move(t, new Vector3(5, 0), 0).Done(() => Say("zero"));
        // The target is already reached, so by speed the way of 0 takes no time, in place of the
        // second given.
        Tweens.Move(t, new Vector3(5, 0), 1).BySpeed(100).Done(() => Say("near"));
        Assert.True(t.Position == new Vector3(5, 0));
        // The value is set at once but the completion waits for a frame, so Done can still be
        // attached after the start.
        Assert.Empty(log);
        host.Frames(3);
        Assert.Equal(["zero1", "near1"], log);
    }

    /// <summary>
    /// The outer call runs in frame 3. What it starts must not complete in that same frame, and
    /// completes in the order it was started.
    /// </summary>
    [Fact]
    public void What_a_frame_starts_with_nothing_to_do_completes_in_the_next_one()
    {
        Tweens.Call(0.05f, () =>
        {
            Say("start");
            Tweens.Scale(t, 2, 0).Done(() => Say("scale"));
            Tweens.Call(0, () => Say("call"));
            Tweens.Sequence().Done(() => Say("empty"));
        });
        host.Frames(10);
        Assert.Equal(["start3", "scale4", "call4", "empty4"], log);
    }

    [Fact]
    public void A_value_that_waits_does_not_jump_ahead()
    {
        Tweens.Move(t, new Vector3(5, 0), 0).Delay(0.1f);
        Tweens.Sequence().AppendPause(0.2f).Append(Tweens.Scale(t, 3, 0));
        Assert.True(t.Position == Vector3.Zero && t.LocalScale == Vector3.One);
        // Eight frames are past the delay of 6 but not past the pause of 12, so the move has been
        // made and the scale has not.
        host.Frames(8);
        Assert.True(t.Position == new Vector3(5, 0) && t.LocalScale == Vector3.One);
        host.Frames(8);
        Assert.Equal(3, t.LocalScale.X);
    }

    [Fact]
    public void The_last_value_stands_before_the_completion()
    {
        Tweens.Move(t, new Vector3(60, 0), 0.5f).Ease(Ease.Linear).Done(() => Say(t.Position.X + "@"));
        host.Frames(15);
        Assert.Equal(30, t.Position.X, 3);
        host.Frames(20);
        // Done reads 60 exactly, so the end value is written before the call.
        Assert.Equal(["60@30"], log);
    }

    /// <summary>
    /// The time is way by speed: 90 / 60 is 1.5 seconds or 90 frames, and 90 degrees at 90 a second
    /// are 60 frames.
    /// </summary>
    [Fact]
    public void Speed_gives_the_time()
    {
        Tweens.MoveX(t, 90, 0).BySpeed(60).Done(() => Say("move"));
        Tweens.TurnLocally(t, new Vector3(0, 0, -90), 0).BySpeed(90).Done(() => Say("turn"));
        host.Frames(100);
        Assert.Equal(["turn60", "move90"], log);
        // A turn by -90 is read back as 270.
        Assert.Equal(270, t.LocalAngle, 3);
    }

    [Fact]
    public void Killing_and_destroying()
    {
        var first = Tweens.Move(t, new Vector3(60, 0), 1).Ease(Ease.Linear).Id("slide").Done(() => Say("first"));
        // Kills the tween from its own update. At one unit a frame it stops at about 11, stays
        // there and does not report 'first'.
        first.OnUpdate(() =>
        {
            if (t.Position.X > 10)
                first.Kill();
        });
        host.Frames(60);
        Assert.InRange(t.Position.X, 10, 12);
        Tweens.Scale(t, 3, 1).Done(() => Say("scale"));
        // With true the killed tween jumps to its end and its completion runs at once, within the
        // call.
        Assert.Equal(1, Tweens.Kill(t, true));
        Assert.Equal(["scale60"], log);
        Assert.True(t.LocalScale == new Vector3(3, 3, 3));
        var other = new SceneObject("b");
        Tweens.Move(other.Transform, Vector3.One, 0.2f).Done(() => Say("gone"));
        // A tween whose object is destroyed is dropped without its completion, so the log stays at
        // one entry.
        EngineObject.Destroy(other);
        host.Frames(30);
        Assert.Single(log);
        Assert.Empty(Tweens.Running);
    }

    [Fact]
    public void A_completion_that_completes_again_runs_once()
    {
        Tween move = null!;
        // Complete calls End again through Done. By then the tween must count as inactive, or the
        // two would call each other without end.
        void End()
        {
            if (move.IsActive)
                move.Complete();
            else
                Say("end");
        }
        move = Tweens.Move(t, Vector3.One, 1).Done(End);
        host.Frames(5);
        End();
        host.Frames(80);
        Assert.Equal(["end5"], log);
        Assert.True(t.Position == Vector3.One);
    }

    [Fact]
    public void Kills_find_ids_targets_materials_and_parts()
    {
        var fader = t.Owner.Add<Fader>();
        var renderer = t.Owner.Add<MeshPainter>();
        renderer.SharedMaterial = new Material(Shaders.ByName("Corvel Studios/Unlit Transparent")!);
        Tweens.Value(0, 1, 1, fader.SetAlpha).Id(fader);
        Tweens.Fade(renderer.SharedMaterial, 0, 1);
        Tweens.Sequence().Append(Tweens.Scale(t, 2, 1));
        Tweens.Call(1, () => Say("call"), "later");
        // The calls run from left to right. Kill(t) takes the fade, since the material is worn by
        // a painter on the same object, and the sequence, since one of its parts scales t. The
        // last call finds its id already gone.
        Assert.Equal((2, 1, 1, 0), (Tweens.Kill(t), Tweens.Kill(fader), Tweens.Kill("later"), Tweens.Kill("later")));
        host.Frames(100);
        Assert.Empty(log);
        Assert.Equal((0, 1), (fader.Alpha, t.LocalScale.X));
    }

    /// <summary>
    /// No target is given here; the tween knows the component from the setter it was handed.
    /// </summary>
    [Fact]
    public void A_setter_ends_with_its_component()
    {
        var fader = new SceneObject("b").Add<Fader>();
        Tweens.Value(0, 1, 1, fader.SetAlpha).Done(() => Say("end"));
        host.Frames(5);
        EngineObject.DestroyNow(fader);
        host.Frames(60);
        Assert.Empty(log);
    }

    /// <summary>
    /// Time.Scale 0 stops the game's clock, so the first move makes no way and the other needs its
    /// usual 6 frames.
    /// </summary>
    [Fact]
    public void Real_time_goes_on_while_the_game_stands()
    {
        Time.Scale = 0;
        Tweens.MoveX(t, 10, 0.1f).Done(() => Say("game"));
        Tweens.MoveY(t, 10, 0.1f).InRealTime().Done(() => Say("real"));
        host.Frames(20);
        Assert.Equal(["real6"], log);
    }

    [Fact]
    public void Sequences_run_in_order_and_read_their_starts_late()
    {
        Tweens
            .Sequence()
            .Append(Tweens.MoveX(t, 10, 0.5f))
            .AppendPause(0.25f)
            .AppendCall(() => Say("call"))
            .Append(Tweens.MoveX(t, 20, 0.5f).OnStart(() => Say(t.Position.X + "@")))
            .Done(() => Say("end"));
        host.Frames(100);
        // The move lasts 30 frames and the pause 15. The second move reads its start when its turn
        // comes, so it begins at 10 and not at the 0 it was built with.
        Assert.Equal(["call45", "10@45", "end75"], log);
        Assert.Equal(20, t.Position.X);
    }

    [Fact]
    public void Sequences_hold_sequences_and_jump_to_their_end()
    {
        var inner = Tweens.Sequence().Append(Tweens.MoveX(t, 10, 0.5f)).AppendCall(() => Say("inner"));
        var outer = Tweens
            .Sequence()
            .Append(Tweens.MoveY(t, 5, 0.25f))
            .Join(Tweens.Scale(t, 2, 0.5f))
            .Append(inner)
            .InsertCall(0.1f, () => Say("early"))
            .Done(() => Say("end"));
        // Join runs beside the step before it, and the longer one counts: the inner sequence
        // starts at frame 30 and is a third through at 40.
        host.Frames(40);
        Assert.Equal(5, t.Position.Y);
        Assert.InRange(t.Position.X, 1, 9);
        // Jumping to the end makes the calls still to come, in order and in this frame, and does
        // not repeat 'early'.
        outer.Complete();
        Assert.Equal(["early6", "inner40", "end40"], log);
        Assert.True(t.Position == new Vector3(10, 5) && t.LocalScale.X == 2);
    }

    /// <summary>
    /// A pass is 0.25 + 0.25 + 0.5, one second with the pause counted, so two passes end at frame
    /// 120 and not before.
    /// </summary>
    [Fact]
    public void A_pulse_with_a_pause_twice_takes_its_time()
    {
        Tweens
            .Sequence()
            .Append(Tweens.Scale(t, 2, 0.25f))
            .Append(Tweens.Scale(t, 1, 0.25f))
            .AppendPause(0.5f)
            .Loop(2)
            .Done(() => Say("end"));
        host.Frames(119);
        Assert.Empty(log);
        host.Frames(2);
        Assert.Equal(["end120"], log);
    }

    [Fact]
    public void Each_pass_begins_where_the_first_one_did()
    {
        Tweens.Sequence().Append(Tweens.MoveX(t, 10, 0.5f).Ease(Ease.Linear)).Append(Tweens.MoveX(t, 30, 0.5f).Ease(Ease.Linear)).Loop();
        Tweens.MoveY(t, 12, 0.2f).Ease(Ease.Linear).Loop(3);
        host.Frames(15);
        // x is halfway to 10 after 15 frames. y takes 12 frames a pass and is 3 frames into its
        // second one, again counted from 0.
        Assert.Equal((5f, 3f), (MathF.Round(t.Position.X, 3), MathF.Round(t.Position.Y, 3)));
        // Frame 75 is 15 frames into the second pass. x is 5 again, so the pass began at 0 and not
        // at the 30 where the first one ended; y has finished its three passes.
        host.Frames(60);
        Assert.Equal((5f, 12f), (MathF.Round(t.Position.X, 3), t.Position.Y));
        // Sixty more passes must not let small errors add up.
        host.Frames(60 * 60);
        Assert.Equal(5, t.Position.X, 2);
    }

    [Fact]
    public void Paths_go_at_even_speed_through_all_points()
    {
        Tweens.Path(t, [new Vector3(0, 30), new Vector3(60, 30)], 0).BySpeed(90).Ease(Ease.Linear).Done(() => Say("end"));
        host.Frames(10);
        // The way is 30 up and 60 to the right, 90 in all and 1.5 a frame. Ten frames are 15 up;
        // forty are 60, which is the corner and 30 beyond it.
        Assert.True((t.Position - new Vector3(0, 15)).Length < 0.01f);
        host.Frames(30);
        Assert.True((t.Position - new Vector3(30, 30)).Length < 0.01f);
        host.Frames(30);
        Assert.Equal(["end60"], log);
    }

    [Fact]
    public void Punches_and_shakes_end_where_they_began()
    {
        Tweens.PunchScale(t, new Vector3(0.5f, 0.5f), 0.4f);
        Tweens.ShakePosition(t, 0.4f, new Vector3(10, 10));
        host.Frames(5);
        Assert.False(t.LocalScale == Vector3.One || t.LocalPosition == Vector3.Zero);
        host.Frames(30);
        // Compared exactly: after 24 frames the start values are put back as they were, not just
        // nearly.
        Assert.True(t.LocalScale == Vector3.One && t.LocalPosition == Vector3.Zero);
    }

    [Fact]
    public void Callbacks_may_build_destroy_and_fail()
    {
        // Announces the message that one of the calls below will throw.
        host.Expect("on purpose");
        var early = Tweens.MoveX(t, 10, 0.2f);
        Tweens.Call(0.1f, () => Tweens.Sequence().Append(early)); // taken out of the list that is walked
        // The failure of one call must not keep the calls after it in the same frame from running.
        Tweens.Call(0.1f, () => throw new InvalidOperationException("on purpose"));
        Tweens.Call(0.1f, () => Say("last"));
        var other = new SceneObject("b");
        // Destroys the tween's target during its own update, so 'gone' must not be logged.
        Tweens.MoveX(other.Transform, 10, 0.1f).OnUpdate(() => EngineObject.DestroyNow(other)).Done(() => Say("gone"));
        host.Frames(30);
        Assert.Equal(["last6"], log);
        Assert.Equal(10, t.Position.X);
    }

    /// <summary>
    /// The tweens last 50 seconds and more, so within the frames measured none ends and no pass
    /// begins anew.
    /// </summary>
    [Fact]
    public void Running_tweens_leave_no_garbage()
    {
        for (int i = 0; i < 50; i++)
        {
            Tweens.Move(t, Vector3.One, 100).OnUpdate(static () => { });
            Tweens.Turn(t, new Vector3(0, 0, 90), 100);
            Tweens.Sequence().Append(Tweens.Scale(t, 2, 50)).Join(Tweens.PunchPosition(t, Vector3.One, 50)).Loop();
        }
        // Lets the tweens start first, as the measure is meant for frames in which they merely
        // run.
        host.Frames(10);
        long before = GC.GetAllocatedBytesForCurrentThread();
        host.Frames(100);
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 100);
    }

    /// <summary>
    /// Read from the enum, so a newly added ease is tested without a change here.
    /// </summary>
    public static TheoryData<Ease> AllEases => [.. Enum.GetValues<Ease>()];

    [Theory, MemberData(nameof(AllEases))]
    public void Eases_lead_from_0_to_1(Ease ease)
    {
        Assert.Equal(0, ease.At(0), 5);
        Assert.Equal(1, ease.At(1), 5);
        // 'InOut' must be asked first, because those names start with 'In' too. They pass the
        // middle at one half, while a plain 'In' starts slowly and is still below it.
        if (ease.ToString().StartsWith("InOut"))
            Assert.Equal(0.5f, ease.At(0.5f), 5);
        else if (ease.ToString().StartsWith("In"))
            Assert.True(ease.At(0.5f) < 0.5f);
    }
}
