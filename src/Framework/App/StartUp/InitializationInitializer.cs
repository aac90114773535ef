/*
 * Shows the start-up screen from the settings, if there is one, and succeeds either way.
 */
namespace Corvel.Initialization;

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
