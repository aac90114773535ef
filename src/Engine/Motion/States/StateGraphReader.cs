/*
 * Turns the XML of a state graph into a StateGraph in which names have become references, hashes
 * or places in the parameter list. The static Read decides by the root: with an `of` attribute it
 * builds an OverrideGraph over another graph, otherwise a reader fills a new one. Parameters are
 * read first, then the states of a layer, then its passages, since each step looks up what the
 * earlier ones stored. Mistakes are reported with their element or attribute and reading goes on,
 * so a graph may come out without the parts that were wrong; only a bad document, root or inner
 * graph gives null.
 */
using System.Xml.Linq;

namespace Corvel.Engine;

/// <summary>Reads `.states.xml` and leads all names in it to what they mean.</summary>
sealed class StateGraphReader(string file, StateGraph graph)
{
    public static StateGraph? Read(AssetFile file)
    {
        if (Documents.Parse(file.File, file.ReadText()) is not { } root)
            return null;
        if (root.Name != "states")
        {
            Faults.Report(file.File, root, "this is no state graph");
            return null;
        }
        if (root.Attribute("of") is { } inner)
            return ReadOverrides(file, root, inner);
        var graph = new StateGraph { Name = file.Name };
        new StateGraphReader(file.File, graph).Read(root);
        return graph;
    }

    /// <summary>`of` names a graph that plays other clips here.</summary>
    static OverrideGraph? ReadOverrides(AssetFile file, XElement root, XAttribute of)
    {
        if (Assets.ByPath<StateGraph>(of.Value) is not { } inner)
        {
            Faults.Report(file.File, of, $"there is no state graph '{of.Value}'");
            return null;
        }
        var graph = OverrideGraph.Of(inner);
        // Of took over the inner graph's name; this graph goes by the name of its own file.
        graph.Name = file.Name;
        foreach (var e in root.Elements())
        {
            string name = Text(e, "name");
            // The lookup gives null only if the inner graph has no clip of that name. It goes by
            // the original name, so it still finds a clip that an earlier element exchanged.
            if (e.Name != "clip" || graph[name] is null)
                Faults.Report(file.File, e, $"'{of.Value}' has no {e.Name} '{name}'");
            else if (Assets.ByPath<Clip>(Text(e, "as")) is { } clip)
                graph[name] = clip;
            else
                Faults.Report(file.File, e, $"there is no clip '{Text(e, "as")}'");
        }
        return graph;
    }

    void Read(XElement root)
    {
        // Parameters come in a pass of their own, so a layer may stand above them in the file and
        // still find their places.
        foreach (var e in root.Elements())
            if (e.Name == "layer")
                continue;
            else if (KindOf(e.Name.LocalName) is { } kind)
                graph.Parameters.Add(
                    new StateParameter(
                        Text(e, "name"),
                        kind,
                        Text(e, "value") switch
                        {
                            "" or "false" => 0,
                            "true" => 1,
                            _ => Number(e, "value", 0),
                        }
                    )
                );
            else
                Faults.Report(file, e, $"a state graph has no '{e.Name}'");
        foreach (var e in root.Elements("layer"))
        {
            var layer = new GraphLayer { Name = Text(e, "name"), Weight = Number(e, "weight", 1) };
            ReadStates(e, layer, layer.Name + ".", []);
            // Passages wait until all states of the layer are known, so they may name a state
            // written further down. Descendants also finds those inside machines.
            foreach (var go in e.Descendants("go"))
                ReadPassage(go, layer);
            // The empty layer is still added, which keeps the indexes of the layers after it as
            // written.
            if (layer.States.Count == 0)
                Faults.Report(file, e, "a layer has no states");
            graph.Layers.Add(layer);
        }
    }

    static ParameterKind? KindOf(string element) =>
        element switch
        {
            "float" => ParameterKind.Float,
            "int" => ParameterKind.Int,
            "flag" => ParameterKind.Flag,
            "trigger" => ParameterKind.Trigger,
            _ => null,
        };

    /// <summary>
    /// A missing attribute reads as empty text, so callers treat both alike.
    /// </summary>
    static string Text(XElement e, string attribute) => (string?)e.Attribute(attribute) ?? "";

    /// <summary>
    /// Gives `without` both for a missing attribute and for one that is no number, but reports only
    /// the second.
    /// </summary>
    float Number(XElement e, string attribute, float without)
    {
        if (e.Attribute(attribute) is not { } a)
            return without;
        if (Numbers.TryParse(a.Value, out float number))
            return number;
        Faults.Report(file, a, $"'{a.Value}' is no number");
        return without;
    }

    /// <summary>
    /// Place in the graph's parameters, or -1 once the fault is reported. A state can keep the -1,
    /// which means no parameter; conditions have to turn it away.
    /// </summary>
    int Parameter(XObject at, string name)
    {
        int place = graph.Parameters.FindIndex(p => p.Name == name);
        if (place < 0)
            Faults.Report(file, at, $"there is no parameter '{name}'");
        return place;
    }

    /// <summary>
    /// The path ends in a dot and grows with each machine, and machines holds the hashes of the
    /// paths so far. In layer Base, state Run in machine Move becomes "Base.Move.Run" and carries
    /// the hash of "Base.Move".
    /// </summary>
    void ReadStates(XElement parent, GraphLayer layer, string path, int[] machines)
    {
        foreach (var e in parent.Elements())
            switch (e.Name.LocalName)
            {
                case "machine":
                    ReadStates(e, layer, path + Text(e, "name") + ".", [.. machines, StateGraph.HashOf(path + Text(e, "name"))]);
                    break;
                case "state":
                    layer.States.Add(ReadState(e, path, machines));
                    break;
                // Known here only so that it is not reported; Read takes the passages afterwards.
                case "go":
                    break;
                default:
                    Faults.Report(file, e, $"a layer has no '{e.Name}'");
                    break;
            }
    }

    GraphState ReadState(XElement e, string path, int[] machines)
    {
        string name = Text(e, "name");
        var state = new GraphState
        {
            Name = name,
            FullName = path + name,
            Hash = StateGraph.HashOf(name),
            FullHash = StateGraph.HashOf(path + name),
            Machines = machines,
        };
        // A clip that is not found is reported and the state stays, only without a clip.
        if (e.Attribute("clip") is { } clip && (state.Clip = Assets.ByPath<Clip>(clip.Value)) is null)
            Faults.Report(file, clip, $"there is no clip '{clip.Value}'");
        // The attribute holds a number or a parameter's name: "1.5" sets Speed, "Pace" sets the
        // place of that parameter. The failed parse has already written to Speed, so it is put
        // back to 1 to leave the parameter as the factor.
        if (e.Attribute("speed") is { } speed && !Numbers.TryParse(speed.Value, out state.Speed))
            (state.Speed, state.SpeedParameter) = (1, Parameter(speed, speed.Value));
        if (e.Attribute("time") is { } time)
            state.TimeParameter = Parameter(time, time.Value);
        // The element's name is the class of the behaviour, which must be a StateBehaviour that
        // can be created.
        foreach (var b in e.Elements())
            if (Classes.Find(b.Name.LocalName) is { IsAbstract: false } type && typeof(StateBehaviour).IsAssignableFrom(type))
                state.Behaviours.Add((StateBehaviour)Documents.ReadRecord(file, b, DataAsset.New(type)));
            else
                Faults.Report(file, b, $"there is no state behaviour '{b.Name}'");
        return state;
    }

    void ReadPassage(XElement e, GraphLayer layer)
    {
        // Takes the short or the full name. If two machines hold states of the same short name the
        // first is found, so the full name is needed for the other.
        GraphState? State(string name)
        {
            if (layer.States.Find(s => s.Name == name || s.FullName == name) is { } state)
                return state;
            Faults.Report(file, e, $"there is no state '{name}'");
            return null;
        }

        string from = Text(e, "from") is { Length: > 0 } written ? written : "*";
        var start = from == "*" ? null : State(from);
        // A null start means any state only when "*" was written or `from` left out; otherwise the
        // name was not found, and the passage must not widen to all states.
        if (State(Text(e, "to")) is not { } to || start is null && from != "*")
            return;
        List<PassageCondition> conditions = [];
        // Conditions are split at semicolons and must all hold. One that cannot be read drops the
        // whole passage, since without it the passage would open too easily.
        foreach (string when in Text(e, "when").Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
            if (ReadCondition(e, when) is { } condition)
                conditions.Add(condition);
            else
                return;
        // HasTrigger is worked out here from the parameter kinds; the player needs it to let a
        // passage from any state lead back into the state that is playing.
        var passage = new GraphPassage
        {
            From = start,
            To = to,
            Conditions = [.. conditions],
            At = e.Attribute("at") is null ? null : Number(e, "at", 1),
            Fade = Number(e, "fade", 0),
            HasTrigger = conditions.Exists(c => graph.Parameters[c.Parameter].Kind == ParameterKind.Trigger),
        };
        // With neither, the passage would be open in every step.
        if (passage.At is null && conditions.Count == 0)
            Faults.Report(file, e, "a passage needs a condition or a time");
        else
            layer.Passages.Add(passage);
    }

    /// <summary>"Jump", "!Open" or "Speed > 0.5".</summary>
    PassageCondition? ReadCondition(XElement e, string text)
    {
        // Parts are split at spaces, so an operator needs them: "Speed > 0.5" is a comparison,
        // while "Speed>0.5" is taken as the name of a flag.
        string[] parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (parts.Length == 1)
        {
            bool off = text.StartsWith('!');
            return Parameter(e, off ? text[1..] : text) is >= 0 and var flag
                ? new(flag, off ? Comparison.IsOff : Comparison.IsOn, 0)
                : null;
        }
        Comparison? test =
            parts.Length != 3
                ? null
                : parts[1] switch
                {
                    ">" => Comparison.Above,
                    "<" => Comparison.Below,
                    "=" or "==" => Comparison.Equal,
                    "!=" => Comparison.Different,
                    _ => null,
                };
        // Reached with two parts or more than three, an unknown operator, or a right side that is
        // no number.
        if (test is null || !Numbers.TryParse(parts[^1], out float value))
        {
            Faults.Report(file, e, $"'{text}' is no condition");
            return null;
        }
        return Parameter(e, parts[0]) is >= 0 and var parameter ? new(parameter, test.Value, value) : null;
    }
}
