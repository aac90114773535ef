/*
 * Registers the application, platform and distribution services and hands the two authored store
 * texts to the last. The module counts as initialized when the application and platform services
 * are found; the distribution service is not asked for.
 */
using Corvel.Initialization;

namespace Corvel.Platforms;

public sealed class PlatformsInitializer : ModuleInitializer
{
    [Authored]
    string _storeAddress = "";

    [Authored]
    string _storeIdentifierKey = "id";

    public override bool IsModuleInitialized =>
        CoreServices.Get<IApplicationService>() is not null && CoreServices.Get<IPlatformService>() is not null;

    protected override void InitializeModule()
    {
        CoreServices.Set<IApplicationService>(new ApplicationService());
        CoreServices.Set<IPlatformService>(new DesktopPlatformService());
        CoreServices.Set<IDistributionService>(new DistributionService(_storeAddress, _storeIdentifierKey));
        Succeed();
    }
}
