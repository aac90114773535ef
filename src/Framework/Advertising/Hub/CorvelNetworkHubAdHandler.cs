/*
 * Turns the general calls of an ad handler into calls on the static hub service, and the hub's
 * reports back into results for whoever asked. The load methods cache the entry in one of the
 * service's two slots, CallService plays it, and OnAdStatusReceived reacts to what the service
 * then raises. Display and dismissal are a pair: the first pauses the audio and opens a telemetry
 * session, the second resumes the audio, closes the session and reports the end. Reports are heard
 * only between enabling and disabling, destruction or clean-up.
 */
using System.Globalization;
using Corvel.Advertising;
using Corvel.Advertising.Services;
using Corvel.AgeGates;
using Corvel.Networking;
using Corvel.TouchInput;
using static Corvel.Advertising.AdConfig;

namespace Corvel.CorvelNetwork;

/// <summary>Has the hub prepare or show one promotion, and passes on what it reports.</summary>
public class CorvelNetworkHubAdHandler : AdHandler
{
    const string Automatic = "Automatic";

    protected override void OnEnabled()
    {
        // Keeps the subscription single: with two, each report would be handled twice and one
        // showing would count as two.
        StopListening();
        CorvelNetworkHubAdService.HubAdStatusUpdated += OnAdStatusReceived;
    }

    protected override void OnDisabled() => StopListening();

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        StopListening();
    }

    public override void CleanUpHandler()
    {
        base.CleanUpHandler();
        StopListening();
    }

    void StopListening() => CorvelNetworkHubAdService.HubAdStatusUpdated -= OnAdStatusReceived;

    protected override void LoadInterstitialAd(string? id)
    {
        base.LoadInterstitialAd(id);
        CorvelNetworkHubAdService.CacheInterstitialAd(m_AdBeingProcessed);
    }

    protected override void LoadVideoAd(string? id)
    {
        base.LoadVideoAd(id);
        // Videos share the interstitial slot, so caching one replaces an interstitial prepared
        // before.
        CorvelNetworkHubAdService.CacheInterstitialAd(m_AdBeingProcessed);
    }

    protected override void LoadHubButtonAd(string? id)
    {
        base.LoadHubButtonAd(id);
        CorvelNetworkHubAdService.CacheHubButtonAd(m_AdBeingProcessed);
    }

    public override void CallService()
    {
        base.CallService();
        if (m_AdType == AdType.HubButton)
        {
            UserActivity.AddToHubTelemery(UserActivity.OpenReason, "Player");
            CorvelNetworkHubAdService.PlayHubButtonAd();
            return;
        }
        TouchManager.Present?.CancelAllTouches(); // what the child holds must not be dropped behind the hub
        // Set before playing, because the service compares the trigger with HUB_BUTTON_TAPPED when
        // it caches an interstitial and when a hub button promotion ends.
        CorvelNetworkHubWrapper.HubTrigger = CorvelNetworkHubWrapper.eHubTrigger.AUTOMATIC;
        UserActivity.AddToHubTelemery(UserActivity.OpenReason, Automatic);
        UserActivity.AddToHubTelemery(UserActivity.IconButtonTapped, Automatic);
        CorvelNetworkHubAdService.PlayInterstitialAd();
    }

    public override void OnCallbackReceived(AdStatusListener? listener)
    {
        base.OnCallbackReceived(listener);
        // Only a cache that took too long is thrown away, from the slot that belongs to this ad
        // type.
        if (listener?.Status != AdvertisementServiceStatus.AdCacheTimedOut)
            return;
        if (m_AdType == AdType.HubButton)
            CorvelNetworkHubAdService.ClearHubButtonAdCache();
        else
            CorvelNetworkHubAdService.ClearInterstitialAdCache();
    }

    // ---- what the hub reports ----

    public void OnAdStatusReceived(AdvertisementServiceStatus status)
    {
        // The event reaches every handler that listens; one without a callback ignores the report.
        if (m_Callback is null)
            return;
        switch (status)
        {
            case AdvertisementServiceStatus.AdDisplayed:
                OnDisplayed();
                break;
            case AdvertisementServiceStatus.AdDismissed:
                OnDismissed();
                break;
            case AdvertisementServiceStatus.AdCacheSucess:
                CacheSuccess("");
                break;
            case AdvertisementServiceStatus.AdCacheFailed:
                CacheFailed("");
                break;
            // A tap is passed on without ending the showing; statuses not listed here are ignored.
            case AdvertisementServiceStatus.AdClickedByUser:
                m_Listener.SendServiceStatus(status);
                break;
        }
    }

    bool IsHubButton => m_AdBeingProcessed.AdType() == AdType.HubButton;

    void OnDisplayed()
    {
        string entryPoint = m_AdBeingProcessed.EntryPoint ?? "";
        // Leaves only what follows or precedes the type name: "HubButtonMain" gives "Main", and
        // plain "HubButton" gives an empty text.
        string details = (m_AdBeingProcessed.Location ?? "").Replace(nameof(AdType.HubButton), "");
        UserActivity.AddToHubTelemery(UserActivity.EntryPoint, entryPoint);
        UserActivity.AddToHubTelemery(UserActivity.EntryPointDetails, details);
        AgeGateTelemetry.AddProperty(AgeGateTelemetry.EntryPoint, entryPoint);
        AgeGateTelemetry.AddProperty(AgeGateTelemetry.EntryPointDetails, details);
        PauseAudio();
        m_Listener.SendServiceStatus(AdvertisementServiceStatus.AdDisplayed);
        if (IsHubButton)
        {
            UserActivity.OpenHub();
            return;
        }
        UserActivity.OpenInterstitial();
        // Only interstitials take their number from the session count; for a hub button it is the
        // position of the tapped icon, written at the tap.
        AgeGateTelemetry.AddProperty(AgeGateTelemetry.ParentPositionNumber, UserActivity.GetCurrentSessionInterstitialCount());
    }

    void OnDismissed()
    {
        UnPauseAudio();
        var internet = CorvelInternetReachability.Instance;
        UserActivity.AddToHubTelemery(UserActivity.ConnectionStatus, internet.IsInternetReachable ? "online" : "offline");
        // Has two values only: whatever is not Network is sent as cellular, so it must be read
        // together with the status above.
        UserActivity.AddToHubTelemery(
            UserActivity.ConnectionType,
            internet.NetworkReachability == Reachability.Network ? "wifi" : "cellular"
        );
        // Added before the session is closed below, like the connection values.
        UserActivity.AddToHubTelemery(UserActivity.TotalDuration, GetAdDuration().ToString(CultureInfo.InvariantCulture));
        if (IsHubButton)
            UserActivity.CloseHub();
        else
            UserActivity.CloseInterstitial();
        // Keeps the entry point and numbers of this showing out of the next one.
        AgeGateTelemetry.ClearAgeGateTelemetry();
        // A dismissal counts as a success without reward. It comes last because whoever hears it
        // may start the next promotion at once.
        AdShowSuccess(AdRewardInfo.RewardResult.None);
    }
}
