using Corvel.Advertising.Helpers;

namespace Corvel.Advertising.Services;

/// <summary>For all services at once.</summary>
public static class AdvertisementStatusHandler
{
    /// <summary>Services that are registered later are not heard. Twice is heard twice.</summary>
    public static void RegisterAdvertisementCallbacks(Action<AdStatusListener> callback)
    {
        foreach (var service in AdvertisementHelper.RegisteredServices)
            service.Listener.AdStatusReceived += callback;
    }

    public static void UnRegisterAdvertisementCallbacks(Action<AdStatusListener> callback)
    {
        foreach (var service in AdvertisementHelper.RegisteredServices)
            service.Listener.AdStatusReceived -= callback;
    }

    public static void StopAdvertisementTimerForAllServices()
    {
        foreach (var service in AdvertisementHelper.RegisteredServices)
            service.Listener.StopAdvertisementTimer();
    }

    public static bool CheckIfLocationWasServed(string location, AdService service) =>
        service.Listener.AdInfo.LocationsServed.Contains(location);

    /// <summary>Asks the first service only: all share what was shown. No names mean any service.</summary>
    public static bool DidShowAdAtLocation(string location, IReadOnlyCollection<string>? servicesToCheck) =>
        AdvertisementHelper.RegisteredServices is [var first, ..]
        && (servicesToCheck is not { Count: > 0 } || servicesToCheck.Contains(first.ServiceName))
        && CheckIfLocationWasServed(location, first);
}
