using System.Collections;
using System.Globalization;
using Corvel.AgeGates;
using Corvel.Configurations.Filtering;
using Corvel.CorvelNetwork;
using Corvel.Extensions;
using Corvel.Json;
using static Corvel.Advertising.AdvertisementAdConfig;

namespace Corvel.Advertising;

/// <summary>Whether there are promotions at all, by whom, how often, and what comes before them. It counts only as the server's answer.</summary>
public class AdvertisementHelperConfiguration : FilterableConfiguration
{
    const string Tag = "Advertising";
    const string HubService = "CROSSPROMO";
    const string OldHubService = "CORVELNETWORKHUB";

    public static class Keys
    {
        public const string Enabled = "Enabled";
        public const string BaseTimedAdCooldown = "BaseTimedAdCooldown";
        public const string CooldownIntervals = "CooldownIntervals";
        public const string AdvertisementWarningEnabled = "AdvertisementWarningEnabled";
        public const string AdvertisementWarningShowOnce = "AdvertisementWarningShowOnce";
        public const string AdvertisementWarningFrequency = "AdvertisementWarningFrequency";
        public const string ChallengeType = "ChallengeType";
        public const string ExitOnAdvertisementAgeGateFail = "ExitOnAdvertisementAgeGateFail";
        public const string RemoveAdvertisementOnAgeGateFail = "RemoveAdvertisementOnAgeGateFail";
        public const string ListOfAdServices = "ListOfAdServices";
        public const string ListOfDisabledLocations = "ListOfDisabledLocations";
        public const string ListOfEnabledTelemetryLocations = "ListOfEnabledTelemetryLocations";
        public const string FilterActions = "FilterActions";
        public const string CheckCacheStatusEverySession = "CheckCacheStatusEverySession";
        public const string HourlyIntervalToCheckCacheStatus = "HourlyIntervalToCheckCacheStatus";
        public const string PriorityType = "PriorityType";
        public const string AdulthoodAge = "AdulthoodAge";
        public const string IntroAdvertisementTimeOutTime = "IntroAdvertisementTimeOutTime";
        public const string ConditionalLocations = "ConditionalLocations";
        public const string WarningViewAction = "WarningViewAction";
        public const string CanToggleAdvertisement = "CanToggleAdvertisement";
    }

    public static class Defaults
    {
        public const int TimedAdCooldown = 60;
        public const int AdvertisementWarningFrequency = 1;
        public const int AdulthoodAge = 14;
        public const int IntroAdvertisementTimeOutTime = 5;
        public static readonly Hashtable CooldownIntervals = new() { ["1"] = 60 };
        public static readonly List<string> AdServices = ["DefaultService"];
        public static readonly List<string> DisabledLocations =
        [
            "Parent",
            "Generic_AllTabs",
            "Generic_Settings",
            "Generic_StoreBanner",
            "Generic_Store",
            "Generic_FAQ",
        ];
    }

    public enum PriorityType
    {
        NONE,

        /// <summary>Each showing begins with the next service.</summary>
        CYCLE,

        /// <summary>Always in the order of the list.</summary>
        WATERFALL,
    }

    public override string Key => "AdvertisementHelper";
    protected internal override bool IsCacheEnabled => false;

    public bool Enabled { get; set; }

    /// <summary>In seconds; below 1 there are no timed promotions.</summary>
    public int TimedAdInterval { get; set; } = Defaults.TimedAdCooldown;
    public int SecondsBetweenInterstitials { get; set; }
    public bool AdvertisementWarningEnabled { get; set; }
    public bool AdvertisementWarningShowOnce { get; set; }
    public int AdvertisementWarningFrequency { get; set; } = Defaults.AdvertisementWarningFrequency;
    public AgeGateChallengeType ChallengeType { get; set; }
    public bool ExitOnAdvertisementAgeGateFail { get; set; }
    public bool RemoveAdvertisementOnAgeGateFail { get; set; }

    /// <summary>Names in upper case, the first to ask first.</summary>
    public List<string> AdServices { get; } = [.. Defaults.AdServices];
    public List<string> ListOfDisabledLocations { get; set; } = Defaults.DisabledLocations;
    public List<string> ListOfEnabledTelemetryLocations { get; set; } = [];
    public Hashtable FilterActions { get; set; } = [];
    public bool CheckCacheStatusEverySession { get; set; }
    public double HourlyIntervalToCheckCacheStatus { get; set; }
    public PriorityType AdPriorityType { get; private set; } = PriorityType.WATERFALL;
    public int AdulthoodAge { get; set; } = Defaults.AdulthoodAge;
    public int IntroAdvertisementTimeOutTime { get; set; } = Defaults.IntroAdvertisementTimeOutTime;
    public ConditionalRule[] ConditionalLocations { get; set; } = [];
    public eWarningViewAction WarningViewAction { get; set; }
    public bool CanToggleAdvertisement { get; set; }

    protected override void LoadFromJsonFile(JsonFile document)
    {
        if (!ContainsContent(document))
            return;
        var values = document.Values;
        Enabled = values.GetValue(Keys.Enabled, false);
        ReadCooldowns(values);
        AdvertisementWarningEnabled = values.GetValue(Keys.AdvertisementWarningEnabled, false);
        AdvertisementWarningShowOnce = values.GetValue(Keys.AdvertisementWarningShowOnce, false);
        AdvertisementWarningFrequency = values.GetValue(Keys.AdvertisementWarningFrequency, Defaults.AdvertisementWarningFrequency);
        ChallengeType = values.GetValue(Keys.ChallengeType, AgeGateChallengeType.Default);
        ExitOnAdvertisementAgeGateFail = values.GetValue(Keys.ExitOnAdvertisementAgeGateFail, false);
        RemoveAdvertisementOnAgeGateFail = values.GetValue(Keys.RemoveAdvertisementOnAgeGateFail, false);
        ReadAdServices(values);
        ListOfDisabledLocations = values.Texts(Keys.ListOfDisabledLocations, Defaults.DisabledLocations);
        ListOfEnabledTelemetryLocations = values.Texts(Keys.ListOfEnabledTelemetryLocations, []);
        FilterActions = values[Keys.FilterActions] as Hashtable ?? [];
        CheckCacheStatusEverySession = values.GetValue(Keys.CheckCacheStatusEverySession, false);
        HourlyIntervalToCheckCacheStatus = values.GetValue(Keys.HourlyIntervalToCheckCacheStatus, 0.0);
        AdPriorityType = ReadPriority(values.GetValue(Keys.PriorityType, nameof(PriorityType.WATERFALL)));
        AdulthoodAge = values.GetValue(Keys.AdulthoodAge, Defaults.AdulthoodAge);
        IntroAdvertisementTimeOutTime = values.GetValue(Keys.IntroAdvertisementTimeOutTime, Defaults.IntroAdvertisementTimeOutTime);
        if (values[Keys.ConditionalLocations] is ArrayList { Count: > 0 } rules)
            ConditionalLocations =
            [
                .. DocumentLists.Read<Hashtable>(rules, Keys.ConditionalLocations).Select(ConditionalRule.FromHashtable),
            ];
        WarningViewAction = values.GetValue(Keys.WarningViewAction, eWarningViewAction.NONE);
        CanToggleAdvertisement = values.GetValue(Keys.CanToggleAdvertisement, false);
    }

    /// <summary>The more often the game was started, the later the rows that count.</summary>
    void ReadCooldowns(Hashtable values)
    {
        int launches = CorvelNetworkService.IsReady ? CorvelNetworkService.UserTelemetry!.TotalNbLaunch : 0;
        SortedDictionary<int, int> secondsSince = [];
        foreach (DictionaryEntry row in values[Keys.CooldownIntervals] as Hashtable ?? Defaults.CooldownIntervals)
            secondsSince[ToNumber(row.Key)] = ToNumber(row.Value);
        foreach (var (fromLaunch, seconds) in secondsSince)
            if (fromLaunch <= launches)
                SecondsBetweenInterstitials = seconds;
        TimedAdInterval = values.GetValue(Keys.BaseTimedAdCooldown, Defaults.TimedAdCooldown) + SecondsBetweenInterstitials;
    }

    static int ToNumber(object? value) =>
        int.TryParse(Convert.ToString(value, CultureInfo.InvariantCulture), NumberStyles.Any, CultureInfo.InvariantCulture, out int number)
            ? number
            : 0;

    void ReadAdServices(Hashtable values)
    {
        AdServices.Clear();
        foreach (string name in values.Texts(Keys.ListOfAdServices, Defaults.AdServices))
        {
            string service = name.ToUpperInvariant();
            if (service == OldHubService)
            {
                Zizorada.LogError(
                    Tag,
                    "Please check ListOfAdServices and change CorvelNetworkHub to CrossPromo inside AdvertisementHelper.json"
                );
                service = HubService;
            }
            AdServices.Add(service);
        }
    }

    static PriorityType ReadPriority(string name)
    {
        if (Enum.TryParse(name, true, out PriorityType type) && Enum.IsDefined(type))
            return type;
        Zizorada.LogWarningFormat(Tag, "There is no priority \"{0}\".", name);
        return PriorityType.WATERFALL;
    }
}
