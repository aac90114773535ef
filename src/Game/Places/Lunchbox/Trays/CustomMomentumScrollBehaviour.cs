/*
 * Decides whether a strip glides, snaps or simply finishes when the finger leaves it.
 */
using Corvel.UI.Scrollers.Behaviours;

namespace Corvel.QZB;

/// <summary>Also glides on when the finger slipped off, and does not pull back what already moves.</summary>
public class CustomMomentumScrollBehaviour(ScrollItemController controller) : MomentumScrollBehaviour(controller)
{
    public override void OnScrollTouchEnd(ScrollTouchController touch)
    {
        bool isScroll = touch.TouchSubState == ScrollTouchSubStates.TouchScroll;
        // A failed touch glides whatever its angle; a scroll does so only within the drag angle.
        if (touch.TouchSubState == ScrollTouchSubStates.TouchFail || isScroll && IsWithinDragAngle)
            StartScrollMomentum(touch);
        else if (SnapsByItself)
        {
            if (!IsScrolling)
                ScrollTo(SnapSpeed, SelectedDataIndex, false, false);
        }
        else if (isScroll)
            OnScrollFinished();
        // Cleared only after the choice above has read it, ready for the next touch.
        IsWithinDragAngle = false;
        ScrollItemController.NotifyObservers(touch);
    }
}
