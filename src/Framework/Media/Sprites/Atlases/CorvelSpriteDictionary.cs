/*
 * Pairs a dictionary, which serves the lookups and changes, with two lists that carry its content
 * in and out of a document. BeforeWrite fills the lists from the dictionary, and AfterRead
 * rebuilds the dictionary from the lists. Entries at the same index belong together.
 */
using System.Globalization;

namespace Corvel.Sprites;

/// <summary>A map that documents can hold: they know lists only. `Keys` and `Values` stand as they were last read or written.</summary>
[Authored]
public class CorvelSpriteDictionary<TKey, TValue> : IBeforeWrite, IAfterRead
    where TKey : notnull
{
    [Authored]
    List<TKey> _keys = [];

    [Authored]
    List<TValue> _values = [];

    readonly Dictionary<TKey, TValue> _dictionary = [];

    public Dictionary<TKey, TValue> CorvelSpriteDictionaryData => _dictionary;
    public List<TKey> Keys => _keys;
    public List<TValue> Values => _values;
    public TValue this[TKey key]
    {
        get => _dictionary[key];
        // Replaces an existing entry, whereas Add throws on a key that is already there.
        set => _dictionary[key] = value;
    }

    public void Add(TKey key, TValue value) => _dictionary.Add(key, value);

    public void Clear() => _dictionary.Clear();

    public bool ContainsKey(TKey key) => _dictionary.ContainsKey(key);

    public virtual void BeforeWrite()
    {
        // Without clearing, a second write would store each key twice, and AfterRead would then
        // fail on the duplicate.
        _keys.Clear();
        _values.Clear();
        foreach (var (key, value) in _dictionary)
        {
            _keys.Add(key);
            _values.Add(value);
        }
    }

    public virtual void AfterRead()
    {
        // Cleared before the check, so the map is empty if the counts differ and the exception is
        // thrown.
        _dictionary.Clear();
        if (_keys.Count != _values.Count)
            throw new InvalidDataException(
                string.Format(
                    CultureInfo.InvariantCulture,
                    "There are {0} keys and {1} values after deserialization. Make sure that both key and value types are serializable.",
                    _keys.Count,
                    _values.Count
                )
            );
        for (int i = 0; i < _keys.Count; i++)
            _dictionary.Add(_keys[i], _values[i]);
    }
}

[Authored]
public sealed class DictionaryStringSpriteData : CorvelSpriteDictionary<string, SpriteData>;
