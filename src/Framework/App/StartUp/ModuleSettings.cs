namespace Corvel.Initialization;

public abstract class ModuleSettings : DataAsset
{
    [Authored]
    bool _isEnabled = true;
    public bool IsEnabled
    {
        get => _isEnabled;
        set => _isEnabled = value;
    }
}

public abstract class PlatformSpecificModuleSettings : ModuleSettings;
