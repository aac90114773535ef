/*
 * Deals out the elements of a collection in shuffled rounds. GetNext takes from the front of
 * _elements and, once that is empty, refills it from the source and shuffles again. Count,
 * Contains and enumeration see just what is left of the current round.
 */
using System.Collections;
using Corvel.Extensions;

namespace Corvel.Collections;

/// <summary>Draws each element once per round in random order, never the same twice in a row over the seam of two rounds.</summary>
public class ShuffleBag<T> : IEnumerable<T>, IDisposable
{
    /// <summary>
    /// Held by reference, so changes to the source show up at the next refill.
    /// </summary>
    readonly ICollection<T> _collection;
    readonly List<T> _elements;
    readonly System.Random _random = new();
    T? _previousElement;

    public ShuffleBag(ICollection<T> collection)
    {
        _collection = collection ?? throw new ArgumentNullException(nameof(collection));
        _elements = [.. collection];
        Shuffle(_elements, _random);
    }

    public int Count => _elements.Count;

    public T? GetNext()
    {
        if (_elements.Count == 0)
        {
            _elements.AddRange(_collection);
            Shuffle(_elements, _random);
            // If B was drawn last and the new round is [B, A, C], B moves to the back, giving [A,
            // C, B].
            if (_elements.Count > 0 && Equals(_elements[0], _previousElement))
            {
                _elements.Add(_elements[0]);
                _elements.RemoveAt(0);
            }
        }
        // An empty source yields the default value instead of throwing.
        T? next = default;
        if (_elements.Count > 0)
        {
            next = _elements[0];
            _elements.RemoveAt(0);
        }
        return _previousElement = next;
    }

    /// <summary>Adds an element for this round only.</summary>
    public void Add(T item) => _elements.Add(item);

    public bool Remove(T item) => _elements.Remove(item);

    public bool Contains(T item) => _elements.Contains(item);

    public IEnumerator<T> GetEnumerator() => _elements.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public void Dispose()
    {
        // The source is left alone, so a later GetNext would start a new round.
        _previousElement = default;
        _elements.Clear();
    }

    public static void Shuffle(IList<T> list, System.Random random)
    {
        ArgumentNullException.ThrowIfNull(list);
        list.Shuffle(random);
    }
}
