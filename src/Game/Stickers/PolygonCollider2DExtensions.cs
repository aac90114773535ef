/*
 * Tells by their corners whether two flat outlines overlap, and measures how far an outline
 * extends.
 */
namespace Corvel.Extensions;

public static class PolygonCollider2DExtensions
{
    /// <summary>Whether a corner of one lies in the other. Two crossed bars do not count.</summary>
    public static bool IsCollidingWithPolygon(this FlatPolygon poly1, FlatPolygon poly2) =>
        poly1.IsInsidePolygon(poly2) || poly2.IsInsidePolygon(poly1);

    /// <summary>
    /// One corner inside is enough, despite the name. The corners are local to poly1, so they go
    /// through ToWorld before Contains is asked.
    /// </summary>
    public static bool IsInsidePolygon(this FlatPolygon poly1, FlatPolygon poly2)
    {
        for (int path = 0; path < poly1.PathCount; path++)
            foreach (var point in poly1.GetPath(path))
                if (poly2.Contains(poly1.Transform.ToWorld(new Vector3(point.X, point.Y))))
                    return true;
        return false;
    }

    /// <summary>
    /// Only the first path counts, without the transform's scale; an empty path gives 0.
    /// </summary>
    public static float GetPolygonTotalHeight(this FlatPolygon poly) =>
        poly.GetPath(0) is { Length: > 0 } points ? points.Max(p => p.Y) - points.Min(p => p.Y) : 0;

    public static float GetPolygonTotalWidth(this FlatPolygon poly) =>
        poly.GetPath(0) is { Length: > 0 } points ? points.Max(p => p.X) - points.Min(p => p.X) : 0;
}
