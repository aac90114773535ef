/*
 * Builds the address of a bundle from the developer's setting. Server and Ask both give the remote
 * address, while Config reads a folder from config.json and points to the file there.
 */
using Corvel.Json;

namespace Corvel.Downloads.Settings;

/// <summary>Lets a developer take bundles from a folder on the own machine.</summary>
public static class EditorUtils
{
    const string StickersKey = "STICKERS_BUNDLE_PATH";
    const string ZoneKey = "ZONE_BUNDLE_PATH";
    const string ActivitiesKey = "ACTIVITIES_BUNDLE_PATH";

    public static string GetBundleUrl(string relativePath) =>
        AssetDownloaderPlayerSettings.BundleLocation switch
        {
            BundleLocation.Server or BundleLocation.Ask => AssetLocator.GetRemoteUri(relativePath),
            BundleLocation.Config => GetUrlFromConfig(relativePath),
            _ => "",
        };

    public static string GetUrlFromConfig(string relativePath)
    {
        string config = Path.Combine(Paths.Data, App.IsEditor ? ".." : "../..", "config.json");
        string name = Path.GetFileName(relativePath);
        // The first match wins, so a name with both "stickers" and "zone" takes the stickers
        // folder; names with neither use the activities key.
        string key =
            name.Contains("stickers") ? StickersKey
            : name.Contains("zone") ? ZoneKey
            : ActivitiesKey;
        string folder = File.Exists(config) ? File.ReadAllText(config).HashtableFromJson()[key] as string ?? "" : "";
        return string.Format("file://{0}", Path.Combine(folder, name));
    }
}
