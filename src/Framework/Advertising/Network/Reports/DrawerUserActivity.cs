namespace Corvel.CorvelNetwork;

public static class DrawerUserActivity
{
    /// <summary>Copies one value, if there is one.</summary>
    public static void CopyKeyValuePair<TKey, TValue>(IDictionary<TKey, TValue> source, IDictionary<TKey, TValue> destination, TKey key)
    {
        if (source.TryGetValue(key, out var value))
            destination[key] = value;
    }
}
