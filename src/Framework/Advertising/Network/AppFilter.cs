namespace Corvel.CorvelNetwork;

public static class AppFilter
{
    /// <summary>False as long as the player is unknown.</summary>
    public static bool IsAppInstalled(string app) =>
        !string.IsNullOrEmpty(app) && CorvelNetworkService.UserTelemetry?.ListOfInstalledApps?.Split(',').Contains(app) == true;
}
