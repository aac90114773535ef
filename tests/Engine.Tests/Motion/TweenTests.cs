namespace Corvel.Engine.Tests.Motion;

public sealed class TweenTests : IDisposable
{
    readonly TestHost host = new();
    readonly Transform t = new SceneObject("a").Transform;
    readonly List<string> log = [];

    public void Dispose() => host.Dispose();
    void Say(string word) => log.Add($"{word}{Time.FrameCount}");

    [Fact]
    public void Nothing_to_do_sets_the_value_now_and_completes_once_in_the_next_frame()
    {
        Tweens.Move(t, new Vector3(5, 0), 0).Done(() => Say("zero"));
        Tweens.Move(t, new Vector3(5, 0), 1).BySpeed(100).Done(() => Say("near"));
        Assert.True(t.Position == new Vector3(5, 0));
        Assert.Empty(log);
        host.Frames(3);
        Assert.Equal(["zero1", "near1"], log);
    }

    [Fact]
    public void The_last_value_stands_before_the_completion()
    {
        Tweens.Move(t, new Vector3(60, 0), 0.5f).Ease(Ease.Linear).Done(() => Say(t.Position.X + "@"));
        host.Frames(15);
        Assert.Equal(30, t.Position.X, 3);
        host.Frames(20);
        Assert.Equal(["60@30"], log);
    }

    [Fact]
    public void Killing_and_destroying()
    {
        var first = Tweens.Move(t, new Vector3(60, 0), 1).Ease(Ease.Linear).Id("slide").Done(() => Say("first"));
        first.OnUpdate(() => { if (t.Position.X > 10) first.Kill(); });
        host.Frames(60);
        Assert.InRange(t.Position.X, 10, 12);
        Tweens.Scale(t, 3, 1).Done(() => Say("scale"));
        Assert.Equal(1, Tweens.Kill(t, true));
        Assert.Equal(["scale60"], log);
        Assert.True(t.LocalScale == new Vector3(3, 3, 3));
        var other = new SceneObject("b");
        Tweens.Move(other.Transform, Vector3.One, 0.2f).Done(() => Say("gone"));
        EngineObject.Destroy(other);
        host.Frames(30);
        Assert.Single(log);
        Assert.Empty(Tweens.Running);
    }

    [Fact]
    public void Sequences_run_in_order_and_read_their_starts_late()
    {
        Tweens.Sequence().Append(Tweens.MoveX(t, 10, 0.5f)).AppendPause(0.25f).AppendCall(() => Say("call")).Append(Tweens.MoveX(t, 20, 0.5f).OnStart(() => Say(t.Position.X + "@"))).Done(() => Say("end"));
        host.Frames(100);
        Assert.Equal(["call45", "10@45", "end75"], log);
        Assert.Equal(20, t.Position.X);
    }

    [Fact]
    public void A_pulse_with_a_pause_twice_takes_its_time()
    {
        Tweens.Sequence().Append(Tweens.Scale(t, 2, 0.25f)).Append(Tweens.Scale(t, 1, 0.25f)).AppendPause(0.5f).Loop(2).Done(() => Say("end"));
        host.Frames(119);
        Assert.Empty(log);
        host.Frames(2);
        Assert.Equal(["end120"], log);
    }

    [Fact]
    public void Punches_and_shakes_end_where_they_began()
    {
        Tweens.PunchScale(t, new Vector3(0.5f, 0.5f), 0.4f);
        Tweens.ShakePosition(t, 0.4f, new Vector3(10, 10));
        host.Frames(5);
        Assert.False(t.LocalScale == Vector3.One || t.LocalPosition == Vector3.Zero);
        host.Frames(30);
        Assert.True(t.LocalScale == Vector3.One && t.LocalPosition == Vector3.Zero);
    }
}
