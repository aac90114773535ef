/*
 * Starts a countdown when a promotion is closed and preloads the next one when it runs out. Init
 * connects the service listeners, whose statuses start or stop the single TimedAd in s_timedAd. A
 * successful preload raises TimedAdReady and begins a new countdown.
 */
using Corvel.Advertising.Helpers;
using Corvel.Advertising.Services;

namespace Corvel.Advertising;

/// <summary>Has the next promotion ready some time after the last one was closed.</summary>
public static class TimedAdService
{
    public const string LocationName = AdvertisementLocationName.TimedAd;

    static TimedAd? s_timedAd;

    public static event Action<string>? TimedAdReady;

    public static void Init()
    {
        // Services must be registered before this runs. Each further call would add another
        // subscription.
        foreach (var service in AdvertisementHelper.RegisteredServices)
            service.Listener.AdStatusReceived += OnAdStatusReceived;
    }

    public static void OnAdStatusReceived(AdStatusListener listener)
    {
        if (listener.Status == AdvertisementServiceStatus.AdDisplayed)
            CleanUpTimedAd();
        else if (listener.Status is AdvertisementServiceStatus.AdClosedByUser or AdvertisementServiceStatus.AdDismissed)
            RequestTimedAd();
    }

    public static void RequestTimedAd()
    {
        // An interval below 1 switches the feature off.
        if (AdvertisementHelper.Configuration.TimedAdInterval < 1)
            return;
        // The old timer is disposed before it is replaced, so two do not run side by side.
        CleanUpTimedAd();
        s_timedAd = new TimedAd(LocationName);
    }

    public static void CleanUpTimedAd()
    {
        s_timedAd?.CleanUp();
        s_timedAd = null;
    }

    public static void PreloadAdvertisement(string location)
    {
        // Subscribed before the request, so a result that comes at once is heard too.
        AdvertisementHelper.OnPreloadResult += OnPreloadComplete;
        AdvertisementHelper.PreloadAdvertisement(location);
    }

    public static void OnPreloadComplete(bool isLoaded, string location)
    {
        // Every attempt subscribes anew, so the subscription ends with the result, good or bad.
        // After a failure the running timer brings the next attempt.
        AdvertisementHelper.OnPreloadResult -= OnPreloadComplete;
        if (!isLoaded || location != LocationName)
            return;
        TimedAdReady?.Invoke(location);
        RequestTimedAd();
    }

    /// <summary>Tries again at every interval until something was loaded.</summary>
    public sealed class TimedAd
    {
        public string Location { get; }
        AutoTimer? _adTimer;

        public TimedAd(string location)
        {
            Location = location;
            _adTimer = new AutoTimer(AdvertisementHelper.Configuration.TimedAdInterval);
            _adTimer.Completed += OnAdTimerCompleted;
            _adTimer.Start();
        }

        public void OnAdTimerCompleted(Timing.ITimer timer)
        {
            PreloadAdvertisement(Location);
            // The timer is null if the preload finished at once, since RequestTimedAd has then
            // cleaned up this object and made a new one.
            _adTimer?.Start();
        }

        public void CleanUp()
        {
            _adTimer?.Dispose();
            _adTimer = null;
        }
    }
}
