using System.Collections;
using System.Globalization;

namespace Corvel.Types;

/// <summary>A map that documents hold as rows. What is changed in the map is written to the rows before they are stored.</summary>
[Authored]
public class EditableSerializableDictionary<TKey, TValue, TKeyValuePair> : IDictionary<TKey, TValue>, IBeforeWrite, IAfterRead
    where TKey : notnull
    where TKeyValuePair : SerializableKeyValuePair<TKey, TValue>, new()
{
    [Authored]
    protected List<TKeyValuePair> KeyValuePairList = [];

    protected readonly Dictionary<TKey, TValue> _dictionary = [];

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

    public void BeforeWrite()
    {
        KeyValuePairList.Clear();
        foreach (var (key, value) in _dictionary)
            KeyValuePairList.Add(new TKeyValuePair { Key = key, Value = value });
    }

    public virtual void AfterRead()
    {
        _dictionary.Clear();
        foreach (var row in KeyValuePairList)
            _dictionary.TryAdd(row.Key, row.Value);
    }

    /// <summary>Rows with a repeated or empty key survive under a free one.</summary>
    protected static void ReadWithFreeKeys<TRow, T>(List<TRow> rows, Dictionary<string, T> into)
        where TRow : SerializableKeyValuePair<string, T>
    {
        into.Clear();
        for (int i = 0; i < rows.Count; i++)
        {
            string name = rows[i].Key ?? "";
            string key = name;
            if (key.Length == 0)
                key = i.ToString(CultureInfo.InvariantCulture);
            for (int n = i; into.ContainsKey(key); n++)
                key = string.Create(CultureInfo.InvariantCulture, $"{name}{n}");
            into.Add(key, rows[i].Value);
        }
    }
}
