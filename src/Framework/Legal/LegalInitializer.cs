using Corvel.Initialization;

namespace Corvel.Legal;

public sealed class LegalInitializer : ModuleInitializer
{
    public override bool IsModuleInitialized => true;

    protected override void InitializeModule()
    {
        LegalRequirementsManager.Initialize();
        Succeed();
    }
}
