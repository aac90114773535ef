/*
 * Holds one key and value as a stored row, from which EditableSerializableDictionary fills its map
 * and to which it writes back.
 */
namespace Corvel.Types;

[Authored]
public class SerializableKeyValuePair<TKey, TValue>
{
    /// <summary>
    /// Can be null until set; ReadWithFreeKeys treats a null string key as empty.
    /// </summary>
    [Authored]
    TKey _key = default!;

    [Authored]
    TValue _value = default!;

    public TKey Key
    {
        get => _key;
        set => _key = value;
    }
    public TValue Value
    {
        get => _value;
        set => _value = value;
    }

    public void Deconstruct(out TKey key, out TValue value)
    {
        key = _key;
        value = _value;
    }
}
