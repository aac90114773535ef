using System.Collections;
using Corvel.Configurations;
using Corvel.Configurations.Filtering;
using Corvel.Extensions;
using Corvel.Json;
using static Corvel.Advertising.AdConfig;

namespace Corvel.Advertising;

/// <summary>Where one service may show something, and how patient its handler is. It counts only as the server's answer.</summary>
public abstract class AdWrapperConfiguration : FilterableConfiguration
{
    const string Tag = "AdWrapperConfiguration";

    public static class Keys
    {
        public const string Enabled = "Enabled";
        public const string SDKPrimaryID = "SDKPrimaryID";
        public const string SDKSecondaryID = "SDKSecondaryID";
        public const string TestModeEnabled = "TestModeEnabled";
        public const string PreloadRequired = "PreloadRequired";
        public const string PreloadOnInitialize = "PreloadOnInitialize";
        public const string MinutesBeforeFirstAd = "MinutesBeforeFirstAd";
        public const string SecondsBeforeFirstAdForSession = "SecondsBeforeFirstAdForSession";
        public const string UseAdvertisementButton = "UseAdvertisementButton";
        public const string ShowExitGate = "ShowExitGate";
        public const string InterstitialsFirstRun = "InterstitialsFirstRun";
        public const string OldInterstitialsFirstRun = "IntersitialsFirstRun";
        public const string AdHandlerWaitTime = "AdHandlerWaitTime";
        public const string AdHandlerCleanupTimer = "AdHandlerCleanupTimer";
        public const string ShowStaticInterstitialsOnly = "ShowStaticInterstitialsOnly";
        public const string Locations = "Locations";
        public const string IgnoreTimeLocations = "IgnoreTimeLocations";
        public const string IgnoreFrequencies = "IgnoreFrequencies";
        public const string Parameters = "Parameters";
    }

    public static class Defaults
    {
        public const int AdHandlerWaitTime = 10;
        public const int AdHandlerCleanupTimer = 30;
        public static readonly AdEntry[] Locations = [AdEntry.Empty];
    }

    protected internal override bool IsCacheEnabled => false;

    public bool Enabled { get; set; }
    public string SDKPrimaryID { get; set; } = "";
    public string SDKSecondaryID { get; set; } = "";
    public bool TestModeEnabled { get; set; }

    /// <summary>False: what was not loaded before is loaded when it is to be shown.</summary>
    public bool PreloadRequired { get; set; } = true;
    public bool PreloadOnInitialize { get; set; }
    public int MinutesBeforeFirstAd { get; set; }
    public int SecondsBeforeFirstAdForSession { get; set; }
    public bool UseAdvertisementButton { get; set; }
    public bool ShowExitGate { get; set; } = true;
    public bool InterstitialsFirstRun { get; set; }
    public int AdHandlerWaitTime { get; set; } = Defaults.AdHandlerWaitTime;
    public int AdHandlerCleanupTimer { get; set; } = Defaults.AdHandlerCleanupTimer;
    public AdEntry[] Locations { get; set; } = Defaults.Locations;
    public string[] IgnoreTimeLocations { get; set; } = [];
    public string[] IgnoreFrequencies { get; set; } = [];
    public string[] Parameters { get; set; } = [];

    protected override void LoadFromJsonFile(JsonFile document)
    {
        if (!ContainsContent(document))
            return;
        var values = document.Values;
        Enabled = values.GetValue(Keys.Enabled, false);
        SDKPrimaryID = values.GetValue(Keys.SDKPrimaryID, "");
        SDKSecondaryID = values.GetValue(Keys.SDKSecondaryID, "");
        TestModeEnabled = values.GetValue(Keys.TestModeEnabled, false);
        PreloadRequired = values.GetValue(Keys.PreloadRequired, true);
        PreloadOnInitialize = values.GetValue(Keys.PreloadOnInitialize, false);
        MinutesBeforeFirstAd = values.GetValue(Keys.MinutesBeforeFirstAd, 0);
        SecondsBeforeFirstAdForSession = values.GetValue(Keys.SecondsBeforeFirstAdForSession, 0);
        UseAdvertisementButton = values.GetValue(Keys.UseAdvertisementButton, false);
        ShowExitGate = values.GetValue(Keys.ShowExitGate, true);
        InterstitialsFirstRun = ReadFirstRun(document);
        AdHandlerWaitTime = values.GetValue(Keys.AdHandlerWaitTime, Defaults.AdHandlerWaitTime);
        AdHandlerCleanupTimer = values.GetValue(Keys.AdHandlerCleanupTimer, Defaults.AdHandlerCleanupTimer);
        ReadLocations(values);
        if (values.ContainsKey(Keys.IgnoreTimeLocations))
            IgnoreTimeLocations = [.. values.Texts(Keys.IgnoreTimeLocations)];
        if (values.ContainsKey(Keys.IgnoreFrequencies))
            IgnoreFrequencies = [.. values.Texts(Keys.IgnoreFrequencies)];
        if (values.ContainsKey(Keys.Parameters))
            Parameters = [.. values.Texts(Keys.Parameters)];
    }

    static bool ReadFirstRun(JsonFile document)
    {
        if (document.Values.ContainsKey(Keys.InterstitialsFirstRun))
            return document.Values.GetValue(Keys.InterstitialsFirstRun, false);
        Zizorada.LogWarning(
            Tag,
            $"AdWrapper configs {document.FileKey} is using the old, incorrect spelling of 'IntersitialsFirstRun'. Please correct it to 'InterstitialsFirstRun'."
        );
        return document.Values.GetValue(Keys.OldInterstitialsFirstRun, false);
    }

    void ReadLocations(Hashtable values)
    {
        if (!values.ContainsKey(Keys.Locations))
            return;
        if (values[Keys.Locations] is null)
            Locations = Defaults.Locations;
        if (values[Keys.Locations] is not ArrayList entries)
            return;
        bool isStillPicturesOnly =
            values[Keys.ShowStaticInterstitialsOnly] is ArrayList { Count: > 0 }
            && values.UpperCaseTexts(Keys.ShowStaticInterstitialsOnly).Contains(DataServerClient.ClientCountryCode);
        var locations = new AdEntry[entries.Count];
        for (int i = 0; i < locations.Length; i++)
        {
            var entry = AdEntry.FromHashtable(entries[i] as Hashtable);
            entry.ShowExitGate = ShowExitGate;
            entry.EntryPoint = nameof(AdType.Interstitial);
            if (isStillPicturesOnly)
                entry.Type = nameof(AdType.Interstitial);
            locations[i] = entry;
        }
        Locations = locations;
    }

    /// <summary>Stays until the next document. The first entry of a place counts.</summary>
    public void AddLocation(AdEntry entry)
    {
        if (Array.Exists(Locations, known => known.Location == entry.Location))
        {
            Zizorada.Log(Tag, "An AdEntry already exists for location " + entry.Location);
            return;
        }
        Locations = [.. Locations, entry];
    }
}
