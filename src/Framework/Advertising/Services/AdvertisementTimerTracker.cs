/*
 * Runs a countdown for caching or displaying an ad and turns its end into a status. `StartTimer`
 * notes what is being timed; on completion `OnTimerDone` chooses the status by that note and
 * `Report` sends it on. `StopTimer` also disposes the timer.
 */
using Corvel.Advertising.Helpers;
using Corvel.Advertising.Services;
using static Corvel.Advertising.AdvertisementConsole;

namespace Corvel.Advertising.Utilities;

/// <summary>Tells its listener, else the service at work, that it took too long. Counts real time, also while the game is paused.</summary>
public class AdvertisementTimerTracker
{
    public enum eTimerType
    {
        NONE,
        AD_CACHING,
        AD_DISPLAY,
    }

    readonly AutoTimer _adTimer;
    readonly AdStatusListener? _listener;
    eTimerType _timerType;

    public AdvertisementTimerTracker(float seconds, AdStatusListener? listener = null)
    {
        _listener = listener;
        _adTimer = new AutoTimer(seconds, useUnscaledTime: true);
        _adTimer.Completed += OnTimerDone;
    }

    public void StartTimer(eTimerType timerType)
    {
        // A running countdown keeps its type: a display start during caching is ignored, and the
        // end is still reported as `AdCacheTimedOut`.
        if (_adTimer.IsStarted)
            return;
        _timerType = timerType;
        _adTimer.Start();
    }

    public void StopTimer()
    {
        _adTimer.Stop();
        _adTimer.Dispose();
    }

    public void OnTimerDone(Timing.ITimer timer)
    {
        switch (_timerType)
        {
            case eTimerType.AD_CACHING:
                LogMessage(eLevel.WARNING, "Ad Caching timed out, try again");
                Report(AdvertisementServiceStatus.AdCacheTimedOut);
                break;
            case eTimerType.AD_DISPLAY:
                LogMessage(eLevel.WARNING, "Ad Display timed out, try again");
                Report(AdvertisementServiceStatus.AdDisplayTimedOut);
                break;
            default:
                Report(AdvertisementServiceStatus.Unknown);
                break;
        }
    }

    /// <summary>
    /// The service is looked up when the time is over, not when the countdown began. With neither a
    /// listener nor a service at work, nothing is sent.
    /// </summary>
    void Report(AdvertisementServiceStatus status) =>
        (_listener ?? AdvertisementHelper.CurrentProcessingAdService?.Listener)?.SendServiceStatus(status);
}
