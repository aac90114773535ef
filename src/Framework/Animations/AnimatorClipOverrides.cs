/*
 * Swaps single clips in the animator's graph for those named by an asset. The graph is wrapped in
 * an OverrideGraph once, and each Bind then runs a command on that wrapper, which the base class
 * can revert.
 */
namespace Corvel.Animations.Overrides;

public sealed class AnimatorClipOverrides : AnimatorOverrides<AnimatorClipOverridesAsset>
{
    OverrideGraph? _controller;

    protected override void OnWake() => TakeController();

    void TakeController()
    {
        // Only the first graph found is wrapped; later calls keep that wrapper, which earlier
        // binding commands refer to.
        if (_controller is null && Animator is { Graph: { } graph } player)
            player.Graph = _controller = OverrideGraph.Of(graph);
    }

    public void PushOverrides(AnimatorClipOverridesAssetReference reference) => Push(reference);

    public AnimatorClipOverridesAssetReference? PopOverrides() => Pop() as AnimatorClipOverridesAssetReference;

    protected override bool Bind(AnimatorClipOverridesAsset asset)
    {
        TakeController(); // an animator that was given later
        // False tells the base that no command ran, so none is reverted on unloading.
        if (_controller is null)
            return false;
        BindingCommands.Execute(new SetAnimationClipBindingsCommand(_controller, CreateBindings(_controller, asset)));
        return true;
    }

    /// <summary>An additive asset leaves in place what it does not name.</summary>
    public static AnimationClipBindingList CreateBindings(OverrideGraph controller, AnimatorClipOverridesAsset asset)
    {
        ArgumentNullException.ThrowIfNull(controller);
        ArgumentNullException.ThrowIfNull(asset);
        var bindings = new AnimationClipBindingList();
        if (asset.Controller is not { } overrides)
            return bindings;
        overrides.GetOverrides(bindings);
        if (!asset.IsAdditive)
            return bindings;
        var now = new AnimationClipBindingList(controller.Count);
        controller.GetOverrides(now);
        // Fills the gaps from the current bindings: if the asset has A to X and B to nothing,
        // while B now plays Y, the result is A to X and B to Y.
        for (int i = 0; i < bindings.Count; i++)
            if (bindings[i].Value is null)
                bindings[i] = new(bindings[i].Key, now.GetValue(bindings[i].Key));
        return bindings;
    }
}
