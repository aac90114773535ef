/*
 * Carries keys that matched a pattern entry over to later launches. SaveWildcardKey adds such a
 * key to its table and to one saved string, which LoadWildcardKeys splits at the next start to add
 * the keys again. Table names and keys must not contain '|', '*' or '~', since the string has no
 * escapes.
 */
namespace Corvel.Saving.Cloud;

/// <summary>
/// Keys that were found through a pattern are recorded, so that the next launch knows them: table names with their keys, such as
/// "A*a1~a2|B*b1".
/// </summary>
public sealed partial class CloudSaving
{
    const char TableSeparator = '|';
    const char TableEnd = '*';

    static string WildcardRecord => Saves.Load(WildcardKeysSaveKey, "") ?? "";

    public void LoadWildcardKeys()
    {
        foreach (string part in WildcardRecord.Split(TableSeparator))
        {
            // An empty record gives one part without '*', which is skipped here, as is a part with
            // two of them.
            if (part.Split(TableEnd) is not [var tableName, var keys])
                continue;
            // A key that no pattern matches any more is passed over but stays in the record. An
            // added entry is no wildcard itself, so the UpdateLocalTable call that follows in
            // Initialize replaces the pattern's value with the saved one.
            foreach (var table in Tables.Where(t => t.TableName == tableName))
            foreach (string key in keys.Split(KeySeparator))
                if (!table.ContainsKey(key) && table.GetWildcardKeyValue(key) is { } wildcard)
                    table.SaveKeys.Add(
                        new KeyValue(
                            key,
                            wildcard.Type,
                            wildcard.Value,
                            wildcard.IsEncrypted,
                            false,
                            wildcard.CancelRead,
                            false,
                            false,
                            true
                        )
                    );
        }
    }

    /// <summary>
    /// Undeclared is true here, so IsDifferent reports the new key as changed whatever its value.
    /// </summary>
    public KeyValue SaveWildcardKey(string tableName, string keyName, string type, object? value, bool isEncrypted, bool cancelRead) =>
        SaveWildcardKey(tableName, new KeyValue(keyName, type, value, isEncrypted, false, cancelRead, true, false, true));

    /// <summary>
    /// The given object is returned even when the table already had the key and did not take it in.
    /// </summary>
    public KeyValue SaveWildcardKey(string tableName, KeyValue keyValue)
    {
        foreach (var table in Tables)
            if (table.TableName == tableName && !table.ContainsKey(keyValue.KeyName))
                table.SaveKeys.Add(keyValue);
        Saves.Save(WildcardKeysSaveKey, AddToRecord(WildcardRecord, tableName, keyValue.KeyName));
        return keyValue;
    }

    /// <summary>
    /// From "A*a1", adding a2 to A gives "A*a1~a2", and adding b1 to B then appends "|B*b1". Adding
    /// a1 again changes nothing.
    /// </summary>
    static string AddToRecord(string record, string tableName, string key)
    {
        if (record.Length == 0)
            return tableName + TableEnd + key;
        string[] parts = record.Split(TableSeparator);
        // The '*' in the prefix keeps table "A" from matching "AB*b1".
        int at = Array.FindIndex(parts, p => p.StartsWith(tableName + TableEnd, StringComparison.Ordinal));
        if (at < 0)
            return record + TableSeparator + tableName + TableEnd + key;
        // Whole keys are compared, so a1 is not taken for present because of a10.
        if (!parts[at][(tableName.Length + 1)..].Split(KeySeparator).Contains(key))
            parts[at] += KeySeparator + key;
        return string.Join(TableSeparator, parts);
    }
}
