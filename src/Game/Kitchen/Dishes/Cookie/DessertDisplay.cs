/*
 * Takes cookies onto the authored places of a plate and draws free places as the cookies that have
 * none yet. Places are drawn before hints are shown and again after one is hidden, so the drawings
 * follow what has been placed.
 */
using Corvel.QZB.Desserts.Cookie;

namespace Corvel;

/// <summary>The plate of the cookies.</summary>
public class DessertDisplay : PlateDisplay<DessertDisplayItem>
{
    [Authored]
    DessertDisplayItem[] _orderedAnchors = [];

    [Authored]
    FlatPolygon? _plate;

    protected override DessertDisplayItem[] Places => _orderedAnchors;

    /// <summary>
    /// Without a polygon no drop counts as on the plate.
    /// </summary>
    public override bool IsOnPlate(Vector3 drop) => _plate?.Contains(drop) == true;

    public override void ShowHints()
    {
        DrawPlaces();
        base.ShowHints();
    }

    public override void HideHint(Transform hintTransform)
    {
        base.HideHint(hintTransform);
        DrawPlaces();
    }

    /// <summary>Each free place has the shape of one that is still to come.</summary>
    void DrawPlaces()
    {
        var coming = (Get<IDragToAnchorPieceController>()?.Pieces ?? [])
            .Select(static piece => piece.Get<CookieVisual>())
            .Where(static cookie => cookie != null && cookie.GetInParents<DessertDisplayItem>() == null);
        var free = _orderedAnchors.Where(static place => place.GetInChildren<CookieVisual>() == null);
        // Pairs them in order and ends at the shorter: with three free places and two cookies, the
        // third place keeps the drawing it had.
        foreach (var (place, cookie) in free.Zip(coming))
            place.DrawAs(cookie!.PlaceSprite);
    }
}
