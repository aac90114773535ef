/*
 * Looks up entries of untyped and typed maps and brings untyped values to a wanted type. The
 * converting readers end in TryConvert, which fetches the value through the untyped TryGetValue
 * and reports a failed conversion as false; they differ in the culture they hand it. GetArray,
 * GetOrDefault and GetOrNull go by the stored type instead and convert nothing.
 */
using System.Collections;
using System.Globalization;

namespace Corvel.Extensions;

/// <summary>Reads values of maps; the configurations' documents are read through `GetValue`.</summary>
public static class IDictionaryExtensions
{
    /// <summary>
    /// Only the current culture is used: under a German one, the text "1.5" read as a double gives
    /// 15. A key that holds null gives null for a reference type, not defaultValue.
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
        bool has = self.Contains(key);
        result = has ? self[key] : null;
        return has;
    }

    /// <summary>
    /// The invariant culture goes first, so "1.5" gives 1.5 under any current culture.
    /// </summary>
    public static bool TryGetValue<T>(this IDictionary self, object key, out T? result) =>
        TryConvert(self, key, CultureInfo.InvariantCulture, out result) || TryConvert(self, key, CultureInfo.CurrentCulture, out result);

    public static bool TryGetValue<T>(this IDictionary self, object key, out T? result, IFormatProvider formatProvider) =>
        TryConvert(self, key, formatProvider, out result);

    /// <summary>
    /// A value that already is a T passes unchanged only if it is IConvertible or exactly of type
    /// T. Others go to ChangeType, so a stored List&lt;int&gt; asked for as IList&lt;int&gt; gives
    /// false.
    /// </summary>
    static bool TryConvert<T>(IDictionary self, object key, IFormatProvider culture, out T? result)
    {
        result = default;
        // This stands outside the try so that a null map or key still throws; inside, the filter
        // for ArgumentException would turn it into false.
        if (!TryGetValue(self, key, out object? value))
            return false;
        try
        {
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
    /// Text is parsed by name, but a number is a position in Enum.GetValues, not the member's
    /// value: with A = 10 and B = 20, 1 gives B.
    /// </summary>
    static object ToEnum(Type type, object? value, IFormatProvider culture) =>
        value is string text
            ? Enum.Parse(type, text)
            : Enum.GetValues(type).GetValue(Convert.ToInt32(value ?? throw new InvalidCastException(), culture))!;

    /// <summary>
    /// An element that isn't a T makes the cast throw; defaultValue covers only a missing key or a
    /// value that is no list.
    /// </summary>
    public static T[]? GetArray<T>(this IDictionary self, object key, T[]? defaultValue = null) =>
        TryGetValue(self, key, out object? value) && value is IList list ? [.. list.Cast<T>()] : defaultValue;

    /// <summary>
    /// The type must match exactly: a stored int asked for as long gives 0.
    /// </summary>
    public static T GetOrDefault<T>(this IDictionary<string, object?> self, string key)
        where T : struct
    {
        ArgumentNullException.ThrowIfNull(self);
        return self.TryGetValue(key, out object? value) && value is T found ? found : default;
    }

    public static T? GetOrNull<T>(this IDictionary<string, object?> self, string key)
        where T : class
    {
        ArgumentNullException.ThrowIfNull(self);
        ArgumentNullException.ThrowIfNull(key);
        return self.TryGetValue(key, out object? value) ? value as T : null;
    }

    /// <summary>
    /// Null keys are skipped. Without overwrite, a duplicate throws midway and the entries set
    /// before it stay.
    /// </summary>
    public static void AddRange<TKey, TValue>(this IDictionary<TKey, TValue> self, IDictionary<TKey, TValue> values, bool overwrite = false)
    {
        ArgumentNullException.ThrowIfNull(self);
        ArgumentNullException.ThrowIfNull(values);
        foreach (var (key, value) in values)
            if (key is null)
                continue;
            else if (!overwrite && self.ContainsKey(key))
                throw new ArgumentException($"An item with the same key has already been added: {key}");
            else
                self[key] = value;
    }

    /// <summary>
    /// A stored null equals nothing here, not even null.
    /// </summary>
    public static bool ValueEquals(this IDictionary self, object key, object? other) =>
        TryGetValue(self, key, out object? value) && value is not null && value.Equals(other);
}
