/*
 * Collects the tray's list from the ScrollDataItem children, destroying unclaimed rewards and
 * hidden items on the way, and keeps the helper that colours gift boxes.
 */
namespace Corvel.QZB;

/// <summary>What the child has not earned yet is not there at all.</summary>
public class LunchboxScrollData : LockedScrollData
{
    public bool m_HideTrayOnSingleItem = true;
    /// <summary>
    /// LunchboxTrayController.OpenTray reads it to tap a lone item and put the tray away.
    /// </summary>
    public bool HideTrayOnSingleItem => m_HideTrayOnSingleItem;

    public override void FeedComponentList()
    {
        // Emptied before the service is asked for, so without rewards the list stays empty.
        ComponentList.Clear();
        if (CoreServices.Get<IRewardsService>() is not { } rewards)
            return;
        foreach (var item in Owner.GetAllInChildren<ScrollDataItem>())
        {
            if (!rewards.IsUnclaimedReward(item.ItemID) && !HiddenItems.Contains(item.ItemID))
            {
                ComponentList.Add(item);
                continue;
            }
            Destroy(item.ToBeDisplayed);
            Destroy(item.Owner);
        }
        if (ShouldSortComponentList)
            SortComponentList();
    }
}

public static class GiftColouring
{
    /// <summary>
    /// A box without a colour selector keeps its look.
    /// </summary>
    public static void SetGiftBoxColor(SceneObject giftBox, int colorIndex) =>
        giftBox.GetInChildren<global::QZB.IColorRampSelector>(true)?.Select(colorIndex);
}
