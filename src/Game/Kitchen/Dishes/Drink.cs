namespace Corvel.QZB;

/// <summary>
/// Makes a dish one that is drunk at lunch: the child gets it as it was made, since no photograph of a glass could become emptier.
/// </summary>
public sealed class Drink : Component
{
    [Authored]
    DynamicLiquidMixture? _liquid;

    [Authored]
    Transform[] _onTop = [];

    [Authored("_straw")]
    public Transform? Straw { get; private set; }

    public DynamicLiquidMixture? Liquid => _liquid;

    /// <summary>What it carries, the lowest first.</summary>
    public IReadOnlyList<Transform> OnTop => _onTop;
}
