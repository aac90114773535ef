/*
 * Reads the hub button's document into typed settings and tells which places have the button.
 * LoadFromJsonFile takes the single values first, because the choice of games depends on some of
 * them, then the lists, the places, and last the addresses of the pictures. The manager asks
 * FindLocation for a place and uses TextureUris for downloading and reading ahead. Until a
 * document has been read, Locations is null and no place is found.
 */
using System.Collections;
using Corvel.Advertising;
using Corvel.Configurations.Filtering;
using Corvel.Downloads.Requests.Configurations;
using Corvel.Extensions;
using Corvel.Json;

namespace Corvel.CorvelNetwork;

/// <summary>Where the hub button shows, which games it shows, and how they change.</summary>
public class CorvelNetworkHubButtonConfiguration : FilterableConfiguration
{
    public const string ConfigFileName = "CorvelNetworkHubButton";
    const string Tag = "CorvelNetwork";
    const int UsualResolution = 128;
    const int HoursOfDay = 24;
    const int UsualThreshold = 5;

    /// <summary>Names without settings: the button shows at none of them.</summary>
    static readonly Hashtable LOCATIONS = new() { ["MainMenu"] = null, ["InGame"] = null };

    /// <summary>
    /// The text as the document gives it; CycleType translates it at each read.
    /// </summary>
    string? m_CycleType;

    public override string Key => ConfigFileName;
    /// <summary>
    /// The manager sets IsUsed on these very items, so a document that names animations replaces
    /// the marks along with the list.
    /// </summary>
    public List<ButtonType> SimpleAnimations { get; private set; } = [new("Icon_Sparkle", false)];
    public CorvelNetworkHubCycle.eType CycleType => CorvelNetworkHubCycle.CycleType(m_CycleType);

    /// <summary>For the ways out of the hub behind the button.</summary>
    public bool ShowExitGate { get; private set; }

    /// <summary>Asks before the hub opens.</summary>
    public bool UseButtonAgeGate { get; private set; }
    public int StandardImageResolution { get; private set; }
    public int FetchFromServerInHours { get; private set; }

    /// <summary>None before the first document.</summary>
    public Hashtable? Locations { get; private set; }
    public bool ReprioritizeInstalledApps { get; private set; }
    public int IconCountToReprioritizeInstalledApps { get; private set; }

    /// <summary>0: all.</summary>
    public int MaxNbIconToShow { get; private set; }
    public string Mask { get; private set; } = "";
    public string Outline { get; private set; } = "";
    public List<string> Apps { get; private set; } = [];
    public List<string> TextureUris { get; private set; } = [];

    protected override void LoadFromJsonFile(JsonFile document)
    {
        // A document without content changes nothing: earlier values stay.
        if (!ContainsContent(document))
            return;
        var values = document.Values;
        ShowExitGate = values.GetValue(nameof(ShowExitGate), true);
        UseButtonAgeGate = values.GetValue(nameof(UseButtonAgeGate), false);
        StandardImageResolution = values.GetValue(nameof(StandardImageResolution), UsualResolution);
        // At least one hour: 0 or -3 becomes 1, and a missing value gives 24.
        FetchFromServerInHours = Math.Max(1, values.GetValue(nameof(FetchFromServerInHours), HoursOfDay));
        ReprioritizeInstalledApps = values.GetValue(nameof(ReprioritizeInstalledApps), true);
        IconCountToReprioritizeInstalledApps = values.GetValue(nameof(IconCountToReprioritizeInstalledApps), UsualThreshold);
        MaxNbIconToShow = values.GetValue(nameof(MaxNbIconToShow), 0);
        m_CycleType = values.GetValue(nameof(CycleType), nameof(CorvelNetworkHubCycle.eType.NoCycle));
        Mask = values.Text(nameof(Mask));
        Outline = values.Text(nameof(Outline));
        if (values.ContainsKey(nameof(Apps)))
        {
            // Emptied before reading, so a value of the wrong kind leaves no games instead of the
            // old ones. The return then keeps Locations and TextureUris as they were.
            Apps = [];
            if (ReadTexts(values, nameof(Apps)) is not { } apps)
                return;
            Apps = ChooseApps(apps);
        }
        if (values.ContainsKey(nameof(SimpleAnimations)))
        {
            // If the list stays empty, GetRandomSimpleAnimation gives "" and no template can be
            // chosen.
            SimpleAnimations = [];
            if (ReadTexts(values, nameof(SimpleAnimations)) is not { } names)
                return;
            SimpleAnimations = [.. names.Select(name => new ButtonType(name, false))];
        }
        if (values.ContainsKey("ComplexAnimations"))
            Zizorada.LogError(Tag, "Unsupported animation type, please switch to simple animation");
        // Missing places fall back to names with null settings, which FindLocation reports as
        // none. An empty table is kept as it is, and ApplyOverrides takes it as the sign to remove
        // the button.
        Locations = values[nameof(Locations)] as Hashtable ?? LOCATIONS;
        // Must come last: it needs the chosen games, the mask and the outline of this document.
        TextureUris = GetRemoteTextureUris(Apps, Mask, Outline);
    }

    /// <summary>None when something else stands there: what follows it in the document is not read.</summary>
    static List<string>? ReadTexts(Hashtable values, string key)
    {
        // An empty list passes, since All holds for no items; a single number or null among the
        // texts rejects the whole list.
        if (values[key] is IList list && list.Cast<object?>().All(item => item is string))
            return [.. list.Cast<string>()];
        Zizorada.LogError(Tag, $"\"{key}\" is no list of texts.");
        return null;
    }

    /// <summary>
    /// Games already installed go to the end, or drop out when enough others remain. With a
    /// threshold of 5, six games of which two are installed leave four others, so the two are put
    /// last; seven games with two installed leave five, and the two are gone. Availability and the
    /// upper limit are applied only afterwards, so the result can be shorter than the threshold.
    /// </summary>
    List<string> ChooseApps(List<string> apps)
    {
        if (ReprioritizeInstalledApps)
        {
            string installed = UserActivity.ListOfInstalledApps();
            var known = apps.FindAll(app => installed.Contains(app.Split('_')[0], StringComparison.Ordinal));
            apps = apps.FindAll(app => !known.Contains(app));
            if (apps.Count < IconCountToReprioritizeInstalledApps)
                apps.AddRange(known);
        }
        // Without reprioritizing this changes the list that was passed in; ReadTexts made it
        // afresh, so nobody else sees the change.
        apps.RemoveAll(app => !CorvelNetworkDistributionUtility.IsAppAvailable(app));
        // A negative limit gives no games, as Take then yields nothing.
        return MaxNbIconToShow == 0 ? apps : [.. apps.Take(MaxNbIconToShow)];
    }

    protected override void ApplyOverrides(JsonFile? document, Hashtable overrides)
    {
        base.ApplyOverrides(document, overrides);
        // Only a table without any place counts; null, before the first document, does not. True
        // makes the manager forget the place as well.
        if (Locations is { Count: 0 })
            CorvelNetworkHubButtonManager.Present?.RemoveCorvelNetworkHubButton(true);
    }

    /// <summary>The settings of a place; none when the button does not show there.</summary>
    public CorvelNetworkHubButtonConfig.LocationEntry? FindLocation(string location) =>
        Locations?[location] is Hashtable table ? CorvelNetworkHubButtonConfig.LocationEntry.FromHashtable(table) : null;

    /// <summary>The settings of all places that have any.</summary>
    public static List<CorvelNetworkHubButtonConfig.LocationEntry> GetLocationEntries(Hashtable hashtable)
    {
        ArgumentNullException.ThrowIfNull(hashtable);
        return [.. hashtable.Values.OfType<Hashtable>().Select(CorvelNetworkHubButtonConfig.LocationEntry.FromHashtable)];
    }

    /// <summary>
    /// Mask and outline are added again for each game, so three games list each of them three
    /// times; ReadPicturesAhead drops the repeats. Without games the list is empty, even if a mask
    /// is set, and InitiateDownload then asks for nothing.
    /// </summary>
    public static List<string> GetRemoteTextureUris(List<string> apps, string maskPath, string outlinePath)
    {
        ArgumentNullException.ThrowIfNull(apps);
        List<string> uris = [];
        foreach (string app in apps)
        {
            UriExtensions.BuildAssetUri(CorvelNetworkCreativesConfiguration.GetAppMetadata(app)?.IconURIInfo, ref uris);
            foreach (string shared in (string[])[maskPath, outlinePath])
                if (shared.Length > 0)
                    uris.Add(UriExtensions.BuildAssetUri(shared));
        }
        return uris;
    }

    /// <summary>Draws one of the game's icons anew.</summary>
    public static string ExpandIconName(string app) =>
        CorvelNetworkCreativesConfiguration.AppMetadata.SetWeightSelectedURI(
            CorvelNetworkCreativesConfiguration.GetAppMetadata(app)?.IconURIInfo
        ) ?? "";
}
