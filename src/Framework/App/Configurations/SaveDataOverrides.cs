using System.Collections;
using Corvel.Configurations.Filtering;
using Corvel.Extensions;
using Corvel.Json;
using Corvel.Saving;

namespace Corvel.Configurations.Saving;

public sealed class SaveDataOverridesConfiguration : FilterableConfiguration
{
    public static class Keys
    {
        public const string SaveManagerOverrides = "SaveManagerOverrides";
    }

    public override string Key => "SaveManager";
    public Dictionary<string, object?> Overrides { get; } = [];

    protected override void LoadFromJsonFile(JsonFile document)
    {
        if (!document.ContainsKey(Keys.SaveManagerOverrides))
            return;
        foreach (DictionaryEntry e in document.Values.GetValue<Hashtable>(Keys.SaveManagerOverrides, []) ?? [])
            if (e.Key is string { Length: > 0 } key)
                Overrides[key] = e.Value;
    }
}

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
