using Corvel.Configurations;

namespace Corvel.CorvelNetwork;

/// <summary>Asks the player's country. Before its document has come, all games are available.</summary>
public static class CorvelNetworkDistributionUtility
{
    static CorvelNetworkDistributionConfiguration? _distributionConfiguration;

    /// <summary>Comes after a failure of the server as well.</summary>
    public static event Action<DynamicConfiguration>? Updated;

    public static void LoadConfiguration()
    {
        if (_distributionConfiguration is not null)
            return;
        _distributionConfiguration = DataAsset.Create<CorvelNetworkDistributionConfiguration>();
        _distributionConfiguration.Updated += OnUpdated;
        _distributionConfiguration.DataServerError += OnUpdated;
        _distributionConfiguration.Load();
    }

    public static void OnUpdated(DynamicConfiguration configuration) => Updated?.Invoke(configuration);

    public static bool IsAppAvailable(string appCode) =>
        _distributionConfiguration is null || _distributionConfiguration.IsAppAvailable(appCode, DataServerClient.ClientCountryCode);
}
