using Corvel.Initialization;

namespace Corvel.CorvelNetwork;

/// <summary>In megabytes.</summary>
public enum DeviceMemory
{
    _512_Or_Lower = 512,
}

/// <summary>What a build decides of promotions: where their pictures lie, where a store's page is. What stays empty is not used.</summary>
public class CorvelNetworkCrossPromotionSettings : ModuleSettings
{
    static CorvelNetworkCrossPromotionSettings? s_usual;

    public bool DisabledOnLowEnd;
    public DeviceMemory UnSupportedMemory = DeviceMemory._512_Or_Lower;

    [Authored]
    bool shouldRequestChangeLayer = true;

    [Authored]
    string _contentAddress = "app:network/";

    [Authored]
    string _providerToken = "000000";

    /// <summary>Comes with the game; stands for every store that a computer does not have.</summary>
    [Authored]
    string _storePage = "network/prod/Store/page.html";

    [Authored]
    string _storeHost = "";

    [Authored]
    string _attributionHost = "";

    [Authored]
    string _testProjectCode = "";

    public static CorvelNetworkCrossPromotionSettings Current =>
        FrameworkSettings.Instance?.Get<CorvelNetworkCrossPromotionSettings>()
        ?? (s_usual ??= Create<CorvelNetworkCrossPromotionSettings>());

    /// <summary>The hub's gate is drawn where the hub is.</summary>
    public bool ShouldRequestChangeLayer => shouldRequestChangeLayer;
    public string ContentAddress => _contentAddress;
    public string ProviderToken => _providerToken;
    public string StorePage => _storePage;
    public string StoreHost => _storeHost;
    public string AttributionHost => _attributionHost;
    public string TestProjectCode => _testProjectCode;
}
