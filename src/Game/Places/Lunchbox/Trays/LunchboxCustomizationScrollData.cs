/*
 * Shows items that are not owned as gift boxes and puts the owned ones first. FeedComponentList
 * lets the base fill the list, swaps the pictures and then sorts.
 */
namespace Corvel.QZB;

/// <summary>What the child has not earned yet is there as a gift, behind everything that it has.</summary>
public class LunchboxCustomizationScrollData : LockedScrollData
{
    const string GiftBoxPrefabPath = "Prefabs/GameScene/Tray/ScrollDataItem/GiftBoxContainer";
    SceneObject? _giftBoxPrefab;

    public SceneObject? GiftBoxPrefab => _giftBoxPrefab ??= Assets.ByPath<SceneObject>(GiftBoxPrefabPath);

    public override void FeedComponentList()
    {
        base.FeedComponentList();
        if (CoreServices.Get<IRewardsService>() is { } rewards && GiftBoxPrefab is { } gift)
            for (int i = ComponentList.Count - 1; i >= 0; i--)
            {
                // The colour follows the place in the list before the sorting below.
                var item = ComponentList[i];
                // A picture with the prefab's name is a box from an earlier feeding and stays.
                // That is why each new box is given exactly that name.
                if (rewards.IsItemOwned(item.ItemID) || item.ToBeDisplayed is not { IsDestroyed: false } shown || shown.Name == gift.Name)
                    continue;
                DestroyNow(shown);
                var box = Copy(gift, item.Transform);
                (box.Name, box.Transform.LocalPosition, item.ToBeDisplayed) = (gift.Name, Vector3.Zero, box);
                GiftColouring.SetGiftBoxColor(box, i);
            }
        SortComponentList();
    }

    protected override void SortComponentList()
    {
        base.SortComponentList();
        // Order is stable, so gifts, which compare as equal, keep the order they had.
        if (CoreServices.Get<IRewardsService>() is { } rewards)
            ComponentList = [.. ComponentList.Order(Comparer<ScrollDataItem>.Create((a, b) => CompareItemsByItemId(rewards, a, b)))];
    }

    protected virtual int CompareItemsByItemId(IRewardsService rewards, ScrollDataItem a, ScrollDataItem b)
    {
        bool hasA = rewards.IsItemOwned(a.ItemID);
        bool hasB = rewards.IsItemOwned(b.ItemID);
        // Owned comes first: if only a is owned, false.CompareTo(true) gives -1.
        return hasA != hasB ? hasB.CompareTo(hasA)
            : hasA ? TextOrder.Default.Compare(a.Owner.Name, b.Owner.Name)
            : 0;
    }
}
