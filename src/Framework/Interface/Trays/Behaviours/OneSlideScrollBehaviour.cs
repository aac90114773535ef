/*
 * Turns a swipe into a scroll to the same, the next or the previous data item. OnScrollTouchStart
 * remembers the selected container and item, and OnScrollTouchEnd compares the selection with them
 * to choose a way of -1, 0 or 1. A fast release is judged by its speed, a slow one by its distance
 * in WayOfSlowDrag. Go turns the way into a data index and leaves the motion to ScrollTo.
 */
namespace Corvel.UI.Scrollers.Behaviours;

/// <summary>Each swipe scrolls one thing further.</summary>
public class OneSlideScrollBehaviour : ScrollBehaviour
{
    public const float MaxScrollThreshold = 0.5f;
    public const float MinScrollThreshold = 0.01f;
    protected int StartContainerIndex;
    protected int StartItemIndex;
    float _scrollThreshold = 0.25f;

    public OneSlideScrollBehaviour(ScrollItemController controller)
        : base(controller) =>
        (ScrollThreshold, AreLimitItemsCentered, VelocityThreshold) = (
            controller.ScrollThreshold,
            controller.AreLimitItemsCentered,
            controller.VelocityThreshold
        );

    public float ScrollThreshold
    {
        get => _scrollThreshold;
        // 0 becomes 0.01 and 0.8 becomes 0.5; the constructor's value passes through here too.
        set => _scrollThreshold = value <= 0 ? MinScrollThreshold : MathF.Min(value, MaxScrollThreshold);
    }
    public bool AreLimitItemsCentered { get; set; } = true;
    public float VelocityThreshold { get; set; } = 1136;

    public override bool OnScrollTouchStart(ScrollTouchController touch)
    {
        ScrollItemController.FindSelectedComponent();
        StartContainerIndex = ScrollItemController.SelectedIndex;
        StartItemIndex = SelectedDataIndex;
        return base.OnScrollTouchStart(touch);
    }

    public override void OnScrollTouchEnd(ScrollTouchController touch)
    {
        var c = ScrollItemController;
        c.FindSelectedComponent();
        // The drag has already brought another item to the selection, so the tray only settles
        // there; a further step would skip one.
        if (c.SelectedIndex != StartContainerIndex || SelectedDataIndex != StartItemIndex)
            Go(0);
        else
        {
            var (drag, travel) = (touch.DragPositionOffSet, touch.DragPositionOffSet - ScrollStartPosition);
            float seconds = Time.Now - ScrollStartTime;
            float speed = seconds > 0 ? (c.IsVertical ? travel.Y : travel.X) / seconds : 0;
            if (MathF.Abs(speed) >= VelocityThreshold)
            {
                // 1 leads to later items: a positive speed in a vertical tray, a negative one in a
                // horizontal tray.
                int way = speed > 0 == c.IsVertical ? 1 : -1;
                if (c.IsLoopable || StartItemIndex + way >= 0 && StartItemIndex + way <= c.LastDataIndex)
                    Go(way);
            }
            else
                Go(WayOfSlowDrag(touch, drag));
        }
        c.NotifyObservers(touch);
    }

    int WayOfSlowDrag(ScrollTouchController touch, Vector3 drag)
    {
        var c = ScrollItemController;
        float along = c.IsVertical ? drag.Y : drag.X;
        float tolerance = c.IsVertical ? touch.DragDeltaTolerance.Y : touch.DragDeltaTolerance.X;
        // With an item space of 400 and a threshold of 0.25, a horizontal drag needs 100: 120
        // gives -1, -120 gives 1 and 60 gives 0.
        float enough = c.GetSelectedItemSpace() * ScrollThreshold;
        if (MathF.Abs(along) <= tolerance)
            return 0;
        int way = c.IsVertical
            ? along <= -enough
                ? -1
                : along >= c.CenterPoint.Position.Y + enough
                    ? 1
                    : 0
            : along >= enough
                ? -1
                : along <= -enough
                    ? 1
                    : 0;
        return c.IsLoopable || StartItemIndex + way >= 0 && StartItemIndex + way <= c.LastDataIndex ? way : 0;
    }

    void Go(int way)
    {
        var c = ScrollItemController;
        int container =
            way > 0 ? c.GetNextIndex(c.SelectedIndex)
            : way < 0 ? c.GetPreviousIndex(c.SelectedIndex)
            : c.SelectedIndex;
        ScrollTo(c.ScrollVelocity, c.DataIndexOf(container), true, false);
    }

    public override void StopScroll()
    {
        if (SnapsByItself)
            ScrollTo(SnapSpeed, SelectedDataIndex, true, false);
        else
            base.StopScroll();
    }

    /// <summary>
    /// Unlike in the base class, unknown bounds do not stop the move. With AreLimitItemsCentered
    /// the first and last items may travel as far as the center: going upwards, a last item 30
    /// beyond the center may move on, while one 5 past it is shifted back by 5 and ends the move.
    /// </summary>
    protected override bool CanMove(Vector3 position, bool upwards)
    {
        var c = ScrollItemController;
        if (c.IsLoopable || !AreBoundsKnown)
            return true;
        int limit = upwards ? BottomIndex : TopIndex;
        if (c.DataIndexOf(limit) != (upwards ? c.LastDataIndex : 0))
            return true;
        return !HoldAt(AreLimitItemsCentered ? c.AlongOf(limit) - c.Center : Overshoot(upwards), upwards, position);
    }
}
