using Corvel.Downloads.Requests.Configurations;

namespace Corvel.CorvelNetwork;

/// <summary>One game of the drawer. What is known of it stands with the creatives, and is read there anew each time.</summary>
public sealed class CrossPromoAppData(string appAcronym)
{
    readonly string m_AppAcronym = appAcronym;

    public CorvelNetworkCreativesConfiguration.AppMetadata? AppMetadata => CorvelNetworkCreativesConfiguration.GetAppMetadata(m_AppAcronym);
    public string? StoreKey => AppMetadata?.StoreKey;
    public string? AppFullTitle => AppMetadata?.EndCardText;

    /// <summary>None before the first draw.</summary>
    public string? TrayIconImagePath => AppMetadata?.IconURI;
    public bool CheckUserInterest => AppMetadata is { CheckUserInterest: true };

    /// <summary>Draws one of its icons.</summary>
    public void CalculateWeightedCreative() => AppMetadata?.IconURIInfo?.CalculateWeightedCreative();
}
