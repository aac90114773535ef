/*
 * Keeps used lists in one thread-safe bag per element type. A `Lease` returns its list on
 * `Dispose`; after that nobody may touch the list, as the next `Borrow` may hand it out.
 */
using System.Collections.Concurrent;

namespace Corvel.Engine;

/// <summary>Temporary lists without garbage: `using var lease = Pooled&lt;T&gt;.Borrow(out var list);`</summary>
public static class Pooled<T>
{
    static readonly ConcurrentBag<List<T>> free = [];

    public readonly ref struct Lease(List<T> list)
    {
        public void Dispose() => Return(list);
    }

    public static List<T> Borrow() => free.TryTake(out var list) ? list : [];

    public static Lease Borrow(out List<T> list) => new(list = Borrow());

    public static void Return(List<T> list)
    {
        list.Clear();
        free.Add(list);
    }
}
