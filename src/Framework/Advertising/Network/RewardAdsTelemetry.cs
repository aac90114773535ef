/*
 * Sends the events of a rewarded promotion and keeps the player's totals. A button event stores
 * its entry point, details and currency in static fields, and CloseRewardedAd reads them back, so
 * a button should be told before the close. The counters are separate: each changes the player's
 * record and passes the new value to Keep, which publishes and saves it.
 */
using System.Globalization;
using Corvel.Advertising.Services;
using Corvel.Analytics;

namespace Corvel.CorvelNetwork;

/// <summary>What happens to promotions with a reward. The counters need a player's record; without one they stand still.</summary>
public static class RewardAdsTelemetry
{
    const string Unknown = "Unknown";
    const string ThirdParty = "ThirdParty";

    /// <summary>
    /// The member names are sent as text in skippable_result, so renaming one changes the data.
    /// </summary>
    public enum eSkipResult
    {
        Unknown,
        Skipped,
        NotSkipped,
        NotSkippable,
    }

    /// <summary>
    /// Describes the button told last, whichever of the three events it was. Until then the close
    /// reports Unknown twice and a currency of 0.
    /// </summary>
    static string m_RewardEntryPoint = Unknown;
    static string m_RewardEntryPointDetails = Unknown;
    static int m_CurrencyValueRewarded;

    public static void CacheRewardedAd(string adResult, string adType) =>
        CorvelTelemetry.LogEvent("CacheRewardedAd", new() { ["result"] = adResult, ["type"] = adType });

    // ---- the game's buttons ----

    public static void ShowRewardedAdButton(string entryPoint, string entryPointDetails, int currencyValueRewarded) =>
        LogButton("ShowRewardedAdButton", entryPoint, entryPointDetails, currencyValueRewarded);

    public static void TapRewardedAdCTA(string entryPoint, string entryPointDetails, int currencyValueRewarded) =>
        LogButton("TapRewardedAdCTA", entryPoint, entryPointDetails, currencyValueRewarded);

    /// <summary>
    /// Besides the event, this tap raises the player's total; TapRewardedAdCTA only logs.
    /// </summary>
    public static void TapRewardedAdButton(string entryPoint, string entryPointDetails, int currencyValueRewarded)
    {
        LogButton("TapRewardedAdButton", entryPoint, entryPointDetails, currencyValueRewarded);
        if (CorvelNetworkService.UserTelemetry is { } record)
            Keep("AD_REWARDED_TOTAL_TAPS", ++record.TotalRewardedAdButtonTaps);
    }

    /// <summary>
    /// The values are stored before the event is built, because ButtonParameters reads them from
    /// the fields.
    /// </summary>
    static void LogButton(string eventName, string entryPoint, string entryPointDetails, int currencyValueRewarded)
    {
        m_RewardEntryPoint = entryPoint;
        m_RewardEntryPointDetails = entryPointDetails;
        m_CurrencyValueRewarded = currencyValueRewarded;
        CorvelTelemetry.LogEvent(eventName, ButtonParameters());
    }

    /// <summary>
    /// Builds a new dictionary at each call, so the close can add its own entries without touching
    /// another event.
    /// </summary>
    static Dictionary<string, string> ButtonParameters() =>
        new()
        {
            ["entry_point"] = m_RewardEntryPoint,
            ["entry_point_details"] = m_RewardEntryPointDetails,
            ["currency_given_qty"] = m_CurrencyValueRewarded.ToString(CultureInfo.InvariantCulture),
            ["type"] = ThirdParty,
        };

    // ---- the end of a showing ----

    public static void CloseRewardedAd(AdRewardInfo.RewardResult result, double duration, bool isSkippable)
    {
        // NotSkipped remains for a success that could be skipped, and for any result other than
        // success or failure. A failure is Skipped even if isSkippable is false.
        var skipped = eSkipResult.NotSkipped;
        if (result == AdRewardInfo.RewardResult.RewardSucces && !isSkippable)
            skipped = eSkipResult.NotSkippable;
        else if (result == AdRewardInfo.RewardResult.RewardFailed)
            skipped = eSkipResult.Skipped;
        var parameters = ButtonParameters();
        parameters["skippable_result"] = skipped.ToString();
        // The fraction is cut off, not rounded: 29.9 is sent as 29.
        parameters["total_duration"] = Math.Truncate(duration).ToString(CultureInfo.InvariantCulture);
        parameters["exit_reason"] = "ReturnGame";
        CorvelTelemetry.LogEvent("CloseRewardedAd", parameters);
    }

    // ---- counters ----

    public static void UpdateTotalRewardedAdsCached()
    {
        // The increment comes before the value is passed, so the total sent already includes this
        // one.
        if (CorvelNetworkService.UserTelemetry is { } record)
            Keep("AD_REWARDED_TOTAL_CACHE", ++record.TotalRewardedAdsCached);
    }

    public static void UpdateTotalRewardedAdsViewed()
    {
        if (CorvelNetworkService.UserTelemetry is { } record)
            Keep("AD_REWARDED_TOTAL_VIEWS", ++record.TotalRewardedAdsViewed);
    }

    public static void UpdateTotalCurrencyFromRewardedAds(int currencyValue)
    {
        // The sum is stored and passed on in one step: a total of 120 and a value of 30 store and
        // send 150.
        if (CorvelNetworkService.UserTelemetry is { } record)
            Keep("AD_REWARDED_TOTAL_CURRENCY", record.TotalCurrencyFromRewardedAds += currencyValue);
    }

    public static void UpdateRewardedAdsEligibility(bool isEligible)
    {
        if (CorvelNetworkService.UserTelemetry is { } record)
            Keep("AD_REWARDED_ELIGIBLE", record.RewardedAdsEligible = isEligible);
    }

    /// <summary>
    /// The caller has already changed the record when this runs, so the save includes the new
    /// value. Without a network service the property is still set, but no save is asked for.
    /// </summary>
    static void Keep(string property, IConvertible value)
    {
        CorvelTelemetry.SetUserProperty(property, value.ToString(CultureInfo.InvariantCulture));
        CoreServices.Get<ICorvelNetworkService>()?.SaveUserData();
    }
}
