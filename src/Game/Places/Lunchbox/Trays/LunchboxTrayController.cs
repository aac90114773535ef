using System.Collections;
using Corvel.UI.Scrollers.Behaviours;

namespace Corvel.QZB;

/// <summary>A tray of things that the child may still have to earn: it finds back to what is there already, and repeats a short list.</summary>
public class LunchboxTrayController : BakingTrayController
{
    public const float SCROLL_TO_SPEED = 2000;
    public const int MINIMUM_SCROLL_ITEMS_FOR_DUPLICATION = 4;

    public List<string> m_ChallengeItemIds = [];
    Routine? m_ScrollToNearestUnlocked;
    public int m_TrayDataDuplicationCount = 2;
    bool m_TrayHasBeenDuplicated;
    ItemSelectedHover? m_ItemHover;

    protected static bool IsSoup => RecipeManager.Instance.Recipe?.RecipeName == "Soup";
    protected ScrollData? Things => TrayDataController?.CurrentScrollData;
    protected ScrollItemController? Strip => TrayDataController?.m_ScrollItemController;

    public override void InitTray()
    {
        base.InitTray();
        DuplicateTrayItems();
    }

    public override void OpenTray(bool autoScroll)
    {
        if (Things is LunchboxScrollData { HideTrayOnSingleItem: true } && Strip is { ItemContainers: [var only] })
        {
            OnItemTouchTap(only.Get<ItemContainer>()!);
            Owner.Active = false;
            return;
        }
        DuplicateTrayItems();
        if (
            m_TrayHasBeenDuplicated
            && Things is { } things
            && things.ComponentList.Count >= 2
            && things.ComponentList.Count <= m_TrayDataDuplicationCount + 1
        )
            LeaveOnlyFirst(things);
        base.OpenTray(autoScroll);
    }

    void LeaveOnlyFirst(ScrollData things)
    {
        m_TrayHasBeenDuplicated = false;
        for (int i = things.ComponentList.Count - 1; i > 0; i--)
        {
            Destroy(things.ComponentList[i].ToBeDisplayed);
            Destroy(things.ComponentList[i].Owner);
            things.ComponentList.RemoveAt(i);
        }
        Strip?.ResetScrollController();
    }

    /// <summary>So that a few things fill the strip. The names keep the copies in order behind their originals.</summary>
    public void DuplicateTrayItems()
    {
        if (
            m_TrayHasBeenDuplicated
            || Things is not { } things
            || things.ComponentList.Count is < 2 or > MINIMUM_SCROLL_ITEMS_FOR_DUPLICATION
        )
            return;
        m_TrayHasBeenDuplicated = true;
        for (int pass = 1; pass <= m_TrayDataDuplicationCount; pass++)
        for (int place = 0; place < things.ComponentList.Count; place++)
        {
            var source = things.ComponentList[place];
            var copy = Copy(source);
            if (source.ToBeDisplayed is { IsDestroyed: false } shown)
            {
                // What is on show hangs in the strip and not below its data.
                var picture = copy.ToBeDisplayed != null && copy.ToBeDisplayed.Parent == copy.Owner ? copy.ToBeDisplayed : Copy(shown);
                picture.MoveUnder(copy.Owner);
                picture.Active = false;
                copy.ToBeDisplayed = picture;
            }
            if (source.Owner.Parent is { } parent)
                copy.Owner.MoveUnder(parent);
            if (pass == 1)
                source.Owner.Name = "0_" + source.Owner.Name;
            copy.Owner.Name = $"{pass}_{place + 1}_{source.Owner.Name}";
        }
        things.ComponentList.Clear();
        things.FeedComponentList();
        Strip?.ResetScrollController();
    }

    // ---- back to what the child has ----

    public void ScrollToNearestUnlocked(float delay)
    {
        StopScrollingToNearestUnlocked();
        m_ScrollToNearestUnlocked = StartRoutine(ScrollBack(delay));
    }

    public void StopScrollingToNearestUnlocked()
    {
        if (m_ScrollToNearestUnlocked is { } running)
            StopRoutine(running);
        m_ScrollToNearestUnlocked = null;
    }

    IEnumerator ScrollBack(float delay)
    {
        yield return Wait.Seconds(delay);
        m_ScrollToNearestUnlocked = null;
        if (
            CoreServices.Get<IRewardsService>() is not { } rewards
            || Strip is not { } strip
            || strip.GetSelectedComponent() is not { } selected
            || rewards.IsItemOwned(selected.ItemID)
        )
            yield break;
        var things = strip.ScrollData!.ComponentList;
        int from = strip.GetSelectedComponentIndex();
        int forward = Steps(1);
        int backward = Steps(-1);
        strip.ScrollTo(SCROLL_TO_SPEED, forward < backward ? At(forward) : At(-backward));

        int At(int step) => ((from + step) % things.Count + things.Count) % things.Count;
        int Steps(int way)
        {
            int steps = 1;
            while (steps < things.Count && !rewards.IsItemOwned(things[At(steps * way)].ItemID))
                steps++;
            return steps;
        }
    }

    // ---- fingers ----

    protected override void OnItemTouchTap(ItemContainer container)
    {
        StopScrollingToNearestUnlocked();
        base.OnItemTouchTap(container);
    }

    protected override void OnItemTouchDrag(ItemContainer container)
    {
        StopScrollingToNearestUnlocked();
        if (IsSoup)
            SetTouchBlockerActive(true);
        base.OnItemTouchDrag(container);
    }

    protected override void OnItemTouchDrop(ItemContainer container)
    {
        StopScrollingToNearestUnlocked();
        if (IsSoup)
            SetTouchBlockerActive(false);
        base.OnItemTouchDrop(container);
    }

    protected override void OnScrollTouchBegin(ScrollTouchController touch)
    {
        StopScrollingToNearestUnlocked();
        base.OnScrollTouchBegin(touch);
    }

    protected override void OnScrollTouchMove(ScrollTouchController touch)
    {
        StopScrollingToNearestUnlocked();
        base.OnScrollTouchMove(touch);
    }

    public virtual void ItemHoverLogic(ItemContainer container)
    {
        if (container.Get<ItemSelectedHover>() is { } hover)
            hover.BeginHover();
        else
        {
            if (m_ItemHover != null)
                Destroy(m_ItemHover);
            hover = container.Owner.Add<ItemSelectedHover>();
        }
        m_ItemHover = hover;
    }
}

/// <summary>The thing that comes to rest in the middle is the chosen one.</summary>
public class CenteredTrayController : LunchboxTrayController
{
    public const float INITIAL_MOMEMTUM_VELOCITY = -5000;

    public bool m_NoSnapOnTrayOpen = true;
    public bool m_SnapToChallengeItem;
    public bool m_ScrollOnTap;
    public SceneObject? m_TrayArrow;
    public bool m_AutoScrollNoSnapUseMomentum = true;
    ItemContainer? m_ItemTapped;
    bool _hasBeenOpenedOnce;
    bool m_ItemHasBeenSelected;

    public bool ItemHasBeenSelected => m_ItemHasBeenSelected;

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
        strip.ScrollTo(
            SCROLL_TO_SPEED,
            container.ScrollDataItem is { } item
                ? strip.GetItemIndexByScrollDataItem(item)
                : strip.GetItemIndexByItemId(container.ItemID ?? "")
        );
    }

    protected override void OnItemTouchTap(ItemContainer container)
    {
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
            string id = list[(itemIndex % list.Count + list.Count) % list.Count].ItemID;
            if (!m_ChallengeItemIds.Contains(id) && list.FindIndex(i => i.ItemID == id) is >= 0 and var first)
                itemIndex = first;
        }
        base.ScrollToIndexFromOffset(itemIndex, offset);
    }
}

/// <summary>Also glides on when the finger slipped off, and does not pull back what already moves.</summary>
public class CustomMomentumScrollBehaviour(ScrollItemController controller) : MomentumScrollBehaviour(controller)
{
    public override void OnScrollTouchEnd(ScrollTouchController touch)
    {
        bool isScroll = touch.TouchSubState == ScrollTouchSubStates.TouchScroll;
        if (touch.TouchSubState == ScrollTouchSubStates.TouchFail || isScroll && IsWithinDragAngle)
            StartScrollMomentum(touch);
        else if (SnapsByItself)
        {
            if (!IsScrolling)
                ScrollTo(SnapSpeed, SelectedDataIndex, false, false);
        }
        else if (isScroll)
            OnScrollFinished();
        IsWithinDragAngle = false;
        ScrollItemController.NotifyObservers(touch);
    }
}
