/*
 * Runs the drawer at one location at a time. Init connects the UI, Enable takes a location and
 * derives the start state from its counts, and Disable lets go of it. Button taps, the auto-open
 * timer and changes of the connection lead to ChangeState, which records the state and calls Show
 * or Hide. Openings and closings are told to telemetry before the state changes, because the
 * report needs the old state and the tapped games that Hide clears.
 */
using Corvel.Flow;
using Corvel.Networking;
using Corvel.Saving;
using Corvel.UI.Scrollers;

namespace Corvel.CorvelNetwork;

/// <summary>Decides whether the drawer is hidden, closed or open. `ChangeState` is the only way to another state.</summary>
public sealed partial class CrossPromoController : Component
{
    public enum eState
    {
        HIDE_WITH_TRAY_BUTTON,
        HIDE_IMMEDIATE_WITH_TRAY_BUTTON,
        HIDE_WITHOUT_TRAY_BUTTON,
        HIDE_IMMEDIATE_WITHOUT_TRAY_BUTTON,
        SHOW,
    }

    const string Tag = "CrossPromo";

    /// <summary>
    /// Keys of the views in which ChangeState accepts a request.
    /// </summary>
    static readonly string[] s_validViews = ["LANDING_PAGE", "CROSS_PROMO_DRAWER"];

    [Authored]
    ScrollItemController? _scroller;

    /// <summary>Between two icons, when the drawer has its drawn size.</summary>
    [Authored]
    float _itemPadding = 10;

    [Authored]
    float _idleScrollSpeed = 50;

    /// <summary>Where a finger scrolls.</summary>
    [Authored]
    SceneObject? _touchArea;

    /// <summary>
    /// Filled while the drawer is open; Hide hands out a copy and empties it.
    /// </summary>
    readonly List<string> _tappedApps = [];
    CrossPromoUI? _ui;
    CrossPromoConfiguration? _configuration;
    /// <summary>
    /// Holds back the timed opening in OnFrame, not the tray button.
    /// </summary>
    bool _isAutoOpenPaused = true;
    float _autoOpenTimer;

    /// <summary>The drawer closed. Tells which games were tapped while it was open.</summary>
    public event Action<IReadOnlyList<string>>? CrossPromoClosed;

    public bool IsActive { get; private set; }
    public CrossPromoLocation? CurrentLocation { get; private set; }
    public string CurrentLocationName { get; private set; } = "";
    public eState CurrentState { get; private set; } = eState.HIDE_WITHOUT_TRAY_BUTTON;

    /// <summary>An empty drawer may be forbidden.</summary>
    public bool TrayHasContent => _configuration is not { HideTrayIfNoContent: true } || _hasIcons;

    protected override void OnStart()
    {
        _scroller.Live?.ScrollVelocity = _idleScrollSpeed;
        CorvelInternetReachability.Instance.ReachabilityChanged += OnReachabilityChanged;
    }

    protected override void OnDestroyed()
    {
        // Goes through Present with a null check, as the reachability object may be gone by now.
        CorvelInternetReachability.Present?.ReachabilityChanged -= OnReachabilityChanged;
        ListenToUI(false);
        ReleasePictures();
    }

    public void Init(CrossPromoUI? ui)
    {
        MediaProvider?.RequiresCachedAssetCleanup();
        _ui = ui;
        ListenToUI(true);
    }

    /// <summary>
    /// Unsubscribes first in both cases, so that a second call for the same UI does not make a
    /// handler run twice.
    /// </summary>
    void ListenToUI(bool listens)
    {
        if (_ui is not { } ui)
            return;
        ui.TrayScaleChange -= OnTrayScaleChanged;
        ui.Visible -= OnVisible;
        ui.Invisible -= OnInvisible;
        ui.TrayButtonFired -= OnTrayButtonFired;
        ui.HideButtonFired -= OnHideButtonFired;
        if (!listens)
            return;
        ui.TrayScaleChange += OnTrayScaleChanged;
        ui.Visible += OnVisible;
        ui.Invisible += OnInvisible;
        ui.TrayButtonFired += OnTrayButtonFired;
        ui.HideButtonFired += OnHideButtonFired;
    }

    // ---- places ----

    public void Enable(string locationName, CrossPromoConfiguration configuration)
    {
        // Stored before the location is checked, because TrayHasContent and OnFrame read it too.
        _configuration = configuration;
        if (string.IsNullOrEmpty(locationName) || !configuration.Locations.TryGetValue(locationName, out var location))
        {
            Zizorada.LogErrorFormat(
                Tag,
                "Location '{0}' was triggered to be Enabled but that location was not found in the CrossPromo.json",
                locationName
            );
            return;
        }
        // Returns before the availability is counted, so a repeated call does not use up one of
        // the location's visits.
        if (CurrentLocationName == locationName)
        {
            Zizorada.LogErrorFormat(
                Tag,
                "Location '{0}' has already been Enabled and another Enable on this location was attempted. Make sure to call Disable() before trying to Enable another location.",
                locationName
            );
            return;
        }
        if (CurrentLocation is not null)
        {
            Zizorada.LogWarningFormat(
                Tag,
                "Location '{0}' has already been Enabled and an Enable on location {1} was attempted. Calling Disable() on Location '{0}'. Make sure to Disable a location before Enabling another.",
                CurrentLocationName,
                locationName
            );
            Disable();
        }
        if (!location.Enabled)
        {
            Disable();
            return;
        }
        IsActive = true;
        CurrentLocation = location;
        CurrentLocationName = locationName;
        _ui.Live?.SetToAnchor(location.TrayOrientation);
        if (!location.TrayIsAvailable)
            return;
        // Counted before the connection is checked, so a visit without internet uses one up too.
        // With MaxCountAvailable 2 the counter reaches 2, and the third visit returns at the check
        // above.
        location.CurrentCountTrayWasAvailable++;
        if (!CorvelInternetReachability.Instance.IsInternetReachable)
            return; // it comes with the connection
        _isAutoOpenPaused = false;
        if (GetCountValue() >= location.TrayHiddenUntilCount && !TrayHasContent)
            DownloadTextures(); // without a picture not even its button is shown; the first one evaluates the state
        else
            EvaluateStartState(location);
    }

    void EvaluateStartState(CrossPromoLocation location) =>
        EvaluateStartState(
            location.TrayCanStartOpen,
            GetCountValue(),
            location.TrayClosedUntilCount,
            location.TrayHiddenUntilCount,
            location.TrayOpenFrequency
        );

    public void EvaluateStartState(bool trayCanStartOpen, int count, int closedUntil, int hiddenUntil, int openFrequency)
    {
        // With hiddenUntil 2, closedUntil 4 and openFrequency 3, count 1 hides the button too, 2
        // and 3 show a closed drawer, and 4 and 7 open it, since 0 and 3 are multiples of 3.
        // Counts 5 and 6 match no branch and leave the state as it is. The hidden limit is tested
        // first, so it wins where the two overlap.
        if (count < hiddenUntil)
            ChangeState(eState.HIDE_IMMEDIATE_WITHOUT_TRAY_BUTTON);
        else if (count < closedUntil)
            ChangeState(eState.HIDE_WITH_TRAY_BUTTON);
        else if (trayCanStartOpen && IsFrequencyValid(openFrequency, count - closedUntil))
        {
            CurrentLocation?.CurrentCountTrayStartedOpen += 1;
            TellOpening(eTelemetryOpenReason.startOpen);
            ChangeState(eState.SHOW);
        }
    }

    /// <summary>
    /// Zero is tested first, because the remainder by zero would throw. Count 0 passes with every
    /// other frequency.
    /// </summary>
    public static bool IsFrequencyValid(int frequency, int count) => frequency != 0 && count % frequency == 0;

    public int GetCountValue() => GetCountValue(CurrentLocation);

    /// <summary>
    /// Reads the saved counter that the location's rules go by; without a location the count is 0.
    /// </summary>
    static int GetCountValue(CrossPromoLocation? location) =>
        location?.FrequencyCountType switch
        {
            CrossPromoLocation.FrequencyType.GAME_LOOPS => SaveManager.Instance.Load(CrossPromoDrawer.GameLoopsCountKey, 0),
            CrossPromoLocation.FrequencyType.LAUNCHES => SaveManager.Instance.Load(CrossPromoDrawer.LaunchCountKey, 0),
            _ => 0,
        };

    public void Disable()
    {
        // Comes first, while the state and the location's name are still there for the report.
        TellClosingIfOpen(eTelemetryCloseReason.automatic);
        CurrentLocation = null;
        CurrentLocationName = "";
        IsActive = false;
        _isAutoOpenPaused = true;
        // Takes back an earlier SetVisible(false), so that it does not outlast the location.
        if (_ui is { IsDestroyed: false, IsVisible: false })
            _ui.SetVisible(true, instant: true);
        ChangeState(eState.HIDE_IMMEDIATE_WITHOUT_TRAY_BUTTON);
        if (CrossPromoDrawer.Present?.Configuration is not { DestroyCrossPromoOnDisable: true })
            return;
        Destroy(Owner);
        Destroy(CrossPromoDrawer.Instance.Owner);
    }

    // ---- states ----

    public void ChangeState(eState state, bool force = false)
    {
        // Without a current view, or in one that is not listed, the request is dropped and
        // CurrentState keeps its value, even with force.
        if (FlowManager.Present?.CurrentView is not { } view || !s_validViews.Contains(view.Key))
        {
            Zizorada.Log("Unsupported scene");
            return;
        }
        if (state == CurrentState && !force)
            return;
        // Set before Show, which goes no further unless CurrentState is SHOW.
        CurrentState = state;
        if (state == eState.SHOW)
            Show();
        else
            Hide(
                state is eState.HIDE_IMMEDIATE_WITH_TRAY_BUTTON or eState.HIDE_IMMEDIATE_WITHOUT_TRAY_BUTTON,
                state is eState.HIDE_WITHOUT_TRAY_BUTTON or eState.HIDE_IMMEDIATE_WITHOUT_TRAY_BUTTON
            );
    }

    /// <summary>
    /// The four hidden states come down to these two flags. The timer restarts from zero, so the
    /// wait for the next timed opening begins here.
    /// </summary>
    public void Hide(bool hideImmediately, bool hideTrayButton)
    {
        _autoOpenTimer = 0;
        StopScrolling();
        PauseScrolling = true;
        _ui.Live?.Hide(hideImmediately, hideTrayButton, TrayHasContent);
        // Subscribers get a copy, because the list is cleared right after. The event is also
        // raised when one hidden state follows another.
        CrossPromoClosed?.Invoke([.. _tappedApps]);
        _tappedApps.Clear();
    }

    public void Show()
    {
        DownloadTextures();
        // Show is public, so the state is checked here as well: a direct call in a hidden state
        // goes no further than the downloads.
        if (!TrayHasContent || CurrentState != eState.SHOW)
            return;
        // Without a configuration, scrolling is not paused.
        PauseScrolling = _configuration is { AutoScrollingEnabled: false };
        _ui.Live?.Show();
        // The first showing needs a layout; later ones are asked for through LayOutAnew.
        if (!_wasScrollerReset)
            ResetScroller();
    }

    protected override void OnFrame()
    {
        ScrollByItself();
        // An AutoOpenTime of 0 turns the timed opening off. The timer stands still while the
        // drawer is open.
        if (_isAutoOpenPaused || CurrentState == eState.SHOW || _configuration is not { AutoOpenTime: not 0 and var seconds })
            return;
        _autoOpenTimer += Time.Delta;
        if (_autoOpenTimer <= seconds)
            return;
        _autoOpenTimer = 0;
        TellOpening(eTelemetryOpenReason.automatic);
        ChangeState(eState.SHOW);
    }

    // ---- what happens to it ----

    void OnTrayButtonFired()
    {
        // One button serves both ways: it opens a hidden drawer, and closes an open one where the
        // location allows that.
        if (CurrentState != eState.SHOW)
        {
            TellOpening(eTelemetryOpenReason.player);
            ChangeState(eState.SHOW);
        }
        else if (CurrentLocation is { AllowTrayToClose: true })
            OnHideButtonFired();
    }

    void OnHideButtonFired()
    {
        TellClosing(eTelemetryCloseReason.player);
        ChangeState(eState.HIDE_WITH_TRAY_BUTTON);
    }

    void OnVisible(bool instant)
    {
        _touchArea.Live?.Active = true;
        // Needs force, since the state is unchanged and ChangeState would return otherwise. This
        // way Show or Hide runs again for the current state.
        if (!instant)
            ChangeState(CurrentState, force: true);
        // Makes up for a layout that LayOutAnew had to put off.
        if (_resetsScrollerWhenVisible)
            ResetScroller();
    }

    void OnInvisible(bool instant)
    {
        StopScrolling();
        _touchArea.Live?.Active = false;
    }

    void OnReachabilityChanged(bool isReachable)
    {
        if (isReachable)
        {
            if (IsActive)
            {
                // Makes up for Enable, which returns before this step when there is no connection.
                _isAutoOpenPaused = false;
                ChangeState(eState.HIDE_WITH_TRAY_BUTTON);
            }
            // Does not depend on an active location, so pictures can arrive before the next one is
            // enabled.
            if (_configuration is not null)
                DownloadTextures();
            return;
        }
        _isAutoOpenPaused = true;
        StopScrolling();
        // Told before the state changes, or an open drawer would go unreported.
        TellClosingIfOpen(eTelemetryCloseReason.automatic);
        ChangeState(eState.HIDE_WITHOUT_TRAY_BUTTON);
        CorvelNetworkNativeUtilities.CloseStore();
    }
}
