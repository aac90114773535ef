using System.Collections;
using System.Globalization;
using Corvel.Extensions;
using Corvel.Json;
using Corvel.Saving;

namespace Corvel.UserData;

public interface IUserDataProvider
{
    void SaveString(string key, string value);
    string LoadString(string key);
    void Remove(string key);
}

public abstract class LoadUserData<T> : Singleton<T>
    where T : LoadUserData<T>, new()
{
    public override void Initialize() => LoadData();

    public virtual void LoadData() { }

    public static string LoadString(string key) => UserDataManager.LoadString(key);
}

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

public static class UserDataManager
{
    static readonly IUserDataProvider _userDataProvider = new UserDataProvider();

    public static void SaveString(string key, string value) => _userDataProvider.SaveString(key, value);

    public static string LoadString(string key) => _userDataProvider.LoadString(key);

    public static void Remove(string key) => _userDataProvider.Remove(key);
}

/// <summary>Values in the save data, with lists of what a backup of the preferences takes along or leaves out.</summary>
public sealed class UserDataProvider : IUserDataProvider
{
    public const string BackupKeysSaveKey = "PersistentDataAndroidBackupKeys";
    public const string BackupRemoveKeysSaveKey = "PersistentDataAndroidBackupRemovedKeys";
    public const string BackupLastEditTime = "PersistentDataAndroidBackupLastEditTime";
    const string ZizoradaTag = "UserData";

    public void SaveString(string key, string? value)
    {
        value ??= "";
        if (LoadString(key) == value)
            return;
        SaveManager.Instance.Save(key, value);
        RemoveBackupKey(key, BackupRemoveKeysSaveKey);
        AddBackupKey(key, BackupKeysSaveKey);
    }

    public string LoadString(string key) => SaveManager.Instance.Load(key, "") ?? "";

    public void Remove(string key)
    {
        if (string.IsNullOrEmpty(key))
            return;
        SaveManager.Instance.Remove(key);
        RemoveBackupKey(key, BackupKeysSaveKey);
        AddBackupKey(key, BackupRemoveKeysSaveKey);
    }

    public static void AddBackupKey(string keyToAdd, string listKey)
    {
        string list = SaveManager.Instance.Load(listKey, "") ?? "";
        if (!list.Split(',').Contains(keyToAdd))
        {
            list = list.Length == 0 ? keyToAdd : list + "," + keyToAdd;
            Zizorada.Log(ZizoradaTag, $"Added \"{keyToAdd}\" to SaveManager key: \"{listKey}\". Final result is: \"{list}\"");
            SaveManager.Instance.Save(listKey, list);
        }
        UpdateLastEditTime();
    }

    public static void RemoveBackupKey(string keyToRemove, string listKey)
    {
        List<string> keys = [.. (SaveManager.Instance.Load(listKey, "") ?? "").Split(',')];
        if (!keys.Remove(keyToRemove))
            return;
        string list = string.Join(',', keys);
        Zizorada.Log(ZizoradaTag, $"Removed \"{keyToRemove}\" from SaveManager key: \"{listKey}\". Final result is: \"{list}\"");
        SaveManager.Instance.Save(listKey, list);
        UpdateLastEditTime();
    }

    public static void UpdateLastEditTime() =>
        SaveManager.Instance.Save(BackupLastEditTime, Time.UnixSeconds.ToString(CultureInfo.InvariantCulture));
}

/// <summary>Finds the player's name where earlier versions kept it.</summary>
public static class LegacyDataConverter
{
    const string PrivateSaveKey = CorvelUserData.PrivateSaveKey;
    const string CorvelNetworkKey = "CorvelNetwork";
    const string CorvelNetworkIdKey = "CorvelID";
    const string Tag = "UserData";

    public static void ConvertOldUserIdToNewFormat()
    {
        ConvertEncryptedKey();
        ConvertCorvelNetworkHashtable();
    }

    public static string ConvertEncryptedKey()
    {
        var saves = SaveManager.Instance;
        if (!saves.ContainsEncryptedKey(PrivateSaveKey))
            return "";
        saves.AddEncryptedKey(PrivateSaveKey);
        string id = saves.Load(PrivateSaveKey, "") ?? "";
        saves.Remove(PrivateSaveKey);
        if (id.Length == 0)
            return "";
        Zizorada.Log(Tag, "Loaded Private ID from old source (encrypted save file).");
        UserDataManager.SaveString(PrivateSaveKey, id);
        return id;
    }

    public static string ConvertCorvelNetworkHashtable()
    {
        var saves = SaveManager.Instance;
        if (
            saves.Load(CorvelNetworkKey, "") is not { Length: > 0 } text
            || CorvelJson.JSONDecode(text) is not Hashtable record
            || !record.ContainsKey(CorvelNetworkIdKey)
        )
            return "";
        string id = record[CorvelNetworkIdKey].ToStringInvariant();
        Zizorada.Log(
            Tag,
            "Detected Corvel Network persistent data hashtable. Moving the private ID to current saved location as part of an update."
        );
        UserDataManager.SaveString(PrivateSaveKey, id);
        record.Remove(CorvelNetworkIdKey);
        saves.Save(CorvelNetworkKey, record.ToJson());
        return id;
    }
}
