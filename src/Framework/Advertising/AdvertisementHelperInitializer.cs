using Corvel.Advertising.Helpers;
using Corvel.Initialization;

namespace Corvel.Advertising;

/// <summary>Starts the front, then the services that the start-up documents name.</summary>
public class AdvertisementHelperInitializer : ModuleInitializer
{
    [Authored]
    ModuleInitializer?[] _adServices = [];

    public override bool IsModuleInitialized => AdvertisementHelper.Initialized;

    protected override void InitializeModule()
    {
        AdvertisementHelper.Initialize();
        foreach (var service in _adServices)
            service.Live?.Initialize();
        Succeed();
    }
}
