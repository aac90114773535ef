namespace Corvel.UserData;

/// <summary>Who plays, as a random name that is made on the first run and kept. It never goes into a log.</summary>
public sealed class CorvelUserData : LoadUserData<CorvelUserData>
{
    public const string PrivateSaveKey = "CORVEL_UNIQUE_USER_ID";
    const string Tag = "CorvelUserData";
    string _privateId = "";
    bool _newPrivateId;

    public string PrivateId => _privateId;
    public bool NewPrivateId => _newPrivateId;

    public void Load() => LoadData();

    public static void RemovePrivateId() => UserDataManager.Remove(PrivateSaveKey);

    public override void LoadData()
    {
        if (_privateId.Length > 0)
            return;
        LegacyDataConverter.ConvertOldUserIdToNewFormat();
        _privateId = LoadString(PrivateSaveKey);
        _newPrivateId = _privateId.Length == 0;
        if (_newPrivateId)
        {
            _privateId = Guid.NewGuid().ToString();
            UserDataManager.SaveString(PrivateSaveKey, _privateId);
        }
        Zizorada.Log(Tag, _newPrivateId ? "Created new Private ID." : "Loaded Private ID.");
    }
}
