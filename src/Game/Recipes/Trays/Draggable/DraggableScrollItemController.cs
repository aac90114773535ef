using Trays = Corvel.UI.Scrollers.Draggable;

namespace Corvel.QZB;

/// <summary>The kitchen's tray: its things are on its own layer, and what the child has not earned yet stays in it.</summary>
public class DraggableScrollItemController : Trays.DraggableScrollItemController
{
    [Authored]
    bool _checkItemOwnership;

    int? _layer;
    IRewardsService? _rewards;

    public int Layer => _layer ??= Layers.ByName(LayerMask);

    public override void Initialize(bool force)
    {
        _rewards = CoreServices.Get<IRewardsService>();
        base.Initialize(force);
    }

    /// <summary>Clicks under the hand and after its push; a tray that is filled, or scrolls by itself, is silent.</summary>
    protected override void PlayRandomSelectionSFX()
    {
        if (IsScrollingMomentum || IsItemControllerMoved && !IsScrolling)
            base.PlayRandomSelectionSFX();
    }

    protected override Trays.DraggableItemContainer AddContainer(SceneObject place) => place.Add<DraggableItemContainer>();

    protected override void UpdateItemContainerData(ItemContainer? itemContainer, ScrollDataItem? dataItem)
    {
        base.UpdateItemContainerData(itemContainer, dataItem);
        if (_checkItemOwnership && _rewards is not null && dataItem != null && itemContainer is DraggableItemContainer container)
            container.CanDrag = _rewards.IsItemOwned(dataItem.ItemID);
    }

    protected override void SwapItemContainerData(SceneObject itemObj, ItemContainer currentItemContainer, ScrollDataItem? dataItem)
    {
        base.SwapItemContainerData(itemObj, currentItemContainer, dataItem);
        if (dataItem != null && dataItem.ToBeDisplayed != null && Layer >= 0)
            dataItem.ToBeDisplayed.SetLayer(Layer, true);
    }
}
