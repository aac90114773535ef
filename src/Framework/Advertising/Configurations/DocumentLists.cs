using System.Collections;
using Corvel.Extensions;

namespace Corvel.Advertising;

/// <summary>Reads the texts and lists of promotion documents; what is of another kind is left out.</summary>
static class DocumentLists
{
    const string Tag = "Advertising";

    public static List<T> Read<T>(object? list, string key)
    {
        List<T> items = [];
        if (list is not IList all)
        {
            Zizorada.LogWarningFormat(Tag, "\"{0}\" is no list.", key);
            return items;
        }
        foreach (object? item in all)
            if (item is T good)
                items.Add(good);
            else
                Zizorada.LogWarningFormat(Tag, "\"{0}\" holds an item of a wrong kind: {1}.", key, item ?? "null");
        return items;
    }

    /// <summary>A server may send null for what there is not.</summary>
    public static string Text(this Hashtable table, string key, string usual = "") => table.GetValue<string?>(key, usual) ?? usual;

    public static List<string> Texts(this Hashtable table, string key) => Read<string>(table[key], key);

    public static List<string> Texts(this Hashtable table, string key, List<string> otherwise) =>
        table.ContainsKey(key) && table[key] is IList ? table.Texts(key) : otherwise;

    public static List<string> UpperCaseTexts(this Hashtable table, string key) =>
        [.. table.Texts(key).Select(text => text.ToUpperInvariant())];
}
