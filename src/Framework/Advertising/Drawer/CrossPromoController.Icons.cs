/*
 * Keeps one scroll item for each game in the configuration and shows it once its picture can be
 * loaded. `DownloadTextures` asks for the pictures, then `OnDownloadComplete` reloads the
 * configuration, moves the app cycle on, matches the items to the games and calls `ShowIcons`.
 * When the last outstanding picture has come, `OnPictureCame` calls `ShowIcons` again, which also
 * checks whether the drawer has content and lets its state follow. Textures are cached in
 * `_pictures` until `ReleasePictures` destroys them.
 */
using System.Globalization;
using Corvel.AgeGates;
using Corvel.Downloads.Requests;
using Corvel.UI.Scrollers;

namespace Corvel.CorvelNetwork;

/// <summary>Fills the drawer: one icon for each game whose picture is there.</summary>
public sealed partial class CrossPromoController
{
    const string ItemTemplate = "Prefabs/CrossPromoScrollDataItem";
    const float IconSize = 128;

    readonly OrderedDictionary<string, CrossPromoItem> _items = [];
    readonly Dictionary<string, Texture> _pictures = [];
    bool _hasIcons;
    /// <summary>
    /// Set while requests are being sent, since a callback may come at once, before the rest have
    /// been sent.
    /// </summary>
    bool _isAskingForPictures;
    /// <summary>
    /// Requests without an answer yet, over all rounds: 3 still open and 5 new ones make 8, and the
    /// icons are shown at the last.
    /// </summary>
    int _missingPictures;
    int _activeItems;

    static ContentProvider? MediaProvider => CoreServices.Get<ICrossPromotionService>()?.MediaProvider;

    /// <summary>Asks for all pictures and shows those that are there. The others come when they have arrived.</summary>
    public void DownloadTextures()
    {
        if (_configuration is not { } configuration)
            throw new NotSupportedException("CrossPromoConfiguration cannot be null.");
        AskForPictures(configuration);
        OnDownloadComplete();
    }

    /// <summary>The place will soon be there: its pictures are read while the screen still opens.</summary>
    public void ReadAhead(string locationName, CrossPromoConfiguration configuration)
    {
        // A drawer hidden until count 3 needs no pictures at count 2.
        if (
            configuration.Locations.GetValueOrDefault(locationName) is not { } location
            || GetCountValue(location) < location.TrayHiddenUntilCount
        )
            return;
        AskForPictures(configuration);
        foreach (string uri in configuration.GetRemoteTextureUris())
            IconPicture.ReadAhead(uri, IconSize);
    }

    void AskForPictures(CrossPromoConfiguration configuration)
    {
        string[] uris = [.. configuration.GetRemoteTextureUris().Where(uri => uri.Length > 0)];
        if (MediaProvider is not { } provider || _isAskingForPictures)
            return;
        _isAskingForPictures = true;
        // Raised before the first request, so an immediate answer cannot take the count below
        // zero.
        _missingPictures += uris.Length;
        foreach (string uri in uris)
            provider.Download(uri, OnPictureCame, new ContentProvider.CleanupCacheRequestInfo(CorvelNetworkService.Uri));
        _isAskingForPictures = false;
    }

    void OnPictureCame()
    {
        _missingPictures--;
        // An inactive or destroyed drawer is left alone, because downloads can outlast it.
        if (_missingPictures == 0 && !_isAskingForPictures && !IsDestroyed && IsActive)
            ShowIcons();
    }

    /// <summary>
    /// Needs the configuration to be set. Saving comes after loading, because it advances the turn
    /// for the next load while the order just loaded is shown.
    /// </summary>
    public void OnDownloadComplete()
    {
        _configuration!.Load();
        _configuration.SaveAppCycleSettings();
        UpdateScrollData(_configuration);
        ShowIcons();
    }

    // ---- the icons ----

    /// <summary>One item for each game that the document names.</summary>
    public void UpdateScrollData(CrossPromoConfiguration configuration)
    {
        if (_scroller == null || (_scroller.ScrollData ?? _scroller.InitialScrollData) is not { } data)
            return;
        // Starts with all known items and loses those still named; what is left gets hidden but
        // kept for reuse. With items A, B, C and games B, C, D, A is hidden, D is created and
        // `_activeItems` is 4 - 1 = 3.
        HashSet<string> superfluous = [.. _items.Keys];
        foreach (string app in configuration.AppDetails.Keys)
            if (!superfluous.Remove(app) && Create(app, data) is { } item)
                _items[app] = item;
        foreach (string app in superfluous)
            SetShown(_items[app], false);
        _activeItems = _items.Count - superfluous.Count;
        data.RefreshComponentList();
    }

    /// <summary>Hidden: it comes with its picture.</summary>
    CrossPromoItem? Create(string app, ScrollData data)
    {
        if (Assets.ByPath<SceneObject>(ItemTemplate) is not { } template)
            return null;
        var entry = Copy(template).Get<ScrollDataItem>();
        if (entry?.GetInChildren<CrossPromoItem>(true) is not { } item)
            return null;
        entry.ItemID = app;
        item.Owner.Name = app;
        item.ParentScrollDataItem = entry;
        item.ButtonFired += OnIconTapped;
        entry.Owner.Active = false;
        entry.Owner.MoveUnder(data.Owner, keepWorld: false);
        entry.Transform.LocalScale = Vector3.One;
        return item;
    }

    /// <summary>Whether that is new.</summary>
    static bool SetShown(CrossPromoItem item, bool isShown)
    {
        // An entry already in the wanted state counts as no change, which spares `ShowIcons` a new
        // layout.
        if (item.ParentScrollDataItem is not { IsDestroyed: false } entry || (entry.Enabled, entry.Owner.Active) == (isShown, isShown))
            return false;
        entry.Enabled = isShown;
        entry.Owner.Active = isShown;
        if (!isShown)
            entry.ToBeDisplayed.Live?.MoveUnder(entry.Owner, keepWorld: false); // out of the drawer's places
        return true;
    }

    /// <summary>A game without its picture stays hidden until that has come.</summary>
    void ShowIcons()
    {
        var configuration = _configuration!;
        // Taken before `_hasIcons` is reset, so that the drawer's first content can be told from
        // content it had.
        bool hadContent = TrayHasContent;
        _hasIcons = false;
        List<string> shown = [];
        var mask = GetTexture(configuration.MaskImagePath);
        var highlight = GetTexture(configuration.HighlightImagePath);
        bool hasChanged = false;
        foreach (var (app, data) in configuration.AppDetails)
        {
            if (_items.GetValueOrDefault(app) is not { IsDestroyed: false } item)
                continue;
            item.SetStore(data.StoreKey);
            // Must precede reading the path, which belongs to the icon just drawn.
            data.CalculateWeightedCreative();
            var icon = GetTexture(data.TrayIconImagePath);
            item.SetTextures(icon, mask, highlight);
            item.Button.Live?.IsActive = icon is not null || !configuration.DisableAppButtonUntilLoaded;
            hasChanged |= SetShown(item, icon is not null);
            if (icon is null)
                continue;
            _hasIcons = true;
            shown.Add(app);
        }
        if (!TrayHasContent)
            _ui.Live?.SetVisible(false, instant: true);
        else if (_ui is { IsDestroyed: false, IsVisible: false } && !hadContent)
            _ui.SetVisible(true, instant: CurrentState == eState.SHOW);
        DrawerUserActivity.AddTelemetry(DrawerUserActivity.NbIconsDisplayed, shown.Count.ToString(CultureInfo.InvariantCulture));
        DrawerUserActivity.AddTelemetry(DrawerUserActivity.ListIconsDisplayed, string.Join(',', shown));
        if (hasChanged)
            LayOutAnew();
        if (IsActive)
            FollowContent(hadContent);
    }

    /// <summary>
    /// Without content the drawer goes to `HIDE_WITHOUT_TRAY_BUTTON`. With new content it enters
    /// `SHOW` again if it was there, or else has its start state worked out; content that was there
    /// before changes nothing.
    /// </summary>
    void FollowContent(bool hadContent)
    {
        if (!TrayHasContent)
        {
            TellClosingIfOpen(eTelemetryCloseReason.automatic);
            ChangeState(eState.HIDE_WITHOUT_TRAY_BUTTON);
        }
        else if (!hadContent && CurrentState == eState.SHOW)
            ChangeState(eState.SHOW, force: true);
        else if (!hadContent)
            EvaluateStartState(CurrentLocation!);
    }

    // ---- pictures ----

    /// <summary>Kept as long as the drawer: it takes the same ones at each opening.</summary>
    public Texture? GetTexture(string? path)
    {
        if (string.IsNullOrEmpty(path))
            return null;
        if (_pictures.TryGetValue(path, out var known))
            return known;
        // A failure is not remembered, so a picture that arrives later can be found by the next
        // call.
        if (GetRemoteTexture(path) is not { } picture)
            return null;
        return _pictures[path] = picture;
    }

    /// <summary>
    /// Null throws, while an empty path gives no picture.
    /// </summary>
    public static Texture? GetRemoteTexture(string path)
    {
        ArgumentNullException.ThrowIfNull(path);
        string uri = path.Length == 0 ? "" : UriExtensions.BuildAssetUri(path);
        return uri.Length == 0 ? null : IconPicture.Load(uri, IconSize);
    }

    void ReleasePictures()
    {
        // The cache is emptied along with this, so `GetTexture` cannot hand out a destroyed
        // texture.
        foreach (var picture in _pictures.Values)
            Destroy(picture);
        _pictures.Clear();
    }

    // ---- a tap ----

    /// <summary>The item itself leads on.</summary>
    void OnIconTapped(string app)
    {
        if (app.Length > 0)
            _tappedApps.Add(app);
        // Counted from 1 in the order the items were created; an unknown name has index -1 and is
        // reported as 0.
        string position = (_items.IndexOf(app) + 1).ToString(CultureInfo.InvariantCulture);
        DrawerUserActivity.AddTelemetry(DrawerUserActivity.AppPosition, position);
        DrawerUserActivity.AddDrawerAppTappedPosition(position);
        AgeGateTelemetry.AddProperty(AgeGateTelemetry.ParentPositionNumber, position);
    }
}
