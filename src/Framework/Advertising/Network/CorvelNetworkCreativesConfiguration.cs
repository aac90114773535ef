/*
 * Reads the creatives document into a static table of games and answers lookups by name. The table
 * and the picture address are shared by all instances, and a further document replaces them.
 * Before the first one, AppNames is empty, GetAppMetadata logs and returns null, and
 * HubUIAssetPath is worked out from the current settings.
 */
using System.Collections;
using Corvel.Advertising;
using Corvel.Configurations.Filtering;
using Corvel.CorvelNetwork;
using Corvel.Json;

namespace Corvel.Downloads.Requests.Configurations;

/// <summary>The advertised games: their pictures, names and pages. One table serves the whole run.</summary>
public partial class CorvelNetworkCreativesConfiguration : FilterableConfiguration
{
    const string Tag = "Downloads";
    const string HubFolder = "CorvelNetworkHub/";

    static OrderedDictionary<string, AppMetadata>? s_appMetadata;
    static string? s_hubUIAssetPath;

    public override string Key => "CorvelNetworkCreatives";

    /// <summary>Where the pictures of the promotions' own screens lie.</summary>
    public static string HubUIAssetPath
    {
        get => s_hubUIAssetPath ?? UsualHubUIAssetPath;
        set => s_hubUIAssetPath = value;
    }
    static string UsualHubUIAssetPath => CorvelNetworkCrossPromotionSettings.Current.ContentAddress + HubFolder;
    public static ICollection<AppMetadata> AppNames => s_appMetadata?.Values ?? (ICollection<AppMetadata>)[];

    public static AppMetadata? GetAppMetadata(string appName)
    {
        if (s_appMetadata?.GetValueOrDefault(appName) is { } app)
            return app;
        Zizorada.Log(Tag, "Creatives not found for app name: " + appName);
        return null;
    }

    protected override void LoadFromJsonFile(JsonFile document)
    {
        if (!ContainsContent(document))
            return;
        var values = document.Values;
        HubUIAssetPath = values.Text(nameof(HubUIAssetPath), UsualHubUIAssetPath);
        // Tiers come before the games, because the constructor of AppMetadata applies one to its
        // videos.
        foreach (var (name, tier) in Tables(values["Tiers"]))
            Tier.Read(name, tier);
        // A new table is begun, not the old one cleared: games that the document no longer names
        // disappear, while a collection taken earlier from AppNames keeps its content.
        s_appMetadata = [];
        foreach (var (name, app) in Tables(values["Creatives"]))
            s_appMetadata[name] = new AppMetadata(name, app);
    }

    static IEnumerable<(string Name, Hashtable Table)> Tables(object? value)
    {
        // A value that is no table yields nothing, and entries that are not tables themselves are
        // passed over, so a missing section needs no check by the caller.
        foreach (DictionaryEntry entry in value as Hashtable ?? [])
            if (entry.Value is Hashtable table)
                yield return ((string)entry.Key, table);
    }
}
