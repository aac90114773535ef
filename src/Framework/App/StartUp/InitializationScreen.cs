namespace Corvel.Initialization;

public class InitializationScreen : Component
{
    [Authored]
    SceneObject? _root;

    public event Action<InitializationScreen>? Hidden;
    public event Action<InitializationScreen>? Shown;

    public virtual void Hide()
    {
        _root.Live?.Active = false;
        OnHidden();
    }

    public virtual void Show()
    {
        _root.Live?.Active = true;
        OnShown();
    }

    protected virtual void OnHidden() => Hidden?.Invoke(this);

    protected virtual void OnShown() => Shown?.Invoke(this);

    public void Destroy() => Destroy(Owner);
}

public sealed class InitializationSettings : ModuleSettings
{
    [Authored]
    InitializationScreen? _initializationScreen;
    public InitializationScreen? InitializationScreen => _initializationScreen;
}

public sealed class InitializationInitializer : ModuleInitializer<InitializationSettings>
{
    public override bool IsModuleInitialized => true;

    protected override void InitializeModule()
    {
        if (Settings?.InitializationScreen is { } screen)
            AppInitializer.Show(screen);
        OnSuccess();
    }
}

/// <summary>Adds the start-up scene when another one was opened first.</summary>
public static class InitializationSceneLoader
{
    const string IsEnabledKey = "Initialization.SceneLoader.IsEnabled";
    public static bool IsEnabled
    {
        get => Preferences.GetInt(IsEnabledKey, 1) == 1;
        set => Preferences.Set(IsEnabledKey, value ? 1 : 0);
    }

    public static void InitializeOnLoad()
    {
        if (IsEnabled)
            LoadScene(0, true);
    }

    public static void LoadScene(int buildIndex, bool added)
    {
        if (Scenes.Active.BuildIndex != buildIndex)
            Scenes.Load(buildIndex, added);
    }
}
