/*
 * Copies two-dimensional grids and sorts their columns or rows as whole lines, with the first
 * index as column and the second as row. The four sorting methods lead to Sorted, which returns a
 * new grid; SortColumns and SortRows copy that result back into the given one.
 */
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
    /// Orders the lines from startIndex up to but not including endIndex by their cells at
    /// lineIndex; lines outside keep their place. An endIndex at or before startIndex gives a plain
    /// copy, and a grid without lines throws, as startIndex must lie below count. lineName lets the
    /// exception name the caller's own parameter.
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
        // Keys 3, 1, 2 in columns 0, 1, 2 put the columns in the order 1, 2, 0. List.Sort is not
        // stable, so lines with equal keys may swap.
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

    public static void SortColumns<T>(this T[,] self, int rowIndex, int startIndex, int endIndex, IComparer<T>? comparer = null) =>
        self.WithSortedColumns(rowIndex, startIndex, endIndex, comparer).CopyTo(self);

    public static void SortRows<T>(this T[,] self, int columnIndex, int startIndex, int endIndex, IComparer<T>? comparer = null) =>
        self.WithSortedRows(columnIndex, startIndex, endIndex, comparer).CopyTo(self);
}
