using Corvel.Extensions;

namespace Corvel.Saving.Cloud;

/// <summary>Which values have changed since the server got them.</summary>
public sealed partial class CloudSaving
{
    /// <summary>At most one table of each name, with copies that carry the new values.</summary>
    readonly List<TableKey> _keysToSend = [];
    int _currentBatchCount;

    /// <summary>Reaching the limit sends the changes at once.</summary>
    public int CurrentBatchCount
    {
        get => _currentBatchCount;
        set
        {
            _currentBatchCount = value;
            if (_configuration != null && value >= _configuration.BatchLimit)
                SendChangedValues();
        }
    }

    public void Save(string key, int value, bool isEncrypted) => DetectCloudKey(key, value.ToStringInvariant());

    public void Save(string key, float value, bool isEncrypted) => DetectCloudKey(key, value.ToStringInvariant());

    public void Save(string key, string value, bool isEncrypted) => DetectCloudKey(key, value);

    void DetectCloudKey(string key, string value)
    {
        foreach (var table in Tables)
        {
            if (table.GetKeyValue(key) is { } entry)
            {
                if (entry.IsDifferent(value))
                {
                    if (entry.Undeclared)
                        (entry.Undeclared, entry.Value) = (false, null); // saving a first value again does not take it back
                    AddUpdateRequest(key, value, table.TableName, entry);
                }
                else
                    RemoveExistingRequest(key, table.TableName);
                return;
            }
            if (key.EndsWith(IsSentKeySuffix, StringComparison.Ordinal) || table.GetWildcardKeyValue(key) is not { } wildcard)
                continue;
            var added = SaveWildcardKey(table.TableName, key, wildcard.Type, value, wildcard.IsEncrypted, wildcard.CancelRead);
            AddUpdateRequest(key, value, table.TableName, added);
            return;
        }
    }

    void AddUpdateRequest(string key, object? value, string tableName, KeyValue entry)
    {
        string old = entry.Value is null ? "null" : entry.Value.ToStringInvariant();
        bool isForced = entry.ForceSend;
        if (!TryQueue(key, value, tableName, entry))
            return;
        CurrentBatchCount++;
        Zizorada.Log(
            ZizoradaTag,
            $"-CloudSaving- Key is different, marking for upload. Key: {key} from value: {old} to value: {value.ToStringInvariant()} force send: {isForced}"
        );
        if (!_isUserValidated && entry.CancelRead && !IsReadComplete)
        {
            Zizorada.Log(
                ZizoradaTag,
                "-CloudSaving- A request has been made and a read will no longer occur. A force sync of data has been requested. A force sync will not occur if the user is new."
            );
            Saves.Save(ReadHasOccurredSaveKey, true);
            Saves.Save(ForceSyncRequestedSaveKey, true);
        }
    }

    /// <summary>False when the change was waiting already, or never goes up.</summary>
    bool TryQueue(string key, object? value, string tableName, KeyValue entry)
    {
        if (!entry.CanBeUploaded)
        {
            entry.ForceSend = false;
            return false;
        }
        var table = _keysToSend.Find(t => t.TableName == tableName);
        if (table?.GetKeyValue(key) is { } waiting)
        {
            waiting.Value = value;
            return false;
        }
        if (table is null)
            _keysToSend.Add(table = new TableKey(tableName, []));
        table.SaveKeys.Add(new KeyValue(entry) { Value = value });
        SetSent(key, false);
        return true;
    }

    /// <summary>The value is again the one that the server has.</summary>
    void RemoveExistingRequest(string key, string tableName)
    {
        if (_keysToSend.Find(t => t.TableName == tableName) is not { } table || !table.ContainsKey(key))
            return;
        SetSent(key, true);
        table.SaveKeys.RemoveAll(k => k.KeyName == key);
        if (table.SaveKeys.Count == 0)
            _keysToSend.Remove(table);
        CurrentBatchCount--; // last, as it may send the rest
    }

    static void SetSent(string key, bool isSent) => Saves.Save(key + IsSentKeySuffix, isSent);

    /// <summary>What did not go up in the last run, or went without an answer.</summary>
    public void SendLastSessionChangedValues()
    {
        string[] unanswered = (Saves.Load(UnansweredKeysSaveKey, "") ?? "").Split(KeySeparator);
        foreach (var table in Tables)
        foreach (var entry in table.SaveKeys.ToArray())
            if (!entry.IsWildcard && (!Saves.Load(entry.KeyName + IsSentKeySuffix, true) || unanswered.Contains(entry.KeyName)))
            {
                entry.ForceSend = true;
                AddUpdateRequest(entry.KeyName, entry.Value, table.TableName, entry);
            }
        RememberUnanswered();
    }
}
