/*
 * Counts finished game loops and decides from them, the configuration and the saved answers
 * whether to ask for a rating. Initialize must run first: it loads the configuration and creates
 * the platform object that the asking needs. TriggerPopup raises both counters, tests
 * ShouldShowRateThisApp and calls TriggerRateThisApp, which shows the faces popup or goes on to
 * TriggerPlatformRatings. HandleRateItPressed opens the product page and saves IsAppRated, which
 * stops later questions. The lifetime values live in SaveManager, the session counters only in
 * this instance.
 */
using Corvel.Analytics;
using Corvel.Configurations;
using Corvel.Flow;
using Corvel.Networking;
using Corvel.Platforms;
using Corvel.Saving;
using Corvel.WebViews;

namespace Corvel.Ratings;

/// <summary>Decides when the game asks whether it is liked, and leads to the place where grown-ups can say so.</summary>
public sealed class RateThisAppManager : SingletonComponent<RateThisAppManager>
{
    /// <summary>
    /// These strings find the values in existing saves. With a changed one the getters below miss
    /// what was stored and return their defaults, false or 0, so a player who has rated could be
    /// asked again.
    /// </summary>
    public static class SaveKeys
    {
        public const string IsAppRated = "IsAppRated";
        public const string GameLoopsCompletedLifetime = "RateThisAppLoopsComplete";
        public const string AlreadyTriggeredFacesPopup = "AlreadyTriggeredFacesPopup";
    }

    AppDistributionPlatform? _platform;
    bool _showFacesPopup = true;
    bool _initialized;

    /// <summary>One more condition, for a game that has one.</summary>
    public static Func<bool> HasCompletedInitialCondition { get; set; } = () => true;

    public RateThisAppConfiguration? Config { get; private set; }

    /// <summary>Whoever does not like the game is not asked again until the next start.</summary>
    public bool ShowPlatformRatings { get; set; } = true;
    public int GameLoopsCompletedThisSession { get; private set; }
    public int TriggersThisSession { get; private set; }

    public static bool IsAppRated
    {
        get => SaveManager.Instance.Load(SaveKeys.IsAppRated, false);
        set => SaveManager.Instance.Save(SaveKeys.IsAppRated, value);
    }
    public static int GameLoopsCompletedLifetime
    {
        get => SaveManager.Instance.Load(SaveKeys.GameLoopsCompletedLifetime, 0);
        set => SaveManager.Instance.Save(SaveKeys.GameLoopsCompletedLifetime, value);
    }
    public static bool AlreadyTriggeredFacesPopup
    {
        get => SaveManager.Instance.Load(SaveKeys.AlreadyTriggeredFacesPopup, false);
        set => SaveManager.Instance.Save(SaveKeys.AlreadyTriggeredFacesPopup, value);
    }

    public override void Initialize()
    {
        base.Initialize();
        Config = DataAsset.Create<RateThisAppConfiguration>();
        // Both handlers are attached before Load, so an answer that arrives during the call is
        // heard. They may run before _platform is set, which InitializeRatings does not touch.
        Config.ServerResponseReceived += OnServerResponseReceived;
        Config.Updated += ConfigUpdated;
        Config.Load();
        _platform = AppDistributionPlatform.Create(Config);
        if (Config.DidReceiveDataFromServer)
            InitializeRatings(); // the answer came before anybody listened
    }

    void OnServerResponseReceived(DynamicConfiguration configuration) => InitializeRatings();

    void ConfigUpdated(DynamicConfiguration configuration) => InitializeRatings();

    /// <summary>Once a run: a later document changes nothing in the middle of the game.</summary>
    void InitializeRatings()
    {
        if (_initialized || Config == null)
            return;
        _initialized = true;
        // Example: with both settings on and the popup already triggered in an earlier run, this
        // is true && !(true && true), so false, and the faces are skipped.
        _showFacesPopup = Config.ShowRatingsPopup && !(Config.ShowRatingsPopupOnceLifetime && AlreadyTriggeredFacesPopup);
    }

    // ---- whether to ask ----

    /// <summary>A dish was cooked and eaten. True when the game asks now.</summary>
    public bool TriggerPopup()
    {
        // The loop just finished counts before the test: with MinLoopsSession at 3, the third call
        // can already ask.
        GameLoopsCompletedThisSession++;
        GameLoopsCompletedLifetime++;
        if (!ShouldShowRateThisApp())
            return false;
        TriggerRateThisApp();
        return true;
    }

    /// <summary>
    /// The order matters: the pattern on Config also rules out null, which the three loop and
    /// trigger tests after it rely on. Example: MinLoopsLifetime 5 and MinLoopsSession 2, with 7
    /// loops in all but 1 in this session, give false.
    /// </summary>
    public bool ShouldShowRateThisApp() =>
        HasCompletedInitialCondition()
        && CorvelInternetReachability.Instance.IsInternetReachable
        && Config is { ShowToPaid: true }
        && HasUserCompletedMinLoopsInLifetime()
        && HasUserCompletedMinLoopsThisSession()
        && CanBeTriggeredForUserThisSession()
        && !IsAppRated
        && ShowPlatformRatings;

    public bool HasUserCompletedMinLoopsInLifetime() => GameLoopsCompletedLifetime >= Config!.MinLoopsLifetime;

    public bool HasUserCompletedMinLoopsThisSession() => GameLoopsCompletedThisSession >= Config!.MinLoopsSession;

    public bool CanBeTriggeredForUserThisSession() => TriggersThisSession < Config!.MaxPerSession;

    // ---- asking ----

    /// <summary>Without a page in a shop the game thanks by itself.</summary>
    public bool LeavesGame => !GamePages.Has(Config?.Url);

    public void TriggerRateThisApp()
    {
        if (_platform is null)
            return;
        if (_showFacesPopup && RateThisAppAnalytics.RatingsTracking.HappyFacePopupCount == 0)
        {
            // Cleared before the popup opens, so the next call in this session takes the other
            // branch. TriggersThisSession does not rise here but in TriggerPlatformRatings, which
            // the popup receives as its callback.
            _showFacesPopup = false;
            AlreadyTriggeredFacesPopup = true;
            new RateThisAppFacesPopup { TriggerRatings = TriggerPlatformRatings }.Show();
        }
        else if (ShowPlatformRatings)
            TriggerPlatformRatings();
    }

    public void TriggerPlatformRatings()
    {
        ShowRequestRatingPrompt();
        _platform?.TriggerRating();
        TriggersThisSession++;
    }

    /// <summary>A grown-up wants to rate: no more questions from now on.</summary>
    public void HandleRateItPressed()
    {
        ShowRequestRatingPrompt();
        SendRateThisAppEvent();
        OpenRateThisAppUrl();
        IsAppRated = true;
    }

    public void OpenRateThisAppUrl() => _platform?.OpenProductPage(App.Identifier, null);

    static string PlaceOr(string unknown) => FlowManager.Present?.CurrentView is { Key.Length: > 0 } view ? view.Key : unknown;

    public static void ShowRequestRatingPrompt() =>
        CorvelTelemetry.LogEvent("RequestRatingPrompt", new() { ["entry_point"] = PlaceOr("unkownLocation") });

    public static void SendRateThisAppEvent() => CorvelTelemetry.LogEvent("RateThisApp", new() { ["Location"] = PlaceOr("Unknown") });

    public static bool IsInstalled(string id)
    {
        ArgumentNullException.ThrowIfNull(id);
        // Without a platform service the comparison with true turns null into false.
        return CoreServices.Get<IPlatformService>()?.IsInstalled(id) == true;
    }

    /// <summary>
    /// A country code of DE gives de; without a locale or with an empty code the result is null.
    /// </summary>
    public static string? GetStoreRegionCode() =>
        StoreLocalization.Locale is { CountryCode: { Length: > 0 } code } ? code.ToLowerInvariant() : null;

    public override string ToString() =>
        $"[RateThisAppManager:\nGameLoopsCompletedLifetime={GameLoopsCompletedLifetime}\nGameLoopsCompletedThisSession={GameLoopsCompletedThisSession}\nTriggersThisSession={TriggersThisSession}]";
}
