/*
 * Passes the state of one service on to its subscribers. `SendServiceStatus` stores the status,
 * records the place and time if something was displayed, and then raises the event with the
 * listener itself as argument. It also holds at most one timer, which ends when another starts or
 * a promotion is displayed.
 */
using Corvel.Advertising.Helpers;
using Corvel.Advertising.Utilities;

namespace Corvel.Advertising.Services;

/// <summary>Tells everybody what a service is doing.</summary>
public class AdStatusListener
{
    public const string DefaultServiceName = "DEFAULT";
    public const int DefaultWaitTime = 10;

    AdvertisementTimerTracker? _advertisementServiceTimer;
    AdService.Info _adInfo;

    public AdStatusListener(string serviceName)
    {
        _adInfo = AdService.Info.Empty;
        _adInfo.ServiceName = serviceName;
    }

    public event Action<AdStatusListener>? AdStatusReceived;

    /// <summary>For a handler that belongs to no registered service.</summary>
    public static AdStatusListener DefaultService { get; } = new(DefaultServiceName);

    public AdvertisementServiceStatus Status { get; set; }

    /// <summary>All entries are being loaded anew.</summary>
    public bool RefreshRequested { get; set; }

    /// <summary>This service showed the last promotion.</summary>
    public bool DidSucceedLastAttempt { get; set; }
    public AdService.Info AdInfo => _adInfo;

    public void SendServiceStatus(AdvertisementServiceStatus status)
    {
        Status = status;
        // Recording comes before the event, so that subscribers already find the new place and
        // time in `AdInfo`.
        if (status == AdvertisementServiceStatus.AdDisplayed)
            RememberShowing();
        AdStatusReceived.InvokeEach(this);
    }

    void RememberShowing()
    {
        var served = _adInfo.LocationsServed;
        // Removing the place first keeps it from standing in the list twice: A, B, DEFAULT becomes
        // B, A, DEFAULT when B is shown.
        served.Remove(AdvertisementHelper.LocationBeingShown);
        served.AddFirst(AdvertisementHelper.LocationBeingShown);
        _adInfo.LastShownLocation = served.First!.Value;
        _adInfo.LastShownTime = AdUtils.GetUnixTimestamp();
        StopAdvertisementTimer();
    }

    public void StartAdvertisementTimer(AdvertisementTimerTracker.eTimerType type, float seconds)
    {
        // The old timer has to stop before its reference is replaced, since nothing here could
        // reach it afterwards.
        StopAdvertisementTimer();
        _advertisementServiceTimer = new AdvertisementTimerTracker(seconds, this);
        _advertisementServiceTimer.StartTimer(type);
    }

    public void StopAdvertisementTimer()
    {
        _advertisementServiceTimer?.StopTimer();
        _advertisementServiceTimer = null;
    }
}
