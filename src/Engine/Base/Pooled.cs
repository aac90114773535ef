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
        map.Clear();
        free.Add(map);
    }
}

/// <summary>The same for sets.</summary>
public static class PooledSet<T>
{
    static readonly ConcurrentBag<HashSet<T>> free = [];

    public readonly ref struct Lease(HashSet<T> set)
    {
        public void Dispose() => Return(set);
    }

    public static HashSet<T> Borrow() => free.TryTake(out var set) ? set : [];

    public static Lease Borrow(out HashSet<T> set) => new(set = Borrow());

    public static void Return(HashSet<T> set)
    {
        set.Clear();
        free.Add(set);
    }
}
