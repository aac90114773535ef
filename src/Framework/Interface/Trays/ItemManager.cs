/*
 * Turns the notifications of a BaseItemController into calls to overridable methods, so that a
 * tray's own logic need only override the ones it wants. OnNotify picks a path by the type or
 * value of the argument; the Route overloads then read the touch or button state that the sender
 * holds at that moment. Two fields link events that arrive separately: the button being held,
 * which a scroll cancels, and the last state of an item's touch, which decides whether the end of
 * a touch on the tray counts as a cancel.
 */
using Corvel.TouchInput;
using Corvel.UI.Components;

namespace Corvel.UI.Scrollers;

/// <summary>Base of a tray's logic: one operation for each thing that can happen in it.</summary>
public class ItemManager : SubjectObserver
{
    public ScrollData? ScrollData;
    /// <summary>
    /// Set by OnButtonDown and cleared by OnButtonUp or by the first scroll move. A second press
    /// replaces the first, so one button at most is remembered.
    /// </summary>
    UIButton? _downButton;
    /// <summary>
    /// Stays at TouchFail from the start of a tray touch until an item container reports something
    /// else.
    /// </summary>
    ItemContainerTouchSubStates _lastItemContainerSubState;

    protected override void OnWake() { }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        // Other subjects are dropped here, because the cases below need the controller to look up
        // its selected thing.
        if (subject is not BaseItemController controller)
            return;
        switch (argument)
        {
            case ScrollTouchController touch:
                Route(touch);
                break;
            case ItemContainer container:
                Route(container);
                break;
            case UIButton button:
                Route(button);
                break;
            case ScrollItemNotifyState.ItemSelected:
                OnScrollSelectItem(controller.GetSelectedComponent());
                break;
            case ScrollItemNotifyState.ItemSnapped:
                OnItemSnap(controller.GetSelectedComponent());
                break;
            case ScrollItemNotifyState.ScrollStarted:
                OnScrollStarted(controller.GetSelectedComponent());
                break;
            case ScrollItemNotifyState.ScrollFinished:
                OnScrollFinished();
                break;
        }
    }

    void Route(ScrollTouchController touch)
    {
        bool isScroll = touch.TouchSubState == ScrollTouchSubStates.TouchScroll;
        if (touch.TouchState == ScrollTouchStates.TouchStart)
        {
            // Forgets the previous touch; otherwise an old tap or drag would stop this one from
            // ending as a cancel.
            _lastItemContainerSubState = ItemContainerTouchSubStates.TouchFail;
            OnScrollTouchBegin(touch);
        }
        else if (touch.TouchState == ScrollTouchStates.TouchMove && isScroll)
            OnScrollTouchMove(touch);
        else if (touch.TouchState == ScrollTouchStates.TouchEnd)
        {
            // An end without scrolling is a cancel only if no item claimed the touch. After an
            // item's TouchTap or TouchDrag neither method is called, since that item gets its own
            // call.
            if (isScroll)
                OnScrollTouchEnd(touch);
            else if (_lastItemContainerSubState == ItemContainerTouchSubStates.TouchFail)
                OnScrollTouchCancel(touch);
        }
    }

    void Route(ItemContainer container)
    {
        // Recorded before the branches and for every state, since the tray's own TouchEnd may be
        // judged by it later.
        _lastItemContainerSubState = container.TouchSubState;
        if (container.TouchState == ItemContainerTouchStates.TouchStart)
            OnItemTouchBegin(container);
        else if (
            container.TouchState == ItemContainerTouchStates.TouchMove
            && container.TouchSubState == ItemContainerTouchSubStates.TouchDrag
        )
            OnItemTouchDrag(container);
        else if (container.TouchState == ItemContainerTouchStates.TouchEnd)
        {
            // The sub state tells how the touch ended: TouchTap is a tap, TouchDrag a drop, and
            // the rest a cancel.
            if (container.TouchSubState == ItemContainerTouchSubStates.TouchTap)
                OnItemTouchTap(container);
            else if (container.TouchSubState == ItemContainerTouchSubStates.TouchDrag)
                OnItemTouchDrop(container);
            else
                OnItemTouchCancel(container);
        }
    }

    void Route(UIButton button)
    {
        if (button.ButtonComponentState == ButtonComponentState.ButtonDown)
            OnButtonDown(button);
        else if (button.ButtonComponentState is ButtonComponentState.ButtonUp or ButtonComponentState.ButtonCancel)
            OnButtonUp(button);
        else if (button.ButtonComponentState == ButtonComponentState.ButtonFire)
            OnButtonFire(button);
    }

    /// <summary>
    /// An override that leaves out the base call also gives up the cancelling in OnScrollTouchMove.
    /// </summary>
    protected virtual void OnButtonDown(UIButton button) => _downButton = button;

    protected virtual void OnButtonUp(UIButton button) => _downButton = null;

    protected virtual void OnScrollTouchMove(ScrollTouchController touch)
    {
        // The field is emptied before CancelButton, so a ButtonCancel notification raised by that
        // call finds no held button, and later moves of the same scroll do not cancel it again.
        var held = _downButton;
        _downButton = null;
        held.Live?.CancelButton();
    }

    protected virtual void OnItemTouchBegin(ItemContainer container) { }

    protected virtual void OnItemTouchTap(ItemContainer container) { }

    protected virtual void OnItemTouchDrop(ItemContainer container) { }

    protected virtual void OnItemTouchDrag(ItemContainer container) { }

    protected virtual void OnItemTouchCancel(ItemContainer container) { }

    protected virtual void OnButtonFire(UIButton button) { }

    protected virtual void OnScrollTouchBegin(ScrollTouchController touch) { }

    protected virtual void OnScrollTouchEnd(ScrollTouchController touch) { }

    protected virtual void OnScrollTouchCancel(ScrollTouchController touch) { }

    protected virtual void OnScrollSelectItem(ScrollDataItem? item) { }

    protected virtual void OnItemSnap(ScrollDataItem? item) { }

    protected virtual void OnScrollStarted(ScrollDataItem? item) { }

    protected virtual void OnScrollFinished() { }
}
