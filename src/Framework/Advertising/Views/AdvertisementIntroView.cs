/*
 * Tries to show the intro ad when the view opens, then triggers `_actionKey` to move on.
 * `OnViewOpened` subscribes, starts the timeout and preloads; `PreloadResult` shows the ad, and
 * status reports stop the timeout or end the view. Endings meet in `GoToNextScene`, which sets
 * `_isWaitingOnFlow`; `Leave` then runs at once, or from `OnFrame` when the flow becomes idle.
 */
using Corvel.Advertising.Helpers;
using Corvel.Advertising.Services;
using Corvel.Flow;
using static Corvel.Advertising.AdvertisementConsole;

namespace Corvel.Advertising.Views;

/// <summary>Shows something full-screen when it comes in time; the game goes on in any case.</summary>
public class AdvertisementIntroView : View
{
    const string IntroVideo = AdvertisementLocationName.IntroVideo;

    [Authored]
    string _actionKey = "";

    /// <summary>
    /// Set from the first request to move on until `Leave` acts on it; from then on `_isOver` turns
    /// further requests away.
    /// </summary>
    bool _isWaitingOnFlow;
    bool _isOver;
    AutoTimer? _timeoutTimer;

    public override void OnViewOpened()
    {
        base.OnViewOpened();
        _isOver = false;
        if (!AdvertisementHelper.CanShowAdvertisement(IntroVideo))
        {
            GoToNextScene();
            return;
        }
        // Listening and the timeout come before the preload, so that a result arriving during that
        // call is heard and can stop the timer.
        AdvertisementStatusHandler.RegisterAdvertisementCallbacks(OnAdStatusReceived);
        AdvertisementHelper.OnPreloadResult += PreloadResult;
        AdvertisementHelper.OnAdFailure += GoToNextScene;
        _timeoutTimer = new AutoTimer(AdvertisementHelper.IntroAdvertisementTimeOutTime) { IsHandlingPauseManager = true };
        _timeoutTimer.Completed += _ => GoToNextScene();
        _timeoutTimer.Start();
        AdvertisementHelper.PreloadAdvertisement(IntroVideo);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // Needed when the view is destroyed without `Leave`, since the static events would
        // otherwise keep it alive and call it. After `Leave` it does nothing, as removing an
        // absent handler has no effect.
        StopListening();
        _timeoutTimer?.Dispose();
    }

    void StopListening()
    {
        AdvertisementHelper.OnPreloadResult -= PreloadResult;
        AdvertisementHelper.OnAdFailure -= GoToNextScene;
        AdvertisementStatusHandler.UnRegisterAdvertisementCallbacks(OnAdStatusReceived);
    }

    public void PreloadResult(bool isLoaded, string location)
    {
        if (isLoaded)
            AdvertisementHelper.ShowAdvertisement(IntroVideo);
        else
            GoToNextSceneError(location);
    }

    void OnAdStatusReceived(AdStatusListener listener)
    {
        LogMessage(eLevel.INFO, $"OnAdstatusReceived, Service: {listener.AdInfo.ServiceName} AdvertisementStatus:{listener.Status}");
        switch (listener.Status)
        {
            case AdvertisementServiceStatus.AdDisplayed:
                // An ad on screen must not be cut off by the timeout; from here its closing,
                // dismissal or failure leads on.
                _timeoutTimer?.Stop();
                break;
            case AdvertisementServiceStatus.AdClosedByUser:
            case AdvertisementServiceStatus.AdDismissed:
                GoToNextScene();
                break;
            case AdvertisementServiceStatus.AdDisplayFailed:
                GoToNextSceneError(listener.AdInfo.LastShownLocation);
                break;
            case AdvertisementServiceStatus.AdPaused:
                OnInterstitialClick();
                break;
        }
    }

    public virtual void OnInterstitialClick() => _timeoutTimer?.Stop();

    public void GoToNextSceneError(string location)
    {
        // Failures at other places are ignored. A longer name that contains the intro's also
        // matches.
        if (location.Contains(IntroVideo))
            GoToNextScene();
    }

    public void GoToNextSceneClose() => GoToNextScene();

    /// <summary>As soon as the flow is idle, and once.</summary>
    public virtual void GoToNextScene()
    {
        // A preload that finishes while the view waits for the flow would otherwise still start
        // the ad.
        AdvertisementHelper.OnPreloadResult -= PreloadResult;
        _timeoutTimer?.Stop();
        if (!_isOver)
            _isWaitingOnFlow = true;
        if (!FlowManager.Instance.IsBusy)
            Leave();
    }

    protected override void OnFrame()
    {
        if (_isWaitingOnFlow && !FlowManager.Instance.IsBusy)
            Leave();
    }

    void Leave()
    {
        if (!_isWaitingOnFlow)
            return;
        // Both flags change before the action is triggered, so a call that comes back in meanwhile
        // cannot trigger it twice.
        _isWaitingOnFlow = false;
        _isOver = true;
        StopListening();
        FlowManager.Instance.TriggerAction(_actionKey);
    }
}
