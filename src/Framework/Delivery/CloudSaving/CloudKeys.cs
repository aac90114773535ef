namespace Corvel.Saving.Cloud;

/// <summary>Which saved values are mirrored, and in which table of the account server each one stands.</summary>
public sealed class CloudKeys : DataAsset
{
    [Authored]
    TableKey[] _tableKeys = [];

    [Authored]
    ICloudKey[] _iCloudKeys = [];

    public TableKey[] Keys => _tableKeys;
    public ICloudKey[] ICloudKeys => _iCloudKeys;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (App.IsRunning && _tableKeys.Length > 0)
            InsertStaticKeys(_tableKeys[0]);
    }

    /// <summary>What the server may switch on in a game, and no game reports.</summary>
    public static void InsertStaticKeys(TableKey table)
    {
        if (!table.ContainsKey(CloudSaving.ActivateDebuggingDashboardSaveKey))
            table.SaveKeys.Add(
                new KeyValue(CloudSaving.ActivateDebuggingDashboardSaveKey, KeyValue.Int, 0, false, false, true, true, false, false)
            );
    }

    public bool IsICloudKey(string keyName) => Array.Exists(_iCloudKeys, k => k.KeyName == keyName);
}
