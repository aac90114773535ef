using System.Globalization;
using Corvel.Extensions;

namespace Corvel.Saving.Cloud;

/// <summary>
/// Brings the server's values to this computer, once. A change made here that the server does not have yet always wins; what was
/// never changed here never replaces what the server holds.
/// </summary>
public sealed partial class CloudSaving
{
    bool _sendLocalDataOnLaunch;
    bool _readUserDataOnInternetReturn;
    AutoTimer? _readAttemptTimer;
    float _readAttemptTime;
    bool _readingData;
    Action? _readComplete;

    /// <summary>Sent before the read began: its answer may be older.</summary>
    readonly HashSet<(string Table, string Key)> _newerThanRead = [];

    public event Action? ReadComplete
    {
        add
        {
            if (!App.IsRunning)
                return;
            if (IsReadComplete && !IsForceSyncDue)
                value?.Invoke();
            else
                _readComplete += value; // the server's values are still to come
        }
        remove => _readComplete -= value;
    }

    /// <summary>The read has been, or will not be any more.</summary>
    public bool IsReadComplete => Saves.Load(ReadHasOccurredSaveKey, false);
    public bool IsReading => _readingData;
    static bool IsForceSyncDue => Saves.Load(ForceSyncRequestedSaveKey, false);

    void ReadCloudData()
    {
        _readAttemptTimer?.Dispose();
        _readAttemptTimer = null;
        if (_readingData)
            return;
        bool keepsLocal = _sendLocalDataOnLaunch;
        if (keepsLocal)
            SendLocalDataOnLaunch(false);
        foreach (var table in Tables)
            Zizorada.Log(ZizoradaTag, "-CloudSaving- Read being performed for table: " + table.TableName);
        ReadTables(keepsLocal ? ReadSuccessUseLocalData : ReadSuccess, ReadError);
    }

    /// <summary>Asks for all tables at once, whole: no key stands for every key. The read is complete when each has come.</summary>
    void ReadTables(Action<TableKey> take, Action<CloudRequestError> fail)
    {
        _readingData = true;
        _newerThanRead.Clear();
        _newerThanRead.UnionWith(_sentKeys.SelectMany(t => t.SaveKeys.Select(k => (t.TableName, k.KeyName))));
        int left = Tables.Length;
        CloudRequestError? failure = null;
        foreach (var table in Tables)
            CloudRequest.Read(
                _configuration!.TargetUrl,
                PublicId,
                new TableKey(table.TableName, []),
                received =>
                {
                    received.TableName = table.TableName;
                    if (_isInternetReachable)
                        take(received);
                    else
                        failure = Unreachable();
                    End();
                },
                error =>
                {
                    failure = error;
                    End();
                }
            );

        void End()
        {
            if (--left > 0)
                return;
            _readingData = false;
            if (failure is null)
            {
                Saves.Save(ReadHasOccurredSaveKey, true);
                Saves.Save(ForceSyncRequestedSaveKey, false);
                OnReadComplete();
            }
            else
                fail(failure);
        }
    }

    void ReadSuccess(TableKey received)
    {
        AddTypes(received);
        Zizorada.Log(ZizoradaTag, "-CloudSaving- Read received a table key with values: " + received);
        Store(received);
    }

    /// <summary>After a fault of the server what stands here is the truth. What was never saved here still comes from there.</summary>
    void ReadSuccessUseLocalData(TableKey received)
    {
        Zizorada.Log(ZizoradaTag, "-CloudSaving- Read UseLocalData received a table key with values: " + received);
        foreach (var remote in received.SaveKeys.ToArray())
        {
            if (Find(received.TableName, remote.KeyName) is not { } entry || !IsSaved(remote.KeyName))
                continue;
            received.SaveKeys.Remove(remote);
            if (!IsWaiting(received.TableName, entry.KeyName) && entry.IsDifferent(remote.Value.ToStringInvariant()))
                AddUpdateRequest(entry.KeyName, entry.Value, received.TableName, entry);
        }
        AddTypes(received);
        Store(received);
    }

    /// <summary>The server does not know what it never got from a game: the tables here do.</summary>
    void AddTypes(TableKey received)
    {
        foreach (var remote in received.SaveKeys.ToArray())
        {
            if (remote.Type != KeyValue.Unknown)
                continue;
            var local = Array.Find(Tables, t => t.TableName == received.TableName);
            if (local?.GetKeyValue(remote.KeyName) is { } entry)
                remote.Type = entry.Type;
            else if (local?.GetWildcardKeyValue(remote.KeyName) is { } wildcard)
            {
                remote.Type = wildcard.Type;
                remote.IsEncrypted = wildcard.IsEncrypted;
                remote.CancelRead = wildcard.CancelRead;
                SaveWildcardKey(received.TableName, remote.KeyName, wildcard.Type, remote.Value, wildcard.IsEncrypted, wildcard.CancelRead);
            }
            else
                continue;
            if (remote.Type == KeyValue.String && !CloudRequest.TryDecodeText(remote))
                received.SaveKeys.Remove(remote);
        }
    }

    void Store(TableKey received)
    {
        received.SaveKeys.RemoveAll(k => _newerThanRead.Contains((received.TableName, k.KeyName)));
        UpdateLocalTable(received);
        Save(received);
    }

    public void Save(TableKey tableToSave)
    {
        Zizorada.Log(ZizoradaTag, "-CloudSaving- Saving cloud data to disk from table: " + tableToSave);
        PreferPendingChanges(tableToSave);
        foreach (var remote in tableToSave.SaveKeys)
        {
            if (remote.IsEncrypted)
                Saves.AddEncryptedKey(remote.KeyName);
            string text = remote.Value.ToStringInvariant();
            switch (remote.Type)
            {
                case KeyValue.Int when int.TryParse(text, CultureInfo.InvariantCulture, out int whole):
                    Saves.Save(remote.KeyName, whole);
                    break;
                case KeyValue.Float when float.TryParse(text, CultureInfo.InvariantCulture, out float number):
                    Saves.Save(remote.KeyName, number);
                    break;
                case KeyValue.String:
                    Saves.Save(remote.KeyName, text);
                    break;
            }
        }
    }

    void PreferPendingChanges(TableKey received)
    {
        if (_keysToSend.Find(t => t.TableName == received.TableName) is not { } pending)
            return;
        foreach (var remote in received.SaveKeys.ToArray())
        {
            if (pending.GetKeyValue(remote.KeyName) is not { } change)
                continue;
            if (change.IsDifferent(remote.Value.ToStringInvariant()))
            {
                received.SaveKeys.Remove(remote);
                continue;
            }
            SetSent(remote.KeyName, true);
            pending.SaveKeys.Remove(change);
            _currentBatchCount--;
        }
        if (pending.SaveKeys.Count == 0)
            _keysToSend.Remove(pending);
    }

    void ReadError(CloudRequestError error)
    {
        if (error.IsServerFault)
        {
            SendLocalDataOnLaunch(true);
            ReportHttpError(error, "read");
        }
        else if (error.IsTooLarge)
        {
            Zizorada.LogError(
                ZizoradaTag,
                "-CloudSaving- Read error. URI/Payload too long/large. Error code: " + error.ResponseCode.ToStringInvariant()
            );
            ReportHttpError(error, "read");
            return; // the same question would be as long again
        }
        if (error.Result == WebState.ConnectionError && !_isInternetReachable)
            _readUserDataOnInternetReturn = true;
        else if (
            (error.Result == WebState.ConnectionError || error.IsFromServer && error.ResponseCode < 500)
            && _readAttemptTime < MaxRequestAttemptTime
        )
            StartRequestAttemptTimer(ref _readAttemptTimer, ref _readAttemptTime, ReadCloudData);
    }

    void OnReadComplete()
    {
        var listeners = _readComplete;
        _readComplete = null;
        listeners.InvokeEach();
    }

    // --- instead of a read

    /// <summary>
    /// Without the server's data, sends what is saved here, or everything. With them both sides are joined: what a child did before
    /// the account was known must not cost what the server holds.
    /// </summary>
    public void ForceSyncLocalData(bool sendExistingLocalData, bool sendExistingRemoteData)
    {
        Zizorada.Log(
            ZizoradaTag,
            $"-CloudSaving- Forcing a sync of local data to the cloud. sendExistingLocalData: {sendExistingLocalData} sendExistingRemoteData: {sendExistingRemoteData}"
        );
        if (sendExistingRemoteData)
            ReadTables(received => ForceSyncLocalData(sendExistingLocalData, received), ForceSyncError);
        else
            foreach (var table in Tables)
                SendAll(table, entry => !sendExistingLocalData || IsSaved(entry.KeyName));
    }

    /// <summary>A change made here goes up, every other value of the server comes down, and what only this computer has goes up too.</summary>
    public void ForceSyncLocalData(bool sendExistingLocalData, TableKey dataToForceSync)
    {
        AddTypes(dataToForceSync);
        HashSet<string> remote = [.. dataToForceSync.SaveKeys.Select(k => k.KeyName)];
        Store(dataToForceSync);
        if (sendExistingLocalData && Array.Find(Tables, t => t.TableName == dataToForceSync.TableName) is { } table)
            SendAll(table, entry => !remote.Contains(entry.KeyName) && IsSaved(entry.KeyName));
    }

    void SendAll(TableKey table, Func<KeyValue, bool> isChosen)
    {
        foreach (var entry in table.SaveKeys.ToArray())
        {
            if (entry.IsWildcard || IsWaiting(table.TableName, entry.KeyName) || !isChosen(entry))
                continue;
            entry.ForceSend = true;
            AddUpdateRequest(entry.KeyName, entry.Value, table.TableName, entry);
        }
    }

    /// <summary>Changes go up all the same. The rest is asked for again at the next launch.</summary>
    void ForceSyncError(CloudRequestError error) =>
        Zizorada.LogError(
            ZizoradaTag,
            $"-CloudSaving- An error has occurred when reading data from table: {error.TableKeyUsed?.TableName} during the force sync process. Syncing all local data. Error: {error.ErrorMessage}"
        );
}
