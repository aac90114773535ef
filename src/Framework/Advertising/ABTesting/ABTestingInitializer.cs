/*
 * Runs ABTest.Initialize as a start-up module and reports success as soon as it returns.
 */
using Corvel.Initialization;

namespace Corvel.ABTesting.Initialization;

public class ABTestingInitializer : ModuleInitializer
{
    public override bool IsModuleInitialized => ABTest.IsInitialized;

    protected override void InitializeModule()
    {
        ABTest.Initialize();
        Succeed();
    }
}
