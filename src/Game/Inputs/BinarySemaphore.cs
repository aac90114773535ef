namespace Corvel.QZB.Semaphores;

public interface ISemaphore<T>
{
    int LockCount { get; }
    void Acquire(T obj);
    void Release(T obj);
}

/// <summary>Held as long as anybody holds it; whoever asks twice still holds it once.</summary>
public class BinarySemaphore<T> : ISemaphore<T>
{
    readonly HashSet<T> _locks = [];

    public override string ToString() => string.Join(", ", _locks);

    public virtual int LockCount => _locks.Count;

    public virtual void Acquire(T obj) => _locks.Add(obj ?? throw new ArgumentNullException(nameof(obj)));

    public virtual void Release(T obj) => _locks.Remove(obj ?? throw new ArgumentNullException(nameof(obj)));
}
