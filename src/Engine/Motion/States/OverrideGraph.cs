namespace Corvel.Engine;

/// <summary>A graph whose clips are exchanged; the clips themselves keep their identity. Players follow a change at once.</summary>
public sealed class OverrideGraph : StateGraph
{
    readonly Dictionary<Clip, Clip?> replaced = new(ReferenceEqualityComparer.Instance);
    int version;

    OverrideGraph(StateGraph inner) => (Inner, Name, Parameters, Layers) = (inner, inner.Name, inner.Parameters, inner.Layers);

    public static OverrideGraph Of(StateGraph inner) => new(inner);

    public StateGraph Inner { get; }

    /// <summary>How many clips can be exchanged.</summary>
    public int Count => Inner.Clips.Count();
    internal override int Version => version + Inner.Version;

    /// <summary>What plays in place of a clip of the inner graph; none is the clip itself.</summary>
    public Clip? this[Clip original]
    {
        get => replaced.GetValueOrDefault(original);
        set
        {
            replaced[original] = value;
            version++;
        }
    }

    public Clip? this[string original]
    {
        get => Find(original) is { } clip ? ReplacementOf(clip) : null;
        set
        {
            if (Find(original) is { } clip)
                this[clip] = value;
        }
    }

    Clip? Find(string name) => Inner.Clips.FirstOrDefault(c => c.Name == name);

    Clip ReplacementOf(Clip clip) => replaced.GetValueOrDefault(clip) is { } other && other != null ? other : clip;

    /// <summary>Clip and replacement or none, in the graph's order.</summary>
    public void GetOverrides(List<KeyValuePair<Clip, Clip?>> into)
    {
        into.Clear();
        foreach (var clip in Inner.Clips)
            into.Add(new(clip, replaced.GetValueOrDefault(clip)));
    }

    public void SetOverrides(IEnumerable<KeyValuePair<Clip, Clip?>> pairs)
    {
        foreach (var (clip, other) in pairs)
            this[clip] = other;
    }

    public override IEnumerable<Clip> Clips => Inner.Clips.Select(ReplacementOf).Distinct();

    public override Clip? ClipOf(GraphState state) => Inner.ClipOf(state) is { } clip ? ReplacementOf(clip) : null;

    protected internal override Asset Duplicate()
    {
        var copy = new OverrideGraph(Inner) { Name = Name };
        copy.SetOverrides(replaced);
        return copy;
    }
}
