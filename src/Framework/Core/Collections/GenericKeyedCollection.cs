using System.Collections.ObjectModel;

namespace Corvel.Collections;

/// <summary>A keyed collection whose key a function takes from each item.</summary>
public class GenericKeyedCollection<TKey, TItem>(Func<TItem, TKey> keyFunction, IEqualityComparer<TKey>? comparer = null)
    : KeyedCollection<TKey, TItem>(comparer)
    where TKey : notnull
{
    readonly Func<TItem, TKey> _keyFunction = keyFunction ?? throw new ArgumentNullException(nameof(keyFunction));

    protected override TKey GetKeyForItem(TItem item) => item is null ? throw new ArgumentNullException(nameof(item)) : _keyFunction(item);
}
