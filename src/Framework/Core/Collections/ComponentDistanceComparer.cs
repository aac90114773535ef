/*
 * Sorts components by distance from Origin, which must be set before a sort and stay put during
 * it.
 */
namespace Corvel.Collections;

/// <summary>Nearer objects first.</summary>
public class ComponentDistanceComparer : IComparer<Component>
{
    public Vector3 Origin { get; set; }

    public static float GetSqrMagnitude(Vector3 p0, Vector3 p1) => (p0 - p1).SquaredLength;

    public int Compare(Component? x, Component? y)
    {
        // A null has no position to measure, so it throws instead of getting a place in the order.
        if (x == null)
            throw new ArgumentNullException(nameof(x));
        if (y == null)
            throw new ArgumentNullException(nameof(y));
        return GetSqrMagnitude(x.Transform.Position, Origin).CompareTo(GetSqrMagnitude(y.Transform.Position, Origin));
    }
}
