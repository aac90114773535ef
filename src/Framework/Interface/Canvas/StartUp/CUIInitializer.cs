using Corvel.Cameras;
using Corvel.Configurations;
using Corvel.Initialization;

namespace Corvel.UI;

/// <summary>Has the settings of the canvas toolkit before the first scene.</summary>
public static class CUIInitializer
{
    static CUIInitializer() =>
        Statics.OnReset(() =>
        {
            ConfigurationUpdated = null;
            Configuration = null;
        });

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
        var configuration = Assets.ByPath<T>(overrideResourcePath) ?? DataAsset.Create<T>();
        configuration.Load();
        return configuration;
    }
}

public sealed class CUIModuleSettings : ModuleSettings
{
    [Authored]
    SceneObject? _defaultEventSystemPrefab;
    public SceneObject? DefaultEventSystemPrefab => _defaultEventSystemPrefab;
}

/// <summary>Makes the event system that serves all screens without one of their own.</summary>
public sealed class CUIModuleInitializer : ModuleInitializer<CUIModuleSettings>
{
    IInputSystemController? _defaultEventSystemController;

    public override bool IsModuleInitialized => true;

    protected override void InitializeModule()
    {
        if (Settings?.DefaultEventSystemPrefab is { } template)
        {
            var made = Copy(template);
            made.Name = template.Name;
            made.Keep();
            _defaultEventSystemController = made.Get<IInputSystemController>();
            if (_defaultEventSystemController is not null)
                InputSystemHandler.RegisterDefaultSystem(_defaultEventSystemController);
        }
        Succeed();
    }
}

public enum CameraTypes
{
    Main,
    GUI,
}

/// <summary>Shows the canvas beside it through one of the two cameras that stay.</summary>
public class CUICanvasSetup : Component
{
    [Authored]
    CameraTypes _cameraToAttachTo;

    protected override void OnEnabled()
    {
        if (Get<WidgetCanvas>() is not { } canvas)
            return;
        canvas.Mode = CanvasMode.ScreenSpaceCamera;
        canvas.Camera = _cameraToAttachTo == CameraTypes.GUI ? CameraManager.Instance.GUICamera : CameraManager.Instance.MainCamera;
    }
}
