/*
 * Strips a page down to its listed roots when Execute is called, then fires the authored event.
 */
namespace Corvel.Debugging.Dashboard;

/// <summary>Names what a released game keeps of a page.</summary>
public sealed class ProductionAvailability : Component
{
    [Authored]
    List<Transform>? _availableRoots;

    [Authored]
    AuthoredEvent? _onProduction;

    public List<Transform> AvailableRoots => _availableRoots ??= [];

    public void Execute()
    {
        // With no roots listed all children go, but this object stays. Counting down keeps the
        // indexes right if the list shrinks.
        if (AvailableRoots.Count == 0)
            for (int i = Owner.Children.Count - 1; i >= 0; i--)
                Destroy(Owner.Children[i]);
        else if (!AvailableRoots.Contains(Transform))
            ClearChildTransforms(Transform, AvailableRoots);
        _onProduction?.Invoke();
    }

    /// <summary>What leads to a kept node stays, without its other branches.</summary>
    public static void ClearChildTransforms(Transform node, IReadOnlyList<Transform> kept)
    {
        if (kept.Any(node.IsUnder))
            return;
        // Under a kept root a node is untouched; with none below it, it goes whole; otherwise its
        // children are judged singly.
        if (!kept.Any(root => root.IsUnder(node)))
        {
            Destroy(node.Owner);
            return;
        }
        for (int i = node.Owner.Children.Count - 1; i >= 0; i--)
            ClearChildTransforms(node.Owner.Children[i].Transform, kept);
    }
}
