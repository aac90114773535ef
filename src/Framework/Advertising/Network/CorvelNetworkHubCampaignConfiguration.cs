/*
 * Reads the campaigns from JSON and keeps, for each accepted one, a filtered list of apps and a
 * position in it. LoadFromJsonFile builds a LocationEntry per campaign through FromHashtable,
 * which passes the apps through FilterApps. Afterwards a caller finds an entry by its type, asks
 * GetApp for the present game and calls SaveAppCyclePosition once it was shown. The cycle type
 * decides whether the position stays at the start, lasts for the session or is kept in the saved
 * game.
 */
using System.Collections;
using System.Globalization;
using Corvel.Advertising;
using Corvel.Configurations.Filtering;
using Corvel.Downloads.Requests.Configurations;
using Corvel.Extensions;
using Corvel.Json;
using Corvel.Saving;

namespace Corvel.CorvelNetwork;

/// <summary>Which games are promoted where, and in which order.</summary>
public class CorvelNetworkHubCampaignConfiguration : FilterableConfiguration
{
    /// <summary>The fifth game, or the last of fewer.</summary>
    const string FifthApp = "ZLP";
    const int FifthPlace = 4;
    static readonly string[] s_validCampaigns = ["Hub", "Interstitial"];

    bool m_RePrioritizeInstalledApps = true;
    bool m_ShowInstalledApps;

    public override string Key => "CorvelNetworkHubCampaign";
    public List<LocationEntry> Locations { get; private set; } = [];

    protected override void LoadFromJsonFile(JsonFile document)
    {
        // A document without content leaves the former switches and Locations as they were.
        if (!ContainsContent(document))
            return;
        var values = document.Values;
        // Both switches are read before the campaigns, because FromHashtable filters the apps of
        // each campaign by them.
        m_RePrioritizeInstalledApps = values.GetValue("ReprioritizeInstalledApps", true);
        m_ShowInstalledApps = values.GetValue("ShowInstalledApps", false);
        Locations = [];
        foreach (DictionaryEntry campaign in values["Campaigns"] as Hashtable ?? [])
        {
            string name = (string)campaign.Key;
            // Names must match exactly, capitals included; other campaigns, and those not
            // available, get no entry, so GetLocationByType answers null for them.
            if (!s_validCampaigns.Contains(name) || !CorvelNetworkDistributionUtility.IsAppAvailable(name))
                continue;
            var entry = LocationEntry.FromHashtable(campaign.Value as Hashtable ?? [], this);
            entry.Type = name;
            // Comes after Type is set, because SaveKey contains it, and after Apps are filled,
            // because the loaded index is checked against their count.
            entry.LoadAppCyclePosition();
            Locations.Add(entry);
        }
    }

    public LocationEntry? GetLocationByType(string type) => Locations.FindLast(entry => entry.Type == type);

    public static CorvelNetworkCreativesConfiguration.AppMetadata? GetAppMetadata(string app) =>
        CorvelNetworkCreativesConfiguration.GetAppMetadata(app);

    /// <summary>Changes the list, and answers it.</summary>
    public static List<string> FilterApps(List<string> apps, CorvelNetworkHubCampaignConfiguration configuration)
    {
        // Runs over a copy, since the body changes the list itself. With A installed, [A, B, C]
        // becomes [B, C, A] if installed apps are shown and moved back, and [B, C] if they are not
        // shown.
        foreach (string app in apps.ToArray())
        {
            if (AppFilter.IsAppInstalled(app))
            {
                if (configuration.m_RePrioritizeInstalledApps)
                {
                    apps.Remove(app);
                    apps.Add(app);
                }
                if (!configuration.m_ShowInstalledApps)
                    apps.Remove(app);
            }
            if (!CorvelNetworkDistributionUtility.IsAppAvailable(app))
                apps.Remove(app);
        }
        // Remove answers false for an app that was filtered out or never listed, so it is not
        // brought in here. The count is taken after the removal: [A, ZLP, B] has two left and
        // becomes [A, B, ZLP].
        if (apps.Remove(FifthApp))
            apps.Insert(Math.Min(FifthPlace, apps.Count), FifthApp);
        return apps;
    }

    /// <summary>One campaign.</summary>
    public class LocationEntry
    {
        const string SaveKeyFormat = "{0}_CORVEL_NETWORK_CAMPAIGN_INDEX";
        const string UnreadableApps = "Default";

        CorvelNetworkHubCycle.eType _cycleType;

        public string Type = "";
        public List<string> Locations = [];
        public List<string> Apps = [];

        /// <summary>0: all.</summary>
        public int MaxNbIconToShow;

        /// <summary>One gate opens all ways out of a showing.</summary>
        public bool SuppressExitGate = true;

        /// <summary>The game to show next.</summary>
        public int AppIndex;

        string SaveKey => string.Format(CultureInfo.InvariantCulture, SaveKeyFormat, Type);

        public static LocationEntry FromHashtable(Hashtable table, CorvelNetworkHubCampaignConfiguration configuration)
        {
            var entry = new LocationEntry
            {
                Locations = table.Texts(nameof(Locations), []),
                MaxNbIconToShow = table.GetValue(nameof(MaxNbIconToShow), 0),
                SuppressExitGate = table.GetValue("SuppressExitGateOnSuccess", true),
                _cycleType = CorvelNetworkHubCycle.CycleType(table.GetValue("CycleType", nameof(CorvelNetworkHubCycle.eType.ResumeCycle))),
            };
            if (!table.ContainsKey(nameof(Apps)))
                return entry;
            entry.Apps = FilterApps(table.Texts(nameof(Apps), [UnreadableApps]), configuration);
            // The cut follows the filter, so installed games moved to the end are the first to
            // fall out: [A, B, C] with A installed and a limit of 2 leaves [B, C]. A negative
            // limit leaves none.
            if (entry.MaxNbIconToShow != 0)
                entry.Apps = [.. entry.Apps.Take(entry.MaxNbIconToShow)];
            return entry;
        }

        /// <summary>Ask only when there are apps.</summary>
        public string GetApp()
        {
            if (AppIndex >= Apps.Count)
                AppIndex = 0;
            return Apps[AppIndex];
        }

        public void LoadAppCyclePosition()
        {
            // A saved position may come from a longer list: 5 with only three apps now starts
            // again at 0.
            AppIndex = _cycleType == CorvelNetworkHubCycle.eType.ResumeCycle ? SaveManager.Instance.Load(SaveKey, AppIndex) : 0;
            if (AppIndex >= Apps.Count)
                AppIndex = 0;
        }

        /// <summary>The present game was shown.</summary>
        public void SaveAppCyclePosition()
        {
            if (_cycleType == CorvelNetworkHubCycle.eType.NoCycle)
            {
                AppIndex = 0;
                return;
            }
            SetNextIndex();
            // Only ResumeCycle writes the position. SessionCycle has it in this entry alone, so a
            // reload of the configuration, which builds new entries, starts at 0.
            if (_cycleType == CorvelNetworkHubCycle.eType.ResumeCycle)
                SaveManager.Instance.Save(SaveKey, AppIndex);
        }

        public void SetNextIndex()
        {
            AppIndex++;
            // With three apps, index 2 becomes 3 and wraps to 0. Without apps the remainder would
            // divide by zero, so the index is left as counted.
            if (Apps.Count > 0)
                AppIndex %= Apps.Count;
        }
    }
}
