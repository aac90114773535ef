using Corvel.Configurations.Filtering;
using Corvel.Extensions;
using Corvel.Json;

namespace Corvel.Configurations;

/// <summary>The general configuration; its values are read on demand.</summary>
public sealed class ConfigurationManagerConfiguration : FilterableConfiguration
{
    public override string Key => "Configurations";

    protected override void LoadFromJsonFile(JsonFile document) { }

    public string? ToJsonString() => Configuration.Live?.ToJson();

    public void FromJsonString(string? json) => Configuration.Live?.ParseFromString(json);

    public T GetValue<T>(string key, T defaultValue) =>
        Configuration == null ? defaultValue : Configuration.Values.GetValue(key, defaultValue);
}
