/*
 * Treats objects with equal Ids as one; null is not accepted.
 */
namespace Corvel.Collections;

public class InstanceIDEqualityComparer<T> : IEqualityComparer<T>
    where T : EngineObject
{
    public bool Equals(T? x, T? y) => x!.Id == y!.Id;

    public int GetHashCode(T obj) => obj.Id;
}
