namespace Corvel.QZB;

/// <summary>Looks different while its thing is chosen.</summary>
public interface IHighlightHandler
{
    void OnHighlight();
    void OnUnhighlight();
}

/// <summary>The list of a recipe's tray: leaves out what was used, and keeps the chosen thing marked if it shall.</summary>
public class BakingInGameScrollData : ScrollData
{
    bool _isItemDraggable;
    public List<string> HiddenItems { get; set; } = [];
    public bool HighlightSelectedItem { get; set; }

    public override void FeedComponentList()
    {
        base.FeedComponentList();
        for (int i = ComponentList.Count - 1; i >= 0; i--)
        {
            var item = ComponentList[i];
            if (!HiddenItems.Contains(item.ItemID))
                continue;
            Destroy(item.ToBeDisplayed);
            Destroy(item.Owner);
            ComponentList.RemoveAt(i);
        }
        ComponentList = [.. ComponentList.Order()];
    }

    public override void SetComponentVisible(ScrollDataItem? dataItem, bool visible)
    {
        if (dataItem is DraggableScrollDataItem item)
            _isItemDraggable = item.IsDraggable;
        base.SetComponentVisible(dataItem, visible);
    }

    static void Tell(ScrollDataItem item, bool isHighlighted)
    {
        foreach (var handler in item.ToBeDisplayed?.GetAllInChildren<IHighlightHandler>(true) ?? [])
            if (isHighlighted)
                handler.OnHighlight();
            else
                handler.OnUnhighlight();
    }

    public override void HighlightData(ScrollDataItem dataItem)
    {
        base.HighlightData(dataItem);
        Tell(dataItem, true);
        if (!_isItemDraggable && dataItem is DraggableScrollDataItem item)
            item.IsDraggable = false;
    }

    public override void UnhighlightData(ScrollDataItem dataItem)
    {
        base.UnhighlightData(dataItem);
        Tell(dataItem, false);
        if (dataItem is DraggableScrollDataItem item)
            item.IsDraggable = _isItemDraggable;
    }
}
