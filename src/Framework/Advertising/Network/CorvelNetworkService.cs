using Corvel.Configurations;
using Corvel.CorvelNetwork.Utilities;
using Corvel.Platforms;
using Corvel.Projects;
using Corvel.UserData;

namespace Corvel.CorvelNetwork;

/// <summary>The centre of the maker's network of games. Until it has started, nothing is known of the player.</summary>
public sealed class CorvelNetworkService : ICorvelNetworkService
{
    const int FirstVersionWithOverlay = 14;

    static CorvelNetworkConfiguration? _configuration;
    static bool s_initialized;

    AppsQueryService? _queryService;

    public CorvelNetworkService() =>
        StoreKitOverlaySupported = CoreServices.Get<IPlatformService>()?.Version is { Major: >= FirstVersionWithOverlay };

    public static IAppDistributor? Distributor { get; set; }
    public static CorvelNetworkUser? User { get; set; }

    /// <summary>The user's record, from the start of the network on.</summary>
    public static CorvelNetworkTracking? UserTelemetry { get; set; }
    public static bool IsReady => UserTelemetry is not null;

    public static string CampaignTokenPrefix => "CN_" + CorvelProjectSettings.ProjectShortCode;

    /// <summary>Of all pictures of the network: {0} stands for the path of one.</summary>
    public static string Uri => CorvelNetworkCrossPromotionSettings.Current.ContentAddress + "prod/{0}";
    public static string ProviderToken => CorvelNetworkCrossPromotionSettings.Current.ProviderToken;
    public static bool StoreKitOverlayEnabled => _configuration is { StoreKitOverlayEnabled: true };
    public static bool StoreKitOverlaySupported { get; private set; }

    public void LoadProfile()
    {
        CorvelUserData.Instance.Load(); // first: an old record may still hold the player's name
        User = new CorvelNetworkUser();
        var record = User.UserTelemetry;
        record.CorvelIDCreated = CorvelUserData.Instance.NewPrivateId;
        _queryService = new AppsQueryService();
        record.ListOfInstalledApps = _queryService.GetListOfInstalledApps();
        CorvelNetworkTelemetry.SetAgeGateListOfInstalledApps();
    }

    /// <summary>Does its work once.</summary>
    public void Initialize()
    {
        if (s_initialized)
            return;
        if (_configuration is null)
        {
            _configuration = DataAsset.Create<CorvelNetworkConfiguration>();
            _configuration.Load();
        }
        s_initialized = true;
        UserTelemetry = User?.UserTelemetry;
        User?.InitializeUserTelemetry(CorvelProjectSettings.ProjectShortCode);
        DataServerClient.Present?.Add(new CorvelNetworkParameterProvider());
        Distributor = new GooglePlay();
        AppEventsHelper.Init();
        User?.BuildUserProperties();
        User?.LogInitEvents();
    }

    public void SaveUserData() => User?.SaveTelemetry();
}
