/*
 * Moves a ring of containers along one axis, driven by touch calls or, while IsScrolling is set,
 * by OnFrame. Both end in Move, which checks the tray's end, shifts the containers and lets
 * SwitchItemContainers refill those that have left. They share PreviousPosition: a touch sets it,
 * and Scroll pushes it on by Displacement like a finger. TopIndex and BottomIndex are container
 * indexes of the ring's ends, set by Initialize or ResetBounds before scrolling, while DataIndexOf
 * gives the item a container shows. OnScrollFinished closes a scroll by snapping, resetting and
 * notifying.
 */
namespace Corvel.UI.Scrollers.Behaviours;

/// <summary>How a tray moves: with the finger, on its own to a thing, and never past its ends. Places that leave at one end come back at the other with the next thing.</summary>
public class ScrollBehaviour
{
    protected bool IgnoreScrollOnIndex;
    protected bool IsWithinDragAngle;
    protected bool ItemContainerTouched;
    protected float PreviousTime;
    protected float ScrollStartTime;
    /// <summary>
    /// Sign of the motion on the position axis: towards later items it is 1 in a vertical tray and
    /// -1 in a horizontal one.
    /// </summary>
    protected float ScrollDirectionModifier = -1;
    protected int ScrollingToIndex;
    protected ScrollItemController ScrollItemController;
    protected Vector3 PreviousPosition;
    Vector3 _touchedAt;
    protected Vector3 ScrollStartPosition;
    float _snapSpeed;

    public ScrollBehaviour(ScrollItemController controller)
    {
        ScrollItemController = controller;
        ScrollVelocity = CurrentVelocity = controller.ScrollVelocity;
        SnapSpeed = controller.SnapSpeed;
    }

    public bool IsWinthinDragAngle => IsWithinDragAngle;
    public bool IsItemContainerTouched => ItemContainerTouched;
    public int ScrollDirection => (int)ScrollDirectionModifier;
    public int ScrollToIndex => ScrollingToIndex;
    public float SnapSpeed
    {
        get => _snapSpeed;
        // 0 switches SnapsByItself off, and a negative speed counts as 0.
        set => _snapSpeed = MathF.Max(0, value);
    }
    public bool IsScrolling { get; set; }
    public bool IsScrollControllerMoved { get; set; }
    public bool IsInitialized { get; protected set; }
    public float ScrollVelocity { get; set; }
    public int TopIndex { get; set; }
    public int BottomIndex { get; set; }
    public bool IsItemContainerDragged { get; set; }
    public bool IsScrollLooping { get; set; }
    public virtual bool IsScrollable { get; set; } = true;
    public bool IsHandlingPauseManager { get; set; }
    public float CurrentVelocity { get; set; }
    public virtual float Displacement => Time.Delta * ScrollDirectionModifier * MathF.Abs(CurrentVelocity);

    float AxisOf(Vector3 p) => ScrollItemController.IsVertical ? p.Y : p.X;

    public virtual void Initialize(ScrollItemController controller)
    {
        if (IsInitialized)
            return;
        IsInitialized = true;
        ScrollItemController = controller;
        ResetScrollState();
        (TopIndex, BottomIndex) = (controller.GetTopIndex(), controller.GetBottomIndex());
    }

    public virtual void ResetBounds()
    {
        TopIndex = 0;
        BottomIndex = ScrollItemController.ItemContainers.Count - 1;
    }

    public virtual void ResetScrollState() =>
        ItemContainerTouched =
            IsScrolling =
            IsScrollControllerMoved =
            IsItemContainerDragged =
            IsScrollLooping =
            IgnoreScrollOnIndex =
                false;

    public virtual void ResetScrollPreviousPosition(Vector2 position) => PreviousPosition = new Vector3(position.X, position.Y);

    public virtual void OnFrame()
    {
        if (IsScrolling && !(IsHandlingPauseManager && PauseManager.Present is { IsPaused: true }))
            Scroll();
    }

    /// <summary>
    /// The reset stops a running scroll under the finger. Each container is then tied to the touch
    /// position, so that later moves can be worked out from the finger position plus an offset.
    /// </summary>
    public virtual bool OnScrollTouchStart(ScrollTouchController touch)
    {
        ResetScrollState();
        PreviousPosition = touch.DragPositionOffSet;
        _touchedAt = PreviousPosition;
        for (int i = 0; i < ScrollItemController.ItemContainers.Count; i++)
            if (ScrollItemController.Exists(i))
                ScrollItemController.Tie(i, PreviousPosition);
        PreviousTime = ScrollStartTime = Time.Now;
        ScrollStartPosition = PreviousPosition;
        ScrollItemController.NotifyObservers(touch);
        return IsScrollable;
    }

    public virtual void OnScrollTouchMoved(ScrollTouchController touch)
    {
        IsWithinDragAngle = false;
        var drag = touch.DragPositionOffSet;
        if (IsScrollable && touch.TouchSubState != ScrollTouchSubStates.TouchFail)
        {
            // Until the strip moves, the whole way tells where the finger goes: one shaky pixel does not.
            var step = drag - (IsScrollControllerMoved ? PreviousPosition : _touchedAt);
            bool isVertical = ScrollItemController.IsVertical;
            float along = isVertical ? step.Y : step.X;
            float across = isVertical ? step.X : step.Y;
            // Steps that lead too far across are ignored: at a ratio of 0.5, 10 along allows less
            // than 5 across. A step with no way along fails too.
            if (MathF.Abs(across) < ScrollItemController.MaxScrollableAngleRatio * MathF.Abs(along))
            {
                IsWithinDragAngle = true;
                if (isVertical ? along > 0 : along < 0)
                    MoveUpwards(drag);
                else
                    MoveDownwards(drag);
                if (!IsScrollControllerMoved)
                    _touchedAt = drag; // it lies at its end: the way back counts from here
            }
        }
        // Start position and time trail by one step, so a release can measure the last step
        // instead of the whole drag. They must take the old values before these are replaced
        // below.
        ScrollStartPosition = PreviousPosition;
        ScrollStartTime = PreviousTime;
        PreviousPosition = drag;
        PreviousTime = Time.Now;
        ScrollItemController.FindSelectedComponent();
        if (IsScrollControllerMoved)
            ScrollItemController.NotifyObservers(touch);
    }

    protected bool SnapsByItself => SnapSpeed > 0 && ScrollItemController.SnapItems;
    protected int SelectedDataIndex => ScrollItemController.DataIndexOf(ScrollItemController.SelectedIndex);

    public virtual void OnScrollTouchEnd(ScrollTouchController touch)
    {
        ScrollItemController.NotifyObservers(touch);
        if (SnapsByItself)
            ScrollTo(SnapSpeed, SelectedDataIndex, true, false);
        else
            OnScrollFinished();
    }

    public virtual void ScrollTo(float velocity, int index, bool scrollToClosest, bool ignoreCurrentIndex)
    {
        if (!IsScrollable)
            return;
        bool loops = ScrollItemController.IsLoopable;
        int last = ScrollItemController.LastDataIndex;
        // Past the ends a looping tray wraps and another one stops: with last = 9, -1 becomes 9 or
        // 0, and 10 becomes 0 or 9.
        index =
            index < 0
                ? loops
                    ? last
                    : 0
                : index > last
                    ? loops
                        ? 0
                        : last
                    : index;
        IsScrollLooping = false;
        ScrollingToIndex = index;
        CurrentVelocity = velocity;
        IsScrolling = true;
        IgnoreScrollOnIndex = ignoreCurrentIndex;
        // Runs after target and flags are set, because it reads them and clears IsScrolling if the
        // target already rests at the center. The start is announced only if there is a way to go.
        CheckScrollDirection(scrollToClosest);
        if (IsScrolling)
            ScrollItemController.NotifyObservers(ScrollItemNotifyState.ScrollStarted);
        else if (IsScrollControllerMoved)
            OnScrollFinished(); // the finger has left it exactly there
    }

    /// <summary>
    /// Has no target, because IsScrollLooping makes CheckScrollEnd skip its test. It goes on until
    /// the state is reset, as by StopScroll, a new touch or the end of a tray that does not loop.
    /// </summary>
    public virtual void ScrollLoop(float velocity, bool upward)
    {
        IsScrollLooping = true;
        IsScrolling = true;
        CurrentVelocity = MathF.Abs(velocity);
        ScrollDirectionModifier = upward == ScrollItemController.IsVertical ? 1 : -1;
    }

    public virtual void StopScroll() => OnScrollFinished();

    public virtual void OnItemContainerTouchStart(ItemContainer container)
    {
        ItemContainerTouched = true;
        ScrollItemController.NotifyObservers(container);
    }

    public virtual void OnItemContainerTouchMoved(ItemContainer container)
    {
        if (container.TouchSubState == ItemContainerTouchSubStates.TouchDrag)
            IsItemContainerDragged = true;
        ScrollItemController.NotifyObservers(container);
    }

    public virtual void OnItemContainerTouchEnd(ItemContainer container)
    {
        ItemContainerTouched = IsItemContainerDragged = false;
        ScrollItemController.NotifyObservers(container);
    }

    /// <summary>Towards later things; false when the end is reached.</summary>
    public virtual bool MoveUpwards(Vector3 position) => Move(position, true);

    public virtual bool MoveDownwards(Vector3 position) => Move(position, false);

    /// <summary>
    /// CanMove is asked twice: first so that a tray resting at its end stays there, then because
    /// the shift may have gone too far, in which case CanMove itself pulls the containers back.
    /// Reaching the end resets the flags, which also ends a scroll without a finger.
    /// </summary>
    bool Move(Vector3 position, bool upwards)
    {
        if (CanMove(position, upwards))
        {
            MoveItemContainersByPositionOffset(position);
            SwitchItemContainers(position, upwards);
            if (CanMove(position, upwards))
                return true;
        }
        bool moved = IsScrollControllerMoved;
        ResetScrollState();
        IsScrollControllerMoved = moved; // the finger may still be down: a tap is over
        return false;
    }

    /// <summary>
    /// Places each container from the position plus its tied offset instead of adding steps. Code
    /// that moves a container in another way has to call Tie afterwards, or the next move puts it
    /// back.
    /// </summary>
    public virtual void MoveItemContainersByPositionOffset(Vector3 position)
    {
        IsScrollControllerMoved = true;
        var offsets = ScrollItemController.ScrollItemContainersOffset;
        for (int i = 0; i < ScrollItemController.ItemContainers.Count; i++)
            if (ScrollItemController.Exists(i))
                ScrollItemController.MoveAlongTo(i, ScrollItemController.Along(position + offsets[i]));
    }

    protected virtual void OffsetContainers(float offset, Vector3 position)
    {
        for (int i = 0; i < ScrollItemController.ItemContainers.Count; i++)
        {
            if (!ScrollItemController.Exists(i))
                continue;
            ScrollItemController.MoveAlongTo(i, ScrollItemController.AlongOf(i) - offset);
            ScrollItemController.Tie(i, position);
        }
    }

    protected bool AreBoundsKnown => ScrollItemController.Exists(TopIndex) && ScrollItemController.Exists(BottomIndex);

    /// <summary>Whether there is more to come on that side; puts the last thing exactly to its place of rest.</summary>
    protected virtual bool CanMove(Vector3 position, bool upwards)
    {
        var c = ScrollItemController;
        if (c.IsLoopable || !AreBoundsKnown)
            return c.IsLoopable;
        if (c.DataIndexOf(upwards ? BottomIndex : TopIndex) != (upwards ? c.LastDataIndex : 0))
            return true;
        return !HoldAt(Overshoot(upwards), upwards, position);
    }

    /// <summary>
    /// The way left until the outer edge with its padding meets End or Begin. Going upwards with
    /// center 180, half 50, padding 10 and End 200 it is 40; at center 120 it is -20, so 20 too
    /// far. Going downwards the signs are reversed.
    /// </summary>
    protected float Overshoot(bool upwards)
    {
        var (center, half) = ScrollItemController.SpanOf(upwards ? BottomIndex : TopIndex);
        return upwards
            ? center + half + ScrollItemController.PaddingPerItem - ScrollItemController.End
            : center - half - ScrollItemController.PaddingPerItem - ScrollItemController.Begin;
    }

    /// <summary>
    /// An overshoot of 0 already counts as the end. Past it the whole row is shifted back: going
    /// upwards, -20 moves the containers by 20.
    /// </summary>
    protected bool HoldAt(float overshoot, bool upwards, Vector3 position)
    {
        if (upwards ? overshoot > 0 : overshoot < 0)
            return false;
        OffsetContainers(overshoot, position);
        return true;
    }

    protected virtual void SwitchItemContainers(Vector3 position, bool upwards)
    {
        var c = ScrollItemController;
        // The container count bounds the loop, since one long step can push several containers out
        // at once.
        for (int n = c.ItemContainers.Count; n > 0 && AreBoundsKnown; n--)
        {
            int leaving = upwards ? TopIndex : BottomIndex;
            int beside = upwards ? BottomIndex : TopIndex;
            float half = c.SpanOf(leaving).Half;
            float along = c.AlongOf(leaving);
            // A container stays until it is wholly outside: with Begin 0 and a half of 50 it
            // leaves upwards only below -50.
            if (upwards ? along >= c.Begin - half : along <= c.End + half)
                return;
            int shown = c.DataIndexOf(beside);
            int next = upwards ? c.GetNextDataIndex(shown) : c.GetPreviousDataIndex(shown);
            // An index that does not go on in the direction of motion means that the data has run
            // out.
            if (!c.IsLoopable && (upwards ? next <= shown : next >= shown))
                return;
            c.ScrollItemReferenceIndex[leaving] = next;
            c.UpdateContainerImage(leaving);
            // Measured again after the refill, since the new item may have another size. Going
            // upwards, edge 300, halves 40 and 60 and padding 10 give a wanted center of 410. The
            // container moves by wanted - center, because its center need not lie at its AlongOf
            // position.
            var (center, halfNow) = c.SpanOf(leaving);
            var (edge, halfBeside) = c.SpanOf(beside);
            float wanted = edge + (upwards ? 1 : -1) * (halfBeside + c.PaddingPerItem + halfNow);
            c.MoveAlongTo(leaving, c.AlongOf(leaving) + wanted - center);
            c.Tie(leaving, position);
            c.AlignAcross(leaving);
            // The ring turns by one: of five containers with top 0 and bottom 4, going upwards
            // makes 0 the bottom and 1 the top.
            if (upwards)
                (BottomIndex, TopIndex) = (leaving, c.GetNextIndex(leaving));
            else
                (TopIndex, BottomIndex) = (leaving, c.GetPreviousIndex(leaving));
        }
    }

    protected virtual void Scroll()
    {
        float step = Displacement;
        bool isVertical = ScrollItemController.IsVertical;
        PreviousPosition += isVertical ? new Vector3(0, step) : new Vector3(step, 0);
        if (ScrollDirectionModifier > 0 == isVertical)
            MoveUpwards(PreviousPosition);
        else
            MoveDownwards(PreviousPosition);
        CheckScrollEnd();
    }

    protected virtual void CheckScrollDirection(bool scrollToClosest)
    {
        var c = ScrollItemController;
        c.FindSelectedComponent();
        int selected = SelectedDataIndex;
        int target = ScrollingToIndex;
        if (selected == target)
        {
            // The target is selected but may lie off center, and a negative offset needs a
            // positive motion. At the center itself, the tray scrolls only if IgnoreScrollOnIndex
            // is set.
            float off = AxisOf(c.PositionOf(c.SelectedIndex)) - AxisOf(c.CenterPoint.Position);
            if (off == 0)
                IsScrolling = IgnoreScrollOnIndex;
            else
                ScrollDirectionModifier = off < 0 ? 1 : -1;
            return;
        }
        int way = target > selected ? 1 : -1;
        if (c.IsLoopable)
        {
            // Weighs the direct way against the one round the end. With 10 items, 1 to 8 takes 7
            // steps, more than 5, so it goes backwards, and 8 to 1 goes forwards over the end. At
            // just half, 7 to 2 leaves way at 0 and keeps the last direction, while 2 to 7 goes
            // forwards.
            float half = c.DataCount / 2f;
            int distance = Math.Abs(target - selected);
            if (!scrollToClosest)
                way = 1;
            else if (target > selected)
                way = distance > MathF.Floor(half) ? -1 : 1;
            else if (distance == half)
                way = 0;
            else
                way = distance < MathF.Ceiling(half) ? -1 : 1;
        }
        if (way != 0)
            ScrollDirectionModifier = c.IsVertical ? way : -way;
    }

    protected virtual void CheckScrollEnd()
    {
        var c = ScrollItemController;
        if (!IsScrollLooping)
        {
            // IgnoreScrollOnIndex lasts until another item is selected, so the next arrival at the
            // target counts. The test accepts a center already passed in the direction of motion,
            // since a frame's step need not end exactly on it.
            if (SelectedDataIndex != ScrollingToIndex)
                IgnoreScrollOnIndex = false;
            else if (c.Exists(c.SelectedIndex))
            {
                float off = AxisOf(c.PositionOf(c.SelectedIndex)) - AxisOf(c.CenterPoint.Position);
                if (ScrollDirectionModifier > 0 ? off >= 0 : off <= 0)
                    IsScrolling = IgnoreScrollOnIndex;
            }
        }
        c.FindSelectedComponent();
        // Also reached when Move has just hit an end and cleared the flags.
        if (!IsScrolling)
            OnScrollFinished();
    }

    /// <summary>
    /// Snapping comes before the reset, because its move sets IsScrollControllerMoved again.
    /// Observers are told last, when the flags are clear, so a scroll they start is not wiped out
    /// by the reset.
    /// </summary>
    protected virtual void OnScrollFinished()
    {
        if (ScrollItemController.SnapItems)
            SnapToSelectedComponent();
        ResetScrollState();
        ScrollItemController.NotifyObservers(ScrollItemNotifyState.ScrollFinished);
    }

    protected virtual void SnapToSelectedComponent()
    {
        var c = ScrollItemController;
        c.FindSelectedComponent();
        if (!c.Exists(c.SelectedIndex))
            return;
        float off = c.AlongOf(c.SelectedIndex) - c.Center;
        // Shifts the finger position by the whole offset, so a single move brings the selected
        // container to the center unless an end of the tray holds it earlier.
        PreviousPosition -= c.PositionOf(c.SelectedIndex) - c.CenterPoint.Position;
        if (off > 0)
            MoveUpwards(PreviousPosition);
        else
            MoveDownwards(PreviousPosition);
        OnSnapped();
    }

    protected virtual void OnSnapped() => ScrollItemController.NotifyObservers(ScrollItemNotifyState.ItemSnapped);
}
