/*
 * Pairs a graph with an additive switch; Controller is null unless that graph is an OverrideGraph.
 */
namespace Corvel.Animations.Overrides;

public sealed class AnimatorClipOverridesAsset : DataAsset
{
    [Authored]
    StateGraph? _controller;

    [Authored]
    bool _isAdditive;
    public OverrideGraph? Controller => _controller as OverrideGraph;
    public bool IsAdditive => _isAdditive;
}
