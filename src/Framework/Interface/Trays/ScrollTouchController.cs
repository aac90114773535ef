/*
 * Follows a finger on a tray's area and decides whether its movement is a scroll. OnTouchBegan
 * records where the finger and the area are, OnTouchMoved compares later points with that start,
 * and OnTouchEnded reports the end and resets the states. The ScrollItemController is called
 * directly with this object as the argument and reads TouchState, TouchSubState and
 * DragPositionOffSet from it, so these must be set before each call.
 */
using Corvel.Cameras;
using Corvel.TouchInput;

namespace Corvel.UI.Scrollers;

public enum ScrollTouchStates
{
    TouchStart,
    TouchMove,
    TouchEnd,
    TouchFail,
}

public enum ScrollTouchSubStates
{
    TouchFail,
    TouchScroll,
    TouchOutside,
}

/// <summary>The area of a tray that a finger can push.</summary>
public class ScrollTouchController : BaseTouchable, ITouchable
{
    public BaseItemController? ScrollItemController;
    public bool DraggingOutsideCancels = true;
    public Camera? AssignedCamera;
    public bool HandleMutipleTouch = true;
    public bool CancelPreviousTouches = true;
    /// <summary>
    /// In world units. Only the component for the tray's direction is used, Y for a vertical tray
    /// and X for a horizontal one.
    /// </summary>
    public Vector2 DragDeltaTolerance = new(10, 10);
    public float TouchFactor = 1;
    /// <summary>
    /// From the touched point to the area's position, taken at the area's own depth, so that the
    /// area does not jump to the finger.
    /// </summary>
    protected Vector3 OffSet;
    protected Vector3 ScreenPoint;
    /// <summary>
    /// Set when the touch begins and not by later moves, so movement is measured from the start of
    /// the touch.
    /// </summary>
    protected Vector3 LastTouchedPosition;
    protected Vector3 DragPositionOffset;
    protected TouchableComponent? TouchComponent;
    Collider? _collider;

    public Vector3 DragPositionOffSet => DragPositionOffset;
    public ScrollTouchStates TouchState { get; set; }
    public ScrollTouchSubStates TouchSubState { get; set; }

    protected override void OnWake()
    {
        // Observers are registered only on waking; a controller assigned later still gets the
        // direct touch calls.
        if (ScrollItemController != null)
            RegisterObserver(ScrollItemController);
    }

    protected override void OnStart()
    {
        if (AssignedCamera == null)
            AssignedCamera = CameraManager.Instance.GUICamera;
        _collider = Get<Collider>();
        RegisterTouchComponent();
    }

    public virtual void RegisterTouchComponent()
    {
        // The settings are copied into the handler here, so a later change needs a new
        // registration. Call UnregisterTouchComponent first, as an existing component is not
        // disposed here.
        TouchComponent = new TouchableComponent(this, false);
        TouchComponent.RegisterTouchComponent(ScrollItemController == null ? TouchPriority.Lowest : ScrollItemController.TouchPriority);
        var handler = TouchComponent.TouchHandler;
        handler.HandleMultipleTouch = HandleMutipleTouch;
        handler.ShouldCancelPreviousTouches = CancelPreviousTouches;
    }

    public virtual void UnregisterTouchComponent()
    {
        TouchComponent?.Dispose();
        // Cleared so that a repeated call, or CancelTouches afterwards, does nothing.
        TouchComponent = null;
    }

    public void CancelTouches() => TouchComponent?.TouchHandler.CancelAllTouches();

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        UnregisterTouchComponent();
        ScrollItemController = null;
        AssignedCamera = null;
    }

    Vector3 PointOf(TouchEvent evt, float depth = 0) => AssignedCamera!.ScreenToWorld(new Vector3(evt.Position.X, evt.Position.Y, depth));

    public virtual bool OnTouchBegan(TouchEvent evt)
    {
        // Declines the touch while an item is being dragged, or when there is no camera,
        // controller or place to scroll.
        if (
            ScrollItemController == null
            || AssignedCamera == null
            || ScrollItemController.IsItemContainerDragged
            || ScrollItemController.ItemContainers.Count == 0
        )
            return false;
        (TouchState, TouchSubState, LastTouchedPosition, DragPositionOffset) = (
            ScrollTouchStates.TouchStart,
            ScrollTouchSubStates.TouchFail,
            PointOf(evt),
            Transform.Position
        );
        // Must precede the next line, which uses its Z as the depth of the touched point.
        ScreenPoint = AssignedCamera.WorldToScreen(Transform.Position);
        OffSet = Transform.Position - PointOf(evt, ScreenPoint.Z);
        return ScrollItemController.OnTouchStart(this);
    }

    public virtual void OnTouchMoved(TouchEvent evt)
    {
        // An item drag takes over from the scroll. With the sub state at TouchFail, the end of
        // this touch is not handled as a scroll.
        if (ScrollItemController != null && ScrollItemController.IsItemContainerDragged)
        {
            TouchSubState = ScrollTouchSubStates.TouchFail;
            ScrollItemController.OnTouchMoved(this);
            return;
        }
        if (AssignedCamera == null)
            return;
        // Start plus travel times TouchFactor, plus the grip offset. With offset 5, start 100,
        // finger at 130 and factor 2 this gives 5 + 100 + 60 = 165. Z stays that of the area.
        DragPositionOffset = (OffSet + LastTouchedPosition + (PointOf(evt, ScreenPoint.Z) - LastTouchedPosition) * TouchFactor) with
        {
            Z = Transform.Position.Z,
        };
        // After leaving the band, further moves stop here even if the finger returns, though the
        // drag position above is still updated.
        if (ScrollItemController == null || TouchSubState == ScrollTouchSubStates.TouchOutside)
            return;
        if (DraggingOutsideCancels && !IsTouchInsideCollider(evt))
        {
            TouchSubState = ScrollTouchSubStates.TouchOutside;
            ScrollItemController.OnTouchMoved(this);
            return;
        }
        // Taken at depth 0, like LastTouchedPosition, so that the two can be compared.
        var way = PointOf(evt) - LastTouchedPosition;
        bool isVertical = ScrollItemController.IsVertical;
        if (
            (isVertical ? way.Y : way.X) == 0
            || MathF.Sqrt(way.X * way.X + way.Y * way.Y) <= (isVertical ? DragDeltaTolerance.Y : DragDeltaTolerance.X)
        )
            return;
        TouchState = ScrollTouchStates.TouchMove;
        TouchSubState = ScrollTouchSubStates.TouchScroll;
        ScrollItemController.OnTouchMoved(this);
    }

    public virtual void OnTouchEnded(TouchEvent evt)
    {
        // The sub state is left alone until the controller has been called, because OnTouchEnd
        // uses it to tell a scroll from a cancel. Both states are reset only afterwards.
        TouchState = ScrollTouchStates.TouchEnd;
        ScrollItemController.Live?.OnTouchEnd(this);
        TouchState = ScrollTouchStates.TouchFail;
        TouchSubState = ScrollTouchSubStates.TouchFail;
    }

    /// <summary>Whether it is over the tray's band; along the tray it may go as far as it likes.</summary>
    protected virtual bool IsTouchInsideCollider(TouchEvent evt)
    {
        // Without a collider there is no band to leave, so the finger always counts as inside.
        if (_collider is null)
            return true;
        var bounds = _collider.Bounds;
        // Compared in screen coordinates and only across the tray: X for a vertical one, Y for a
        // horizontal one. Points exactly on an edge are inside.
        var (from, to) = (AssignedCamera!.WorldToScreen(bounds.Min), AssignedCamera.WorldToScreen(bounds.Max));
        return ScrollItemController!.IsVertical
            ? evt.Position.X >= from.X && evt.Position.X <= to.X
            : evt.Position.Y >= from.Y && evt.Position.Y <= to.Y;
    }
}
