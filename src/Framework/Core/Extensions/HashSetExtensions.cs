/*
 * Adds many items to a set, or copies it out to an array.
 */
namespace Corvel.Extensions;

public static class HashSetExtensions
{
    public static void AddRange<T>(this HashSet<T> self, IEnumerable<T> items)
    {
        ArgumentNullException.ThrowIfNull(self);
        // Items already present are skipped; null items make UnionWith throw.
        self.UnionWith(items);
    }

    public static T[] ToArray<T>(this HashSet<T> self)
    {
        ArgumentNullException.ThrowIfNull(self);
        var array = new T[self.Count];
        self.CopyTo(array);
        return array;
    }
}
