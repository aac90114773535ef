namespace Corvel.CorvelNetwork;

/// <summary>Asks the system for its programs. A computer does not tell.</summary>
public sealed class AppsQueryInterop
{
    bool _appInstallationStatusUpdated;

    /// <summary>A system that knows answers the names of all packages.</summary>
    public static Func<IEnumerable<string>>? InstalledPackages { get; set; }

    public string DetectInstalledApps() => QuerySchemeToAppAcronym(CorvelAndroidPackageIds.DEFAULT_PACKAGE_MAPPING);

    public string QuerySchemeToAppAcronym(IDictionary<string, string> packageMap)
    {
        if (InstalledPackages is not { } ask)
            return "";
        string[] codes = [.. ask().Where(packageMap.ContainsKey).Select(package => packageMap[package]).Distinct()];
        packageMap.Remove(CorvelAndroidPackageIds.Authenticator);
        if (!_appInstallationStatusUpdated)
            foreach (string code in packageMap.Values)
                CorvelNetworkTelemetry.UpdateAppInstallationStatus(code, codes.Contains(code));
        _appInstallationStatusUpdated = true;
        return string.Join(',', codes);
    }
}
