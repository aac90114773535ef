using System.Globalization;

namespace Corvel.Types;

/// <summary>A map that documents hold as rows. What is changed in the map is written to the rows before they are stored.</summary>
[Authored]
public class EditableSerializableDictionary<TKey, TValue, TKeyValuePair> : StoredDictionary<TKey, TValue>, IBeforeWrite, IAfterRead
    where TKey : notnull
    where TKeyValuePair : SerializableKeyValuePair<TKey, TValue>, new()
{
    [Authored]
    protected List<TKeyValuePair> KeyValuePairList = [];

    public void BeforeWrite()
    {
        KeyValuePairList.Clear();
        foreach (var (key, value) in _dictionary)
            KeyValuePairList.Add(new TKeyValuePair { Key = key, Value = value });
    }

    public virtual void AfterRead()
    {
        _dictionary.Clear();
        foreach (var row in KeyValuePairList)
            _dictionary.TryAdd(row.Key, row.Value);
    }

    /// <summary>Rows with a repeated or empty key survive under a free one.</summary>
    protected static void ReadWithFreeKeys<TRow, T>(List<TRow> rows, Dictionary<string, T> into)
        where TRow : SerializableKeyValuePair<string, T>
    {
        into.Clear();
        for (int i = 0; i < rows.Count; i++)
        {
            string name = rows[i].Key ?? "";
            string key = name;
            if (key.Length == 0)
                key = i.ToString(CultureInfo.InvariantCulture);
            for (int n = i; into.ContainsKey(key); n++)
                key = string.Create(CultureInfo.InvariantCulture, $"{name}{n}");
            into.Add(key, rows[i].Value);
        }
    }
}
