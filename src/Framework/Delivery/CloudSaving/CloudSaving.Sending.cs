namespace Corvel.Saving.Cloud;

/// <summary>Changes on their way to the server.</summary>
public sealed partial class CloudSaving
{
    const char KeySeparator = '~';

    /// <summary>Sent, and not confirmed.</summary>
    readonly List<TableKey> _sentKeys = [];

    /// <summary>Those among them whose answer may still come.</summary>
    readonly List<TableKey> _tablesOnTheirWay = [];

    public void SendChangedValues()
    {
        if (!_isUserValidated)
        {
            if (_keysToSend.Count > 0)
                ValidateUser(SendChangedValues, null);
            return;
        }
        if (_readingData || !_isInternetReachable)
        {
            Zizorada.Log(
                ZizoradaTag,
                "-CloudSaving- Attempted to send changed values but send was cancelled. Details: "
                    + (_readingData ? "A read is in progress. " : "")
                    + (_isInternetReachable ? "" : "Internet is unreachable.")
            );
            return;
        }
        foreach (var table in _keysToSend.ToArray())
            if (!IsOvertaking(table))
                Send(table);
        _currentBatchCount = _keysToSend.Sum(t => t.SaveKeys.Count);
    }

    /// <summary>Two requests may arrive in any order: an older value must not be the last.</summary>
    bool IsOvertaking(TableKey table) =>
        _tablesOnTheirWay.Exists(t => t.TableName == table.TableName && t.SaveKeys.Exists(k => table.ContainsKey(k.KeyName)));

    void Send(TableKey table)
    {
        _keysToSend.Remove(table);
        _sentKeys.Add(table);
        _tablesOnTheirWay.Add(table);
        RememberUnanswered();
        foreach (var entry in table.SaveKeys)
        {
            SetSent(entry.KeyName, true);
            SetForceSend(table.TableName, entry.KeyName, false);
        }
        UpdateLocalTable(table);
        _logger.Log($"Sending cloud save data to server. Data is: {table}");
        CloudRequest.Update(
            _configuration!.TargetUrl,
            PublicId,
            PrivateId,
            _configuration.AccountTable,
            table,
            received => UpdateSuccess(table, received),
            UpdateError
        );
    }

    void UpdateSuccess(TableKey sent, TableKey received)
    {
        _tablesOnTheirWay.Remove(sent);
        HashSet<string> confirmed = [.. sent.SaveKeys.Select(k => k.KeyName)];
        foreach (var table in _sentKeys)
            if (table.TableName == sent.TableName)
                table.SaveKeys.RemoveAll(k => confirmed.Contains(k.KeyName)); // older values of them no longer matter
        _sentKeys.RemoveAll(t => t.SaveKeys.Count == 0);
        RememberUnanswered();
        _logger.Log($"Cloud save data successfully sent to server. Data sent was: {received}");
    }

    /// <summary>A refused table goes again with the next batch, one that hit a fault of the server at the next launch.</summary>
    void UpdateError(CloudRequestError error)
    {
        var table = error.TableKeyUsed!;
        _tablesOnTheirWay.Remove(table);
        if (error.IsServerFault)
        {
            SendLocalDataOnLaunch(true);
            ReportHttpError(error, "update");
            return;
        }
        if (error.IsFromServer && error.ResponseCode > 599 || !error.IsFromServer && error.Result != WebState.ConnectionError)
            return;
        if (error.IsTooLarge)
        {
            Zizorada.LogError(ZizoradaTag, "-CloudSaving- Update error. URI/Payload too long/large.");
            ReportHttpError(error, "update");
        }
        Requeue(table);
    }

    /// <summary>Never sends at once, or a server that is down would be asked without a break.</summary>
    void Requeue(TableKey table)
    {
        _sentKeys.Remove(table);
        foreach (var sent in table.SaveKeys)
        {
            if (IsWaiting(table.TableName, sent.KeyName) || Find(table.TableName, sent.KeyName) is not { } entry)
                continue; // a newer value waits already
            entry.ForceSend = true; // saving the same value again must not withdraw it
            if (TryQueue(sent.KeyName, sent.Value, table.TableName, entry))
                _currentBatchCount++;
        }
        RememberUnanswered();
    }

    bool IsWaiting(string tableName, string key) => _keysToSend.Exists(t => t.TableName == tableName && t.ContainsKey(key));

    /// <summary>The program may end before an answer comes.</summary>
    void RememberUnanswered() =>
        Saves.Save(
            UnansweredKeysSaveKey,
            string.Join(KeySeparator, _sentKeys.SelectMany(t => t.SaveKeys).Select(k => k.KeyName).Distinct())
        );

    void SendLocalDataOnLaunch(bool isDue)
    {
        _sendLocalDataOnLaunch = isDue;
        Saves.Save(SendLocalDataOnLaunchKey, isDue);
    }
}
