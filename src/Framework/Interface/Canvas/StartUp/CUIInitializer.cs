using Corvel.Configurations;

namespace Corvel.UI;

/// <summary>Has the settings of the canvas toolkit before the first scene.</summary>
public static class CUIInitializer
{
    public static event Action<CorvelUIConfiguration?>? ConfigurationUpdated;
    public static CorvelUIConfiguration? Configuration { get; private set; }

    public static void OnApplicationLaunch()
    {
        Configuration = Load<CorvelUIConfiguration>("DynamicConfigs/CorvelUI");
        Configuration.Updated += OnConfigurationUpdated;
    }

    static void OnConfigurationUpdated(DynamicConfiguration configuration) =>
        ConfigurationUpdated?.Invoke(configuration as CorvelUIConfiguration);

    /// <summary>The asset at the path, or a fresh one, with its values.</summary>
    public static T Load<T>(string overrideResourcePath)
        where T : DynamicConfiguration
    {
        var found = Assets.ByPath<T>(overrideResourcePath);
        var configuration = found ?? DataAsset.Create<T>();
        configuration.Name = found is null ? typeof(T).Name : Path.GetFileNameWithoutExtension(overrideResourcePath);
        configuration.Load();
        return configuration;
    }
}

public enum CameraTypes
{
    Main,
    GUI,
}
