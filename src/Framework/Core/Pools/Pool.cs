/*
 * Stores items on a stack and raises an event when one is made, taken or given back. Get pops an
 * item, calling Create first when the stack is empty, and Release pushes it back. The delegates
 * given to the constructor become the first handlers of the events, ahead of any added later.
 */
namespace Corvel.Patterns.Pooling.Generic;

/// <summary>Keeps what was given back and hands out the latest first; makes a new one only when it has none.</summary>
public class Pool<T>
{
    readonly Stack<T> _instances = new();
    readonly Func<T> _factoryFunction;

    public event Action<T>? ActionOnCreate;
    public event Action<T>? ActionOnGet;
    public event Action<T>? ActionOnRelease;

    public Pool(
        Func<T>? factoryFunction = null,
        Action<T>? actionOnCreate = null,
        Action<T>? actionOnGet = null,
        Action<T>? actionOnRelease = null
    )
    {
        _factoryFunction = factoryFunction ?? CreateInstance;
        ActionOnCreate = actionOnCreate;
        ActionOnGet = actionOnGet;
        ActionOnRelease = actionOnRelease;
    }

    static T CreateInstance() => default!;

    /// <summary>How many were ever made here.</summary>
    public int CountAll { get; private set; }
    /// <summary>
    /// Counted by difference and not tracked: with 5 made and 2 stored, 3 are out.
    /// </summary>
    public int CountActive => CountAll - CountInactive;
    public int CountInactive => _instances.Count;

    public void Create()
    {
        var made = _factoryFunction();
        _instances.Push(made);
        CountAll++;
        // Raised when the item is already stored and counted, and before Get can hand it out.
        ActionOnCreate?.Invoke(made);
    }

    public T Get()
    {
        if (_instances.Count == 0)
            Create();
        var instance = _instances.Pop();
        ActionOnGet?.Invoke(instance);
        return instance;
    }

    /// <summary>
    /// Items that come out as null are left out, so the array can be shorter than the count. A
    /// count of zero or less gives an empty array.
    /// </summary>
    public T[] Get(int count)
    {
        List<T> taken = [];
        for (int i = 0; i < count; i++)
            if (Get() is { } instance)
                taken.Add(instance);
        return [.. taken];
    }

    public void Release(T instance)
    {
        if (!EngineObject.Alive(instance))
            return;
        if (_instances.TryPeek(out var top) && ReferenceEquals(top, instance))
            throw new Exception("Attempted to release an object that is already released to Pool.");
        // The handlers run before the push, so an item whose handler throws is not stored.
        ActionOnRelease?.Invoke(instance);
        _instances.Push(instance);
    }

    public void Release(IEnumerable<T> instances)
    {
        foreach (var instance in instances)
            Release(instance);
    }

    /// <summary>
    /// Makes sure that at least this many are stored: with 3 stored, Fill(5) takes those 3, makes 2
    /// and returns all 5, while with 8 stored it makes none. All are taken before any goes back, or
    /// the same item would come out each time. The handlers for Get and Release run on them too.
    /// </summary>
    public void Fill(int count)
    {
        using var lease = Pooled<T>.Borrow(out var taken);
        for (int i = 0; i < count; i++)
            taken.Add(Get());
        foreach (var instance in taken)
            Release(instance);
    }

    /// <summary>Forgets what is stored; destroys nothing.</summary>
    public void Clear() => _instances.Clear();
}
