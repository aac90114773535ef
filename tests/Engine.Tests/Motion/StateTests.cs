/*
 * Checks the StatePlayer, which runs a graph of states that play clips and passes between them by
 * parameters, triggers and times. The constructor writes three clips and the graph 'Hero', loads
 * them and sets the graph, which starts in Idle. Tests set parameters or call Play, step the host,
 * then compare the current state, the x that Ears saw and the calls noted by Witness. Witness is
 * created from the graph file, so its notes go to a static list that has to be emptied before each
 * test.
 */
namespace Corvel.Engine.Tests.Motion;

/// <summary>
/// A behaviour that the graph file attaches to a state by its type name, with Who filled from the
/// attribute.
/// </summary>
public sealed class Witness : StateBehaviour
{
    public static readonly List<string> Seen = [];
    public string Who = "";
    public int Updates;

    /// <summary>
    /// The mark '~' says that the layer was between two states at the moment of the call.
    /// </summary>
    void See(string what, StatePlayer player, int layer) => Seen.Add($"{Who} {what}{(player.IsInPassage(layer) ? "~" : "")}");

    public override void OnStateEnter(StatePlayer player, StateInfo info, int layer) => See("in", player, layer);

    public override void OnStateExit(StatePlayer player, StateInfo info, int layer) => See("out", player, layer);

    public override void OnStateUpdate(StatePlayer player, StateInfo info, int layer) => Updates++;

    /// <summary>
    /// Machines are told by the hash of their full path, layer first; another hash is noted as '?'
    /// and fails the comparison.
    /// </summary>
    public override void OnMachineEnter(StatePlayer player, int machineHash) =>
        Seen.Add(machineHash == StateGraph.HashOf("Base.Party") ? "party in" : "?");

    public override void OnMachineExit(StatePlayer player, int machineHash) =>
        Seen.Add(machineHash == StateGraph.HashOf("Base.Party") ? "party out" : "?");
}

public sealed class StateTests : IDisposable
{
    readonly TestHost host = new();
    readonly StatePlayer states;
    readonly Ears ears;

    public StateTests()
    {
        // The list is static and still holds what an earlier test noted.
        Witness.Seen.Clear();
        var o = new SceneObject("a");
        ears = o.Add<Ears>();
        states = o.Add<StatePlayer>();
        Directory.CreateDirectory(host.DataFolder + "/r/Clips");
        // Half a second long, so 30 frames, in which Walk moves 2 units a frame. The event at 9
        // lies beyond the end and so tells when a clip has finished.
        foreach (var (name, to) in ((string, int)[])[("Idle", -5), ("Walk", 60), ("Run", 120)])
            File.WriteAllText(
                host.DataFolder + $"/r/Clips/{name}.clip.xml",
                $"""
                <clip length="0.5" wrap="{(name == "Idle" ? "Loop" : "Once")}"><track set="at.x" ease="linear">0:0 0.5:{to}</track>
                  <event time="0" call="Hear" text="{name} start"/><event time="9" call="Hear" text="{name} end"/></clip>
                """
            );
        // Walk takes its speed from Pace and Scrub its place in the clip from T. Triggers lead out
        // of whatever state is current, but Run also needs Tired to be off. Run leaves for Idle by
        // itself at its end.
        File.WriteAllText(
            host.DataFolder + "/r/Clips/Hero.states.xml",
            """
            <states><float name="Pace" value="1"/><trigger name="Walk"/><trigger name="Run"/><float name="T"/><flag name="Tired"/>
              <layer name="Base">
                <state name="Idle" clip="Clips/Idle"><Witness Who="idle"/></state>
                <state name="Walk" clip="Clips/Walk" speed="Pace"><Witness Who="walk"/></state>
                <machine name="Party"><state name="Run" clip="Clips/Run"><Witness Who="run"/></state></machine>
                <state name="Scrub" clip="Clips/Idle" time="T"/>
                <go from="*" to="Walk" when="Walk"/><go from="*" to="Run" when="Run; !Tired" fade="0.2"/><go from="Run" to="Idle" at="1" fade="0.1"/><go from="Idle" to="Scrub" when="T > 2"/>
              </layer>
            </states>
            """
        );
        Assets.AddRoot(host.DataFolder + "/r");
        states.Graph = Assets.ByPath<StateGraph>("Clips/Hero");
    }

    public void Dispose() => host.Dispose();

    /// <summary>
    /// The way from '*' includes Walk itself. The second trigger comes after 20 of 30 frames, so
    /// the clip starts over and its end is heard once the state is left alone.
    /// </summary>
    [Fact]
    public void A_trigger_also_leads_back_into_the_same_state()
    {
        states.SetTrigger("Walk");
        host.Frames(20);
        states.SetTrigger("Walk");
        host.Frames(20);
        Assert.Equal(2, ears.Heard.Count(h => h == "Walk start"));
        Assert.DoesNotContain("Walk end", ears.Heard);
        host.Frames(30);
        Assert.Contains("Walk end", ears.Heard);
        Assert.True(states.Current().IsName("Walk") && ears.Late == 60);
    }

    [Fact]
    public void Behaviours_see_passages_as_they_are()
    {
        var witnesses = states.Behaviours<Witness>().ToDictionary(w => w.Who);
        states.SetFlag("Tired", true);
        states.SetTrigger("Run");
        host.Frames(5);
        // The flag Tired blocks the way, and a trigger that could not be used stays set. It is
        // read with GetFlag like a flag.
        Assert.True(states.Current().IsName("Idle") && states.GetFlag("Run"));
        states.SetFlag("Tired", false);
        host.Frames(5);
        // The fade lasts 12 frames, so after 5 Idle is still the current state, while Run is the
        // next one and already gets its updates.
        Assert.True(states.Current().IsName("Idle") && states.Next().IsName("Base.Party.Run") && witnesses["run"].Updates > 0);
        host.Frames(60);
        // A machine is entered before the state within it. The new state's 'in' comes at the start
        // of a passage and the old state's 'out' after its end, so the outs bear no '~'.
        Assert.Equal(["idle in", "party in", "run in~", "idle out", "party out", "idle in~", "run out"], Witness.Seen);
        Assert.Same(witnesses["run"], states.Behaviours<Witness>().Single(w => w.Who == "run"));
    }

    [Fact]
    public void Speed_and_time_follow_their_parameters()
    {
        states.SetFloat("Pace", 2);
        states.Play("Walk");
        host.Frames(1 + 6);
        // The first frame shows the start and six more follow: 0.1 seconds at speed 2 are 0.2 of
        // the 0.5, which is 0.4, or 24 of 60.
        Assert.Equal(0.4f, states.Current().NormalizedTime, 4);
        Assert.Equal(24, ears.Late, 3);
        states.SetFloat("Pace", -1);
        // The parameter is read while the state runs: 0.1 seconds back from 0.2 leaves 0.1, which
        // is 12.
        host.Frames(6);
        Assert.Equal(12, ears.Late, 3);
        states.SetFloat("T", 1);
        states.Play("Scrub");
        // T counts as a share of the clip, and 1 is its end even though Idle loops. Play poses at
        // once, before a frame.
        Assert.Equal(-5, states.Transform.LocalPosition.X, 3);
        states.SetFloat("T", 0.2f);
        host.Frame();
        Assert.Equal(-1, ears.Late, 3);
    }

    [Fact]
    public void Exchanged_clips_play_at_once_and_go_back()
    {
        var graph = OverrideGraph.Of(states.Graph!);
        states.Graph = graph;
        states.Play("Walk", -1, 0.5f);
        Assert.Equal(30, states.Transform.LocalPosition.X, 3);
        List<KeyValuePair<Clip, Clip?>> pairs = [];
        graph.GetOverrides(pairs);
        // Idle is used by two states but listed once, and the order is that of the graph.
        Assert.Equal(["Idle", "Walk", "Run"], pairs.Select(p => p.Key.Name));
        // The state keeps its place while the clip is changed: half of Run is 60.
        graph["Walk"] = pairs[2].Key;
        host.Frame();
        Assert.Equal(60, ears.Late, 3);
        // The pairs were read before the exchange, so setting them brings Walk back. The state has
        // moved on by a frame from 30 to 32.
        graph.SetOverrides(pairs);
        host.Frame();
        Assert.Equal(32, ears.Late, 3);
    }

    [Fact]
    public void Stopped_it_stands_until_something_is_played()
    {
        states.Play("Walk");
        host.Frames(11);
        states.StopPlayback();
        host.Frames(10);
        Assert.Equal(20, ears.Late, 3);
        states.SetTrigger("Walk");
        host.Frames(5);
        // Stopped, x stood at 20. The trigger starts Walk over, and five frames at 2 units cannot
        // lead beyond 10.
        Assert.InRange(ears.Late, 1, 10);
        states.Enabled = false;
        host.Frames(10);
        Assert.InRange(ears.Late, 1, 10);
    }

    [Fact]
    public void A_state_graph_follows_triggers_and_times()
    {
        File.WriteAllText(
            host.DataFolder + "/r/Clips/Open.clip.xml",
            """<clip length="1"><track set="at.x" ease="linear">0:0 1:60</track></clip>"""
        );
        File.WriteAllText(
            host.DataFolder + "/r/Clips/Calm.clip.xml",
            """<clip length="0.5" wrap="Loop"><track set="at.x">0:-5</track></clip>"""
        );
        File.WriteAllText(
            host.DataFolder + "/r/Clips/Simple.states.xml",
            """
            <states><trigger name="Go"/><float name="T"/>
              <layer name="Base"><state name="Idle" clip="Clips/Calm"/><state name="Open" clip="Clips/Open"/><state name="Scrub" clip="Clips/Open" time="T"/>
                <go from="*" to="Open" when="Go"/><go from="Open" to="Idle" at="1" fade="0.1"/></layer></states>
            """
        );
        Assets.AddRoot(host.DataFolder + "/r", true);
        states.Graph = Assets.ByPath<StateGraph>("Clips/Simple");
        host.Frames(10);
        Assert.True(states.Current().IsName("Idle") && ears.Late == -5);
        states.SetTrigger("Go");
        host.Frames(5);
        // A trigger is used up by the passage it starts, unlike one that found its way blocked.
        Assert.True(states.Current().IsName("Base.Open") && !states.GetFlag("Go"));
        host.Frames(60);
        // Open ends after 60 frames and the fade takes 6, so these frames stop within the passage.
        Assert.True(states.IsInPassage() && states.Next().IsName("Idle"));
        host.Frames(10);
        // The hash of the short name matches the state, and 0 says that no next state is waiting.
        Assert.Equal((StateGraph.HashOf("Idle"), 0), (states.Current().Hash, states.Next().Hash));
        states.SetFloat("T", 0.5f);
        states.Play("Scrub");
        Assert.Equal(30, states.Transform.LocalPosition.X, 3);
    }
}
