/*
 * Wraps a queue that drops its oldest elements once it holds more than Limit. Enqueue and the
 * Limit setter both end in Trim, which enforces the bound; the other members pass straight to the
 * inner queue.
 */
using System.Collections;

namespace Corvel.Types;

/// <summary>Keeps only the latest elements, as many as it has room for.</summary>
public class FixedSizedQueue<T> : IEnumerable<T>
{
    readonly Queue<T> _queue;
    int _limit;

    public FixedSizedQueue(int size)
    {
        _queue = new Queue<T>(size);
        // Needs the queue to exist already, because the setter trims it.
        Limit = size;
    }

    public FixedSizedQueue(IEnumerable<T> collection)
    {
        _queue = new Queue<T>(collection);
        // The bound becomes the starting count, so an empty collection gives a limit of 0.
        Limit = _queue.Count;
    }

    public int Limit
    {
        get => _limit;
        set
        {
            // Lowering the limit discards the oldest elements at once.
            _limit = value;
            Trim();
        }
    }

    void Trim()
    {
        lock (this)
            while (_queue.Count > _limit)
                _queue.Dequeue();
    }

    public int Count => _queue.Count;

    public void Enqueue(T element)
    {
        // With limit 3 and a, b, c held, adding d makes four for a moment, then Trim drops a.
        _queue.Enqueue(element);
        Trim();
    }

    public T Dequeue() => _queue.Dequeue();

    public T Peek() => _queue.Peek();

    public void Clear() => _queue.Clear();

    public bool Contains(T item) => _queue.Contains(item);

    public void CopyTo(T[] array, int index) => _queue.CopyTo(array, index);

    public T[] ToArray() => _queue.ToArray();

    public IEnumerator<T> GetEnumerator() => _queue.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public void TrimExcess() => _queue.TrimExcess();
}
