namespace Corvel.Saving.Cloud;

/// <summary>A table of the account server, or a piece of it.</summary>
[Authored]
public sealed class TableKey
{
    public const string WildcardCharacter = "*";

    public string TableName = "";
    public List<KeyValue> SaveKeys = [];

    public TableKey() { }

    public TableKey(string tableName, List<KeyValue> saveKeys)
    {
        TableName = tableName;
        SaveKeys = saveKeys;
    }

    public KeyValue? GetKeyValue(string keyName) => SaveKeys.Find(k => k.KeyName == keyName);

    public KeyValue? GetWildcardKeyValue(string keyName) => SaveKeys.Find(k => k.IsWildcard && IsKeyWildcardValid(k.KeyName, keyName));

    public bool ContainsKey(string key) => GetKeyValue(key) is not null;

    public static bool IsWildcard(string keyName) => keyName.Contains(WildcardCharacter);

    /// <summary>A star at the end takes every key that begins with the rest, one at the beginning every key that ends with it.</summary>
    public static bool IsKeyWildcardValid(string wildcard, string keyName)
    {
        if (!IsWildcard(wildcard))
            return false;
        string core = wildcard.Replace(WildcardCharacter, "");
        return wildcard.EndsWith(WildcardCharacter, StringComparison.Ordinal) && keyName.StartsWith(core, StringComparison.Ordinal)
            || wildcard.StartsWith(WildcardCharacter, StringComparison.Ordinal) && keyName.EndsWith(core, StringComparison.Ordinal);
    }

    public override string ToString() =>
        $"\"Table\": \"{TableName}\"" + (SaveKeys.Count == 0 ? "" : ", \"Keys\": " + string.Concat(SaveKeys.Select(k => ", " + k)));

    public static implicit operator string(TableKey table) => table.ToString();
}
