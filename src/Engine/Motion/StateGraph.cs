/*
 * Describes which clips a player can be in and how one state leads to another, and reads this from
 * an XML document. FromFile takes the root's elements in order and hands each layer to ReadStates,
 * which calls itself for nested machines but gathers their states and passages in the layer's flat
 * lists. Parameters are looked up during reading, so they must stand before the layers that use
 * them. Most mistakes are reported to Faults and reading goes on. OverrideGraph lays a table of
 * replaced clips over another graph and shares its lists.
 */
using System.Globalization;
using System.Xml.Linq;

namespace Corvel.Engine;

public enum ParameterKind { Float = 1, Int = 3, Flag = 4, Trigger = 9 }

public sealed record StateParameter(string Name, ParameterKind Kind, float Default)
{
    /// <summary>
    /// Set once at construction; a copy made by "with" takes this value over rather than hashing a
    /// new Name.
    /// </summary>
    public int Hash { get; } = StateGraph.HashOf(Name);
}

/// <summary>Runs with a state; one copy per player, kept over visits.</summary>
public abstract class StateBehaviour : DataAsset
{
    public virtual void OnStateEnter(StatePlayer player, StateInfo info, int layer) { }
    public virtual void OnStateUpdate(StatePlayer player, StateInfo info, int layer) { }
    public virtual void OnStateExit(StatePlayer player, StateInfo info, int layer) { }
    public virtual void OnStateMove(StatePlayer player, StateInfo info, int layer) { }
    public virtual void OnStateIK(StatePlayer player, StateInfo info, int layer) { }
    public virtual void OnMachineEnter(StatePlayer player, int machineHash) { }
    public virtual void OnMachineExit(StatePlayer player, int machineHash) { }
}

public sealed class GraphState
{
    public string Name = "", FullName = "";
    /// <summary>
    /// Hash is made from the bare name, which states in different machines may share; FullHash is
    /// made from the layer, the machines and the name.
    /// </summary>
    public int Hash, FullHash;
    public Clip? Clip;
    public float Speed = 1;
    /// <summary>
    /// SpeedParameter is set when the document gives a name instead of a number for the speed;
    /// Speed is then 1.
    /// </summary>
    public string? SpeedParameter, TimeParameter;
    public string Machine = "";
    public List<StateBehaviour> Behaviours = [];
}

public sealed class GraphPassage
{
    /// <summary>None is any state.</summary>
    public string? From;
    /// <summary>
    /// A bare state name, looked up in the whole layer whatever machine the state is in.
    /// </summary>
    public string To = "";
    /// <summary>Parameter, comparison ("" for triggers and flags, "!" for a flag that is off), number.</summary>
    public List<(string Parameter, string Test, float Value)> Conditions = [];
    /// <summary>Normalized time from which it may go; none is any time.</summary>
    public float? At;
    public float Fade;
}

public sealed class GraphLayer
{
    public string Name = "";
    public float Weight = 1;
    public List<GraphState> States = [];
    public List<GraphPassage> Passages = [];
}

/// <summary>States with their clips, and how one leads to another.</summary>
public class StateGraph : Asset
{
    public List<StateParameter> Parameters = [];
    public List<GraphLayer> Layers = [];

    /// <summary>The same for the same text in every run; never 0.</summary>
    public static int HashOf(string text)
    {
        // FNV-1a, taken one UTF-16 character at a time. It is written out because
        // string.GetHashCode differs between runs.
        uint hash = 2166136261;
        foreach (char c in text) hash = (hash ^ c) * 16777619;
        return hash == 0 ? 1 : (int)hash;
    }

    /// <summary>
    /// Worked out anew at each walk. OfType drops the states without a clip, and a clip shared by
    /// several states comes once.
    /// </summary>
    public virtual IEnumerable<Clip> Clips => Layers.SelectMany(l => l.States).Select(s => s.Clip).OfType<Clip>().Distinct();
    public virtual Clip? ClipOf(GraphState state) => state.Clip;

    /// <summary>
    /// The lists are new but their entries are shared: adding a layer to the copy leaves this graph
    /// alone, while changing a layer changes both.
    /// </summary>
    protected internal override Asset Duplicate() => new StateGraph { Name = Name, Parameters = [.. Parameters], Layers = [.. Layers] };

    internal static StateGraph? FromFile(AssetFile file)
    {
        if (Documents.Parse(file.File, file.ReadText()) is not { } root) return null;
        if (root.Name != "states") { Faults.Report(file.File, root, "this is no state graph"); return null; }
        var graph = new StateGraph { Name = file.Name };
        foreach (var e in root.Elements())
        {
            // "true" and "false" become 1 and 0; a value that is missing or no number leaves 0.
            float.TryParse((string?)e.Attribute("value") switch { "true" => "1", "false" => "0", var v => v }, CultureInfo.InvariantCulture, out float value);
            string name = (string?)e.Attribute("name") ?? "";
            switch (e.Name.LocalName)
            {
                case "float": graph.Parameters.Add(new StateParameter(name, ParameterKind.Float, value)); break;
                case "int": graph.Parameters.Add(new StateParameter(name, ParameterKind.Int, value)); break;
                case "flag": graph.Parameters.Add(new StateParameter(name, ParameterKind.Flag, value)); break;
                case "trigger": graph.Parameters.Add(new StateParameter(name, ParameterKind.Trigger, 0)); break;
                case "layer":
                    var layer = new GraphLayer { Name = name, Weight = (float?)e.Attribute("weight") ?? 1 };
                    ReadStates(file.File, e, graph, layer, "");
                    // Checked only after the whole layer is read, because a passage may name a
                    // state that stands further down. A passage that leads nowhere is reported but
                    // stays in the list.
                    foreach (var p in layer.Passages)
                        if (!layer.States.Exists(s => s.Name == p.To) || p.From is not null && !layer.States.Exists(s => s.Name == p.From)) Faults.Report(file.File, e, $"a passage from '{p.From ?? "*"}' to '{p.To}' leads nowhere");
                    graph.Layers.Add(layer);
                    break;
                default: Faults.Report(file.File, e, $"a state graph has no '{e.Name}'"); break;
            }
        }
        return graph;
    }

    static void ReadStates(string file, XElement parent, StateGraph graph, GraphLayer layer, string machine)
    {
        foreach (var e in parent.Elements())
            switch (e.Name.LocalName)
            {
                // The prefix grows by a name and a dot per level. State Jump in machine Air in
                // machine Move of layer Base gets the full name Base.Move.Air.Jump and the machine
                // Move.Air.
                case "machine": ReadStates(file, e, graph, layer, machine + (string?)e.Attribute("name") + "."); break;
                case "state":
                    string name = (string?)e.Attribute("name") ?? "", full = $"{layer.Name}.{machine}{name}";
                    var state = new GraphState { Name = name, FullName = full, Hash = HashOf(name), FullHash = HashOf(full), Machine = machine.TrimEnd('.') };
                    // The clip is assigned inside the condition; when it is not found, the state
                    // is kept without one.
                    if (e.Attribute("clip") is { } clip && (state.Clip = Assets.ByPath<Clip>(clip.Value)) is null) Faults.Report(file, clip, $"there is no clip '{clip.Value}'");
                    // Text that is no number is taken as a parameter's name. The failed parse has
                    // written 0 into Speed, so it is put back to 1.
                    if (e.Attribute("speed") is { } speed && !float.TryParse(speed.Value, CultureInfo.InvariantCulture, out state.Speed)) (state.Speed, state.SpeedParameter) = (1, speed.Value);
                    state.TimeParameter = (string?)e.Attribute("time");
                    foreach (string? p in (string?[])[state.SpeedParameter, state.TimeParameter]) if (p is not null && !graph.Parameters.Exists(x => x.Name == p)) Faults.Report(file, e, $"there is no parameter '{p}'");
                    // The element's name is the class to create, and each state gets an instance
                    // of its own, filled from the element.
                    foreach (var b in e.Elements())
                        if (Classes.Find(b.Name.LocalName) is { } type && typeof(StateBehaviour).IsAssignableFrom(type)) state.Behaviours.Add((StateBehaviour)Documents.ReadRecord(file, b, DataAsset.New(type)));
                        else Faults.Report(file, b, $"there is no state behaviour '{b.Name}'");
                    layer.States.Add(state);
                    break;
                case "go":
                    // A missing "from" means the same as "*": any state, stored as null.
                    string from = (string?)e.Attribute("from") ?? "*";
                    var passage = new GraphPassage { From = from == "*" ? null : from, To = (string?)e.Attribute("to") ?? "", At = (float?)e.Attribute("at"), Fade = (float?)e.Attribute("fade") ?? 0 };
                    foreach (string when in ((string?)e.Attribute("when") ?? "").Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
                    {
                        // Parts are split at spaces: "speed > 0.5" gives speed, > and 0.5,
                        // "!ground" gives ground with the test "!", and "jump" gives jump with an
                        // empty test. Two parts, a third that is no number or an unknown parameter
                        // are reported, and that condition is left out while the passage stays.
                        string[] parts = when.Split(' ', StringSplitOptions.RemoveEmptyEntries);
                        string test = parts.Length > 1 ? parts[1] : when.StartsWith('!') ? "!" : "";
                        float number = 0;
                        if (parts.Length is not (1 or 3) || parts.Length == 3 && !float.TryParse(parts[2], CultureInfo.InvariantCulture, out number) || !graph.Parameters.Exists(p => p.Name == parts[0].TrimStart('!')))
                            Faults.Report(file, e, $"'{when}' is no condition");
                        else passage.Conditions.Add((parts[0].TrimStart('!'), test, number));
                    }
                    layer.Passages.Add(passage);
                    break;
                default: Faults.Report(file, e, $"a layer has no '{e.Name}'"); break;
            }
    }
}

/// <summary>A graph whose clips are exchanged; the clips keep their identity.</summary>
public sealed class OverrideGraph(StateGraph inner) : StateGraph
{
    /// <summary>
    /// Keyed by the clip object itself, so two clips of equal name or content keep separate
    /// replacements.
    /// </summary>
    readonly Dictionary<Clip, Clip?> replaced = new(ReferenceEqualityComparer.Instance);

    public StateGraph Inner { get; } = Flatten(inner);
    public int Count => Inner.Clips.Count();

    static StateGraph Flatten(StateGraph graph) => graph;

    public Clip? this[Clip original]
    {
        // Null when nothing replaces the clip, unlike the indexer by name, which then falls back
        // to the clip itself.
        get => replaced.GetValueOrDefault(original);
        set => replaced[original] = value;
    }
    public Clip? this[string original]
    {
        get => Inner.Clips.FirstOrDefault(c => c.Name == original) is { } clip ? replaced.GetValueOrDefault(clip) ?? clip : null;
        // A name that no clip of the inner graph has is ignored.
        set { if (Inner.Clips.FirstOrDefault(c => c.Name == original) is { } clip) replaced[clip] = value; }
    }

    /// <summary>Base clip and replacement or none, in the graph's order.</summary>
    public void GetOverrides(List<KeyValuePair<Clip, Clip?>> into)
    {
        into.Clear();
        foreach (var clip in Inner.Clips) into.Add(new(clip, replaced.GetValueOrDefault(clip)));
    }
    /// <summary>
    /// Adds to the replacements already there; a pair with null brings the base clip back.
    /// </summary>
    public void SetOverrides(IEnumerable<KeyValuePair<Clip, Clip?>> pairs) { foreach (var (clip, other) in pairs) replaced[clip] = other; }

    public override IEnumerable<Clip> Clips => Inner.Clips.Select(c => replaced.GetValueOrDefault(c) ?? c).Distinct();
    /// <summary>
    /// The inner graph answers first, so overrides can be stacked: if it turns A into B and this
    /// one B into C, the state plays C.
    /// </summary>
    public override Clip? ClipOf(GraphState state) => Inner.ClipOf(state) is { } clip ? replaced.GetValueOrDefault(clip) ?? clip : null;

    /// <summary>
    /// Takes over the inner graph's own lists, not copies, so a change to them shows in both. Of
    /// calls this; the constructor alone leaves the name and lists unset.
    /// </summary>
    internal OverrideGraph Init()
    {
        (Name, Parameters, Layers) = (Inner.Name, Inner.Parameters, Inner.Layers);
        return this;
    }

    public static OverrideGraph Of(StateGraph inner) => new OverrideGraph(inner).Init();

    /// <summary>
    /// The copy has its own table of replacements but the same inner graph. The name is set after
    /// Of, which gives it the inner one's.
    /// </summary>
    protected internal override Asset Duplicate()
    {
        var copy = Of(Inner);
        copy.Name = Name;
        copy.SetOverrides(replaced);
        return copy;
    }
}
