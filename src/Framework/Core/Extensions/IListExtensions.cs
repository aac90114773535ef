/*
 * Searches, reorders and copies lists through the IList interface. RemoveDuplicates, Sort and
 * AddRangeReverse build their result in a pooled list and then write it back through Refill, while
 * Shuffle swaps in place. The two range searches share Find and differ in how they treat bad
 * bounds.
 */
namespace Corvel.Extensions;

public static class IListExtensions
{
    /// <summary>
    /// The source must be a separate list, since self is emptied first. Clear and Add need a
    /// resizable list, so an array throws NotSupportedException.
    /// </summary>
    static void Refill<T>(IList<T> self, List<T> from)
    {
        self.Clear();
        foreach (var item in from)
            self.Add(item);
    }

    /// <summary>
    /// Self ends up holding just the reversed collection, as Refill clears it first; a null
    /// collection leaves it untouched.
    /// </summary>
    public static void AddRangeReverse<T>(this IList<T> self, IEnumerable<T>? collection)
    {
        ArgumentNullException.ThrowIfNull(self);
        if (collection is null)
            return;
        using var lease = Pooled<T>.Borrow(out var all);
        // Copying before Refill also lets the collection be self.
        all.AddRange(collection);
        all.Reverse();
        Refill(self, all);
    }

    /// <summary>
    /// The end is exclusive: 1 to 3 tests the indexes 1 and 2.
    /// </summary>
    static bool Find<T>(IList<T> self, T value, int startIndex, int endIndex)
    {
        for (int i = startIndex; i < endIndex; i++)
            if (Equals(self[i], value))
                return true;
        return false;
    }

    /// <summary>
    /// Throws on bounds outside the list or in the wrong order; equal bounds search nothing and
    /// give false.
    /// </summary>
    public static bool ContainsInRange<T>(this IList<T> self, T value, int startIndex, int endIndex)
    {
        ArgumentNullException.ThrowIfNull(self);
        if (startIndex < 0 || startIndex >= self.Count)
            throw new ArgumentOutOfRangeException(nameof(startIndex));
        if (endIndex < 0 || endIndex >= self.Count)
            throw new ArgumentOutOfRangeException(nameof(endIndex));
        if (endIndex < startIndex)
            throw new ArgumentException("The end lies before the start.", nameof(endIndex));
        return Find(self, value, startIndex, endIndex);
    }

    /// <summary>
    /// Answers false where ContainsInRange would throw.
    /// </summary>
    public static bool ContainsWithin<T>(this IList<T> self, T value, int startIndex, int endIndex)
    {
        ArgumentNullException.ThrowIfNull(self);
        return startIndex >= 0
            && endIndex > startIndex
            && startIndex < self.Count
            && endIndex < self.Count
            && Find(self, value, startIndex, endIndex);
    }

    public static List<T> FindAll<T>(this IList<T> self, Predicate<T> match)
    {
        ArgumentNullException.ThrowIfNull(self);
        ArgumentNullException.ThrowIfNull(match);
        return [.. self.Where(item => match(item))];
    }

    /// <summary>
    /// An empty list gives default, which a caller can't tell from a stored default value.
    /// </summary>
    public static T? GetRandom<T>(this IList<T> self) =>
        self is null ? throw new ArgumentOutOfRangeException(nameof(self))
        : self.Count == 0 ? default
        : self[Random.Range(0, self.Count)];

    public static bool IsNullOrEmpty<T>(this IList<T>? self) => self is null || self.Count == 0;

    /// <summary>
    /// The first of equal items stays and the order is kept: 3, 1, 3, 2 becomes 3, 1, 2.
    /// </summary>
    public static void RemoveDuplicates<T>(this IList<T> self)
    {
        ArgumentNullException.ThrowIfNull(self);
        using var lease = PooledSet<T>.Borrow(out var seen);
        using var lease2 = Pooled<T>.Borrow(out var kept);
        foreach (var item in self)
            if (seen.Add(item))
                kept.Add(item);
        Refill(self, kept);
    }

    public static void Shuffle<T>(this IList<T> self) => self.Shuffle(new System.Random());

    /// <summary>
    /// The same seed and the same starting order give the same result.
    /// </summary>
    public static void Shuffle<T>(this IList<T> self, System.Random random)
    {
        ArgumentNullException.ThrowIfNull(self);
        ArgumentNullException.ThrowIfNull(random);
        for (int i = self.Count - 1; i >= 1; i--)
        {
            // Next excludes its bound, so i + 1 lets an item stay in its place; without that the
            // orders would not be equally likely.
            int j = random.Next(i + 1);
            (self[i], self[j]) = (self[j], self[i]);
        }
    }

    /// <summary>
    /// List.Sort is not stable, so items that compare equal may change their order. A null comparer
    /// means the default one.
    /// </summary>
    public static void Sort<T>(this IList<T> self, IComparer<T>? comparer = null)
    {
        ArgumentNullException.ThrowIfNull(self);
        using var lease = Pooled<T>.Borrow(out var all);
        all.AddRange(self);
        all.Sort(comparer);
        Refill(self, all);
    }

    public static T[] ToArray<T>(this IList<T> self)
    {
        if (self is null)
            throw new ArgumentOutOfRangeException(nameof(self));
        var array = new T[self.Count];
        self.CopyTo(array, 0);
        return array;
    }
}
