using System.Globalization;
using Corvel.Downloads.Requests.Configurations;

namespace Corvel.CorvelNetwork;

/// <summary>Full addresses of pictures. As long as the network has not started there are none.</summary>
public static class UriExtensions
{
    public static string BuildAssetUri(string? assetName) =>
        CoreServices.TryGet<ICorvelNetworkService>(out _)
            ? string.Format(CultureInfo.InvariantCulture, CorvelNetworkService.Uri, assetName)
            : "";

    /// <summary>Adds one for each creative.</summary>
    public static void BuildAssetUri(ConfigURIs? config, ref List<string> uris)
    {
        if (config is null || !CoreServices.TryGet<ICorvelNetworkService>(out _))
            return;
        foreach (var creative in config.Creatives)
            uris.Add(BuildAssetUri(creative.URI));
    }
}
