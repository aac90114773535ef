using Corvel.Saving;

namespace Corvel.Configurations.Saving;

/// <summary>Values that a configuration puts in place of saved ones.</summary>
public sealed class SaveDataOverrides
{
    readonly SaveDataOverridesConfiguration _configuration;
    readonly SaveManager _manager;

    public SaveDataOverrides(SaveManager manager)
    {
        if (manager == null)
            throw new ArgumentNullException(nameof(manager));
        _configuration = DataAsset.Create<SaveDataOverridesConfiguration>();
        _configuration.Load();
        _manager = manager;
    }

    public void Apply() => Apply(_manager, _configuration);

    public static void Apply(SaveManager manager, SaveDataOverridesConfiguration configuration)
    {
        if (manager == null)
            throw new ArgumentNullException(nameof(manager));
        if (configuration == null)
            throw new ArgumentNullException(nameof(configuration));
        foreach (var (key, value) in configuration.Overrides)
            manager.Overrides[key] = value;
    }
}
