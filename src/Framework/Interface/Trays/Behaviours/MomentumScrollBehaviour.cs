/*
 * Lets the tray glide after a flick: the speed of the last finger step becomes CurrentVelocity,
 * and the inherited Scroll moves the tray in each frame. While IsScrollingMomentum is set,
 * CheckScrollEnd hands over to Deccelerate, until the speed is used up and the tray snaps or
 * finishes. Scroll360 takes the same path with a start speed worked out from a distance. ScrollTo
 * clears the flag, so the inherited check for a target takes over.
 */
namespace Corvel.UI.Scrollers.Behaviours;

/// <summary>Glides on after a flick and slows down evenly.</summary>
public class MomentumScrollBehaviour : ScrollBehaviour
{
    protected float RemainingDistanceToAutoScroll;
    protected bool IsScrolling360;

    public MomentumScrollBehaviour(ScrollItemController controller)
        : base(controller)
    {
        Decceleration = controller.Decceleration;
        IgnoreTapOnScrollingMomentum = controller.IgnoreTapOnScrollingMomentum;
    }

    public float Decceleration { get; set; } = 5000;
    public bool IgnoreTapOnScrollingMomentum { get; set; }
    public bool IsScrollingMomentum { get; set; }

    public override void OnScrollTouchEnd(ScrollTouchController touch)
    {
        bool isScroll = touch.TouchSubState == ScrollTouchSubStates.TouchScroll;
        if (isScroll && IsWithinDragAngle)
            StartScrollMomentum(touch);
        if (!IsScrollingMomentum)
        {
            if (SnapsByItself)
                ScrollTo(SnapSpeed, SelectedDataIndex, false, false);
            else if (isScroll)
                OnScrollFinished();
        }
        IsWithinDragAngle = false;
        ScrollItemController.NotifyObservers(touch);
    }

    /// <summary>
    /// ScrollStartPosition and ScrollStartTime trail the finger by one step, so this is the speed
    /// of the last step: 30 units in 0.02 s give 1500. Without any way or elapsed time no glide
    /// starts, which also avoids a division by zero.
    /// </summary>
    protected virtual void StartScrollMomentum(ScrollTouchController touch)
    {
        bool isVertical = ScrollItemController.IsVertical;
        var way = touch.DragPositionOffSet - ScrollStartPosition;
        float along = isVertical ? way.Y : way.X;
        float seconds = Time.Now - ScrollStartTime;
        if (along != 0 && seconds > 0)
            ScrollAtMomemtumVelocity(along / seconds);
    }

    public void ScrollAtMomemtumVelocity(float momentumVelocity)
    {
        CurrentVelocity = MathF.Abs(momentumVelocity);
        IsScrollingMomentum = true;
        ScrollDirectionModifier = momentumVelocity > 0 ? 1 : -1;
        IsScrolling = true;
    }

    /// <summary>Scrolls once through the whole tray.</summary>
    public virtual void Scroll360()
    {
        if (!IsScrollable)
            return;
        RemainingDistanceToAutoScroll = ScrollItemController.CalculateScrollerDistance();
        // The speed from which an even slowdown ends after just this distance: for 1600 at a
        // deceleration of 5000 it is Sqrt(2 * 1600 * 5000) = 4000.
        ScrollAtMomemtumVelocity(MathF.Sqrt(2 * RemainingDistanceToAutoScroll * Decceleration));
        IsScrolling360 = true;
    }

    protected override void CheckScrollEnd()
    {
        if (IsScrollingMomentum)
            Deccelerate();
        else
            base.CheckScrollEnd();
    }

    /// <summary>
    /// Runs after the frame's move. A 360 scroll takes its speed anew from the distance left, so
    /// uneven frames do not add up: from 4000 with 1600 left, a frame of 0.02 s leaves 1520 and
    /// about 3899, less 100 for the frame.
    /// </summary>
    protected virtual void Deccelerate()
    {
        ScrollItemController.FindSelectedComponent();
        RemainingDistanceToAutoScroll = MathF.Max(0, RemainingDistanceToAutoScroll - CurrentVelocity * Time.Delta);
        if (IsScrolling360)
            CurrentVelocity = MathF.Sqrt(RemainingDistanceToAutoScroll * 2 * Decceleration);
        CurrentVelocity -= Decceleration * Time.Delta;
        if (CurrentVelocity > 0)
            return;
        CurrentVelocity = 0;
        IsScrollingMomentum = false;
        IsScrolling = false;
        IsScrolling360 = false;
        if (SnapsByItself)
            ScrollTo(SnapSpeed, SelectedDataIndex, false, false);
        else
            OnScrollFinished();
    }

    public override void ScrollTo(float velocity, int index, bool scrollToClosest, bool ignoreCurrentIndex)
    {
        if (IsScrollable)
            IsScrollingMomentum = false;
        base.ScrollTo(velocity, index, scrollToClosest, ignoreCurrentIndex);
    }

    public override void ResetScrollState()
    {
        base.ResetScrollState();
        IsScrollingMomentum = false;
        RemainingDistanceToAutoScroll = 0;
        IsScrolling360 = false;
    }

    /// <summary>
    /// During a glide, a touch that moved the tray reports nothing. One that did not move it clears
    /// the momentum flag and is reported only if IgnoreTapOnScrollingMomentum is off.
    /// </summary>
    public override void OnItemContainerTouchEnd(ItemContainer container)
    {
        ItemContainerTouched = IsItemContainerDragged = false;
        if (IsScrollingMomentum)
        {
            if (IsScrollControllerMoved)
                return;
            IsScrollingMomentum = false;
            if (IgnoreTapOnScrollingMomentum)
                return;
        }
        ScrollItemController.NotifyObservers(container);
    }
}
