/*
 * Lends dictionaries from a bag per pair of key and value types, and makes a new one when the bag
 * is empty.
 */
using System.Collections.Concurrent;

namespace Corvel.Engine;

/// <summary>The same for maps.</summary>
public static class PooledMap<TKey, TValue>
    where TKey : notnull
{
    static readonly ConcurrentBag<Dictionary<TKey, TValue>> free = [];

    public readonly ref struct Lease(Dictionary<TKey, TValue> map)
    {
        public void Dispose() => Return(map);
    }

    public static Dictionary<TKey, TValue> Borrow() => free.TryTake(out var map) ? map : [];

    public static Lease Borrow(out Dictionary<TKey, TValue> map) => new(map = Borrow());

    public static void Return(Dictionary<TKey, TValue> map)
    {
        // Cleared before it goes back, so that borrowers start empty and old entries are not kept
        // alive.
        map.Clear();
        free.Add(map);
    }
}
