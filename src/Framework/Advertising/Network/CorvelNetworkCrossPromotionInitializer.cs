/*
 * Brings up the promotions through a chain of events. InitializeModule registers the service and
 * waits for the internet; the creatives' update then loads the distribution document, whose update
 * starts the modules of the front. From there AdvertisementHelper leads: its server response
 * starts the network module, its readiness the remaining ones. With DisabledOnLowEnd set and a
 * limit of 512, a device needs more than 512 megabytes to be enabled.
 */
using Corvel.Advertising.Helpers;
using Corvel.Configurations;
using Corvel.Downloads.Requests.Configurations;
using Corvel.Hardware.Services;
using Corvel.Initialization;
using Corvel.Networking;

namespace Corvel.CorvelNetwork;

/// <summary>
/// Starts everything that has to do with promotions, each when the one before it has its document: the games, their countries, the
/// drawer, the front with its services, and what needs the front.
/// </summary>
public class CorvelNetworkCrossPromotionInitializer : ModuleInitializer<CorvelNetworkCrossPromotionSettings>
{
    [Authored]
    ModuleInitializer? m_CorvelNetworkInitializer;

    [Authored]
    ModuleInitializer? m_AdvertisementHelperInitializer;

    [Authored]
    ModuleInitializer?[] m_CrossPromoInitializers = [];

    [Authored]
    ModuleInitializer? _crossPromoInitializer;

    /// <summary>
    /// Marks that loading has begun as well as holding the document, since it is set before Load is
    /// called.
    /// </summary>
    CorvelNetworkCreativesConfiguration? _creativesConfiguration;

    public override bool IsModuleInitialized => _creativesConfiguration is not null;

    /// <summary>A weak device plays without promotions, if the build says so.</summary>
    protected override bool IsEnabled =>
        base.IsEnabled
        && (
            Settings is not { DisabledOnLowEnd: true }
            || (int)Settings.UnSupportedMemory < CoreServices.Get<IHardwareService>()?.SystemMemorySize
        );

    protected override void InitializeModule()
    {
        var service = new CrossPromotionService();
        service.Initialize();
        CoreServices.Set<ICrossPromotionService>(service);
        var internet = CorvelInternetReachability.Instance;
        // Subscribing before asking for the present state leaves no gap in which a change could be
        // missed.
        internet.ReachabilityChanged += LoadCreativesConfig;
        LoadCreativesConfig(internet.IsInternetReachable);
        AdvertisementHelper.StartPlaytimeTracker();
        Succeed();
    }

    void LoadCreativesConfig(bool isReachable)
    {
        // Reachability may come and go many times; the first reachable call creates the
        // configuration and later ones end here.
        if (!isReachable || _creativesConfiguration is not null)
            return;
        _creativesConfiguration = DataAsset.Create<CorvelNetworkCreativesConfiguration>();
        _creativesConfiguration.Updated += LoadDistributionConfig;
        _creativesConfiguration.Load();
    }

    void LoadDistributionConfig(DynamicConfiguration configuration)
    {
        // Leaving the event keeps a later update of the creatives from starting the chain again.
        configuration.Updated -= LoadDistributionConfig;
        // This event also follows a failure of the server, so the chain goes on without the
        // countries. It is subscribed before loading starts, so that an early answer is not lost.
        CorvelNetworkDistributionUtility.Updated += OnDistributionConfigurationUpdated;
        CorvelNetworkDistributionUtility.LoadConfiguration();
    }

    void OnDistributionConfigurationUpdated(DynamicConfiguration configuration)
    {
        CorvelNetworkDistributionUtility.Updated -= OnDistributionConfigurationUpdated;
        _crossPromoInitializer.Live?.Initialize();
        // Both handlers are in place before the helper is initialized, as its events may follow
        // from that.
        AdvertisementHelper.AdvertisementsReady += InitializeCrossPromoModules;
        AdvertisementHelper.OnServerResponseReceivedCallback += InitializeNetwork;
        m_AdvertisementHelperInitializer.Live?.Initialize();
    }

    void InitializeNetwork() => m_CorvelNetworkInitializer.Live?.Initialize();

    void InitializeCrossPromoModules()
    {
        AdvertisementHelper.AdvertisementsReady -= InitializeCrossPromoModules;
        // Up to this point each server response calls Initialize on the network module; afterwards
        // none does.
        AdvertisementHelper.OnServerResponseReceivedCallback -= InitializeNetwork;
        foreach (var module in m_CrossPromoInitializers)
            module.Live?.Initialize();
    }
}
