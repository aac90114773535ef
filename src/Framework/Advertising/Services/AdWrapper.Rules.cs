/*
 * Decides whether a place may show something now, and starts the showing if so. `ShowInterstitial`
 * asks `CanShowInterstitial`, which gathers the entries of the place, collects every objection of
 * `ServiceRules`, and lets `LocationRules` thin out the entries until one rule leaves none. Only a
 * result without any reason leads to `Show`; otherwise the reasons are logged and the callback
 * gets false. The daily limit for rewards rests on two saved values shared by all services, a
 * start time and a count, which `UpdateMaxAdsTimeStamp` renews when the day is over.
 */
using System.Globalization;
using System.Text;
using Corvel.Advertisements.Telemetry;
using Corvel.Advertising.Helpers;
using Corvel.Advertising.Services;
using Corvel.Advertising.Utilities;
using Corvel.Analytics;
using Corvel.CorvelNetwork;
using Corvel.Networking;
using Corvel.Saving;
using static Corvel.Advertising.AdConfig;
using static Corvel.Advertising.AdvertisementConsole;

namespace Corvel.Advertising;

/// <summary>When something may be shown, and all the reasons why not.</summary>
public abstract partial class AdWrapper
{
    public const string FIRST_SHOWN_DAILY_AD = "FirstShownDailyAd";
    /// <summary>
    /// Saved count that `MaxAdsPerDayShown` holds against each reward entry's limit. There is one
    /// count for all places, not one for each.
    /// </summary>
    public const string ADS_SHOWN_TODAY_COUNT = "AdsShownTodayCount";
    public const int FULL_DAY = 24;
    const string HubButton = "HubButton";

    /// <summary>
    /// Each reason has a bit of its own, so that several fit in one result and `Explain` can tell
    /// them apart. A new one needs the next free power of two, 16384.
    /// </summary>
    [Flags]
    public enum eShowInterstitialResult
    {
        SUCCESS = 0,
        ADVERTISEMENT_DISABLED = 1,
        INTERNET_UNREACHABLE = 2,
        FIRST_LAUNCH_CHECK_FAILED = 4,
        SHOW_MINUTES_BEFORE_FIRST_AD_FAILED = 8,
        NO_ADS_IN_LOCATION_ENABLED = 16,
        LOCATION_PREFIX_UNDEFINED = 32,
        PROMO_TOGGLE_DISABLED = 64,
        GLOBAL_TIMER_FAILED = 128,
        FREQUENCY_CHECK_FAILED = 256,
        AD_TIMER_FAILED = 512,
        REQUIRED_KEY_CHECK_FAILED = 1024,
        CONDITIONAL_LOCATION_SHOWN = 2048,
        MAX_ADS_SHOWN_TODAY = 4096,
        SESSION_PLAY_TIME_BEFORE_FIRST_AD_FAILED = 8192,
    }

    /// <summary>
    /// Only these reasons make `ShowInterstitial` report the user as not eligible. Together they
    /// are 4 + 8 + 256 = 268, so a result of 128, the global timer, shares no bit with them and is
    /// still reported as eligible.
    /// </summary>
    const eShowInterstitialResult NotEligible =
        eShowInterstitialResult.FIRST_LAUNCH_CHECK_FAILED
        | eShowInterstitialResult.SHOW_MINUTES_BEFORE_FIRST_AD_FAILED
        | eShowInterstitialResult.FREQUENCY_CHECK_FAILED;

    public virtual eShowInterstitialResult CanShowInterstitial(string location, string? locationPrefix, int frequency, bool ignoreTimers)
    {
        // The list is needed by the other overload and thrown away here, for callers who want just
        // the answer.
        List<AdEntry> entries = [];
        return CanShowInterstitial(location, locationPrefix, entries, frequency, ignoreTimers);
    }

    /// <summary>Leaves in the list what may be shown.</summary>
    public virtual eShowInterstitialResult CanShowInterstitial(
        string location,
        string? locationPrefix,
        List<AdEntry> entries,
        int frequency,
        bool ignoreTimers
    )
    {
        // Whatever the caller had in the list is lost. After a failure it may still hold entries,
        // so it is to be used only when the result is SUCCESS.
        entries.Clear();
        entries.AddRange(EntriesAt(location));
        var result = ServiceRules(eShowInterstitialResult.SUCCESS, location, ignoreTimers);
        // Runs even when the service already failed, and adds at most one reason: an unreachable
        // internet (2) and a place without entries (16) give 18.
        result = LocationRules(result, location, locationPrefix, entries, frequency);
        LogMessage(
            result == eShowInterstitialResult.SUCCESS ? eLevel.SUCCESS : eLevel.ERROR,
            $"{m_ModuleKey}, CanShowInterstitial : {result}"
        );
        // Looks at the list after the rules have thinned it out. A rule that removed every entry
        // therefore leaves nothing to report, while a reached daily limit, which removes none, is
        // reported as not eligible.
        if (entries is [{ Type: nameof(AdType.Reward) }, ..])
            RewardAdsTelemetry.UpdateRewardedAdsEligibility(result == eShowInterstitialResult.SUCCESS);
        return result;
    }

    // ---- the service as a whole: every reason counts ----

    protected virtual eShowInterstitialResult ServiceRules(eShowInterstitialResult previous, string location, bool ignoreTimer)
    {
        var result = previous;
        if (m_Configuration is not { Enabled: true })
            result |= eShowInterstitialResult.ADVERTISEMENT_DISABLED;
        if (!CorvelInternetReachability.Instance.IsInternetReachable)
            result |= eShowInterstitialResult.INTERNET_UNREACHABLE;
        // A missing configuration forbids the first run just as a setting of false does. Places
        // whose name contains the hub button's, in exactly this spelling, are exempt.
        if (
            m_IsFirstLaunch
            && m_Configuration is not { InterstitialsFirstRun: true }
            && !location.Contains(HubButton, StringComparison.Ordinal)
        )
            result |= eShowInterstitialResult.FIRST_LAUNCH_CHECK_FAILED;
        // `ignoreTimer` waives only the waiting times below, not the reasons above. Without a
        // configuration there are no times to compare, and the service is already marked as
        // disabled.
        if (ignoreTimer || m_Configuration is null)
            return result;
        // Reaching the limit is enough: with 5 minutes required, 4 fails and 5 passes.
        if (TotalPlaytime < m_Configuration.MinutesBeforeFirstAd)
            result |= eShowInterstitialResult.SHOW_MINUTES_BEFORE_FIRST_AD_FAILED;
        if (AdUtils.GetSecondsSinceInitialization(m_InitializationTime) < m_Configuration.SecondsBeforeFirstAdForSession)
            result |= eShowInterstitialResult.SESSION_PLAY_TIME_BEFORE_FIRST_AD_FAILED;
        // An exempt place is tested first, so the remaining time is neither worked out nor logged
        // for it.
        if (!m_Configuration.IgnoreTimeLocations.Contains(location) && IsTooSoonAfterTheLast())
            result |= eShowInterstitialResult.GLOBAL_TIMER_FAILED;
        return result;
    }

    /// <summary>
    /// Without a tracker the playtime is 0, so any positive `MinutesBeforeFirstAd` then holds
    /// promotions back.
    /// </summary>
    static int TotalPlaytime => PlayTimeTrackerEvents.PlayTimeTracking?.TotalPlaytime ?? 0;

    static bool IsTooSoonAfterTheLast()
    {
        // With 60 seconds between showings, 45 seconds since the last leave 15 and it is too soon;
        // after 60 seconds nothing remains and the rule passes.
        double remaining =
            AdvertisementHelper.Configuration.SecondsBetweenInterstitials
            - AdUtils.GetSecondsSinceDisplayed(AdvertisementHelper.LastShownTime);
        if (remaining > 0)
            LogMessage(eLevel.WARNING, "Waiting time : " + remaining.ToString(CultureInfo.InvariantCulture));
        return remaining > 0;
    }

    // ---- the entries of the place: the first reason counts ----

    protected virtual eShowInterstitialResult LocationRules(
        eShowInterstitialResult previous,
        string location,
        string? locationPrefix,
        List<AdEntry> entries,
        int frequency
    )
    {
        if (entries.Count == 0)
            return previous | eShowInterstitialResult.NO_ADS_IN_LOCATION_ENABLED;
        // Comes before any thinning, so a single reward entry at its limit blocks the whole place,
        // with its other entries.
        if (MaxAdsPerDayShown(entries))
            return previous | eShowInterstitialResult.MAX_ADS_SHOWN_TODAY;
        // An empty prefix asks for no filtering. Null does filter, and leaves entries whose own
        // prefix is empty or null.
        if (locationPrefix != "")
        {
            LogMessage(eLevel.INFO, $"Requested location Prefix : {locationPrefix}");
            if (!Keep(entries, entry => entry.LocationPrefix == "" || entry.LocationPrefix == locationPrefix))
                return previous | eShowInterstitialResult.LOCATION_PREFIX_UNDEFINED;
        }
        // Each rule that is met leaves only white-listed entries, so a second one that is met
        // changes nothing more.
        foreach (var rule in AdvertisementHelper.Configuration.ConditionalLocations)
            if (IsMet(rule) && !Keep(entries, entry => entry.IsWhiteListed))
                return previous | eShowInterstitialResult.CONDITIONAL_LOCATION_SHOWN;
        // For an entry with a `PaidFrequency` of 3, a `frequency` of 6 passes and 7 does not; 0
        // passes for every entry whose `PaidFrequency` is not 0.
        if (!Keep(entries, entry => FrequencyCheck(entry, frequency, location)))
            return previous | eShowInterstitialResult.FREQUENCY_CHECK_FAILED;
        if (!Keep(entries, TimerCheck))
            return previous | eShowInterstitialResult.AD_TIMER_FAILED;
        if (!Keep(entries, entry => entry.CheckRequiredKeys()))
            return previous | eShowInterstitialResult.REQUIRED_KEY_CHECK_FAILED;
        return previous;
    }

    /// <summary>Whether any are left.</summary>
    static bool Keep(List<AdEntry> entries, Predicate<AdEntry> isGood)
    {
        // Works on the caller's list itself, so each rule sees only what the earlier ones left,
        // and the survivors of all of them are what gets shown.
        entries.RemoveAll(entry => !isGood(entry));
        return entries.Count > 0;
    }

    /// <summary>
    /// An empty `ServicesToCheck` makes the rule apply to every service. The place compared is
    /// `LocationBeingShown`, so that has to be set before the rules are asked.
    /// </summary>
    bool IsMet(AdvertisementAdConfig.ConditionalRule rule) =>
        (rule.ServicesToCheck.Length == 0 || rule.ServicesToCheck.Contains(m_ModuleKey))
        && rule.SkipDisplayForTheseLocations.Contains(AdvertisementHelper.LocationBeingShown)
        && rule.LocationsCheckedForCondition.Any(shown => AdvertisementStatusHandler.DidShowAdAtLocation(shown, rule.ServicesToCheck));

    /// <summary>3 lets every third attempt pass, 0 none.</summary>
    protected virtual bool FrequencyCheck(AdEntry entry, int attempt, string location) =>
        entry.PaidFrequency != 0 && attempt % entry.PaidFrequency == 0;

    /// <summary>
    /// A place passes as long as no time is noted for it. `HandleAd` notes the time of the request,
    /// and with 30 seconds required, 29 fail and 30 pass.
    /// </summary>
    protected virtual bool TimerCheck(AdEntry entry) =>
        m_Configuration is null
        || m_Configuration.IgnoreTimeLocations.Contains(entry.Location)
        || !m_LocationTimer.TryGetValue(entry.Location!, out double shown)
        || AdUtils.GetSecondsSinceDisplayed(shown) >= entry.SecondsBetweenInterstitials;

    // ---- rewards of a day ----

    public static bool MaxAdsPerDayShown(IReadOnlyList<AdEntry> entries)
    {
        foreach (var entry in entries)
        {
            // A limit of 0 means no limit, and other types are not counted. As the count is
            // shared, the smallest limit decides: with limits 3 and 5, a count of 3 already gives
            // true.
            if (entry.MaxAdsPerDay == 0 || entry.Type != nameof(AdType.Reward))
                continue;
            int shown = SaveManager.Instance.Load(ADS_SHOWN_TODAY_COUNT, 0);
            LogMessage(eLevel.INFO, shown.ToString(CultureInfo.InvariantCulture));
            if (shown >= entry.MaxAdsPerDay)
                return true;
        }
        return false;
    }

    /// <summary>The day begins with its first reward.</summary>
    public static void UpdateMaxAdsTimeStamp(AdType type)
    {
        if (type != AdType.Reward)
            return;
        var saves = SaveManager.Instance;
        // While nothing has been counted the start moves along with the present time, so that the
        // day does not begin before the first reward.
        if (saves.Load(ADS_SHOWN_TODAY_COUNT, 0) == 0)
            saves.Save(FIRST_SHOWN_DAILY_AD, AdUtils.GetValidatedUnixTimestamp());
        float begin = saves.Load(FIRST_SHOWN_DAILY_AD, AdUtils.GetValidatedUnixTimestamp());
        double hours = (Ntp.ValidatedTime.UtcTime - AdUtils.FromUnixTimeStamp(begin)).TotalHours.TruncateDouble();
        // The day lasts through hour 23 and is over at 24. A start that lies in the future, giving
        // negative hours, also ends it, so a changed clock cannot keep the limit in force for
        // long.
        if (hours is >= 0 and < FULL_DAY)
            return;
        // Start and count are renewed together; a new start with the old count would carry
        // yesterday's rewards into today.
        saves.Save(FIRST_SHOWN_DAILY_AD, AdUtils.GetValidatedUnixTimestamp());
        saves.Save(ADS_SHOWN_TODAY_COUNT, 0);
    }

    // ---- showing by the rules ----

    public virtual void ShowInterstitial(
        string location,
        string? locationPrefix,
        float reward,
        int frequency,
        Action<bool>? callback,
        bool ignoreTimers
    )
    {
        LogMessage(eLevel.INFO, $"{m_ModuleKey} : Show Location : {location}");
        List<AdEntry> entries = [];
        var result = CanShowInterstitial(location, locationPrefix, entries, frequency, ignoreTimers);
        CorvelTelemetry.SetUserProperty("AD_INTERSTITIAL_ELIGIBLE", ((result & NotEligible) == 0).ToString());
        if (result == eShowInterstitialResult.SUCCESS)
        {
            // The rules keep the configuration's order, so sorting by priority waits until the
            // entries are final.
            Show(Sort(entries), reward, callback);
            return;
        }
        LogMessage(eLevel.WARNING, Explain(result, location, locationPrefix));
        callback?.Invoke(false);
    }

    /// <summary>One line for each reason.</summary>
    internal string Explain(eShowInterstitialResult result, string location, string? locationPrefix)
    {
        var report = new StringBuilder(m_ModuleKey).Append(" : ");
        // Lines follow the order of the table in `Reasons`, not the order in which the rules were
        // checked.
        foreach (var (reason, text) in Reasons(location, locationPrefix))
            if (result.HasFlag(reason))
                report.Append('\n').Append(text);
        return report.ToString();
    }

    /// <summary>
    /// All texts are built on each call, also those that are not used, so every value in them must
    /// bear a missing configuration.
    /// </summary>
    IEnumerable<(eShowInterstitialResult Reason, string Text)> Reasons(string location, string? locationPrefix) =>
        [
            (eShowInterstitialResult.ADVERTISEMENT_DISABLED, "Disabled"),
            (eShowInterstitialResult.INTERNET_UNREACHABLE, "Internet not Reachable"),
            (eShowInterstitialResult.FIRST_LAUNCH_CHECK_FAILED, $"Location {location} failed not first launch"),
            (
                eShowInterstitialResult.SHOW_MINUTES_BEFORE_FIRST_AD_FAILED,
                $"Location {location} failed not enough minutes spent in App before first Ad {TotalPlaytime} minutes"
            ),
            (
                eShowInterstitialResult.SESSION_PLAY_TIME_BEFORE_FIRST_AD_FAILED,
                $"Location {location} failed not enough seconds spent in this session before first Ad {m_Configuration?.SecondsBeforeFirstAdForSession} seconds needed"
            ),
            (eShowInterstitialResult.NO_ADS_IN_LOCATION_ENABLED, $"Location {location} does not have any Ads Enabled"),
            (
                eShowInterstitialResult.LOCATION_PREFIX_UNDEFINED,
                $"Location {location} exists but does not have the Location Prefix {locationPrefix} defined"
            ),
            (
                eShowInterstitialResult.PROMO_TOGGLE_DISABLED,
                $"Location {location} exists but Advertisements are disabled by PROMO_TOGGLE and Location is not Whitelisted (add isWhitelisted = true to location config see: AdConfig)"
            ),
            (
                eShowInterstitialResult.GLOBAL_TIMER_FAILED,
                $"Location {location} failed Global Timer Check (LastInterstitialTime time is < InterstitialsTimeInterval."
            ),
            (eShowInterstitialResult.FREQUENCY_CHECK_FAILED, $"Location {location} failed Frequency check"),
            (
                eShowInterstitialResult.AD_TIMER_FAILED,
                $"Location {location} failed Ad Timer Check (TIMED_LOCATIONS contains Locations, time is < SecondsBetweenInterstitial."
            ),
            (eShowInterstitialResult.REQUIRED_KEY_CHECK_FAILED, $"Location {location} failed Required Keys check."),
        ];
}
