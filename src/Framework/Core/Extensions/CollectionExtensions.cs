/*
 * Extends grids, lists, sets, hashtables and dictionaries with copying, sorting, searching and
 * typed reading. Grid sorts go through Sorted, which builds a new grid; RemoveDuplicates and Sort
 * on lists gather their result in a pooled list and hand it to Refill. GetValue and TryGetValue on
 * untyped dictionaries read typed values through TryConvert, which turns a failed conversion into
 * false, so that GetValue can fall back to a default. Pooled collections may be used only until
 * their lease is disposed at the end of the method.
 */
using System.Collections;
using System.Globalization;
using System.Reflection;
using System.Text;

namespace Corvel.Extensions;

public static class ArrayExtensions
{
    public static void CopyTo<T>(this T[,] self, T[,] other)
    {
        ArgumentNullException.ThrowIfNull(self);
        ArgumentNullException.ThrowIfNull(other);
        if (self.Length != other.Length)
            throw new ArgumentException("The grids differ in size.", nameof(other));
        for (int c = 0; c < self.GetLength(0); c++)
        for (int r = 0; r < self.GetLength(1); r++)
            other[c, r] = self[c, r];
    }

    /// <summary>
    /// Moves whole columns or rows, keyed by their cell at lineIndex, within the half-open range
    /// from startIndex to endIndex. startIndex must be an existing line, while endIndex may equal
    /// the count; if it does not exceed startIndex, the result is an unchanged copy.
    /// </summary>
    static T[,] Sorted<T>(T[,] self, bool columns, int lineIndex, string lineName, int startIndex, int endIndex, IComparer<T>? comparer)
    {
        ArgumentNullException.ThrowIfNull(self);
        int count = self.GetLength(columns ? 0 : 1);
        int others = self.GetLength(columns ? 1 : 0);
        if (startIndex < 0 || startIndex >= count)
            throw new ArgumentOutOfRangeException(nameof(startIndex));
        if (endIndex < 0 || endIndex > count)
            throw new ArgumentOutOfRangeException(nameof(endIndex));
        if (lineIndex < 0 || lineIndex >= others)
            throw new ArgumentOutOfRangeException(lineName);
        T Cell(int line, int other) => columns ? self[line, other] : self[other, line];
        var result = (T[,])self.Clone();
        using var lease = Pooled<(T Key, int Line)>.Borrow(out var pairs);
        for (int i = startIndex; i < endIndex; i++)
            if (Cell(i, lineIndex) is { } key)
                pairs.Add((key, i));
        comparer ??= Comparer<T>.Default;
        pairs.Sort((a, b) => comparer.Compare(a.Key, b.Key));
        for (int k = 0; k < pairs.Count; k++)
        for (int other = 0; other < others; other++)
            if (columns)
                result[startIndex + k, other] = self[pairs[k].Line, other];
            else
                result[other, startIndex + k] = self[other, pairs[k].Line];
        return result;
    }

    public static T[,] WithSortedColumns<T>(this T[,] self, int rowIndex, int startIndex, int endIndex, IComparer<T>? comparer = null) =>
        Sorted(self, true, rowIndex, nameof(rowIndex), startIndex, endIndex, comparer);

    public static T[,] WithSortedRows<T>(this T[,] self, int columnIndex, int startIndex, int endIndex, IComparer<T>? comparer = null) =>
        Sorted(self, false, columnIndex, nameof(columnIndex), startIndex, endIndex, comparer);

    /// <summary>
    /// The sorted copy is complete before it is written back, so a bad index or a throwing comparer
    /// leaves the grid unchanged.
    /// </summary>
    public static void SortColumns<T>(this T[,] self, int rowIndex, int startIndex, int endIndex, IComparer<T>? comparer = null) =>
        self.WithSortedColumns(rowIndex, startIndex, endIndex, comparer).CopyTo(self);

    public static void SortRows<T>(this T[,] self, int columnIndex, int startIndex, int endIndex, IComparer<T>? comparer = null) =>
        self.WithSortedRows(columnIndex, startIndex, endIndex, comparer).CopyTo(self);
}

public static class IListExtensions
{
    /// <summary>
    /// Needs a list that can change size: an array, although an IList, throws NotSupportedException
    /// at Clear. The source must be a separate list, or clearing self would empty it too.
    /// </summary>
    static void Refill<T>(IList<T> self, List<T> from)
    {
        self.Clear();
        foreach (var item in from)
            self.Add(item);
    }

    public static void AddRangeReverse<T>(this IList<T> self, IEnumerable<T>? collection)
    {
        ArgumentNullException.ThrowIfNull(self);
        if (collection is null)
            return;
        using var lease = Pooled<T>.Borrow(out var all);
        all.AddRange(collection);
        all.Reverse();
        Refill(self, all);
    }

    /// <summary>
    /// Tests from startIndex up to but not including endIndex, so 1 and 3 test items 1 and 2. The
    /// callers check the bounds; the static Equals copes with null on either side.
    /// </summary>
    static bool Find<T>(IList<T> self, T value, int startIndex, int endIndex)
    {
        for (int i = startIndex; i < endIndex; i++)
            if (Equals(self[i], value))
                return true;
        return false;
    }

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

    public static T? GetRandom<T>(this IList<T> self) =>
        self is null ? throw new ArgumentOutOfRangeException(nameof(self))
        : self.Count == 0 ? default
        : self[Random.Range(0, self.Count)];

    public static bool IsNullOrEmpty<T>(this IList<T>? self) => self is null || self.Count == 0;

    public static void RemoveDuplicates<T>(this IList<T> self)
    {
        ArgumentNullException.ThrowIfNull(self);
        using var lease = PooledSet<T>.Borrow(out var seen);
        using var lease2 = Pooled<T>.Borrow(out var kept);
        // Add is false for an item already seen, so the first of equals stays and the order holds:
        // 3, 1, 3, 2 becomes 3, 1, 2.
        foreach (var item in self)
            if (seen.Add(item))
                kept.Add(item);
        Refill(self, kept);
    }

    public static void Shuffle<T>(this IList<T> self) => self.Shuffle(new System.Random());

    public static void Shuffle<T>(this IList<T> self, System.Random random)
    {
        ArgumentNullException.ThrowIfNull(self);
        ArgumentNullException.ThrowIfNull(random);
        // Fisher-Yates from the end: each round draws the item for place i from places 0 to i.
        // Next excludes its bound, hence i + 1, which lets an item stay where it is. Lists of none
        // or one skip the loop.
        for (int i = self.Count - 1; i >= 1; i--)
        {
            int j = random.Next(i + 1);
            (self[i], self[j]) = (self[j], self[i]);
        }
    }

    /// <summary>
    /// Goes through a List because IList has no Sort of its own; a null comparer means the default
    /// order, and equal items may change places.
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

public static class ListExtensions
{
    /// <summary>The list's own storage; writing into it changes the list.</summary>
    public static T[]? GetBackingArray<T>(this List<T> self)
    {
        ArgumentNullException.ThrowIfNull(self);
        // Reads a private field of List, so the result is null where the runtime has no such
        // field. The array is as long as the capacity, not Count, and the list lets go of it when
        // it grows.
        return typeof(List<T>).GetField("_items", BindingFlags.Instance | BindingFlags.NonPublic)?.GetValue(self) as T[];
    }
}

public static class ArrayListExtensions
{
    public static string ToCommaSeparatedString(this IList self)
    {
        ArgumentNullException.ThrowIfNull(self);
        var text = new StringBuilder();
        // Null items add no text but keep their comma: 1, null, 2 gives "1,,2".
        for (int i = 0; i < self.Count; i++)
            text.Append(i > 0 ? "," : "").Append(self[i]);
        return text.ToString();
    }

    public static string ToCsv(this IList self) => self.ToCommaSeparatedString();

    public static List<T> ToList<T>(this IList self)
    {
        ArgumentNullException.ThrowIfNull(self);
        var list = new List<T>(self.Count);
        // Items are cast, not converted, so one of another type throws InvalidCastException.
        foreach (object? item in self)
            list.Add((T)item);
        return list;
    }
}

public static class EnumerableExtensions
{
    public static void ForEach<T>(this IEnumerable<T> self, Action<T> action)
    {
        ArgumentNullException.ThrowIfNull(self);
        ArgumentNullException.ThrowIfNull(action);
        // The action must not add to or remove from a List that is being walked: its enumerator
        // would throw on the next step.
        foreach (var item in self)
            action(item);
    }
}

public static class HashSetExtensions
{
    public static void AddRange<T>(this HashSet<T> self, IEnumerable<T> items)
    {
        ArgumentNullException.ThrowIfNull(self);
        // Items already in the set are passed over; a null sequence makes UnionWith throw.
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
        // Add throws when two keys convert to the same one, such as "a" and "A" under a
        // lower-casing converter.
        foreach (DictionaryEntry entry in self)
            map.Add(keyConverter(entry.Key), valueConverter(entry.Value));
        return map;
    }

    public static Dictionary<TKey, TValue> ToDictionary<TKey, TValue>(this Hashtable self, Func<object?, TValue> valueConverter)
        where TKey : notnull => self.ToDictionary(key => (TKey)key, valueConverter);
}

/// <summary>Reads values of maps; the configurations' documents are read through `GetValue`.</summary>
public static class IDictionaryExtensions
{
    /// <summary>
    /// Uses the current culture alone. The default stands in for a missing key or a failed
    /// conversion, but a stored null read as a reference type counts as found and is returned.
    /// </summary>
    public static T GetValue<T>(this IDictionary self, object key, T defaultValue = default!) =>
        TryConvert(self, key, CultureInfo.CurrentCulture, out T? result) ? result! : defaultValue;

    public static TValue GetValue<TKey, TValue>(this IDictionary<TKey, TValue> self, TKey key, TValue defaultValue = default!)
    {
        ArgumentNullException.ThrowIfNull(self);
        if (key is null)
            throw new ArgumentNullException(nameof(key));
        return self.TryGetValue(key, out var value) ? value : defaultValue;
    }

    public static bool TryGetValue(this IDictionary self, object key, out object? result)
    {
        ArgumentNullException.ThrowIfNull(self);
        ArgumentNullException.ThrowIfNull(key);
        // Asks Contains first, since a Hashtable's indexer gives null both for a missing key and
        // for a stored null.
        bool has = self.Contains(key);
        result = has ? self[key] : null;
        return has;
    }

    /// <summary>
    /// The invariant culture reads first and the current one gets only what that rejects, so the
    /// text "1.5" gives 1.5 as a double whatever the user's culture.
    /// </summary>
    public static bool TryGetValue<T>(this IDictionary self, object key, out T? result) =>
        TryConvert(self, key, CultureInfo.InvariantCulture, out result) || TryConvert(self, key, CultureInfo.CurrentCulture, out result);

    public static bool TryGetValue<T>(this IDictionary self, object key, out T? result, IFormatProvider formatProvider) =>
        TryConvert(self, key, formatProvider, out result);

    static bool TryConvert<T>(IDictionary self, object key, IFormatProvider culture, out T? result)
    {
        result = default;
        // Stands outside the try so that a null dictionary or key still throws; the catch below
        // would swallow its ArgumentNullException.
        if (!TryGetValue(self, key, out object? value))
            return false;
        try
        {
            // Enums come first, as Convert.ChangeType cannot make one from text. Values of exactly
            // T, or convertible ones that already are a T, pass unchanged. A null fits a reference
            // type, while for a value type ChangeType throws and the answer is false. The rest is
            // converted: "12" read as int gives 12.
            if (typeof(T).IsEnum)
                result = (T)ToEnum(typeof(T), value, culture);
            else if (value is T same && (value is IConvertible || value.GetType() == typeof(T)))
                result = same;
            else if (value is null && !typeof(T).IsValueType)
                result = default;
            else
                result = (T)Convert.ChangeType(value, typeof(T), culture)!;
            return true;
        }
        catch (Exception e)
            when (e is InvalidCastException or FormatException or OverflowException or ArgumentException or IndexOutOfRangeException)
        {
            return false;
        }
    }

    /// <summary>
    /// Text is parsed as a member's name or number. Anything else is a position among the sorted
    /// values, not an underlying value: with members 10, 20 and 30, 1 gives 20, and 3 throws
    /// IndexOutOfRangeException, which TryConvert turns into false, as it does the exception for
    /// null.
    /// </summary>
    static object ToEnum(Type type, object? value, IFormatProvider culture) =>
        value is string text
            ? Enum.Parse(type, text)
            : Enum.GetValues(type).GetValue(Convert.ToInt32(value ?? throw new InvalidCastException(), culture))!;

    /// <summary>
    /// Cast does not convert, so an item of another type throws; only a missing key or a value that
    /// is no list gives the default.
    /// </summary>
    public static T[]? GetArray<T>(this IDictionary self, object key, T[]? defaultValue = null) =>
        TryGetValue(self, key, out object? value) && value is IList list ? [.. list.Cast<T>()] : defaultValue;

    public static T GetOrDefault<T>(this IDictionary<string, object?> self, string key)
        where T : struct
    {
        ArgumentNullException.ThrowIfNull(self);
        // Nothing is converted here: a stored int asked for as long gives 0.
        return self.TryGetValue(key, out object? value) && value is T found ? found : default;
    }

    public static T? GetOrNull<T>(this IDictionary<string, object?> self, string key)
        where T : class
    {
        ArgumentNullException.ThrowIfNull(self);
        ArgumentNullException.ThrowIfNull(key);
        return self.TryGetValue(key, out object? value) ? value as T : null;
    }

    public static void AddRange<TKey, TValue>(this IDictionary<TKey, TValue> self, IDictionary<TKey, TValue> values, bool overwrite = false)
    {
        ArgumentNullException.ThrowIfNull(self);
        ArgumentNullException.ThrowIfNull(values);
        // Null keys are skipped before ContainsKey, which in a Dictionary would throw on them.
        // Without overwrite, the first key already present throws, and the entries before it stay
        // added.
        foreach (var (key, value) in values)
            if (key is null)
                continue;
            else if (!overwrite && self.ContainsKey(key))
                throw new ArgumentException($"An item with the same key has already been added: {key}");
            else
                self[key] = value;
    }

    /// <summary>
    /// A stored null equals nothing, not even null, and types must agree: a boxed int 1 does not
    /// equal a long 1.
    /// </summary>
    public static bool ValueEquals(this IDictionary self, object key, object? other) =>
        TryGetValue(self, key, out object? value) && value is not null && value.Equals(other);
}
