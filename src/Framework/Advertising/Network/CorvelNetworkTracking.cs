namespace Corvel.CorvelNetwork;

/// <summary>
/// What is kept of an installation beyond its saved game. The members are written in this order, under these names; one that a stored
/// text lacks is zero, not as in a new record.
/// </summary>
public sealed class CorvelNetworkTracking
{
    const string Unknown = "Unknown";

    public string? ProjectID;
    public bool CorvelIDCreated;
    public int TotalNbInstall;
    public int TotalNbLaunch;
    public bool iCloudEnabled;
    public bool ReInstall;
    public string? FirstTimeInstallDate;
    public string? InitialInstallDate;
    public string? ReInstallDate;
    public bool SearchAdDataAvailable;
    public int TotalAdsSeen;

    /// <summary>Codes with commas between them.</summary>
    public string? ListOfInstalledApps;
    public int StoreExposed;
    public int NbDaysSinceInitialInstall;
    public int NbDaysSinceReInstall;
    public int TotalRewardedAdsCached;
    public int TotalRewardedAdsViewed;
    public int TotalRewardedAdButtonTaps;
    public int TotalCurrencyFromRewardedAds;
    public bool RewardedAdsEligible;

    public static CorvelNetworkTracking CreateNew() =>
        new()
        {
            ProjectID = Unknown,
            ListOfInstalledApps = Unknown,
            RewardedAdsEligible = true,
        };
}
