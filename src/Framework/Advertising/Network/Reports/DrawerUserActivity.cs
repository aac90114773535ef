/*
 * Gathers facts about one visit in static collections and turns them into three telemetry events.
 * Callers feed it through AddTelemetry, IconTapped, PromptStore and AddDrawerAppTappedPosition;
 * each event method then adds what can be derived, such as the owned games, and hands Log the keys
 * it wants sent. Facts outlive the two opening events, so the closing one can report them again.
 * CloseCNLandingPage must come last, because it empties everything for the next visit.
 */
using System.Globalization;
using Corvel.Analytics;
using Corvel.Networking;
using Corvel.Ratings;

namespace Corvel.CorvelNetwork;

/// <summary>What happens on the title page and in its drawer during one visit. It is told when the drawer opens, when a store does, and in sum at the end.</summary>
public static class DrawerUserActivity
{
    public const string EntryPoint = "entry_point";
    public const string DrawerDisplayed = "drawer_displayed";
    public const string NbIconsDisplayed = "nb_icons_displayed";
    public const string ListIconsDisplayed = "list_icons_displayed";
    public const string AppPosition = "app_position";
    public const string AppName = "app_name";
    public const string AppNameDetails = "app_name_details";
    public const string Duration = "duration";
    public const string CloseReason = "close_reason";
    public const string AppCurrentlyInstalled = "app_currently_installed";
    public const string CampaignName = "campaign_name";
    public const string ConnectionStatus = "connection_status";
    public const string ConnectionType = "connection_type";
    public const string EarlyConceptResponse = "early_concept_response";
    public const string ListAppsOwned = "list_apps_owned";
    public const string NbAppsOwned = "nb_apps_owned";
    public const string ListIconsTapped = "list_icons_tapped";
    public const string ListIconsTappedDetails = "list_icons_tapped_details";
    public const string NbIconsTapped = "nb_icons_tapped";
    public const string NbIconsTappedOwned = "nb_icons_tapped_owned";
    public const string PositionGameTapped = "position_game_tapped";
    public const string NoApps = "NoApps";
    public const string NoTap = "NoTap";

    /// <summary>
    /// Facts of the visit by property name. Only Clear empties it, so a value stays until it is
    /// overwritten or the visit is closed.
    /// </summary>
    static readonly Dictionary<string, string> s_drawerTelemetry = [];
    /// <summary>
    /// Holds the properties of the event about to be sent. Log empties it after sending, so
    /// whatever is put here before Log goes out with that one event.
    /// </summary>
    static readonly Dictionary<string, string> s_eventProperties = [];
    static readonly List<string> s_campaignTokens = [];
    static readonly List<string> s_drawerAppsTappedPosition = [];

    /// <summary>Only the last one.</summary>
    static readonly Dictionary<string, string> s_iconsTapped = [];

    /// <summary>
    /// The five collections are emptied together; a leftover in one would be counted in the next
    /// visit.
    /// </summary>
    static void Clear()
    {
        s_drawerTelemetry.Clear();
        s_eventProperties.Clear();
        s_campaignTokens.Clear();
        s_drawerAppsTappedPosition.Clear();
        s_iconsTapped.Clear();
    }

    /// <summary>Codes with commas between them; empty as long as the player is unknown.</summary>
    public static string ListOfInstalledApps =>
        CorvelNetworkService.IsReady ? CorvelNetworkService.UserTelemetry?.ListOfInstalledApps ?? "" : "";

    /// <summary>
    /// Splits the list anew at each reading. Empty entries are dropped, so an unknown player gives
    /// an array of length 0 and not one empty code.
    /// </summary>
    static string[] InstalledApps => ListOfInstalledApps.Split(',', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>
    /// The last value for a key wins. A key reaches an event only if that event names it in its
    /// call to Log.
    /// </summary>
    public static void AddTelemetry(string key, string value) => s_drawerTelemetry[key] = value;

    /// <summary>
    /// Clearing first keeps at most one icon, so the closing event reports 0 or 1 as the number of
    /// icons tapped.
    /// </summary>
    public static void IconTapped(string app, string iconPath)
    {
        s_iconsTapped.Clear();
        s_iconsTapped[app] = iconPath;
    }

    public static void PromptStore(string campaignToken) => s_campaignTokens.Add(campaignToken);

    /// <summary>
    /// Positions are kept in order of tapping, repeats included: taps on 2, 5 and 2 are reported as
    /// 2,5,2.
    /// </summary>
    public static void AddDrawerAppTappedPosition(string position) => s_drawerAppsTappedPosition.Add(position);

    /// <summary>
    /// Every value but Carrier and Network, None among them, ends as "No Connection".
    /// </summary>
    public static string GetConnectionTypeName(Reachability reachability) =>
        reachability switch
        {
            Reachability.Carrier => "cellular",
            Reachability.Network => "wifi",
            _ => "No Connection",
        };

    /// <summary>Copies one value, if there is one.</summary>
    public static void CopyKeyValuePair<TKey, TValue>(IDictionary<TKey, TValue> source, IDictionary<TKey, TValue> destination, TKey key)
    {
        // A missing key leaves the destination as it was, so Log omits that property from the
        // event instead of sending an empty one.
        if (source.TryGetValue(key, out var value))
            destination[key] = value;
    }

    // ---- what is told ----

    public static void OpenCNDrawer()
    {
        // Without a list of icons, both the list and the number are set, so that the two always
        // agree on nothing having been shown.
        if (!s_drawerTelemetry.ContainsKey(ListIconsDisplayed))
            AddNoIcons();
        AddInstalledApps();
        Log("OpenCNDrawer", EntryPoint, ListAppsOwned, ListIconsDisplayed, NbAppsOwned, NbIconsDisplayed);
    }

    public static void OpenCNPromptDrawer()
    {
        // Without an app_name the answer is false, and the event then goes out without a name.
        bool isOwned =
            s_drawerTelemetry.TryGetValue(AppName, out string? app) && ListOfInstalledApps.Contains(app, StringComparison.Ordinal);
        AddTelemetry(AppCurrentlyInstalled, Word(isOwned));
        Log(
            "OpenCNPromptDrawer",
            AppName,
            AppCurrentlyInstalled,
            AppNameDetails,
            AppPosition,
            EntryPoint,
            ListIconsDisplayed,
            NbIconsDisplayed
        );
    }

    /// <summary>Sums the visit up, and begins a new one.</summary>
    public static void CloseCNLandingPage()
    {
        // The collections are turned into text here, since Log reads only the dictionary of facts.
        // An empty collection becomes NoTap.
        AddTelemetry(PositionGameTapped, Joined(s_drawerAppsTappedPosition));
        AddTelemetry(NbIconsTapped, Digits(s_iconsTapped.Count));
        AddTelemetry(ListIconsTapped, Joined(s_iconsTapped.Keys));
        AddTelemetry(ListIconsTappedDetails, Joined(s_iconsTapped.Values));
        AddTelemetry(CampaignName, Joined(s_campaignTokens));
        AddInstalledApps();
        // Counts the owned codes that are also keys of the tapped icons: with AA,BB owned and BB
        // tapped the result is 1.
        AddTelemetry(NbIconsTappedOwned, Digits(InstalledApps.Count(s_iconsTapped.ContainsKey)));
        // TryAdd fills in only what no caller has told before; a reason or duration already given
        // stays.
        s_drawerTelemetry.TryAdd(CloseReason, "Play");
        s_drawerTelemetry.TryAdd(EarlyConceptResponse, "N/A");
        s_drawerTelemetry.TryAdd(Duration, "0");
        s_drawerTelemetry.TryAdd(DrawerDisplayed, "false");
        // Needs the default for DrawerDisplayed set just above, or the lookup could throw. A
        // drawer that was not displayed has its icons reset to none, even if a list had been
        // prepared.
        if (!s_drawerTelemetry.ContainsKey(ListIconsDisplayed) || s_drawerTelemetry[DrawerDisplayed] == "false")
            AddNoIcons();
        var reachability = CorvelInternetReachability.Instance.NetworkReachability;
        // Only None counts as offline; the type of connection is told separately from the same
        // reading, so the two cannot contradict each other.
        AddTelemetry(ConnectionStatus, reachability == Reachability.None ? "offline" : "online");
        AddTelemetry(ConnectionType, GetConnectionTypeName(reachability));
        // These go straight into the event's properties, so they are sent without being named
        // below. This has to happen before Log, which empties that dictionary when it is done.
        if (RateThisAppManager.Present?.Config is { } ratings)
            AddUserProperties(s_eventProperties, ratings);
        Log(
            "CloseLandingPage",
            CampaignName,
            CloseReason,
            ConnectionStatus,
            ConnectionType,
            DrawerDisplayed,
            Duration,
            EarlyConceptResponse,
            EntryPoint,
            ListAppsOwned,
            ListIconsDisplayed,
            ListIconsTapped,
            ListIconsTappedDetails,
            NbAppsOwned,
            NbIconsDisplayed,
            NbIconsTapped,
            NbIconsTappedOwned,
            PositionGameTapped
        );
        // Must follow Log, which still reads the facts. The next visit has to be told its entry
        // point again.
        Clear();
    }

    /// <summary>By what rules the game asks for an opinion.</summary>
    public static void AddUserProperties(IDictionary<string, string> properties, RateThisAppConfiguration ratings)
    {
        // Both arguments are checked before the first write, so a null leaves no half-filled
        // properties behind.
        ArgumentNullException.ThrowIfNull(properties);
        ArgumentNullException.ThrowIfNull(ratings);
        properties["rta_maxpersession"] = Digits(ratings.MaxPerSession);
        properties["rta_minloopslifetime"] = Digits(ratings.MinLoopsLifetime);
        properties["rta_minloopssession"] = Digits(ratings.MinLoopsSession);
        properties["rta_showratingspopup"] = Word(ratings.ShowRatingsPopup);
        properties["rta_showratingspopuponcelifetime"] = Word(ratings.ShowRatingsPopupOnceLifetime);
        properties["rta_showtopaid"] = Word(ratings.ShowToPaid);
    }

    static void AddNoIcons()
    {
        AddTelemetry(ListIconsDisplayed, NoApps);
        AddTelemetry(NbIconsDisplayed, "0");
    }

    static void AddInstalledApps()
    {
        string[] apps = InstalledApps;
        AddTelemetry(NbAppsOwned, Digits(apps.Length));
        // An empty list is sent as NoApps, so that having no games can be told from a property
        // that is missing.
        AddTelemetry(ListAppsOwned, apps.Length == 0 ? NoApps : string.Join(',', apps));
    }

    /// <summary>
    /// Joins with commas, and falls back to NoTap when the outcome has no characters.
    /// </summary>
    static string Joined(IEnumerable<string> taps) => string.Join(',', taps) is { Length: > 0 } all ? all : NoTap;

    static string Digits(int number) => number.ToString(CultureInfo.InvariantCulture);

    /// <summary>
    /// Lower case on purpose of the format sent: bool.ToString would give True and False.
    /// </summary>
    static string Word(bool value) => value ? "true" : "false";

    static void Log(string eventName, params ReadOnlySpan<string> keys)
    {
        // Keys without a fact are passed over, so the list names what may be sent, not what must
        // be there.
        foreach (string key in keys)
            CopyKeyValuePair(s_drawerTelemetry, s_eventProperties, key);
        // Sends a copy, because the shared dictionary is emptied on the next line and the receiver
        // would otherwise be left with nothing.
        CorvelTelemetry.LogEvent(eventName, new(s_eventProperties));
        s_eventProperties.Clear();
    }
}
