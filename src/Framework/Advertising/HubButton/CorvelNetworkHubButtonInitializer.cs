/*
 * Starts the hub button's manager on unscaled time and then calls Succeed(), while
 * IsModuleInitialized reads the manager's own flag.
 */
using Corvel.Initialization;

namespace Corvel.CorvelNetwork;

public class CorvelNetworkHubButtonInitializer : ModuleInitializer
{
    public override bool IsModuleInitialized => CorvelNetworkHubButtonManager.Initialized;

    protected override void InitializeModule()
    {
        CorvelNetworkHubButtonManager.Instance.Initialize(useUnscaledTime: true);
        Succeed();
    }
}
