using System.Collections;
using Corvel.Extensions;

namespace Corvel.CorvelNetwork;

/// <summary>A place that may show the drawer, and how often it does.</summary>
public sealed class CrossPromoLocation
{
    /// <summary>What the rules of a place count.</summary>
    public enum FrequencyType
    {
        LAUNCHES,
        GAME_LOOPS,
    }

    public CrossPromoLocation()
        : this([]) { }

    public CrossPromoLocation(Hashtable table)
    {
        Enabled = table.GetValue("Enabled", true);
        SkipUntilSessionCount = table.GetValue("SkipUntilSessionCount", 0);
        FrequencyCountType = table.GetValue("FrequencyCountType", FrequencyType.LAUNCHES);
        TrayClosedUntilCount = table.GetValue("TrayClosedUntilCount", 0);
        TrayHiddenUntilCount = table.GetValue("TrayHiddenUntilCount", 2);
        TrayOpenFrequency = table.GetValue("TrayOpenFrequency", 1);
        MaxCountOpen = table.GetValue("MaxCountTrayOpenPerSession", 0);
        MaxCountAvailable = table.GetValue("MaxCountTrayAvailablePerSession", 0);
        AllowTrayToClose = table.GetValue("AllowTrayToClose", false);
        TrayOrientation = table.GetValue("TrayOrientation", CrossPromoUI.eScreenPosition.BOTTOM);
    }

    public bool Enabled { get; }

    /// <summary>The place is passed over before this launch.</summary>
    public int SkipUntilSessionCount { get; }
    public FrequencyType FrequencyCountType { get; }

    /// <summary>Below this count the drawer is there, but closed.</summary>
    public int TrayClosedUntilCount { get; }

    /// <summary>Below this count there is no drawer.</summary>
    public int TrayHiddenUntilCount { get; }

    /// <summary>It is open every so many counts; 0 is never.</summary>
    public int TrayOpenFrequency { get; }

    /// <summary>In one run; 0 is without limit.</summary>
    public int MaxCountOpen { get; }

    /// <summary>In one run; 0 is without limit.</summary>
    public int MaxCountAvailable { get; }
    public bool AllowTrayToClose { get; }
    public CrossPromoUI.eScreenPosition TrayOrientation { get; }

    public int CurrentCountTrayStartedOpen { get; set; }
    public int CurrentCountTrayWasAvailable { get; set; }

    public bool TrayIsAvailable => MaxCountAvailable == 0 || CurrentCountTrayWasAvailable < MaxCountAvailable;
    public bool TrayCanStartOpen => MaxCountOpen == 0 || CurrentCountTrayStartedOpen < MaxCountOpen;
}
