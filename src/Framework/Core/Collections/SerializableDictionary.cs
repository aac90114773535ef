namespace Corvel.Types;

/// <summary>
/// A map that documents hold as two lists. Only the lists count: what is changed in the map is lost when it is stored or read.
/// </summary>
[Authored]
public class SerializableDictionary<TKey, TValue> : StoredDictionary<TKey, TValue>, IBeforeWrite, IAfterRead
    where TKey : notnull
{
    [Authored]
    List<TKey> _keys = [];

    [Authored]
    List<TValue> _values = [];

    void UpdateDictionaryValues()
    {
        if (_keys is null || _values is null)
            return;
        _dictionary.Clear();
        for (int i = 0; i < _keys.Count; i++)
            if (_keys[i] is not null)
                _dictionary.Add(_keys[i], _values[i]);
    }

    public void BeforeWrite() => UpdateDictionaryValues();

    public void AfterRead() => UpdateDictionaryValues();
}
