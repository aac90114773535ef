namespace Corvel.QZB;

static class TrayItems
{
    /// <summary>What a tray shows under a name.</summary>
    public static ScrollDataItem? Named(this BakingTrayController? tray, string? itemId) =>
        string.IsNullOrEmpty(itemId) ? null : tray?.TrayDataController?.CurrentScrollData?.ComponentList.Find(i => i.ItemID == itemId);

    public static ScrollDataItem? ItemOf(this BakingTrayController? tray, ItemContainer container) => tray.Named(container.ItemID);

    public static ScrollDataItem? DefaultItem(this BakingTrayController? tray) =>
        tray.Named(tray?.TrayDataController?.CurrentStepScrollData?.DefaultSelectedItemID);
}
