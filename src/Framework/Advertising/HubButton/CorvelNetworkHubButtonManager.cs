/*
 * Remembers which screen wants the button and brings it once the hub behind it has loaded.
 * ShowHubButton notes the wish, registers the place among the promotions and asks for a preload;
 * OnPreloadComplete then shows the button, and after a tap the same path opens the hub. Because
 * place and wish are kept, finished downloads and a returning network can ask again. The wish ends
 * when the observed view closes. Initialize must have run with a network before ShowHubButton does
 * more than note the wish.
 */
using Corvel.Advertising;
using Corvel.Advertising.Helpers;
using Corvel.Advertising.Services;
using Corvel.Configurations;
using Corvel.Downloads.Requests;
using Corvel.Flow;
using Corvel.Networking;
using static Corvel.Advertising.AdConfig;
using LocationEntry = Corvel.CorvelNetwork.CorvelNetworkHubButtonConfig.LocationEntry;

namespace Corvel.CorvelNetwork;

/// <summary>
/// Owns the button behind which the maker's other games are. A screen asks for it at its place; it comes when there is something
/// behind it, and goes with its screen.
/// </summary>
public sealed partial class CorvelNetworkHubButtonManager : SingletonComponent<CorvelNetworkHubButtonManager>
{
    public const string HubButtonLocationName = "HubButton";

    AdEntry _hubButtonAdEntry = AdEntry.Empty;
    LocationEntry _locationEntry = LocationEntry.Empty;
    /// <summary>
    /// Empty means that no place is asked for; showing, preloading and opening the hub then stop
    /// early.
    /// </summary>
    string _locationCache = "";
    Transform? _parentObject;
    View? _observedView;

    /// <summary>A screen wants the button.</summary>
    bool _canShowHubButton;

    /// <summary>Once it was started while the network could be reached.</summary>
    public static bool Initialized { get; private set; }
    public CorvelNetworkHubButtonConfiguration? Configuration { get; private set; }

    /// <summary>The button moves on while the game stands.</summary>
    public bool UseUnscaledTime { get; private set; }

    /// <summary>The screen on which the button was asked for.</summary>
    public string ViewLocation { get; private set; } = "";

    /// <summary>
    /// The place "MainMenu" becomes "MainMenuHubButton", the name under which the hub is
    /// registered, loaded and shown.
    /// </summary>
    string HubLocation => _locationCache + HubButtonLocationName;
    static ContentProvider? Media => CoreServices.Get<ICrossPromotionService>()?.MediaProvider;
    static bool IsInternetReachable => CorvelInternetReachability.Instance.IsInternetReachable;
    static View? CurrentView => FlowManager.Present?.CurrentView;
    /// <summary>
    /// Compares names, so another view of the same name counts as the same screen.
    /// </summary>
    bool IsScreenStillThere => ViewLocation.Length > 0 && CurrentView?.Name == ViewLocation;

    // ---- start ----

    public void Initialize(bool useUnscaledTime)
    {
        // Made and subscribed to once, while Load runs at each call. The subscription comes before
        // Load, so that no response is missed.
        if (Configuration is null)
        {
            Configuration = DataAsset.Create<CorvelNetworkHubButtonConfiguration>();
            Configuration.ServerResponseReceived += InitiateDownload;
        }
        Configuration.Load();
        // Removed before it is added, so repeated calls leave one subscription.
        CorvelInternetReachability.Instance.ReachabilityChanged -= InternetStatusChange;
        CorvelInternetReachability.Instance.ReachabilityChanged += InternetStatusChange;
        // After the first success a call only loads the document again. What follows adds handlers
        // without removing them first, so a second pass would double them; UseUnscaledTime
        // therefore keeps the value of the first successful call.
        if (Initialized || !IsInternetReachable)
            return;
        AdvertisementStatusHandler.RegisterAdvertisementCallbacks(OnAdStatusReceived);
        AdvertisementHelper.OnAdFailure += OnNothingShown;
        Media?.RequiresCachedAssetCleanup();
        UseUnscaledTime = useUnscaledTime;
        Initialized = true;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // A tap may still be waiting; whoever held the game for it has to be released before the
        // manager is gone.
        EndAttempt();
        CorvelInternetReachability.Present?.ReachabilityChanged -= InternetStatusChange;
        Configuration?.ServerResponseReceived -= InitiateDownload;
        AdvertisementStatusHandler.UnRegisterAdvertisementCallbacks(OnAdStatusReceived);
        AdvertisementHelper.OnAdFailure -= OnNothingShown;
        AdvertisementHelper.OnPreloadResult -= OnPreloadComplete;
        AdvertisementHelper.GetAdWrapper<CorvelNetworkHubWrapper>()?.Configuration?.Updated -= ConfigurationOnUpdated;
        Media?.RequestCompleted -= OnDownloadsComplete;
    }

    /// <summary>Without a network there is nothing behind the button; the place is remembered.</summary>
    void InternetStatusChange(bool isReachable)
    {
        if (!Initialized)
            return;
        if (!isReachable)
        {
            // False takes away the object only, so that the wish can be repeated when the network
            // returns.
            RemoveCorvelNetworkHubButton(false);
            EndAttempt();
            return;
        }
        Initialize(true);
        if (_canShowHubButton)
            ShowHubButton(_locationCache);
    }

    // ---- pictures ----

    void InitiateDownload(DynamicConfiguration configuration)
    {
        // Without a service or without addresses nothing is queued, and no completion is awaited.
        if (Media is not { } media || Configuration is not { TextureUris: { Count: > 0 } uris })
            return;
        // Subscribed once and before the request is queued, so that even a quick completion is
        // heard.
        media.RequestCompleted -= OnDownloadsComplete;
        media.RequestCompleted += OnDownloadsComplete;
        media.QueueRequest(uris, null, new ContentProvider.CleanupCacheRequestInfo(UriExtensions.BuildAssetUri("")));
    }

    void OnDownloadsComplete()
    {
        Media?.RequestCompleted -= OnDownloadsComplete;
        // ShowHubButton may have stopped earlier because no texture was there; now it gets another
        // chance, with the same parent.
        if (_canShowHubButton)
            ShowHubButton(_locationCache, _parentObject);
    }

    // ---- what screens ask ----

    /// <summary>The button comes when the hub behind it is ready.</summary>
    public void ShowHubButton(string location, Transform? parentObject = null)
    {
        // The wish is stored before any check, so a refusal below does not lose it.
        _canShowHubButton = true;
        _locationCache = location;
        _parentObject = parentObject;
        if (CurrentView is { } view)
        {
            ViewLocation = view.Name;
            // The earlier view must be left first, or its closing would remove the button from the
            // new screen.
            _observedView.Live?.UnregisterObserver(this);
            _observedView = view;
            view.RegisterObserver(this);
        }
        if (!AdvertisementHelper.AreAllowed)
        {
            RemoveCorvelNetworkHubButton(false); // a parent may have refused them since it came
            return;
        }
        if (!Initialized || Configuration?.FindLocation(location) is not { } entry || !ShouldShow(entry))
            return;
        ReadPicturesAhead();
        // Has to come before the preload, which registers the entry filled in here.
        CheckForHubButtonAdLocation(entry);
        PreloadAdvertisement();
    }

    /// <summary>
    /// Without a promotion service Media is null and the answer is false, as it is until the first
    /// texture is there.
    /// </summary>
    public static bool ShouldShow(LocationEntry entry) => entry.EnabledForPaidUser && Media is { TextureCount: >= 1 };

    /// <summary>
    /// False removes just the object. True also forgets place, settings, template path and wish,
    /// stops observing the view and ends a waiting tap, so the next visit starts anew and draws
    /// another animation.
    /// </summary>
    public void RemoveCorvelNetworkHubButton(bool clearCache)
    {
        if (clearCache)
        {
            _locationCache = "";
            _locationEntry = LocationEntry.Empty;
            _prefabPathCache = "";
            _canShowHubButton = false;
            _observedView.Live?.UnregisterObserver(this);
            _observedView = null;
            EndAttempt();
        }
        // Hide needs the button, which the next call sets to null.
        _corvelNetworkHubButton.Live?.Hide();
        DestroyCorvelNetworkHubButton();
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is View { State: ViewStateId.Closing })
            RemoveCorvelNetworkHubButton(true);
    }

    // ---- the hub as a place for promotions ----

    void CheckForHubButtonAdLocation(LocationEntry place)
    {
        // One entry serves whichever place was asked for last, so every field is written anew. The
        // frequencies act as switches here: true gives 1, false gives 0.
        _hubButtonAdEntry.Location = HubLocation;
        _hubButtonAdEntry.Type = nameof(AdType.HubButton);
        _hubButtonAdEntry.EntryPoint = nameof(AdType.HubButton);
        _hubButtonAdEntry.Enabled = true;
        _hubButtonAdEntry.ShowExitGate = Configuration!.ShowExitGate;
        _hubButtonAdEntry.PaidFrequency = place.EnabledForPaidUser ? 1 : 0;
        _hubButtonAdEntry.UnpaidFrequency = place.EnabledForFreeUser ? 1 : 0;
    }

    /// <summary>Before each use: a document that is read again forgets what was added, and does not always tell.</summary>
    void RegisterAdLocation()
    {
        if (AdvertisementHelper.GetAdWrapper<CorvelNetworkHubWrapper>()?.Configuration is not { } document)
            return;
        document.Updated -= ConfigurationOnUpdated;
        document.Updated += ConfigurationOnUpdated;
        // Called by hand because the document may have been loaded long ago, with no Updated to
        // come.
        ConfigurationOnUpdated(document);
    }

    void ConfigurationOnUpdated(DynamicConfiguration document)
    {
        var places = (AdWrapperConfiguration)document;
        // An entry already there for this location wins, whether from the document or from an
        // earlier call, so repeated calls add no second one.
        if (_hubButtonAdEntry.Enabled && !places.Locations.Any(entry => entry.Location == _hubButtonAdEntry.Location))
            places.AddLocation(_hubButtonAdEntry);
    }

    void PreloadAdvertisement()
    {
        // Without a place HubLocation would be the bare "HubButton", which belongs to no screen.
        if (_locationCache.Length == 0)
            return;
        RegisterAdLocation();
        AdvertisementHelper.OnPreloadResult -= OnPreloadComplete;
        AdvertisementHelper.OnPreloadResult += OnPreloadComplete;
        AdvertisementHelper.PreloadAdvertisement(HubLocation, ignorePlaytimeTimer: true);
    }

    /// <summary>Any success shows the button; only that of its own place opens the hub.</summary>
    void OnPreloadComplete(bool isLoaded, string location)
    {
        // Compared with the place of this moment: after a move from "MainMenu" to "InGame", a late
        // answer for "MainMenuHubButton" is no longer its own.
        bool isOwn = location == HubLocation;
        if (!isLoaded)
        {
            // Only a failure of its own place ends the tap; after one of another place the tap
            // goes on waiting.
            if (isOwn)
                EndAttempt();
            return;
        }
        // After a success elsewhere it keeps listening, as its own answer is still to come.
        if (isOwn)
            AdvertisementHelper.OnPreloadResult -= OnPreloadComplete;
        if (!IsCorvelNetworkHubButtonVisible && IsScreenStillThere)
            ShowCorvelNetworkHubButton();
        if (!_isOpeningHub || !isOwn)
            return;
        // Cleared before the hub is shown, so that EndAttempt, called when the hub is displayed,
        // leaves the trigger in place.
        _isOpeningHub = false;
        CorvelNetworkHubButtonOpening.InvokeEach();
        UserActivity.AddToHubTelemery(UserActivity.ButtonAnimation, CurrentButtonAnimationName);
        AdvertisementHelper.ShowAdvertisement(HubLocation, ignoreTimers: true);
    }

    /// <summary>After every promotion the next tap finds the hub ready.</summary>
    void OnAdStatusReceived(AdStatusListener listener)
    {
        if (listener.Status == AdvertisementServiceStatus.AdDisplayed)
            EndAttempt();
        // Reward promotions are the exception and start no preload.
        if (listener.Status == AdvertisementServiceStatus.AdDismissed && AdvertisementHelper.CurrentAdType != AdType.Reward)
            PreloadAdvertisement();
    }
}
