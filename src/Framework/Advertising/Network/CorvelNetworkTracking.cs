namespace Corvel.CorvelNetwork;

/// <summary>What is kept of an installation beyond its saved game. The members are written in this order, under these names.</summary>
public sealed class CorvelNetworkTracking
{
    public string? ProjectID = "Unknown";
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
    public string? ListOfInstalledApps = "Unknown";
    public int StoreExposed;
    public int NbDaysSinceInitialInstall;
    public int NbDaysSinceReInstall;
    public int TotalRewardedAdsCached;
    public int TotalRewardedAdsViewed;
    public int TotalRewardedAdButtonTaps;
    public int TotalCurrencyFromRewardedAds;
    public bool RewardedAdsEligible = true;
}
