/*
 * Runs a tray whose items may still be locked. Opening it either taps a lone item and hides the
 * tray, or repeats a short list so that it fills the strip. DuplicateTrayItems hangs named copies
 * beside the originals and has the list fed again, and m_TrayHasBeenDuplicated keeps that from
 * happening twice. ScrollToNearestUnlocked waits and then brings the strip back to the closest
 * owned item, unless a touch stops it first.
 */
using System.Collections;

namespace Corvel.QZB;

/// <summary>A tray of things that the child may still have to earn: it finds back to what is there already, and repeats a short list.</summary>
public class LunchboxTrayController : BakingTrayController
{
    public const float SCROLL_TO_SPEED = 2000;
    public const int MINIMUM_SCROLL_ITEMS_FOR_DUPLICATION = 4;

    public List<string> m_ChallengeItemIds = [];
    Routine? m_ScrollToNearestUnlocked;
    /// <summary>
    /// Copies made of each thing, not the total: 3 things become 3 + 2 × 3 = 9.
    /// </summary>
    public int m_TrayDataDuplicationCount = 2;
    bool m_TrayHasBeenDuplicated;
    ItemSelectedHover? m_ItemHover;

    [Authored]
    GiftHint? _giftHint;

    public GiftHint? GiftHint => _giftHint;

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
            // The tap comes first, while the tray is still active.
            OnItemTouchTap(only.Get<ItemContainer>()!);
            Owner.Active = false;
            return;
        }
        DuplicateTrayItems();
        // One thing with its 2 copies makes 3, while two things with theirs make 6. A repeated
        // list of 2 or 3 therefore holds a single thing, which is shown once.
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
        // Lets the list be repeated again when it has grown.
        m_TrayHasBeenDuplicated = false;
        // Backwards, so that removing an entry does not shift those still to come; entry 0 stays.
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
        // The list does not grow in these loops: copies only join the hierarchy, and
        // FeedComponentList gathers them afterwards.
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
            // Beside its source, where a feeding that collects the children finds it too.
            if (source.Owner.Parent is { } parent)
                copy.Owner.MoveUnder(parent);
            // Renamed once, before the copy's name is built from it: "Apple" in first place
            // becomes "0_Apple", its copies "1_1_0_Apple" and "2_1_0_Apple".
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
        // A new call replaces the wait that is still running.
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
        // The wait is over, so a touch from here on has no routine to stop.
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
        // With things 0 and 4 of 5 owned and 1 selected, it is 3 steps forward and 1 back, so it
        // goes to 0. A tie goes backward.
        strip.ScrollTo(SCROLL_TO_SPEED, forward < backward ? At(forward) : At(-backward));

        // Wraps at both ends: from 1 by -3 among 5 gives 3.
        int At(int step) => ((from + step) % things.Count + things.Count) % things.Count;
        int Steps(int way)
        {
            // Stops at the list's length when nothing is owned, and At then leads back to the
            // start.
            int steps = 1;
            while (steps < things.Count && !rewards.IsItemOwned(things[At(steps * way)].ItemID))
                steps++;
            return steps;
        }
    }

    // ---- fingers ----

    protected override void OnItemTouchTap(ItemContainer container)
    {
        // The child's touch wins over the scroll back, here and in the handlers below.
        StopScrollingToNearestUnlocked();
        base.OnItemTouchTap(container);
    }

    protected override void OnItemTouchDrag(ItemContainer container)
    {
        StopScrollingToNearestUnlocked();
        base.OnItemTouchDrag(container);
    }

    protected override void OnItemTouchDrop(ItemContainer container)
    {
        StopScrollingToNearestUnlocked();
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

    /// <summary>
    /// A container that has a hover begins it again; otherwise the remembered one is destroyed and
    /// a new one added.
    /// </summary>
    public virtual void ItemHoverLogic(ItemContainer container)
    {
        if (container.Get<ItemSelectedHover>() is { } hover)
            hover.BeginHover();
        else
        {
            Destroy(m_ItemHover);
            hover = container.Owner.Add<ItemSelectedHover>();
        }
        m_ItemHover = hover;
    }
}
