/*
 * Adds scene 0 to the opened scene unless a stored preference, which counts as on when missing,
 * turns this off.
 */
namespace Corvel.Initialization;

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

    /// <summary>
    /// Only the active scene is compared, so a scene that is loaded but not active is loaded again.
    /// </summary>
    public static void LoadScene(int buildIndex, bool added)
    {
        if (Scenes.Active.BuildIndex != buildIndex)
            Scenes.Load(buildIndex, added);
    }
}
