/*
 * Lends hash sets from a shared bag and takes them back through `Return` or the end of a `Lease`.
 */
using System.Collections.Concurrent;

namespace Corvel.Engine;

/// <summary>Temporary sets without garbage, borrowed like the lists of `Pooled`.</summary>
public static class PooledSet<T>
{
    static readonly ConcurrentBag<HashSet<T>> free = [];

    public readonly ref struct Lease(HashSet<T> set)
    {
        public void Dispose() => Return(set);
    }

    public static HashSet<T> Borrow() => free.TryTake(out var set) ? set : [];

    public static Lease Borrow(out HashSet<T> set) => new(set = Borrow());

    /// <summary>
    /// Once per borrow: a set returned twice could go to two borrowers.
    /// </summary>
    public static void Return(HashSet<T> set)
    {
        set.Clear();
        free.Add(set);
    }
}
