/*
 * Gathers facts about a promotion in static tables while it shows and turns them into telemetry
 * events. Callers tell values through methods such as AddToHubTelemery, CreativesDisplayed and
 * PromptStore. Each open, tap or close method first writes the values it derives into
 * m_HubTelemetry, then Send copies the keys of that event out of it. The two close methods empty
 * the tables afterwards, so what belongs to a showing has to be told before its close.
 */
using System.Globalization;
using Corvel.Analytics;
using Corvel.Downloads.Requests;

namespace Corvel.CorvelNetwork;

/// <summary>Collects what a child sees and taps while the maker's own promotions show, and sends it when one opens or closes.</summary>
public static class UserActivity
{
    public const string OpenReason = "open_reason";
    public const string IconButtonTapped = "icon_button_tapped";
    public const string EntryPoint = "entry_point";
    public const string EntryPointDetails = "entry_point_details";
    public const string NbIconsDisplayed = "nb_icons_displayed";
    public const string HubType = "hub_type";
    public const string CloseReason = "close_reason";
    public const string TotalDuration = "total_duration";
    public const string NBDownloadTapped = "nb_download_tapped";
    public const string ListGamesDisplayed = "list_games_displayed";
    public const string ListCreativesDisplayed = "list_creatives_displayed";
    public const string ListDownloadTapped = "list_download_tapped";
    public const string ListCreativeTapped = "list_creatives_tapped";
    public const string NBIconsTappedOwned = "nb_icons_tapped_owned";
    public const string ConnectionStatus = "connection_status";
    public const string ConnectionType = "connection_type";
    public const string AppName = "app_name";
    public const string AppPosition = "app_postion";
    public const string StoreActionType = "cross_promo_type";
    public const string ButtonAnimation = "button_animation";
    public const string CampaignName = "campaign_name";
    public const string CreativeFormat = "creative_format";
    public const string POSITION_NUMBER_SESSION = "position_number_session";
    public const string POSITION_GAME_TAPPED = "position_game_tapped";
    public const string LoadedFromCache = "loaded_from_cache";
    public const string ResponseTime = "response_time";
    public const string DownloadTime = "download_time";
    public const string KBTransferred = "KB_size";
    public const string KBps = "KB_speed";
    public const string ServingInfo = "serving_info";
    public const string Unknown = "Unknown";
    public const string NoTap = "NoTap";

    /// <summary>
    /// An address with fewer pieces is left out by RemoveCreativeFormat; big_promo_720.mp4 has just
    /// enough.
    /// </summary>
    const int FewestPieces = 4;

    /// <summary>
    /// Holds told and derived values side by side under the event keys, from one close to the next.
    /// </summary>
    static readonly Dictionary<string, string> m_HubTelemetry = [];
    /// <summary>
    /// Creative name to asset address, in the order shown. A name shown again takes the new address
    /// but keeps its place and counts once.
    /// </summary>
    static readonly OrderedDictionary<string, string> m_CreativesDisplayed = [];
    /// <summary>
    /// Has one entry at most, because CreativesTapped empties it before adding.
    /// </summary>
    static readonly OrderedDictionary<string, string> m_CreativesTapped = [];
    /// <summary>
    /// A token told twice stays in twice, and CloseHub or CloseInterstitial sends both.
    /// </summary>
    static readonly List<string> m_CampaignTokens = [];
    /// <summary>
    /// Emptied by CloseHub and not by ForgetShowing, so closing an interstitial leaves the
    /// positions in place.
    /// </summary>
    static readonly List<string> m_HubButtonAppsTappedPosition = [];
    /// <summary>
    /// Grows by one with each OpenInterstitial and is not set back when a showing is forgotten.
    /// </summary>
    static int m_SessionInterstitialCount;

    // ---- what is told ----

    public static void AddToHubTelemery(string key, string value) => m_HubTelemetry[key] = value;

    /// <summary>
    /// Null stands for a key that was not told; Send turns it into Unknown.
    /// </summary>
    public static string? GetValueForKey(string key) => m_HubTelemetry.GetValueOrDefault(key);

    public static void CreativesDisplayed(string creativeName, string assetName, bool clearList)
    {
        // Clearing comes before adding, so with clearList the table ends up with just this
        // creative.
        if (clearList)
            m_CreativesDisplayed.Clear();
        m_CreativesDisplayed[creativeName] = assetName;
    }

    public static void CreativesTapped(string iconName, string assetName)
    {
        // Only the latest tap is kept, so the tapped lists in the events name one icon.
        m_CreativesTapped.Clear();
        m_CreativesTapped[iconName] = assetName;
    }

    public static void PromptStore(string campaignToken) => m_CampaignTokens.Add(campaignToken);

    public static void AddHubButtonAppTappedPosition(string position) => m_HubButtonAppsTappedPosition.Add(position);

    /// <summary>How the last picture came; none means that it was there.</summary>
    public static void SetCDNAnalytics(CachedDownloadRequest? request)
    {
        // All six values are written on every call, so none is left over from an earlier picture.
        // A null request gives zeros, Local and True.
        m_HubTelemetry[KBTransferred] = ToText(request?.KBsDownloaded ?? 0);
        m_HubTelemetry[KBps] = ToText(request?.DataTransferSpeed ?? 0);
        m_HubTelemetry[DownloadTime] = ToText(request?.DownloadTime ?? 0);
        m_HubTelemetry[ResponseTime] = ToText(request?.ResponseTime ?? 0);
        m_HubTelemetry[ServingInfo] = request?.SeverInfo ?? "Local";
        m_HubTelemetry[LoadedFromCache] = ToText(request?.LoadedFromCache ?? true);
    }

    /// <summary>
    /// Empty text as long as there is no UserTelemetry.
    /// </summary>
    public static string ListOfInstalledApps() => CorvelNetworkService.UserTelemetry?.ListOfInstalledApps ?? "";

    public static string GetCurrentSessionInterstitialCount() => ToText(m_SessionInterstitialCount);

    /// <summary>
    /// The invariant culture keeps a point in decimals on every device: 1.5 does not turn into 1,5,
    /// which would look like two entries.
    /// </summary>
    static string ToText(IConvertible value) => value.ToString(CultureInfo.InvariantCulture);

    // ---- what is sent ----

    public static void OpenHub()
    {
        // Counts what was told up to now, so creatives have to be told before the hub is reported
        // as open.
        SetNBIconsDisplayed();
        // Nothing is cleared here: entry point, hub type and the like are needed again by
        // CloseHub.
        Send(nameof(OpenHub), OpenReason, IconButtonTapped, ButtonAnimation, NbIconsDisplayed, EntryPoint, EntryPointDetails, HubType);
    }

    public static void OpenInterstitial()
    {
        // Counted on opening, so the close of the first interstitial reports position 1.
        m_SessionInterstitialCount++;
        SetNBIconsDisplayed();
        Send(nameof(OpenInterstitial), OpenReason, IconButtonTapped, NbIconsDisplayed, EntryPoint, EntryPointDetails, HubType);
    }

    public static void TapCTACNHub()
    {
        // Everything derived is refreshed before Send, which only reads. SetShowing is not used,
        // as it would also store a close reason while the hub is still open. The tables stay
        // filled for CloseHub.
        SetTappedIcons();
        SetTappedIconOwned();
        SetNBIconsDisplayed();
        SetGamesDisplayed();
        SetCreativesDisplayed(false);
        SetCreativesTapped(false);
        Send(
            nameof(TapCTACNHub),
            OpenReason,
            IconButtonTapped,
            EntryPoint,
            HubType,
            AppName,
            AppPosition,
            ListDownloadTapped,
            ListCreativesDisplayed,
            ListCreativeTapped,
            ListGamesDisplayed,
            NbIconsDisplayed,
            NBIconsTappedOwned,
            ButtonAnimation
        );
    }

    public static void CloseHub()
    {
        // The derived values must be written while the tables are still full; ForgetShowing comes
        // after Send.
        SetShowing();
        SetNBIconsDisplayed();
        SetCreativesDisplayed(false);
        SetCreativesTapped(false);
        // Positions have their own list and fallback: without any, NoTap is sent.
        SetHubButtonAppsTappedPosition();
        Send(
            nameof(CloseHub),
            NBIconsTappedOwned,
            IconButtonTapped,
            ButtonAnimation,
            EntryPoint,
            EntryPointDetails,
            HubType,
            CloseReason,
            TotalDuration,
            NbIconsDisplayed,
            NBDownloadTapped,
            ListGamesDisplayed,
            ListCreativesDisplayed,
            ListDownloadTapped,
            ListCreativeTapped,
            CampaignName,
            POSITION_GAME_TAPPED,
            ConnectionStatus,
            ConnectionType
        );
        ForgetShowing();
        m_HubButtonAppsTappedPosition.Clear();
    }

    public static void CloseInterstitial()
    {
        SetShowing();
        SetSessionInterstitialsShown();
        // Stripping the format also stores it under CreativeFormat. The tapped list is handled
        // second, so its format replaces that of the displayed list; without a tap the displayed
        // one remains.
        SetCreativesDisplayed(true);
        SetCreativesTapped(true);
        Send(
            nameof(CloseInterstitial),
            NBIconsTappedOwned,
            CreativeFormat,
            EntryPoint,
            EntryPointDetails,
            HubType,
            CloseReason,
            TotalDuration,
            NBDownloadTapped,
            ListGamesDisplayed,
            ListCreativesDisplayed,
            ListDownloadTapped,
            ListCreativeTapped,
            CampaignName,
            ConnectionStatus,
            ConnectionType,
            POSITION_NUMBER_SESSION,
            LoadedFromCache,
            ResponseTime,
            DownloadTime,
            KBTransferred,
            KBps,
            ServingInfo
        );
        // Also drops the download figures, so SetCDNAnalytics has to run again for the next
        // showing.
        ForgetShowing();
    }

    static void Send(string eventName, params ReadOnlySpan<string> keys)
    {
        // A dictionary of its own, so clearing m_HubTelemetry after a close does not empty the
        // event that was handed over.
        Dictionary<string, string> told = [];
        foreach (string key in keys)
            told[key] = GetValueForKey(key) ?? Unknown;
        CorvelTelemetry.LogEvent(eventName, told);
    }

    static void ForgetShowing()
    {
        m_HubTelemetry.Clear();
        m_CreativesTapped.Clear();
        m_CreativesDisplayed.Clear();
        m_CampaignTokens.Clear();
    }

    // ---- what follows from what was told ----

    static void SetShowing()
    {
        // Several tokens are joined by commas, as in a,b; without a token the value is NoTap.
        m_HubTelemetry[CampaignName] = JoinOr(m_CampaignTokens, NoTap);
        SetTappedIcons();
        SetTappedIconOwned();
        SetGamesDisplayed();
        // TryAdd leaves a reason that was told untouched; Play is used only when there is none.
        m_HubTelemetry.TryAdd(CloseReason, "Play");
    }

    /// <summary>
    /// The joined text is tested, not the number of items, so a single empty item also gives the
    /// fallback.
    /// </summary>
    static string JoinOr(IEnumerable<string> texts, string otherwise) => string.Join(',', texts) is { Length: > 0 } list ? list : otherwise;

    static void SetTappedIcons() => m_HubTelemetry[ListDownloadTapped] = JoinOr(m_CreativesTapped.Keys, NoTap);

    /// <summary>
    /// Counts installed codes that are also tapped names: with LBX,MMT installed and MMT tapped it
    /// gives 1. Empty text splits into one empty piece, which counts only if an empty name was
    /// tapped.
    /// </summary>
    static void SetTappedIconOwned() =>
        m_HubTelemetry[NBIconsTappedOwned] = ToText(ListOfInstalledApps().Split(',').Count(m_CreativesTapped.ContainsKey));

    static void SetNBIconsDisplayed() => m_HubTelemetry[NbIconsDisplayed] = ToText(m_CreativesDisplayed.Count);

    /// <summary>
    /// Uses the names, while SetCreativesDisplayed uses the addresses of the same table.
    /// </summary>
    static void SetGamesDisplayed() => m_HubTelemetry[ListGamesDisplayed] = JoinOr(m_CreativesDisplayed.Keys, Unknown);

    static void SetCreativesDisplayed(bool removeFormat) =>
        m_HubTelemetry[ListCreativesDisplayed] = List(m_CreativesDisplayed, removeFormat, Unknown);

    static void SetCreativesTapped(bool removeFormat) => m_HubTelemetry[ListCreativeTapped] = List(m_CreativesTapped, removeFormat, NoTap);

    /// <summary>
    /// Joins the addresses in table order. The fallback is used only when the table is empty.
    /// </summary>
    static string List(OrderedDictionary<string, string> creatives, bool removeFormat, string otherwise)
    {
        if (creatives.Count == 0)
            return otherwise;
        return removeFormat ? RemoveCreativeFormat(creatives.Values) : string.Join(',', creatives.Values);
    }

    static void SetSessionInterstitialsShown() => m_HubTelemetry[POSITION_NUMBER_SESSION] = GetCurrentSessionInterstitialCount();

    static void SetHubButtonAppsTappedPosition() => m_HubTelemetry[POSITION_GAME_TAPPED] = JoinOr(m_HubButtonAppsTappedPosition, NoTap);

    /// <summary>Addresses end in quality and kind, as in promo_720.mp4; these become a value of their own.</summary>
    public static string RemoveCreativeFormat(IEnumerable<string> addresses)
    {
        List<string> names = [];
        foreach (string address in addresses)
        {
            // Underscores and dots separate alike: big_promo_720.mp4 gives big, promo, 720 and
            // mp4. The name becomes big_promo and the format 720.mp4.
            string[] pieces = address.Split('_', '.');
            if (pieces.Length < FewestPieces)
                continue;
            var (quality, kind) = (pieces[^2], pieces[^1]);
            bool hasFormat = quality.Length > 0 && kind.Length > 0;
            // The last two pieces are cut off only if both have text; otherwise all pieces stay in
            // the name, and dots come back as underscores.
            names.Add(string.Join('_', hasFormat ? pieces[..^2] : pieces));
            // One value for the whole list: the last address that was long enough decides.
            m_HubTelemetry[CreativeFormat] = $"{quality}.{kind}";
        }
        return string.Join(',', names);
    }
}
