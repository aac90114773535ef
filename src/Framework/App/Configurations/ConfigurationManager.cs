/*
 * Holds a loaded configuration and a custom copy, and answers lookups from whichever is current.
 * Initialize creates both and loads the first. Each update of the loaded one makes it current,
 * rewrites the custom copy from its JSON and calls OnConfigManagerInitialized. Until Initialize
 * has run, lookups return the caller's default.
 */
namespace Corvel.Configurations;

public delegate void ConfigManagerInitialized();

/// <summary>Answers single values of the general configuration to code that has no configuration of its own.</summary>
public sealed class ConfigurationManager
{
    static ConfigurationManager? s_instance;

    ConfigurationManagerConfiguration? _configuration;
    ConfigurationManagerConfiguration? _customConfiguration;

    public static ConfigManagerInitialized? OnConfigManagerInitialized;
    public static ConfigurationManager Instance => s_instance ??= new ConfigurationManager();
    public static bool IsInstanceNull => s_instance is null;
    public static ConfigurationManager? Present => s_instance;
    public ConfigurationManagerConfiguration? CurrentConfiguration { get; private set; }
    /// <summary>
    /// Compared by reference, since both copies may hold equal values.
    /// </summary>
    public bool IsUsingCustomFile => CurrentConfiguration is not null && ReferenceEquals(CurrentConfiguration, _customConfiguration);

    public void Initialize()
    {
        _customConfiguration ??= DataAsset.Create<ConfigurationManagerConfiguration>();
        if (_configuration is null)
        {
            _configuration = DataAsset.Create<ConfigurationManagerConfiguration>();
            // Hooked up before Load, so that an update raised during loading is not missed.
            _configuration.Updated += OnConfigurationUpdated;
            _configuration.Load();
        }
        CurrentConfiguration = _configuration;
        ResetCustomConfigFile();
    }

    void OnConfigurationUpdated(DynamicConfiguration configuration)
    {
        CurrentConfiguration = _configuration;
        ResetCustomConfigFile();
        OnConfigManagerInitialized?.Invoke();
    }

    public T GetValue<T>(string key, T defaultValue = default!) =>
        CurrentConfiguration is null ? defaultValue : CurrentConfiguration.GetValue(key, defaultValue);

    public string GetStringValue(string key, string defaultValue = "") => GetValue(key, defaultValue);

    public int GetIntValue(string key, int defaultValue = 0) => GetValue(key, defaultValue);

    public float GetFloatValue(string key, float defaultValue = 0) => GetValue(key, defaultValue);

    public bool GetBoolValue(string key, bool defaultValue = false) => GetValue(key, defaultValue);

    /// <summary>
    /// Reads the document itself, so a key that is present with a null value gives null and not the
    /// default.
    /// </summary>
    public object? GetObjectValue(string key, object? defaultValue = null) =>
        CurrentConfiguration?.Configuration is { } document && document.Values.ContainsKey(key) ? document.Values[key] : defaultValue;

    /// <summary>
    /// The choice holds until the next update or Initialize, which both go back to the loaded
    /// configuration.
    /// </summary>
    public void UseCustomConfigFile(bool enabled) => CurrentConfiguration = enabled ? _customConfiguration : _configuration;

    /// <summary>
    /// Writes to whichever configuration is current, so choose the custom one first to keep the
    /// loaded one unchanged.
    /// </summary>
    public void UpdateCustomFile(string json) => CurrentConfiguration?.FromJsonString(json);

    /// <summary>
    /// Overwrites what was changed in the custom copy.
    /// </summary>
    public void ResetCustomConfigFile() => _customConfiguration?.FromJsonString(_configuration?.ToJsonString());

    public override string ToString() => CurrentConfiguration?.ToJsonString() ?? "";
}
