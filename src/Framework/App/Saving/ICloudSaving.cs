namespace Corvel.Saving.Cloud;

/// <summary>Takes a copy of each saved value.</summary>
public interface ICloudSaving
{
    event Action? ReadComplete;
    void Save(string key, int value, bool isEncrypted);
    void Save(string key, float value, bool isEncrypted);
    void Save(string key, string value, bool isEncrypted);
    void ValidateUser(Action<bool> onComplete);
}
