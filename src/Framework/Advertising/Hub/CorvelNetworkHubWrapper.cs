/*
 * Registers the hub with the ad system under its module key and passes questions about loaded ads
 * to CorvelNetworkHubAdService. Load registers it; Initialize starts the service once the
 * configuration is enabled and updated from the server, and OnSDKInitializeComplete reports the
 * end when the service raises its event.
 */
using Corvel.Advertising;
using Corvel.Configurations;

namespace Corvel.CorvelNetwork;

/// <summary>The maker's own games as one service of promotions among others.</summary>
public class CorvelNetworkHubWrapper : AdWrapper
{
    public const string MODULE_KEY = "CROSSPROMO";
    public const string OLD_MODULE_KEY = "CORVELNETWORKHUB";
    internal const string LayerName = "CorvelNetworkHub";

    public enum eHubTrigger
    {
        NONE,
        AUTOMATIC,
        HUB_BUTTON_TAPPED,
    }

    /// <summary>What opened the present promotion.</summary>
    public static eHubTrigger HubTrigger { get; set; }

    public static void Load() => RegisterService<CorvelNetworkHubWrapper>(MODULE_KEY);

    /// <summary>It can load from the first icon on.</summary>
    public override void Initialize()
    {
        base.Initialize();
        // Until the configuration is ready the call ends here with the flag still unset, so a
        // later call can make the start; after that the flag prevents a second one.
        if (m_IsAdFeaturesInitialized || m_Configuration is not { Enabled: true } || !m_IsUpdatedFromServer)
            return;
        m_IsAdFeaturesInitialized = true;
        // Subscribed before the start, because the service may finish within the call.
        CorvelNetworkHubAdService.OnIntialized += OnSDKInitializeComplete;
        CorvelNetworkHubAdService.Initialize();
    }

    public void OnSDKInitializeComplete()
    {
        CorvelNetworkHubAdService.OnIntialized -= OnSDKInitializeComplete;
        SetInitComplete();
    }

    public override bool? IsInterstitialLoaded(AdConfig.AdEntry entry) => CorvelNetworkHubAdService.IsInterstitialAdCached(entry);

    public override bool? IsVideoAdLoaded(AdConfig.AdEntry entry) => CorvelNetworkHubAdService.IsInterstitialAdCached(entry);

    public override bool? IsHubButtonAdLoaded(AdConfig.AdEntry entry) => CorvelNetworkHubAdService.IsHubButtonAdCached(entry);

    /// <summary>
    /// False without a configuration, since null == true is false.
    /// </summary>
    public override bool IsAdsSDK() =>
        m_Configuration?.Locations.Any(entry => entry is { Type: nameof(AdConfig.AdType.Reward), Enabled: true }) == true;

    protected override void CreateInstance() => GetHandlerInstance<CorvelNetworkHubAdHandler>();

    protected override DynamicConfiguration GetWrapperConfiguration() => DataAsset.Create<CorvelNetworkHubConfiguration>();
}
