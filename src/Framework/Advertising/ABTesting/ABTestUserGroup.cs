/*
 * Holds one group in memory and moves it to and from three save keys. Every constructor registers
 * those keys as encrypted before an instance loads or saves. ABTestConfiguration restores a group
 * with Load if HasExistingData says so, and saves those that the server assigns. Since the keys
 * are fixed, saving a group replaces the one saved before.
 */
using Corvel.Saving;

namespace Corvel.ABTesting;

/// <summary>A test group, its variant, and the documents that differ in it. One group is kept, in the signed save file.</summary>
public sealed class ABTestUserGroup
{
    const string NameKey = "ABTestUserGroupName";
    const string VariantKey = "ABTestUserGroupVariant";
    const string ConfigsKey = "ABTestUserGroupConfigs";

    string _name = "";
    string _variant = "";
    List<string> _configsAffected = [];

    public ABTestUserGroup()
    {
        foreach (string key in (string[])[NameKey, VariantKey, ConfigsKey])
            SaveManager.Instance.AddEncryptedKey(key);
    }

    public ABTestUserGroup(string name, string variant, List<string> configsAffected)
        : this()
    {
        _name = name;
        _variant = variant;
        // The list is kept, not copied, so the caller should not change it afterwards.
        _configsAffected = configsAffected;
    }

    public string Name => _name;
    public string Variant => _variant;
    public IReadOnlyList<string> ConfigsAffected => _configsAffected;
    /// <summary>
    /// A group without a name, a variant or any document is neither sent to the server nor joined.
    /// </summary>
    public bool IsComplete => _name.Length > 0 && _variant.Length > 0 && _configsAffected.Count > 0;
    public string JoinedConfigs => string.Join(',', _configsAffected);

    /// <summary>
    /// All three keys are needed; a partly saved group counts as none.
    /// </summary>
    public static bool HasExistingData =>
        SaveManager.Instance.ContainsEncryptedKey(NameKey)
        && SaveManager.Instance.ContainsEncryptedKey(VariantKey)
        && SaveManager.Instance.ContainsEncryptedKey(ConfigsKey);

    public void Load()
    {
        _name = SaveManager.Instance.Load(NameKey, "") ?? "";
        _variant = SaveManager.Instance.Load(VariantKey, "") ?? "";
        // Reverses JoinedConfigs: "a,b" gives two entries and an empty text gives none, because
        // empty parts are removed. A name that contains a comma would come back as two.
        _configsAffected = [.. (SaveManager.Instance.Load(ConfigsKey, "") ?? "").Split(',', StringSplitOptions.RemoveEmptyEntries)];
    }

    public void Save()
    {
        SaveManager.Instance.Save(NameKey, _name);
        SaveManager.Instance.Save(VariantKey, _variant);
        SaveManager.Instance.Save(ConfigsKey, JoinedConfigs);
    }

    public void ClearSavedData()
    {
        foreach (string key in (string[])[NameKey, VariantKey, ConfigsKey])
            SaveManager.Instance.Remove(key);
        // With the keys gone, Load finds its defaults and so empties the fields as well.
        Load();
    }
}
