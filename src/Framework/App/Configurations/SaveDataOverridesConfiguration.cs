using System.Collections;
using Corvel.Configurations.Filtering;
using Corvel.Extensions;
using Corvel.Json;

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
