/*
 * Loads the saved data during start-up and reports success only once SaveManager's Load has
 * returned.
 */
using Corvel.Initialization;

namespace Corvel.Saving.Initialization;

public sealed class SavingInitializer : ModuleInitializer
{
    public override bool IsModuleInitialized => !SaveManager.IsInstanceNull;

    protected override void InitializeModule()
    {
        SaveManager.Instance.Load();
        Succeed();
    }
}
