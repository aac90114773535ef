using Corvel.UI.Scrollers;

namespace Corvel.CorvelNetwork;

/// <summary>The drawer's icons: those that are shown and that the document names.</summary>
public sealed class CrossPromoScrollData : ScrollData
{
    public override void RefreshComponentList()
    {
        ComponentList.Clear();
        if (CrossPromoDrawer.Present?.Configuration is not { } configuration)
            return;
        foreach (var entry in GetAllInChildren<ScrollDataItem>(false))
            if (entry.Enabled && configuration[entry.ItemID] is not null)
                ComponentList.Add(entry);
    }

    public override void UnhighlightData(ScrollDataItem dataItem) { }
}
