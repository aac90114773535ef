namespace Corvel.Engine;

public enum ParameterKind
{
    Float = 1,
    Int = 3,
    Flag = 4,
    Trigger = 9,
}

public sealed record StateParameter(string Name, ParameterKind Kind, float Default)
{
    public int Hash { get; } = StateGraph.HashOf(Name);
}

public enum Comparison
{
    IsOn,
    IsOff,
    Above,
    Below,
    Equal,
    Different,
}

/// <summary>A test of one of the graph's parameters, given by its place.</summary>
public readonly record struct PassageCondition(int Parameter, Comparison Test, float Value)
{
    public bool Holds(float now) =>
        Test switch
        {
            Comparison.IsOn => now != 0,
            Comparison.IsOff => now == 0,
            Comparison.Above => now > Value,
            Comparison.Below => now < Value,
            Comparison.Equal => now == Value,
            _ => now != Value,
        };
}

public sealed class GraphPassage
{
    /// <summary>The state that it leads away from; null is any.</summary>
    public GraphState? From;
    public GraphState To = null!;
    public PassageCondition[] Conditions = [];

    /// <summary>Normalized time from which it may go; none is any time.</summary>
    public float? At;
    public float Fade;

    /// <summary>A trigger may lead from a state to itself; anything else would do so without end.</summary>
    internal bool HasTrigger;
}

public sealed class GraphLayer
{
    public string Name = "";
    public float Weight = 1;

    /// <summary>The layer's states; it starts in the first.</summary>
    public List<GraphState> States = [];
    public List<GraphPassage> Passages = [];
}

/// <summary>States with their clips, and how one leads to another.</summary>
public class StateGraph : Asset
{
    public List<StateParameter> Parameters = [];
    public List<GraphLayer> Layers = [];

    /// <summary>The same for the same text in every run; never 0.</summary>
    public static int HashOf(string text) => Numbers.Hash(text) is not 0 and var hash ? (int)hash : 1;

    /// <summary>Changes whenever other clips play in its states.</summary>
    internal virtual int Version => 0;
    public virtual IEnumerable<Clip> Clips => Layers.SelectMany(l => l.States).Select(s => s.Clip).OfType<Clip>().Distinct();

    public virtual Clip? ClipOf(GraphState state) => state.Clip;

    protected internal override Asset Duplicate() =>
        new StateGraph
        {
            Name = Name,
            Parameters = [.. Parameters],
            Layers = [.. Layers],
        };

    internal static StateGraph? FromFile(AssetFile file) => StateGraphReader.Read(file);
}
