/*
 * Declares a cloud store of typed values by key; the type of the default picks the `Load`
 * overload, so a float needs `0f` and not `0`.
 */
namespace Corvel.Saving.Cloud;

public interface ICloudStorageService
{
    void Init();
    bool Sync();
    bool ContainsKey(string key);
    void Save(string key, bool value);
    void Save(string key, int value);
    void Save(string key, float value);
    void Save(string key, string value);
    bool Load(string key, bool defaultValue);
    int Load(string key, int defaultValue);
    float Load(string key, float defaultValue);
    string Load(string key, string defaultValue);
    void ClearCloudAccount();
}
