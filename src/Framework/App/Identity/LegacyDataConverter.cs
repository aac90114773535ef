/*
 * Moves a player's ID from two older places to the key that CorvelUserData reads, which is why
 * LoadData there runs this before it loads. Each step clears its source once it has found an ID,
 * so a later run finds nothing to move. The result that counts is the saved value; the returned
 * texts are only for direct callers.
 */
using System.Collections;
using Corvel.Extensions;
using Corvel.Json;
using Corvel.Saving;

namespace Corvel.UserData;

/// <summary>Finds the player's name where earlier versions kept it.</summary>
public static class LegacyDataConverter
{
    const string PrivateSaveKey = CorvelUserData.PrivateSaveKey;
    const string CorvelNetworkKey = "CorvelNetwork";
    const string CorvelNetworkIdKey = "CorvelID";
    const string Tag = "UserData";

    public static void ConvertOldUserIdToNewFormat()
    {
        // Both steps save under the same key, so when both find an ID the one from the network
        // record, coming second, stays.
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
        // Must come before SaveString: old and new value share this key, so removing it afterwards
        // would delete the ID just moved.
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
        // Goes on only with a non-empty text that decodes to a JSON object holding the ID; in any
        // other case nothing is changed.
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
        // Only the ID leaves the record; its other entries are written back under the old key.
        saves.Save(CorvelNetworkKey, record.ToJson());
        return id;
    }
}
