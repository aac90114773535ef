namespace Corvel.Saving.Initialization;

using Corvel.Initialization;

public sealed class SavingInitializer : ModuleInitializer
{
    public override bool IsModuleInitialized => !SaveManager.IsInstanceNull;

    protected override void InitializeModule()
    {
        SaveManager.Instance.Load();
        Succeed();
    }
}
