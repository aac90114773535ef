/*
 * Forwards the dictionary interface to one inner Dictionary shared with derived classes. Those
 * classes clear and refill it from their stored form after reading, so this class knows nothing of
 * lists or rows. Null keys, repeated keys and missing keys meet the inner dictionary's own rules.
 */
using System.Collections;

namespace Corvel.Types;

/// <summary>A map that keeps its entries in an ordinary one. What documents hold of it, the derived class says.</summary>
public abstract class StoredDictionary<TKey, TValue> : IDictionary<TKey, TValue>
    where TKey : notnull
{
    /// <summary>
    /// The reference is fixed, so derived classes must change its contents and can't swap in
    /// another map.
    /// </summary>
    protected readonly Dictionary<TKey, TValue> _dictionary = [];

    public TValue this[TKey key]
    {
        // Throws KeyNotFoundException for a missing key; TryGetValue is the way to ask without an
        // exception.
        get => _dictionary[key];
        set => _dictionary[key] = value;
    }
    public ICollection<TKey> Keys => _dictionary.Keys;
    public ICollection<TValue> Values => _dictionary.Values;

    public bool ContainsKey(TKey key) => _dictionary.ContainsKey(key);

    public void Add(TKey key, TValue value) => _dictionary.Add(key, value);

    public bool Remove(TKey key) => _dictionary.Remove(key);

    public bool TryGetValue(TKey key, out TValue value) => _dictionary.TryGetValue(key, out value!);

    public int Count => _dictionary.Count;
    public bool IsReadOnly => false;

    public void Add(KeyValuePair<TKey, TValue> item) => Add(item.Key, item.Value);

    public void Clear() => _dictionary.Clear();

    /// <summary>
    /// Dictionary implements the pair methods explicitly, so they can be reached only through the
    /// interface.
    /// </summary>
    public bool Contains(KeyValuePair<TKey, TValue> item) => ((ICollection<KeyValuePair<TKey, TValue>>)_dictionary).Contains(item);

    public void CopyTo(KeyValuePair<TKey, TValue>[] array, int arrayIndex) =>
        ((ICollection<KeyValuePair<TKey, TValue>>)_dictionary).CopyTo(array, arrayIndex);

    public bool Remove(KeyValuePair<TKey, TValue> item) => Remove(item.Key);

    public IEnumerator<KeyValuePair<TKey, TValue>> GetEnumerator() => _dictionary.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
