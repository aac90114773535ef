/*
 * Turns the drawer's JSON document into settings, places and an ordered set of games.
 * `LoadFromJsonFile` reads the plain values first, because they decide which games `ReadApps` lets
 * in; then it sorts the games, rotates them to the one whose turn it is, pins one to a fixed place
 * and refills `_appDetails` in that order. The turn lives in `_appIndex`, which
 * `SaveAppCycleSettings` stores, so a caller has to load first and save afterwards. Displaying
 * code reads the outcome through `AppDetails` and `Locations`.
 */
using System.Collections;
using Corvel.Advertising;
using Corvel.Configurations.Filtering;
using Corvel.Downloads.Requests.Configurations;
using Corvel.Extensions;
using Corvel.Json;
using Corvel.Saving;

namespace Corvel.CorvelNetwork;

/// <summary>Where the drawer is shown, how it looks, and which games lie in it in which order.</summary>
public partial class CrossPromoConfiguration : FilterableConfiguration
{
    public const string ConfigFileName = "CorvelNetworkDrawer";
    public const string DefaultLocation = "LandingPage";

    /// <summary>This game keeps its place whatever comes before it.</summary>
    const string PinnedApp = "ZLP";
    /// <summary>
    /// Counted from 0, so this is the fifth icon.
    /// </summary>
    const int PinnedPlace = 4;

    public enum eAdTextPosition
    {
        LEFT,
        RIGHT,
    }

    readonly Dictionary<string, CrossPromoLocation> _locations = [];
    /// <summary>
    /// Keeps the order of insertion, so clearing and refilling it is what sets the drawer's order.
    /// </summary>
    readonly OrderedDictionary<string, CrossPromoAppData> _appDetails = [];
    readonly List<string> _reorderedApps = [];
    /// <summary>
    /// The document last put in order, compared by reference so that reading it again does not move
    /// the turn.
    /// </summary>
    JsonFile? _orderedDocument;
    /// <summary>
    /// The game that comes first, as an index into the sorted list before the pinning.
    /// </summary>
    int _appIndex;
    string _cycleType = Defaults.CycleType;
    int _maxNbIconToShow;

    public override string Key => ConfigFileName;
    public IReadOnlyDictionary<string, CrossPromoLocation> Locations => _locations;

    /// <summary>In the drawer's order.</summary>
    public IReadOnlyDictionary<string, CrossPromoAppData> AppDetails => _appDetails;
    /// <summary>
    /// A null name is answered here, because a dictionary lookup throws on a null key.
    /// </summary>
    public CrossPromoAppData? this[string? app] => app is null ? null : _appDetails.GetValueOrDefault(app);

    public bool Enabled { get; private set; } = Defaults.Enabled;
    public bool SkipLandingPage { get; private set; } = Defaults.SkipLandingPage;

    /// <summary>A question for grown-ups stands before each page of a store.</summary>
    public bool ShowAgeGate { get; private set; } = Defaults.ShowAgeGate;
    public bool ShowAgeGateImage { get; private set; } = Defaults.ShowAgeGateImage;
    public float AgeGateMessageDisplayDelay { get; private set; } = Defaults.AgeGateMessageDisplayDelay;

    /// <summary>A closed drawer opens by itself after so many seconds; 0 is never.</summary>
    public float AutoOpenTime { get; private set; } = Defaults.AutoOpenTime;
    public int StandardImageResolution { get; private set; } = Defaults.StandardImageResolution;
    public float CrossPromoSceneFadeInTime { get; private set; } = Defaults.CrossPromoSceneFadeInTime;
    public string AppCampaignToken { get; private set; } = Defaults.AppCampaignToken;
    public string ProviderToken { get; private set; } = Defaults.ProviderToken;
    public float TrayTargetAspectRatio { get; private set; } = Defaults.TrayTargetAspectRatio;
    public float TrayScaler { get; private set; } = Defaults.TrayScaler;
    public string AdTextLocalizationKey { get; private set; } = Defaults.AdTextLocalizationKey;
    public string AdText { get; private set; } = Defaults.AdText;
    public string MaskImagePath { get; private set; } = Defaults.MaskImagePath;
    public string HighlightImagePath { get; private set; } = Defaults.HighlightImagePath;
    public eAdTextPosition AdTextPosition { get; private set; } = Defaults.AdTextPosition;
    public bool HideTrayIfNoContent { get; private set; } = Defaults.HideTrayIfNoContent;
    public float TrayPopUpTime { get; private set; } = Defaults.TrayPopUpTime;
    public bool DisableAppButtonUntilLoaded { get; private set; } = Defaults.DisableAppButtonUntilLoaded;
    public bool ReprioritizeInstalledApps { get; private set; } = Defaults.ReprioritizeInstalledApps;
    public bool ShowInstalledApps { get; private set; } = Defaults.ShowInstalledApps;
    public bool AutoScrollingEnabled { get; private set; } = Defaults.AutoScrollingEnabled;

    /// <summary>Who has passed one question is asked no other while the drawer stands there.</summary>
    public bool SuppressExitGate { get; private set; } = Defaults.SuppressExitGate;
    public bool DestroyCrossPromoOnDisable { get; private set; } = Defaults.DestroyCrossPromoOnDisable;

    // ---- a new document ----

    protected override void LoadFromJsonFile(JsonFile document)
    {
        // Without content, the settings and games of the last document stay in force.
        if (!ContainsContent(document))
            return;
        var values = document.Values;
        ReadValues(values);
        ReadLocations(values[Keys.Locations] as Hashtable);
        ReadApps(values[Keys.AppDetails] as ArrayList);
        // An empty list would make the remainder in `FilterAppsByCycleType` divide by zero.
        if (_appDetails.Count == 0)
            return;
        List<string> apps = [.. _appDetails.Keys];
        // False sorts before true and the sort is stable: with A installed and B and C not, A, B,
        // C becomes B, C, A.
        if (ReprioritizeInstalledApps)
            apps = [.. apps.OrderBy(AppFilter.IsAppInstalled)];
        FilterAppsByCycleType(apps, document);
        PinApp();
        // A copy is needed because `_appDetails` is cleared next. `_reorderedApps` holds the same
        // names in another order, so each lookup finds its game.
        var known = _appDetails.ToDictionary();
        _appDetails.Clear();
        foreach (string app in _reorderedApps)
            _appDetails[app] = known[app];
    }

    /// <summary>
    /// Each entry falls back on its constant, not on the present value, so a setting that a new
    /// document drops returns to its default.
    /// </summary>
    void ReadValues(Hashtable values)
    {
        Enabled = values.GetValue(Keys.Enabled, Defaults.Enabled);
        SkipLandingPage = values.GetValue(Keys.SkipLandingPage, Defaults.SkipLandingPage);
        ShowAgeGate = values.GetValue(Keys.ShowAgeGate, Defaults.ShowAgeGate);
        ShowAgeGateImage = values.GetValue(Keys.ShowAgeGateImage, Defaults.ShowAgeGateImage);
        AgeGateMessageDisplayDelay = values.GetValue(Keys.AgeGateMessageDisplayDelay, Defaults.AgeGateMessageDisplayDelay);
        AutoOpenTime = values.GetValue(Keys.AutoOpenTime, Defaults.AutoOpenTime);
        StandardImageResolution = values.GetValue(Keys.StandardImageResolution, Defaults.StandardImageResolution);
        CrossPromoSceneFadeInTime = values.GetValue(Keys.CrossPromoSceneFadeInTime, Defaults.CrossPromoSceneFadeInTime);
        AppCampaignToken = values.Text(Keys.AppCampaignToken, Defaults.AppCampaignToken);
        ProviderToken = values.Text(Keys.ProviderToken, Defaults.ProviderToken);
        TrayTargetAspectRatio = values.GetValue(Keys.TrayTargetAspectRatio, Defaults.TrayTargetAspectRatio);
        TrayScaler = values.GetValue(Keys.TrayScaler, Defaults.TrayScaler);
        AdTextLocalizationKey = values.Text(Keys.AdTextLocalizationKey, Defaults.AdTextLocalizationKey);
        AdText = values.Text(Keys.AdText, Defaults.AdText);
        MaskImagePath = values.Text(Keys.MaskImagePath, Defaults.MaskImagePath);
        HighlightImagePath = values.Text(Keys.HighlightImagePath, Defaults.HighlightImagePath);
        AdTextPosition = values.GetValue(Keys.AdTextPosition, Defaults.AdTextPosition);
        HideTrayIfNoContent = values.GetValue(Keys.HideTrayIfNoContent, Defaults.HideTrayIfNoContent);
        TrayPopUpTime = values.GetValue(Keys.TrayPopUpTime, Defaults.TrayPopUpTime);
        DisableAppButtonUntilLoaded = values.GetValue(Keys.DisableAppButtonUntilLoaded, Defaults.DisableAppButtonUntilLoaded);
        ReprioritizeInstalledApps = values.GetValue(Keys.ReprioritizeInstalledApps, Defaults.ReprioritizeInstalledApps);
        ShowInstalledApps = values.GetValue(Keys.ShowInstalledApps, Defaults.ShowInstalledApps);
        _maxNbIconToShow = values.GetValue(Keys.MaxNbIconToShow, Defaults.MaxNbIconToShow);
        AutoScrollingEnabled = values.GetValue(Keys.AutoScrollingEnabled, Defaults.AutoScrollingEnabled);
        _cycleType = values.Text(Keys.CycleType, Defaults.CycleType);
        SuppressExitGate = values.GetValue(Keys.SuppressExitGate, Defaults.SuppressExitGate);
        DestroyCrossPromoOnDisable = values.GetValue(Keys.DestroyCrossPromoOnDisable, Defaults.DestroyCrossPromoOnDisable);
    }

    /// <summary>What a place has shown in this run stays counted.</summary>
    void ReadLocations(Hashtable? locations)
    {
        // A missing table counts as empty. Places that a new document no longer names stay, since
        // nothing is removed here.
        foreach (DictionaryEntry entry in locations ?? [])
        {
            if (entry is not { Key: string name, Value: Hashtable table })
                continue;
            var location = new CrossPromoLocation(table);
            if (_locations.TryGetValue(name, out var old))
            {
                location.CurrentCountTrayStartedOpen = old.CurrentCountTrayStartedOpen;
                location.CurrentCountTrayWasAvailable = old.CurrentCountTrayWasAvailable;
            }
            _locations[name] = location;
        }
    }

    /// <summary>
    /// Lets in the games that pass all checks, in the document's order. A name that comes twice
    /// keeps its first place, because `TryAdd` ignores the second.
    /// </summary>
    void ReadApps(ArrayList? apps)
    {
        _appDetails.Clear();
        foreach (string app in (apps ?? []).OfType<string>())
        {
            bool isWanted = ShowInstalledApps || !AppFilter.IsAppInstalled(app);
            // Only games already let in use up room. With a limit of 2 and A, B, C, D, of which A
            // is installed and unwanted, B and C get in.
            bool hasRoom = _maxNbIconToShow == 0 || _appDetails.Count < _maxNbIconToShow;
            if (
                isWanted
                && hasRoom
                && CorvelNetworkDistributionUtility.IsAppAvailable(app)
                && CorvelNetworkCreativesConfiguration.GetAppMetadata(app) is not null
            )
                _appDetails.TryAdd(app, new CrossPromoAppData(app));
        }
    }

    // ---- the order ----

    void FilterAppsByCycleType(List<string> apps, JsonFile document)
    {
        // Only `SessionCycle` uses this: with three games and index 2, a new document gives (2 +
        // 1) % 3 = 0, and reading it again leaves 0.
        int turns = ReferenceEquals(document, _orderedDocument) ? 0 : 1; // a new document is read twice
        _orderedDocument = document;
        _reorderedApps.Clear();
        // `ResumeCycle` takes the stored turn, with the present one as the fallback; kinds other
        // than these two begin with the first game.
        _appIndex = CorvelNetworkHubCycle.CycleType(_cycleType) switch
        {
            CorvelNetworkHubCycle.eType.ResumeCycle => SaveManager.Instance.Load(Keys.AppPositionSaveKey, _appIndex),
            CorvelNetworkHubCycle.eType.SessionCycle => (_appIndex + turns) % apps.Count,
            _ => 0,
        };
        // A stored index can lie past the end when the list has become shorter since.
        if (_appIndex < 0 || _appIndex >= apps.Count)
            _appIndex = 0;
        // Index 2 turns A, B, C, D into C, D, A, B, so no game is lost.
        _reorderedApps.AddRange(apps[_appIndex..]);
        _reorderedApps.AddRange(apps[.._appIndex]);
    }

    void PinApp()
    {
        // Counted before the removal. Of six games the pinned one goes to index 4; of three it
        // goes to index 2, the end of the two that remain, where index 4 would throw.
        int count = _reorderedApps.Count;
        if (_reorderedApps.Remove(PinnedApp))
            _reorderedApps.Insert(count > PinnedPlace ? PinnedPlace : count - 1, PinnedApp);
    }

    /// <summary>The next document begins with the next game, if they take turns.</summary>
    public void SaveAppCycleSettings()
    {
        // Only this cycle moves on here; `SessionCycle` moves when a new document is loaded. With
        // four games, index 3 becomes 0; with none there is nothing to wrap at, so the index
        // simply grows and the next ordering checks it.
        if (CorvelNetworkHubCycle.CycleType(_cycleType) == CorvelNetworkHubCycle.eType.ResumeCycle)
            _appIndex = _appDetails.Count == 0 ? _appIndex + 1 : (_appIndex + 1) % _appDetails.Count;
        SaveManager.Instance.Save(Keys.AppPositionSaveKey, _appIndex);
    }

    // ---- pictures ----

    public List<string> TextureUris => GetRemoteTextureUris();

    /// <summary>Of all icons, also of those that were not drawn, and of what shapes them.</summary>
    public List<string> GetRemoteTextureUris()
    {
        List<string> uris = [];
        // Takes the whole icon info and not the drawn path, so that a later draw finds its picture
        // already asked for.
        foreach (var app in _appDetails.Values)
            UriExtensions.BuildAssetUri(app.AppMetadata?.IconURIInfo, ref uris);
        foreach (string path in (string[])[MaskImagePath, HighlightImagePath])
            if (path.Length > 0)
                uris.Add(UriExtensions.BuildAssetUri(path));
        return uris;
    }
}
