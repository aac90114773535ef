namespace Corvel.CorvelNetwork;

/// <summary>Which of the maker's games the device has.</summary>
public sealed class AppsQueryService
{
    readonly AppsQueryInterop m_AppsQueryInterop = new();

    /// <summary>Codes with commas between them.</summary>
    public string GetListOfInstalledApps()
    {
        CorvelNetworkAppInstallationStatus.Load();
        string apps = m_AppsQueryInterop.DetectInstalledApps();
        CorvelNetworkAppInstallationStatus.Save();
        return apps;
    }

    public string QuerySchemeToAppAcronym(IDictionary<string, string> packageMap) => m_AppsQueryInterop.QuerySchemeToAppAcronym(packageMap);
}
