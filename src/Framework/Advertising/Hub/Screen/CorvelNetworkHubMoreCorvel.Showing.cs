/*
 * Opens the prepared hub and closes it again. Show lets each section lay itself out, then takes
 * over cameras, back key and audio focus handling, and keeps what it replaced in fields; GiveBack
 * puts those back. The close button, back key, a lost connection, a changed aspect ratio, a
 * pausing app and a leaving view end in OnClosePressed, where _isShown lets the first of them
 * through. Cache must have been called with the same ad before Show.
 */
using System.Globalization;
using Corvel.Audio;
using Corvel.Flow;
using Corvel.Hardware.Devices;
using Corvel.UI;
using Corvel.UI.Components;
using ITimer = Corvel.Timing.ITimer;

namespace Corvel.CorvelNetwork;

/// <summary>While it is open the hub has the screen to itself: cameras, back key and sound. All of them go back when it closes.</summary>
public partial class CorvelNetworkHubMoreCorvel
{
    const float LongestSkipTime = 30;
    const float ShrinkPerUnit = 0.001f;

    readonly AutoTimer _closeButtonTimer = new();
    readonly AutoTimer _skipTimeTracker = new();
    readonly List<Camera> _disabledCameras = [];
    Action? _backButtonAction;
    View? _shownAt;
    bool _audioManagerFocusChange = true;
    bool _isShown;

    // ---- opening ----

    /// <summary>Not what could not be prepared.</summary>
    public void Show(CorvelNetworkHubAdService.CachedAd ad)
    {
        // CacheFailed clears _cachedAd, so an ad whose preparation failed is turned away here, as
        // is a second Show while the hub is open.
        if (ad.Layout is null || _cachedAd != ad || _isShown)
            return;
        Owner.Active = true;
        _isShown = true;
        _shownAt = FlowManager.Present?.CurrentView;
        _veil.Live?.FadeColour(Color.Clear, 0);
        KeepClearOfEdges();
        bool turnsOffCameras = false;
        foreach (var view in _cacheViews)
        {
            view.CreateLayout(ad);
            // One section is enough to ask for it; the cameras go off once, after the loop.
            turnsOffCameras = turnsOffCameras || view.ShouldTurnOffInGameCameras();
            if (view.ShouldTurnOffCorvelBranding() && m_BlurbHeader != null && m_UIMoreCorvelHeader != null)
            {
                m_UIMoreCorvelHeader.ToggleUI(false);
                m_BlurbHeader.Enabled = false;
            }
            // The first section with a delay of at least 1 wins: 0, 5 and 10 give 5, because the
            // timer is running by the time 10 comes.
            if (view.CloseButtonTimer() is >= 1 and var seconds && !_closeButtonTimer.IsStarted)
                HideCloseButton(seconds);
        }
        if (turnsOffCameras)
            TakeScreen();
        m_UILocalizedAdText.Live?.UpdateAdText();
        m_UIMoreCorvelHeader.Live?.SetLocalizedHeader();
        OnAdDisplayed?.Invoke();
        TakeBackKey();
        // Removed first, so that the handler hangs there once.
        CorvelNetworkHubAdService.OnAgeGateSuccess -= OnAgeGateSuccess;
        CorvelNetworkHubAdService.OnAgeGateSuccess += OnAgeGateSuccess;
        if (AudioManager.Instance is { } audio)
        {
            _audioManagerFocusChange = audio.ShouldHandleFocusChange;
            audio.ShouldHandleFocusChange = false;
        }
    }

    void KeepClearOfEdges()
    {
        foreach (var reserved in CoreServices.Get<IUIService>()?.GetScreenSpaceReservations() ?? [])
        {
            if (reserved is not SafeAreaScreenSpaceReservation)
                continue;
            // A reserved width of 50 gives 1 - 0.001 * 50 = 0.95. The scale is set, not
            // multiplied, so with several safe areas the last one counts.
            float scale = 1 - ShrinkPerUnit * reserved.Area.Width;
            Transform.LocalScale = new Vector3(scale, scale, 1);
        }
    }

    void HideCloseButton(int seconds)
    {
        m_CloseButton.Live?.Active = false;
        _closeButtonTimer.Completed += OnTimerDone;
        _closeButtonTimer.Duration = seconds;
        _closeButtonTimer.Start();
        _skipTimeTracker.Duration = LongestSkipTime;
        _skipTimeTracker.Start();
    }

    void OnTimerDone(ITimer timer)
    {
        _closeButtonTimer.Completed -= OnTimerDone;
        m_CloseButton.Live?.Active = true;
        m_CloseButtonImageAlpha.Live?.StartFadeIn();
        _closeButtonTimer.Stop();
    }

    void TakeScreen()
    {
        foreach (var camera in Camera.AllEnabled.ToArray())
        {
            // Cameras with the hub's own mask stay on, the hub's camera among them. Without a hub
            // camera none is turned off, so the game does not go dark.
            if (HubCamera is not { } own || camera.Mask == own.Mask)
                continue;
            camera.Enabled = false;
            _disabledCameras.Add(camera);
        }
        if (HubCamera is not { } hub)
            return;
        // The cameras that cleared the picture may be off now, so the hub's camera does it until
        // GiveBack sets DepthOnly again.
        hub.Clear = ClearMode.Color;
        hub.Background = Color.Clear;
    }

    void TakeBackKey()
    {
        if (FlowManager.Present is not { } flow)
            return;
        // The old action is kept for GiveBack; while the hub is open the key belongs to
        // OnBackButtonPressed.
        _backButtonAction = flow.BackButtonReleasedAction;
        flow.ClearBackButtonAction();
        flow.BackButtonReleased += OnBackButtonPressed;
    }

    /// <summary>A grown-up has answered once: the campaign says whether that is enough for this showing.</summary>
    void OnAgeGateSuccess()
    {
        if (
            _cachedAd?.CurrentServingRequest?.Type is { Length: > 0 } type
            && CorvelNetworkHubAdService.Configuration?.GetLocationByType(type) is { } campaign
        )
            CorvelNetworkHubAdService.SuppressExitGate = campaign.SuppressExitGate;
    }

    public void EnableTouches() => SetTouches(true);

    public void DisableTouches() => SetTouches(false);

    void SetTouches(bool areEnabled)
    {
        m_CanvasGroup.Live?.BlocksRays = areEnabled;
        m_EventSystem.Live?.Enabled = areEnabled;
        _veil.Live?.FadeColour(Color.White.WithAlpha(areEnabled ? 0 : 1), 0);
    }

    // ---- closing ----

    [Callable]
    public void OnClosePressed()
    {
        // Several causes can come together; whatever comes after the first ends here.
        if (!_isShown)
            return;
        // The tracker starts in HideCloseButton, so a showing without a delayed button reports no
        // time. The cast cuts off the fraction: 7.9 becomes "7".
        if (_skipTimeTracker.IsStarted)
            UserActivity.AddToHubTelemery(
                "video_skipped_after",
                ((int)_skipTimeTracker.TimeElapsed).ToString(CultureInfo.InvariantCulture)
            );
        GiveBack();
        CleanUpViews();
        Owner.Active = false;
        // Comes last, so that a handler finds the hub closed and can prepare the next ad.
        OnAdDismissed?.Invoke();
    }

    void GiveBack()
    {
        // OnDestroyed calls this too; after a normal close there is nothing left to give back.
        if (!_isShown)
            return;
        _isShown = false;
        AudioManager.Present?.ShouldHandleFocusChange = _audioManagerFocusChange;
        CorvelNetworkHubAdService.OnAgeGateSuccess -= OnAgeGateSuccess;
        CorvelNetworkHubAdService.SuppressExitGate = false;
        foreach (var camera in _disabledCameras)
            camera.Live?.Enabled = true;
        _disabledCameras.Clear();
        HubCamera?.Clear = ClearMode.DepthOnly;
        _skipTimeTracker.Stop();
        _closeButtonTimer.Stop();
        // The back key comes last, so that a missing flow does not keep the rest from going back.
        if (FlowManager.Present is not { } flow)
            return;
        flow.BackButtonReleased -= OnBackButtonPressed;
        flow.BackButtonReleased += _backButtonAction;
        _backButtonAction = null;
    }

    void Close(string reason)
    {
        if (_isShown)
            UserActivity.AddToHubTelemery(UserActivity.CloseReason, reason);
        OnClosePressed();
    }

    /// <summary>The child may have been on its way already: nothing lies over the next screen.</summary>
    protected override void OnFrame()
    {
        if (_isShown && _shownAt is { IsLeaving: true })
            Close("ViewClosed");
    }

    /// <summary>A gate in front closes with it.</summary>
    void OnBackButtonPressed()
    {
        // While the close button is held back, the back key does nothing either.
        if (m_CloseButton is { IsDestroyed: false, ActiveInScene: true })
            OnClosePressed();
    }

    void InternetStatusChange(bool isReachable)
    {
        if (!isReachable)
            OnClosePressed();
    }

    void OnAspectRatioChanged(IDisplay display) => Close("AspectRatioChange");

    /// <summary>A page of the store that lies over the game is no reason to close.</summary>
    protected override void OnAppPaused(bool isPaused)
    {
        if (CorvelNetworkService.Distributor is not { StoreViewActive: true })
            Close("CloseApp");
    }
}
