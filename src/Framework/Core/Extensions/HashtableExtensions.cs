/*
 * Copies a Hashtable into a new typed dictionary, passing keys and values through converters.
 */
using System.Collections;

namespace Corvel.Extensions;

public static class HashtableExtensions
{
    public static Dictionary<TKey, TValue> ToDictionary<TKey, TValue>(
        this Hashtable self,
        Func<object, TKey> keyConverter,
        Func<object?, TValue> valueConverter
    )
        where TKey : notnull
    {
        ArgumentNullException.ThrowIfNull(self);
        ArgumentNullException.ThrowIfNull(keyConverter);
        ArgumentNullException.ThrowIfNull(valueConverter);
        Dictionary<TKey, TValue> map = [];
        // Add throws ArgumentException if two keys convert to the same one, as 1 and "1" do when
        // both are turned into text.
        foreach (DictionaryEntry entry in self)
            map.Add(keyConverter(entry.Key), valueConverter(entry.Value));
        return map;
    }

    /// <summary>
    /// Keys are cast, not converted: one that isn't a TKey throws InvalidCastException.
    /// </summary>
    public static Dictionary<TKey, TValue> ToDictionary<TKey, TValue>(this Hashtable self, Func<object?, TValue> valueConverter)
        where TKey : notnull => self.ToDictionary(key => (TKey)key, valueConverter);
}
