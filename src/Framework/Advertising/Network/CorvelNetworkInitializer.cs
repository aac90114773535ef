/*
 * Creates the network's service, registers it and loads the profile before Initialize, which takes
 * the user's record from that profile.
 */
using Corvel.Initialization;

namespace Corvel.CorvelNetwork;

public class CorvelNetworkInitializer : ModuleInitializer
{
    public override bool IsModuleInitialized => CoreServices.TryGet<ICorvelNetworkService>(out _);

    protected override void InitializeModule()
    {
        var service = new CorvelNetworkService();
        CoreServices.Set<ICorvelNetworkService>(service);
        service.LoadProfile();
        service.Initialize();
        Succeed();
    }
}
