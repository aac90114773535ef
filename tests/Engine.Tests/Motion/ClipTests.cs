namespace Corvel.Engine.Tests.Motion;

public sealed class Ears : Component
{
    public List<string> Heard = [];
    public float Volume;
    [Callable] void Hear(string what) => Heard.Add(what);
    [Callable] void Count(int n) => Heard.Add("n" + n);
    protected internal override void OnLateFrame() => Late = Transform.LocalPosition.X;
    [NotAuthored] public float Late;
}

public sealed class ClipTests : IDisposable
{
    readonly TestHost host = new();
    readonly ClipPlayer player;
    readonly Ears ears;

    public ClipTests()
    {
        var o = new SceneObject("a");
        ears = o.Add<Ears>();
        player = o.Add<ClipPlayer>();
        new SceneObject("Lid", o);
        Directory.CreateDirectory(host.DataFolder + "/r/Clips");
        File.WriteAllText(host.DataFolder + "/r/Clips/Open.clip.xml", """
            <clip length="1">
              <track set="at.x" ease="linear">0:0 1:60</track>
              <track at="Lid" set="active">0:1 0.5:0</track>
              <track set="Ears.Volume">0:0 1:1</track>
              <track at="Nobody" set="at.x">0:0</track>
              <event time="1" call="Hear" text="end"/><event time="0" call="Hear" text="start"/><event time="0.5" call="Count" int="3"/>
            </clip>
            """);
        Assets.AddRoot(host.DataFolder + "/r");
        player.Add(Assets.ByPath<Clip>("Clips/Open")!);
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_clip_plays_once_with_all_its_events_and_keeps_its_last_pose()
    {
        Assert.False(player.Play("Close"));
        player.Play();
        host.Frames(31);
        Assert.Equal(30, ears.Late, 2);
        Assert.False(player.Owner.Child("Lid")!.Active);
        host.Frames(29);
        Assert.True(player.IsPlaying("Open"));
        host.Frames(1);
        Assert.False(player.IsPlaying());
        Assert.Equal(["start", "n3", "end"], ears.Heard);
        Assert.Equal((60f, 1f), (ears.Late, ears.Volume));
    }

    [Fact]
    public void Speed_zero_holds_a_time_and_negative_speed_runs_back()
    {
        var state = player["Open"]!;
        (state.Time, state.Speed) = (0.25f, 0);
        player.Play("Open");
        host.Frame();
        Assert.Equal(15, ears.Late, 2);
        state.Time = 0.75f;
        host.Frames(5);
        Assert.Equal(45, ears.Late, 2);
        Assert.True(player.IsPlaying("Open"));
        player.Stop();
        ears.Heard.Clear();
        state.Speed = -2;
        player.Play("Open");
        host.Frames(40);
        Assert.Equal(0, ears.Late, 2);
        Assert.Equal(["end", "n3", "start"], ears.Heard);
    }

    [Fact]
    public void Loops_fire_their_events_on_every_pass_and_players_keep_their_own_lists()
    {
        player["Open"]!.Wrap = ClipWrap.Loop;
        player["Open"]!.Events.Add(new ClipEvent { Time = 5, Operation = "Hear", Argument = "late" });
        player["Open"]!.Speed = 4;
        player.Play("Open");
        host.Frames(31);
        Assert.Equal(2, ears.Heard.Count(h => h == "late"));
        Assert.Equal(2, ears.Heard.Count(h => h == "end"));
        Assert.Equal(3, ears.Heard.Count(h => h == "start"));
        Assert.Equal(3, Assets.ByPath<Clip>("Clips/Open")!.Events.Count);
    }

    [Fact]
    public void A_state_graph_follows_triggers_and_times()
    {
        File.WriteAllText(host.DataFolder + "/r/Clips/Idle.clip.xml", """<clip length="0.5" wrap="Loop"><track set="at.x">0:-5</track></clip>""");
        File.WriteAllText(host.DataFolder + "/r/Clips/Hero.states.xml", """
            <states><trigger name="Go"/><float name="T"/>
              <layer name="Base"><state name="Idle" clip="Clips/Idle"/><state name="Open" clip="Clips/Open"/><state name="Scrub" clip="Clips/Open" time="T"/>
                <go from="*" to="Open" when="Go"/><go from="Open" to="Idle" at="1" fade="0.1"/></layer></states>
            """);
        Assets.AddRoot(host.DataFolder + "/r", true);
        var states = player.Owner.Add<StatePlayer>();
        states.Graph = Assets.ByPath<StateGraph>("Clips/Hero");
        host.Frames(10);
        Assert.True(states.Current().IsName("Idle") && ears.Late == -5);
        states.SetTrigger("Go");
        host.Frames(5);
        Assert.True(states.Current().IsName("Base.Open") && !states.GetFlag("Go"));
        host.Frames(60);
        Assert.True(states.IsInPassage() && states.Next().IsName("Idle"));
        host.Frames(10);
        Assert.Equal((StateGraph.HashOf("Idle"), 0), (states.Current().Hash, states.Next().Hash));
        states.SetFloat("T", 0.5f);
        states.Play("Scrub");
        Assert.Equal(30, states.Transform.LocalPosition.X, 3);
    }

    [Fact]
    public void Colliders_answer_with_their_present_place()
    {
        var box = new SceneObject("box").Add<BoxShape>();
        box.Size = new Vector3(10, 10, 10);
        box.Transform.Position = new Vector3(100, 0, 5);
        var polygon = new SceneObject("polygon").Add<FlatPolygon>();
        polygon.SetPath(0, [new(0, 0), new(10, 0), new(0, 10)]);
        polygon.Transform.LocalAngle = 90;
        List<Hit> hits = [];
        Hits.Along(new Ray(new Vector3(105, 5, -500), Vector3.Forward), Layers.DefaultRays, hits);
        Assert.Equal(500, Assert.Single(hits).Distance, 2);
        Hits.At(-2, 2, LayerMask.Everything, hits);
        Assert.Same(polygon, Assert.Single(hits).Collider);
        Hits.At(-8, 8, LayerMask.Everything, hits);
        Assert.Empty(hits);
        box.Enabled = false;
        Assert.False(box.Contains(new Vector3(100, 0, 5)));
        Assert.Equal(10, box.Bounds.Size.X);
    }
}
