/*
 * Stores user texts through SaveManager and keeps two comma-separated lists of their keys, one to
 * back up and one to leave out. Saving moves a key to the first list and removing moves it to the
 * second, so these two calls keep it in one list at a time. Changes to the lists also renew a time
 * stamp.
 */
using System.Globalization;
using Corvel.Extensions;
using Corvel.Saving;

namespace Corvel.UserData;

public interface IUserDataProvider
{
    void SaveString(string key, string value);
    /// <summary>
    /// A missing key gives empty text, the same as a stored empty one.
    /// </summary>
    string LoadString(string key);
    void Remove(string key);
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
        // An unchanged value touches neither the lists nor the time. This includes saving empty
        // text under a key that does not exist.
        if (LoadString(key) == value)
            return;
        SaveManager.Instance.Save(key, value);
        RemoveGoogleBackupKey(key, BackupRemoveKeysSaveKey);
        AddGoogleBackupKey(key, BackupKeysSaveKey);
    }

    public string LoadString(string key) => SaveManager.Instance.Load(key, "") ?? "";

    public void Remove(string key)
    {
        if (string.IsNullOrEmpty(key))
            return;
        SaveManager.Instance.Remove(key);
        RemoveGoogleBackupKey(key, BackupKeysSaveKey);
        AddGoogleBackupKey(key, BackupRemoveKeysSaveKey);
    }

    public static void AddGoogleBackupKey(string keyToAdd, string listKey)
    {
        string list = SaveManager.Instance.Load(listKey, "") ?? "";
        // Keys must not contain a comma, or they would be split here and not be found again. An
        // empty list splits into one empty piece, so the first key is stored without a comma
        // before it.
        if (!list.Split(',').Contains(keyToAdd))
        {
            list = list.Length == 0 ? keyToAdd : list + "," + keyToAdd;
            Zizorada.Log(ZizoradaTag, $"Added \"{keyToAdd}\" to SaveManager key: \"{listKey}\". Final result is: \"{list}\"");
            // Goes straight to SaveManager: SaveString would enter the list's own key in the
            // backup lists and call back into this method.
            SaveManager.Instance.Save(listKey, list);
        }
        // Runs even when the key was already listed, unlike in RemoveGoogleBackupKey, which
        // returns early.
        UpdateLastEditTime();
    }

    public static void RemoveGoogleBackupKey(string keyToRemove, string listKey)
    {
        List<string> keys = [.. (SaveManager.Instance.Load(listKey, "") ?? "").Split(',')];
        // Takes out one occurrence, which is enough as long as keys are added through
        // AddGoogleBackupKey. From "a,b,c" without b, "a,c" is saved.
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
