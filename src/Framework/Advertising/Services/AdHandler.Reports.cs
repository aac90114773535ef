/*
 * Takes in how loading and showing went and decides how the request goes on. The Cache and AdShow
 * methods set the result flags and mostly send a status through m_Listener. OnCallbackReceived
 * hears the statuses and either moves to the next entry or ends the handler. Flags are therefore
 * set before a status is sent, because the reaction to it may read or reset them. Telemetry for
 * impressions, failures and rewards is written along the way.
 */
using System.Globalization;
using Corvel.Advertising.Helpers;
using Corvel.Advertising.Services;
using Corvel.Advertising.Telemetry;
using Corvel.Advertising.Utilities;
using Corvel.Analytics;
using Corvel.CorvelNetwork;
using static Corvel.Advertising.AdConfig;
using static Corvel.Advertising.AdvertisementConsole;

namespace Corvel.Advertising;

/// <summary>What the service reports, and what follows from it.</summary>
public partial class AdHandler
{
    public virtual void CacheSuccess(string info)
    {
        LogMessage(eLevel.SUCCESS, $"{Name} : {m_AdBeingProcessed.Type} Ad is ready to play {m_AdBeingProcessed.Id}");
        if (m_AdType == AdType.Reward)
        {
            RewardAdsTelemetry.CacheRewardedAd("success", SdkType);
            RewardAdsTelemetry.UpdateTotalRewardedAdsCached();
        }
        // When showing, a finished load is only a step on the way, so the cycle goes on.
        if (!m_IsPreloadAction)
            return;
        // Set first, because the clean-up leads to OnDestroyed, which hands this flag to the
        // caller.
        m_PreloadSuccess = true;
        FinishAdCycle();
    }

    public virtual void CacheFailed(string error)
    {
        LogMessage(eLevel.ERROR, $"{Name} : {m_AdBeingProcessed.Type} Ad failed to load {error}");
        // Set before the status: AttemptNextAdEntry reads it for CacheRefreshed and then resets
        // it.
        m_PreloadFailed = true;
        m_Listener.SendServiceStatus(AdvertisementServiceStatus.AdCacheFailed);
    }

    public virtual void ThirdPartyCacheFailed(string error)
    {
        if (m_AdType == AdType.Reward)
            RewardAdsTelemetry.CacheRewardedAd("failure", SdkType);
        CacheFailed(error);
    }

    public virtual void AdShowFailed(AdRewardInfo.RewardResult result)
    {
        // The reward is settled before the status goes out, since that status can end the handler.
        HandleRewardResult(result);
        LogMessage(eLevel.ERROR, $"{Name} : {m_AdBeingProcessed.Type} Ad show failed");
        m_AdSuccess = false;
        m_AdFailed = true;
        m_Listener.SendServiceStatus(AdvertisementServiceStatus.AdDisplayFailed);
    }

    public virtual void AdShowSuccess(AdRewardInfo.RewardResult result)
    {
        HandleRewardResult(result);
        LogMessage(eLevel.SUCCESS, $"{Name} : {m_AdBeingProcessed.Type} Ad show success");
        // AdDismissed leads through OnDismissed to the clean-up, where this flag becomes the
        // caller's result.
        m_AdSuccess = true;
        m_AdFailed = false;
        m_Listener.SendServiceStatus(AdvertisementServiceStatus.AdDismissed);
    }

    /// <summary>
    /// Counts as ThirdParty when no service was found for the handler's name.
    /// </summary>
    string SdkType => (m_Service?.Advertisement.GetSDKType() ?? AdWrapper.eSDKType.ThirdParty).ToString();

    public virtual void HandleRewardResult(AdRewardInfo.RewardResult result)
    {
        if (m_AdType != AdType.Reward)
            return;
        // None means that the service gave no verdict, so m_RewardGiven decides. After a timed
        // clean-up it is true, and None becomes RewardSucces.
        if (result == AdRewardInfo.RewardResult.None)
            result = m_RewardGiven ? AdRewardInfo.RewardResult.RewardSucces : AdRewardInfo.RewardResult.RewardFailed;
        if (result == AdRewardInfo.RewardResult.RewardSucces)
            RewardAdsTelemetry.UpdateTotalRewardedAdsViewed();
        RewardAdsTelemetry.UpdateTotalCurrencyFromRewardedAds(m_AdBeingProcessed.CurrencyValue);
        // The duration is worked out here, because _adDuration is only filled later, in
        // OnDismissed.
        RewardAdsTelemetry.CloseRewardedAd(result, GetAdDuration(), m_AdBeingProcessed.ShowCloseButton);
        LogMessage(eLevel.INFO, $"{Name} : Reward result : {result}");
        AdvertisementHelper.AdRewardResult(result);
    }

    public virtual void OnCallbackReceived(AdStatusListener? listener)
    {
        if (listener is null)
            return;
        if (m_IsPreloadAction)
            CorvelTelemetry.LogEvent(
                $"ADCACHERESULT.{m_AdBeingProcessed.Location?.ToUpperInvariant() ?? AdTelemetryData.UNKNOWN_CODE}.{listener.AdInfo.ServiceName}.{listener.Status}"
            );
        // Every status stops the running timer, including the request statuses. That is why a
        // timer is started only after its request status was sent.
        listener.StopAdvertisementTimer();
        switch (listener.Status)
        {
            case AdvertisementServiceStatus.AdDisplayed:
                OnDisplayed();
                break;
            case AdvertisementServiceStatus.AdDismissed:
                OnDismissed();
                break;
            // Must stand before the general case. A failed reward ends the request instead of
            // trying another entry; a display that timed out goes on to the next one even for a
            // reward.
            case AdvertisementServiceStatus.AdDisplayFailed when m_AdType == AdType.Reward:
                LogFailure(AD_FAILED, listener);
                _isAdOnScreen = false;
                CleanUpHandler();
                break;
            case AdvertisementServiceStatus.AdDisplayFailed:
            case AdvertisementServiceStatus.AdDisplayTimedOut:
                LogFailure(AD_FAILED, listener);
                _isAdOnScreen = false;
                AttemptNextAdEntry();
                break;
            case AdvertisementServiceStatus.AdCacheSucess:
                FinishAdCycle();
                break;
            // Both count as a failed entry: it is logged and the next one gets its turn.
            case AdvertisementServiceStatus.AdCacheFailed:
            case AdvertisementServiceStatus.AdCacheTimedOut:
                LogFailure(AD_CACHE_REQUEST, listener);
                AttemptNextAdEntry();
                break;
        }
    }

    void OnDisplayed()
    {
        // From here on OnDestroyed sends AdDismissed if the object goes before the promotion was
        // closed.
        _isAdOnScreen = true;
        _adDuration = 0;
        AdvertisementTelemetry.SaveAdCount(m_AdType);
        LogTelemetry("ADIMPRESSION", true);
    }

    void OnDismissed()
    {
        // Cleared before the cycle ends, so OnDestroyed does not send AdDismissed a second time.
        _isAdOnScreen = false;
        // Stored before LogTelemetry, which sends it with CompleteAd.
        _adDuration = GetAdDuration();
        LogMessage(eLevel.SUCCESS, $"{Name} : OnScreen Ad Duration: {_adDuration}");
        LogTelemetry("CompleteAd", false);
        FinishAdCycle();
    }

    void LogFailure(string eventName, AdStatusListener listener) =>
        AdvertisementTelemetry.LogEvent(
            new AdTelemetryData(eventName, m_AdBeingProcessed, listener.AdInfo.ServiceName, true),
            (ERROR_CODE, listener.Status.ToString())
        );

    /// <summary>
    /// Sends three events: a plain one, one with the service in its name, as in CompleteAd.Name,
    /// and a summary. Only the summary can carry the service before this one.
    /// </summary>
    public void LogTelemetry(string eventName, bool trackPreviousService)
    {
        string service = m_Listener.AdInfo.ServiceName;
        string duration = _adDuration.ToString(CultureInfo.InvariantCulture);
        AdvertisementTelemetry.LogEvent(new AdTelemetryData(eventName, m_AdBeingProcessed, service));
        AdvertisementTelemetry.LogEvent(new AdTelemetryData($"{eventName}.{service}", m_AdBeingProcessed, service, true, duration));
        var summary = new AdTelemetryData(eventName, m_AdBeingProcessed, service, true, duration);
        if (!trackPreviousService)
        {
            AdvertisementTelemetry.LogEvent(summary);
            return;
        }
        // Empty until a service has served something; FIRST_IMPRESSION is then sent in its place.
        string previous = AdvertisementHelper.LastServedService;
        AdvertisementTelemetry.LogEvent(summary, ("previous_network", previous.Length > 0 ? previous : "FIRST_IMPRESSION"));
    }

    /// <summary>
    /// Counts from CallService, which sets the start, so the wait before the promotion appears is
    /// included.
    /// </summary>
    public double GetAdDuration() => AdUtils.GetUnixTimestamp() - _adTimeAtStart;
}
