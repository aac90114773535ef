namespace Corvel.Engine;

public sealed class GraphState
{
    public string Name = "";
    public string FullName = "";
    public int Hash;
    public int FullHash;
    public Clip? Clip;
    public float Speed = 1;

    /// <summary>Places in the graph's parameters; -1 is none.</summary>
    public int SpeedParameter = -1;
    public int TimeParameter = -1;

    /// <summary>Full paths of the machines around it, the outermost first.</summary>
    public int[] Machines = [];
    public List<StateBehaviour> Behaviours = [];
}
