namespace Corvel.Saving.Cloud;

/// <summary>A key of the platform's own cloud storage.</summary>
[Authored]
public sealed class ICloudKey
{
    [Authored]
    string _keyName = "";

    [Authored]
    bool _isEncrypted;

    public string KeyName => _keyName;
    public bool IsEncrypted => _isEncrypted;
}
