namespace Corvel.Engine;

/// <summary>A collider met by a ray or a point.</summary>
public readonly record struct Hit(Collider Collider, float Distance, Vector3 Point)
{
    public Transform Transform => Collider.Transform;
}

/// <summary>Questions to the colliders; the answers go into the caller's list, which is emptied first.</summary>
public static class Hits
{
    /// <summary>Every solid shape on the ray, at any distance, nearest first.</summary>
    public static void Along(Ray ray, LayerMask mask, List<Hit> into)
    {
        into.Clear();
        foreach (var collider in Collider.Solid)
        {
            if (!mask.Has(collider.owner.Layer) || !((SolidCollider)collider).IsHit(ray, out float distance))
                continue;
            int at = into.Count; // few: straight insertion keeps the order without garbage
            while (at > 0 && into[at - 1].Distance > distance)
                at--;
            into.Insert(at, new Hit(collider, distance, ray.At(distance)));
        }
    }

    /// <summary>Every flat shape at a place.</summary>
    public static void At(float x, float y, LayerMask mask, List<Hit> into)
    {
        into.Clear();
        var point = new Vector3(x, y, 0);
        foreach (var collider in Collider.Flat)
            if (mask.Has(collider.owner.Layer) && collider.Holds(point))
                into.Add(new Hit(collider, 0, point));
    }
}
