/*
 * Keeps a dictionary as two parallel lists for storage and a map for lookup. Reads go to the map,
 * while each change is made to the map and to both lists, so nothing is left to do before writing.
 * After reading, AfterRead builds the map anew from the lists. Derived classes pick the kind of
 * map through CreateCollection.
 */
using System.Collections;

namespace Corvel.Collections.Assets;

/// <summary>A stored dictionary: its lists and the live map change together.</summary>
public class DictionaryAsset<TKey, TValue> : DataAsset, IDictionary<TKey, TValue>, IBeforeWrite, IAfterRead
    where TKey : notnull
{
    /// <summary>
    /// The key at index i belongs to the value at index i, so both lists must grow and shrink at
    /// the same place.
    /// </summary>
    [Authored]
    List<TKey> _keys = [];

    [Authored]
    List<TValue> _values = [];

    [Authored]
    bool _isReadOnly;

    /// <summary>
    /// Null until first use or AfterRead, whichever comes first.
    /// </summary>
    IDictionary<TKey, TValue>? _data;

    protected IDictionary<TKey, TValue> Data => _data ??= CreateCollection([]);
    /// <summary>
    /// These are the lists themselves: an edit made here reaches the map only when AfterRead runs.
    /// </summary>
    public List<TKey> SerializedKeys => _keys ??= [];
    public List<TValue> SerializedValues => _values ??= [];

    /// <summary>
    /// An override must return a map that accepts Add, because AfterRead asks for an empty one and
    /// fills it afterwards.
    /// </summary>
    protected virtual IDictionary<TKey, TValue> CreateCollection(IEnumerable<KeyValuePair<TKey, TValue>> items) =>
        new Dictionary<TKey, TValue>(items);

    static void Need(TKey key)
    {
        if (key is null)
            throw new ArgumentNullException(nameof(key));
    }

    void NeedWriting()
    {
        if (_isReadOnly)
            throw new NotSupportedException();
    }

    public virtual TValue this[TKey key]
    {
        get
        {
            Need(key);
            return Data.TryGetValue(key, out var value) ? value : throw new KeyNotFoundException("key");
        }
        set
        {
            Need(key);
            NeedWriting();
            Data[key] = value;
            // A known key keeps its place: with keys [a, b], setting b replaces value 1, while
            // setting c appends at index 2.
            int at = SerializedKeys.IndexOf(key);
            if (at >= 0)
            {
                SerializedValues[at] = value;
                return;
            }
            SerializedKeys.Add(key);
            SerializedValues.Add(value);
        }
    }

    public virtual ICollection<TKey> Keys => Data.Keys;
    public virtual ICollection<TValue> Values => Data.Values;

    public virtual bool ContainsKey(TKey key)
    {
        Need(key);
        return Data.ContainsKey(key);
    }

    public virtual void Add(TKey key, TValue value)
    {
        Need(key);
        // Tested before the read-only flag, so a repeated key gives ArgumentException even on a
        // read-only asset.
        if (Data.ContainsKey(key))
            throw new ArgumentException("key");
        NeedWriting();
        Append(key, value);
    }

    void Append(TKey key, TValue value)
    {
        // The map goes first because it throws on a null or repeated key, and the lists are then
        // still untouched.
        Data.Add(key, value);
        SerializedKeys.Add(key);
        SerializedValues.Add(value);
    }

    public virtual bool Remove(TKey key)
    {
        Need(key);
        NeedWriting();
        // An absent key must leave here, as IndexOf would give -1 and RemoveAt would throw.
        if (!Data.Remove(key))
            return false;
        int at = SerializedKeys.IndexOf(key);
        SerializedKeys.RemoveAt(at);
        SerializedValues.RemoveAt(at);
        return true;
    }

    public virtual bool TryGetValue(TKey key, out TValue value)
    {
        Need(key);
        return Data.TryGetValue(key, out value!);
    }

    public virtual int Count => Data.Count;
    public virtual bool IsReadOnly => _isReadOnly;

    public virtual void Add(KeyValuePair<TKey, TValue> item)
    {
        NeedWriting();
        Append(item.Key, item.Value);
    }

    public virtual void Clear()
    {
        Data.Clear();
        SerializedKeys.Clear();
        SerializedValues.Clear();
    }

    public virtual bool Contains(KeyValuePair<TKey, TValue> item) => Data.ContainsKey(item.Key);

    public virtual void CopyTo(KeyValuePair<TKey, TValue>[] array, int arrayIndex)
    {
        Checks.Room(array, arrayIndex, Count);
        Data.CopyTo(array, arrayIndex);
    }

    public virtual bool Remove(KeyValuePair<TKey, TValue> item)
    {
        NeedWriting();
        return Remove(item.Key);
    }

    public virtual IEnumerator<KeyValuePair<TKey, TValue>> GetEnumerator() => Data.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public virtual void BeforeWrite() { }

    public virtual void AfterRead()
    {
        // Lists of unequal length can't be paired, so the current map stays as it is.
        if (_keys is null || _values is null || _keys.Count != _values.Count)
            return;
        _data = CreateCollection([]);
        for (int i = 0; i < _keys.Count; i++)
            _data.Add(_keys[i], _values[i]);
    }
}
