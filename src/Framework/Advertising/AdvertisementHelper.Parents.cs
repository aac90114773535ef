/*
 * Answers the questions that screens ask around age gates and warnings before a promotion, mostly
 * straight from Configuration. The age check also uses the saved year of birth, and the country
 * check uses the client's country from the data server. ShouldShowAdvertisementWarning is the
 * exception among the questions: it changes state, so it should be asked once per promotion. The
 * telemetry methods at the end show a promotion for an event or log that a prompt was seen.
 */
using System.Collections;
using Corvel.Advertising.Telemetry;
using Corvel.AgeGates;
using Corvel.Configurations;
using Corvel.Saving;
using static Corvel.Advertising.AdvertisementAdConfig;

namespace Corvel.Advertising.Helpers;

/// <summary>What screens ask before a first promotion, and what parents may decide.</summary>
public static partial class AdvertisementHelper
{
    public const string DISABLED_COUNTRIES_ACTION = "DisabledMixedAudienceAgeGate";
    public const string ENABLED_COUNTRIES_ACTION = "EnabledMixedAudienceAgeGate";
    public const string COUNTRIES = "Countries";
    /// <summary>
    /// This event brings no promotion, even if the configuration lists it.
    /// </summary>
    const string NoShowingFor = "ADIMPRESSION";

    /// <summary>Parents get a switch only against the maker's own promotions.</summary>
    public static bool CanToggleAdvertisement =>
        HasAdServicesInRegistry
        && !IsUsing3rdPartySDK
        && (GetChallengeType() != AgeGateChallengeType.Age || !IsUnderage)
        && Configuration.CanToggleAdvertisement;

    public static int AdulthoodAge => Configuration.AdulthoodAge;

    /// <summary>Who never told a year of birth counts as just born.</summary>
    public static bool IsUnderage
    {
        get
        {
            // Only years are compared, so with an adulthood age of 18 somebody born in 2012 is of
            // age from the first day of 2030, whatever the birthday. Without a saved year the
            // difference is 0.
            int year = Time.LocalNow.Year;
            return year - SaveManager.Instance.Load(BirthYearSaveKey, year) < AdulthoodAge;
        }
    }

    /// <summary>In seconds.</summary>
    public static int IntroAdvertisementTimeOutTime => Configuration.IntroAdvertisementTimeOutTime;
    /// <summary>
    /// The button is enabled as long as there is no age gate configuration.
    /// </summary>
    public static bool FullScreenCloseButtonEnabled => AgeGateInitializer.Configuration?.FullScreenCloseButtonEnabled ?? true;

    public static eWarningViewAction GetWarningViewAction() => Configuration.WarningViewAction;

    public static AgeGateChallengeType GetChallengeType() => Configuration.ChallengeType;

    public static string GetFlowAction() =>
        GetChallengeType() == AgeGateChallengeType.CustomMixedAudienceGate ? "GO_TO_MIXED_AUDIENCE_AGE_GATE" : "GO_TO_AGE_GATE";

    public static bool ShouldExitOnAgeGateFailure() => Configuration.ExitOnAdvertisementAgeGateFail;

    public static bool ShouldRemoveAdvertisementOnAgeGateFail() => Configuration.RemoveAdvertisementOnAgeGateFail;

    public static bool ShouldShowMessageBox() => GetWarningViewAction() == eWarningViewAction.MESSAGE_BOX;

    public static bool ShouldShowAgeGateAfterMessageBox() => GetWarningViewAction() == eWarningViewAction.MESSAGE_BOX_AGE_GATE;

    public static bool ShouldShowMessageBoxAfterAgeGate() => GetWarningViewAction() == eWarningViewAction.AGE_GATE_MESSAGE_BOX;

    /// <summary>Every question counts as an attempt.</summary>
    public static bool ShouldShowAdvertisementWarning()
    {
        // Counted before the settings are looked at, so attempts made while warnings are disabled
        // count too. With show-once, only attempt number 1 can bring the warning.
        int attempt = IncreaseAttempt();
        if (!Configuration.AdvertisementWarningEnabled)
            return false;
        if (Configuration.AdvertisementWarningShowOnce)
            return attempt == 1;
        int frequency = Configuration.AdvertisementWarningFrequency;
        // A frequency of 3 warns at attempts 3, 6 and 9. Zero or less means no warning, and the
        // check also keeps the remainder from dividing by zero.
        return frequency > 0 && attempt % frequency == 0;
    }

    public static bool IsAdvertisementMixedAudienceGateEnabledByCountry()
    {
        string country = DataServerClient.ClientCountryCode;
        var enabled = CountriesFilteredByAction(ENABLED_COUNTRIES_ACTION);
        // A list of enabled countries, if it has entries, decides alone. Otherwise each country is
        // enabled unless it is on the disabled list, so with both lists empty the gate applies
        // everywhere.
        return enabled.Count > 0 ? enabled.Contains(country) : !CountriesFilteredByAction(DISABLED_COUNTRIES_ACTION).Contains(country);
    }

    /// <summary>
    /// An action that is not a table, or has no countries, gives an empty list rather than null, so
    /// callers can count and search it directly.
    /// </summary>
    public static List<string> CountriesFilteredByAction(string action) =>
        (Configuration.FilterActions[action] as Hashtable)?.Texts(COUNTRIES, []) ?? [];

    // ---- telemetry ----

    /// <summary>Some events are places of their own.</summary>
    public static void ShowTelemetryInterstitial(string eventName, string locationPrefix)
    {
        // The event must be listed in the configuration, and its name then serves as the location
        // of the promotion.
        if (AreAdvertisementsEnabled && eventName != NoShowingFor && Configuration.ListOfEnabledTelemetryLocations.Contains(eventName))
            ShowAdvertisement(eventName, 0, locationPrefix);
    }

    public static void OnAdPromptShown(string location)
    {
        // A prompt without a location is not logged.
        if (string.IsNullOrEmpty(location))
            return;
        // Only the location is filled in; the other fields of the entry keep their defaults.
        var entry = default(AdConfig.AdEntry);
        entry.Location = location.ToUpperInvariant();
        AdvertisementTelemetry.LogEvent(new AdTelemetryData(AdvertisementTelemetry.AD_PROMPT, entry, ""));
    }
}
