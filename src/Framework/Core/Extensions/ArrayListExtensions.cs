/*
 * Turns untyped lists into comma-separated text or typed lists; ToCsv gives the same text as
 * ToCommaSeparatedString.
 */
using System.Collections;
using System.Text;

namespace Corvel.Extensions;

public static class ArrayListExtensions
{
    public static string ToCommaSeparatedString(this IList self)
    {
        ArgumentNullException.ThrowIfNull(self);
        var text = new StringBuilder();
        // The comma goes before each item but the first, and null adds no text: 1, null, 2 gives
        // "1,,2".
        for (int i = 0; i < self.Count; i++)
            text.Append(i > 0 ? "," : "").Append(self[i]);
        return text.ToString();
    }

    public static string ToCsv(this IList self) => self.ToCommaSeparatedString();

    public static List<T> ToList<T>(this IList self)
    {
        ArgumentNullException.ThrowIfNull(self);
        var list = new List<T>(self.Count);
        // The cast unboxes but does not convert: a boxed int read as long throws.
        foreach (object? item in self)
            list.Add((T)item);
        return list;
    }
}
