using Corvel.Advertising.Helpers;
using Corvel.Advertising.Services;
using static Corvel.Advertising.AdvertisementConsole;

namespace Corvel.Advertising.Utilities;

/// <summary>Tells the service at work that it took too long. Counts real time, also while the game is paused.</summary>
public class AdvertisementTimerTracker
{
    public enum eTimerType
    {
        NONE,
        AD_CACHING,
        AD_DISPLAY,
    }

    readonly AutoTimer _adTimer;
    eTimerType _timerType;

    public AdvertisementTimerTracker(float seconds)
    {
        _adTimer = new AutoTimer(seconds, useUnscaledTime: true);
        _adTimer.Completed += OnTimerDone;
    }

    public void StartTimer(eTimerType timerType)
    {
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
        var status = _timerType switch
        {
            eTimerType.AD_CACHING => AdvertisementServiceStatus.AdCacheTimedOut,
            eTimerType.AD_DISPLAY => AdvertisementServiceStatus.AdDisplayTimedOut,
            _ => AdvertisementServiceStatus.Unknown,
        };
        LogMessage(eLevel.WARNING, $"{status}, try again");
        AdvertisementHelper.CurrentProcessingAdService?.Listener.SendServiceStatus(status);
    }
}
