using System.Collections;

namespace Corvel.Types;

/// <summary>
/// A map that documents hold as two lists. Only the lists count: what is changed in the map is lost when it is stored or read.
/// </summary>
[Authored]
public class SerializableDictionary<TKey, TValue> : IDictionary<TKey, TValue>, IBeforeWrite, IAfterRead
    where TKey : notnull
{
    [Authored]
    List<TKey> _keys = [];

    [Authored]
    List<TValue> _values = [];

    Dictionary<TKey, TValue> _dictionary = [];

    void UpdateDictionaryValues()
    {
        if (_keys is null || _values is null)
            return;
        _dictionary = [];
        for (int i = 0; i < _keys.Count; i++)
            if (_keys[i] is not null)
                _dictionary.Add(_keys[i], _values[i]);
    }

    public void BeforeWrite() => UpdateDictionaryValues();

    public void AfterRead() => UpdateDictionaryValues();

    public TValue this[TKey key]
    {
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

    public bool Contains(KeyValuePair<TKey, TValue> item) => ((ICollection<KeyValuePair<TKey, TValue>>)_dictionary).Contains(item);

    public void CopyTo(KeyValuePair<TKey, TValue>[] array, int arrayIndex) =>
        ((ICollection<KeyValuePair<TKey, TValue>>)_dictionary).CopyTo(array, arrayIndex);

    public bool Remove(KeyValuePair<TKey, TValue> item) => Remove(item.Key);

    public IEnumerator<KeyValuePair<TKey, TValue>> GetEnumerator() => _dictionary.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
