/*
 * Orders and matches engine objects, hits and fields for sorting and hashed lookup. The distance
 * comparers put nearer things first, and the component one measures from an Origin set beforehand.
 * The name comparers sort nulls first and leave letter case and culture to the StringComparison
 * they are given.
 */
using System.Reflection;

namespace Corvel.Collections;

/// <summary>Nearer objects first.</summary>
public class ComponentDistanceComparer : IComparer<Component>
{
    /// <summary>
    /// Set this before sorting; changing it while a sorted collection relies on the comparer makes
    /// the existing order invalid.
    /// </summary>
    public Vector3 Origin { get; set; }

    /// <summary>
    /// Squares keep the order of distances without a root: 2 and 3 become 4 and 9.
    /// </summary>
    public static float GetSqrMagnitude(Vector3 p0, Vector3 p1) => (p0 - p1).SquaredLength;

    public int Compare(Component? x, Component? y)
    {
        if (x == null)
            throw new ArgumentNullException(nameof(x));
        if (y == null)
            throw new ArgumentNullException(nameof(y));
        return GetSqrMagnitude(x.Transform.Position, Origin).CompareTo(GetSqrMagnitude(y.Transform.Position, Origin));
    }
}

public class RaycastHitDistanceComparer : IComparer<Hit>
{
    public int Compare(Hit x, Hit y) => x.Distance.CompareTo(y.Distance);
}

public class ObjectNameComparer(StringComparison comparison) : IComparer<EngineObject>
{
    readonly StringComparison _comparison = comparison;

    /// <summary>
    /// The first test also settles two nulls, so the later ones meet at most one.
    /// </summary>
    public int Compare(EngineObject? x, EngineObject? y) =>
        x == y ? 0
        : x == null ? -1
        : y == null ? 1
        : string.Compare(x.Name, y.Name, _comparison);
}

public class FieldInfoNameComparer(StringComparison comparison) : IComparer<FieldInfo>
{
    readonly StringComparison _comparison = comparison;

    public int Compare(FieldInfo? x, FieldInfo? y) =>
        x == y ? 0
        : x is null ? -1
        : y is null ? 1
        : string.Compare(x.Name, y.Name, _comparison);
}

public class InstanceIDEqualityComparer<T> : IEqualityComparer<T>
    where T : EngineObject
{
    /// <summary>
    /// Neither side may be null, since both Ids are read directly.
    /// </summary>
    public bool Equals(T? x, T? y) => x!.Id == y!.Id;

    public int GetHashCode(T obj) => obj.Id;
}
