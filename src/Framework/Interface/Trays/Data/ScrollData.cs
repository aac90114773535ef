/*
 * Keeps the items a tray offers in an ordered list, together with the ID of the one that is
 * marked. On wake, Initialization fills the list from the children, sorts it and hides each
 * picture. Lookups and insertions find their place by ItemID through GetIndex. Marks reach an item
 * through HighlightData or UnhighlightData; hidden items are passed over, and SetComponentVisible
 * applies the mark when they are shown.
 */
namespace Corvel.UI.Scrollers;

/// <summary>What a tray offers, in its order; one thing may be marked.</summary>
public class ScrollData : Component
{
    public List<ScrollDataItem> ComponentList = [];
    public bool AutoFeedComponentList = true;
    public bool ShouldSortComponentList = true;

    public string? HighlightedItemId { get; protected set; }
    public bool IsInitialized { get; protected set; }

    protected override void OnWake() => Initialization(false);

    protected override void OnDestroyed() => ComponentList = [];

    /// <summary>
    /// The first match wins when two items share an ID, and -1 means that none has it.
    /// </summary>
    public virtual int GetIndex(string? itemId)
    {
        for (int i = 0; i < ComponentList.Count; i++)
            if (ComponentList[i].ItemID == itemId)
                return i;
        return -1;
    }

    public ScrollDataItem? GetScrollDataItemItemByItemID(string? itemId) => GetIndex(itemId) is >= 0 and var i ? ComponentList[i] : null;

    public virtual void InsertBefore(ScrollDataItem? toInsert, ScrollDataItem? nextItem)
    {
        if (toInsert == null || ComponentList.Remove(toInsert))
            return;
        // A null or unlisted neighbour gives a negative index, which sends the item to the end.
        int at = nextItem == null ? -1 : GetIndex(nextItem.ItemID);
        ComponentList.Insert(at < 0 ? ComponentList.Count : at, toInsert);
    }

    public virtual void InsertAfter(ScrollDataItem? toInsert, ScrollDataItem? prevItem)
    {
        if (toInsert == null)
            return;
        // Removing first makes the index below count without the moved item: in A, B, C, putting A
        // after C leaves B, C, finds C at 1 and inserts at 2. An unlisted neighbour gives -1 + 1 =
        // 0, the front.
        ComponentList.Remove(toInsert);
        ComponentList.Insert(prevItem == null ? 0 : GetIndex(prevItem.ItemID) + 1, toInsert);
    }

    public virtual void Initialization(bool forceInitialized)
    {
        if (IsInitialized && !forceInitialized)
            return;
        // With the flag off, a list filled by hand is kept as it is.
        if (AutoFeedComponentList)
        {
            ComponentList.Clear();
            FeedComponentList();
        }
        foreach (var item in ComponentList)
            SetComponentVisible(item, false);
        IsInitialized = true;
    }

    public virtual void FeedComponentList()
    {
        RefreshComponentList();
        // Sorting goes by ScrollDataItem.CompareTo, hence by Name, and yields a new list; a
        // reference taken earlier goes stale.
        if (ShouldSortComponentList)
            ComponentList = [.. ComponentList.Order()]; // keeps the order of equal names
    }

    public virtual void RefreshComponentList()
    {
        ComponentList.Clear();
        ComponentList.AddRange(GetAllInChildren<ScrollDataItem>(true));
    }

    public virtual void HighlightItem(string? itemId)
    {
        if (string.IsNullOrEmpty(itemId) || itemId == HighlightedItemId)
            return;
        HighlightedItemId = itemId;
        foreach (var item in ComponentList)
        {
            if (item.ToBeDisplayed is not { ActiveInScene: true })
                continue;
            if (item.ItemID == itemId)
                HighlightData(item);
            else
                UnhighlightData(item);
        }
    }

    public virtual void UnHighlightItem()
    {
        if (string.IsNullOrEmpty(HighlightedItemId))
            return;
        foreach (var item in ComponentList)
            if (item.ItemID == HighlightedItemId && item.ToBeDisplayed is { ActiveInScene: true })
                UnhighlightData(item);
        // Cleared last, because the loop still compares against it.
        HighlightedItemId = null;
    }

    public virtual void SetComponentVisible(ScrollDataItem? dataItem, bool visible)
    {
        if (dataItem == null || dataItem.ToBeDisplayed == null)
            return;
        dataItem.ToBeDisplayed.Active = visible;
        if (dataItem.ItemID == HighlightedItemId)
            HighlightData(dataItem);
        else
            UnhighlightData(dataItem);
    }

    public virtual void HighlightData(ScrollDataItem dataItem) => dataItem.HighlightItem(true);

    public virtual void UnhighlightData(ScrollDataItem dataItem) => dataItem.HighlightItem(false);
}
