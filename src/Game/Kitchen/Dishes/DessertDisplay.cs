namespace Corvel;

public class DessertDisplay : PlateDisplay<DessertDisplayItem>, IDragToAnchorDisplay
{
    [Authored]
    DessertDisplayItem[] _orderedAnchors = [];
    protected override DessertDisplayItem[] Places => _orderedAnchors;

    public List<FlatBox> Colliders => [.. _orderedAnchors.Select(p => p.TargetCollider).OfType<FlatBox>()];

    public void ShowHints()
    {
        foreach (var place in _orderedAnchors)
            place.ShowHint();
    }

    public void HideHints()
    {
        foreach (var place in _orderedAnchors)
            place.HideHint();
    }

    public void HideHint(Transform hintTransform) => hintTransform.Owner.Get<DessertDisplayItem>()?.HideHint();
}
