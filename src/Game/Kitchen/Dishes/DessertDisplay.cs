using Corvel.QZB.Desserts.Cookie;

namespace Corvel;

public class DessertDisplay : PlateDisplay<DessertDisplayItem>, IDragToAnchorDisplay
{
    [Authored]
    DessertDisplayItem[] _orderedAnchors = [];
    protected override DessertDisplayItem[] Places => _orderedAnchors;

    public List<FlatBox> Colliders => [.. _orderedAnchors.Select(p => p.TargetCollider).OfType<FlatBox>()];

    public void ShowHints()
    {
        DrawPlaces();
        foreach (var place in _orderedAnchors)
            place.ShowHint();
    }

    public void HideHints()
    {
        foreach (var place in _orderedAnchors)
            place.HideHint();
    }

    public void HideHint(Transform hintTransform)
    {
        hintTransform.Owner.Get<DessertDisplayItem>()?.HideHint();
        DrawPlaces();
    }

    /// <summary>Each free place has the shape of one that is still to come.</summary>
    void DrawPlaces()
    {
        var coming = (Get<IDragToAnchorPieceController>()?.Pieces ?? [])
            .Select(static piece => piece.Get<CookieVisual>())
            .Where(static cookie => cookie != null && cookie.GetInParents<DessertDisplayItem>() == null);
        var free = _orderedAnchors.Where(static place => place.GetInChildren<CookieVisual>() == null);
        foreach (var (place, cookie) in free.Zip(coming))
            place.DrawAs(cookie!.PlaceSprite);
    }
}
