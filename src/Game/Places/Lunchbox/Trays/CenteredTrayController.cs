/*
 * Runs a tray where the item that settles in the middle counts as chosen. The first opening can
 * let the strip glide with snapping off; when a finger leaves the strip, ActivateScrollSnap turns
 * snapping on. Taps and drops go through ScrollTo, which picks the target, and OnItemSnap reports
 * the item that came to rest to the listener as if it had been tapped. In a first-time recipe with
 * challenge items, ShouldAutoSnapToChallenge makes ScrollTo lead to one of those instead.
 */
using Corvel.UI.Scrollers.Behaviours;

namespace Corvel.QZB;

/// <summary>The thing that comes to rest in the middle is the chosen one.</summary>
public class CenteredTrayController : LunchboxTrayController
{
    public const float INITIAL_MOMEMTUM_VELOCITY = -5000;

    public bool m_NoSnapOnTrayOpen = true;
    /// <summary>
    /// CloseTray clears it, so it has to be set again for a later opening.
    /// </summary>
    public bool m_SnapToChallengeItem;
    /// <summary>
    /// Without it ScrollToItemContainer does nothing, for drops as well as taps.
    /// </summary>
    public bool m_ScrollOnTap;
    public SceneObject? m_TrayArrow;
    public bool m_AutoScrollNoSnapUseMomentum = true;
    /// <summary>
    /// Lets OnItemSnap recognise an item whose tap was already reported, so that it is not reported
    /// twice.
    /// </summary>
    ItemContainer? m_ItemTapped;
    bool _hasBeenOpenedOnce;
    bool m_ItemHasBeenSelected;

    public bool ItemHasBeenSelected => m_ItemHasBeenSelected;

    /// <summary>
    /// True only with at least one challenge id, which is why ScrollTo may read the first one
    /// unchecked.
    /// </summary>
    public bool ShouldAutoSnapToChallenge() =>
        m_SnapToChallengeItem && m_ChallengeItemIds.Count > 0 && RecipeManager.Instance.Recipe is { IsFirstTimeUserExperience: true };

    void ShowArrow(bool show) => m_TrayArrow.Live?.Active = show;

    public override void OpenTray(bool autoScroll)
    {
        base.OpenTray(autoScroll);
        if (Strip is not { IsScrollable: true } strip)
        {
            ShowArrow(false);
            return;
        }
        // Only the first opening since the last CloseTray gets the free glide, and only if
        // m_NoSnapOnTrayOpen asks for it.
        if (_hasBeenOpenedOnce || !m_NoSnapOnTrayOpen)
            return;
        _hasBeenOpenedOnce = true;
        ShowArrow(false);
        strip.SnapItems = false;
        if (m_AutoScrollNoSnapUseMomentum && strip.CurrentScrollBehaviour is MomentumScrollBehaviour momentum)
            momentum.ScrollAtMomemtumVelocity(INITIAL_MOMEMTUM_VELOCITY);
    }

    public override void CloseTray()
    {
        base.CloseTray();
        _hasBeenOpenedOnce = m_SnapToChallengeItem = false;
    }

    /// <summary>
    /// With noScroll the strip is only told to snap. Callers that pick a target themselves pass
    /// true, or a scroll to the nearest item would start just before their own.
    /// </summary>
    public void ActivateScrollSnap(bool noScroll)
    {
        if (Strip is not { IsScrollable: true } strip)
            return;
        ShowArrow(true);
        m_ItemHasBeenSelected = true;
        strip.SnapItems = true;
        if (!noScroll)
            ScrollTo(null, true);
    }

    protected override void OnScrollTouchEnd(ScrollTouchController touch)
    {
        base.OnScrollTouchEnd(touch);
        // Normally this only turns snapping on; with a challenge it passes false, and ScrollTo
        // leads to the challenge item.
        ActivateScrollSnap(!ShouldAutoSnapToChallenge());
    }

    protected override void OnScrollTouchCancel(ScrollTouchController touch)
    {
        base.OnScrollTouchCancel(touch);
        ActivateScrollSnap(false);
    }

    public void ScrollTo(ItemContainer? container, bool toNearest)
    {
        if (Strip is not { } strip)
            return;
        if (!ShouldAutoSnapToChallenge())
        {
            if (toNearest || container == null)
                strip.ScrollToNearest();
            else
                ScrollToItemContainer(container);
        }
        else if (container == null || container.ItemID != strip.GetSelectedComponent()?.ItemID)
        {
            // With "a" as the only challenge id, a tap on "b" leads to "a". The item that is
            // selected already never gets here, so the strip stays put.
            if (container?.ItemID is { } id && m_ChallengeItemIds.Contains(id))
                ScrollToItemContainer(container);
            else
                strip.ScrollTo(SCROLL_TO_SPEED, strip.GetItemIndexByItemId(m_ChallengeItemIds[0]));
        }
    }

    public void ScrollToItemContainer(ItemContainer? container)
    {
        if (container == null || !m_ScrollOnTap || Strip is not { IsScrollable: true } strip)
            return;
        ActivateScrollSnap(true);
        // The data item is preferred because one id can stand in the list several times once the
        // tray has repeated its items.
        strip.ScrollTo(
            SCROLL_TO_SPEED,
            container.ScrollDataItem is { } item
                ? strip.GetItemIndexByScrollDataItem(item)
                : strip.GetItemIndexByItemId(container.ItemID ?? "")
        );
    }

    protected override void OnItemTouchTap(ItemContainer container)
    {
        // Set before scrolling, so that the snap at the end finds it.
        m_ItemTapped = container;
        ScrollTo(container, false);
        ItemHoverLogic(container);
        base.OnItemTouchTap(container);
    }

    protected override void OnItemTouchDrop(ItemContainer container)
    {
        base.OnItemTouchDrop(container);
        ScrollTo(container, false);
    }

    public static ItemContainer? GetItemContainerFromScrollDataItem(ScrollDataItem? item) =>
        item?.ToBeDisplayed?.Parent?.Get<ItemContainer>();

    protected override void OnItemSnap(ScrollDataItem? item)
    {
        base.OnItemSnap(item);
        if (TrayListener is { } listener && GetItemContainerFromScrollDataItem(item) is { } container && container != m_ItemTapped)
        {
            listener.OnItemTouchTap(container);
            ItemHoverLogic(container);
            // Forgotten now, so that coming back to the item tapped earlier is reported again.
            m_ItemTapped = null;
            if (item!.SfxTap != null)
                AudioManager.Instance?.PlaySFX(item.SfxTap);
        }
        HighlightItem(item?.ItemID ?? "");
    }

    protected override void ScrollToIndexFromOffset(int itemIndex, int offset)
    {
        if (ShouldAutoSnapToChallenge() && Things?.ComponentList is { Count: > 0 } list)
        {
            // The index may lie beyond either end and is wrapped: with 5 things, -1 becomes 4 and
            // 7 becomes 2. The count is above zero here, so the remainder is defined.
            string id = list[(itemIndex % list.Count + list.Count) % list.Count].ItemID;
            if (!m_ChallengeItemIds.Contains(id) && list.FindIndex(i => i.ItemID == id) is >= 0 and var first)
                itemIndex = first;
        }
        base.ScrollToIndexFromOffset(itemIndex, offset);
    }
}
