/*
 * Registers the hub as an ad service and checks that its layer stands at number 31. A misplaced
 * layer is logged as an error, but the module still succeeds; IsModuleInitialized asks AdWrapper,
 * not this class.
 */
using Corvel.Advertising;
using Corvel.Initialization;

namespace Corvel.CorvelNetwork;

public class CorvelNetworkHubInitializer : ModuleInitializer
{
    const int HubLayer = 31;

    public override bool IsModuleInitialized => AdWrapper.IsInitialized<CorvelNetworkHubWrapper>();

    protected override void InitializeModule()
    {
        CorvelNetworkHubWrapper.Load();
        CheckForHubLayer();
        Succeed();
    }

    static void CheckForHubLayer()
    {
        if (Layers.ByName(CorvelNetworkHubWrapper.LayerName) != HubLayer)
            Log.Error(
                $"\"{CorvelNetworkHubWrapper.LayerName}\" can't be found at the correct position in your list of layers. Please add it at position {HubLayer}."
            );
    }
}
