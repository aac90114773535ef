namespace Corvel.CorvelNetwork;

/// <summary>A way in which icons change.</summary>
public sealed class ButtonType(string name, bool isUsed)
{
    public string Name { get; } = name;

    /// <summary>It waits until all others had their turn.</summary>
    public bool IsUsed { get; set; } = isUsed;
}
