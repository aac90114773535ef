/*
 * Drags its owner in world space at the screen depth it had when the finger came down. FingerBegin
 * stores that depth and the offset between owner and finger, and FingerMove relies on both. The
 * owner hears of the touch through ITouchable and can refuse it at the start.
 */
namespace Corvel.TouchInput;

public enum DragAxis
{
    XAxis,
    YAxis,
    ZAxis,
    XyAxis,
    XzAxis,
    YzAxis,
    AllAxis,
}

/// <summary>Moves its owner along with the finger.</summary>
public sealed class DraggableComponent : BaseTouchComponent
{
    readonly Camera? AssignedCamera;
    readonly ITouchable? DraggableObj;
    Vector3 _offSet;
    Vector3 _screenPoint;

    public DraggableComponent(ITouchable owner, Camera? camera = null)
        : base(owner as Component)
    {
        DraggableObj = owner;
        AssignedCamera = camera ?? Camera.Main;
        TouchHandler.SwallowsTouches = true;
        TouchHandler.KeepsFirstTouch = true;
    }

    public DragAxis Axis { get; set; } = DragAxis.AllAxis;
    bool HasX => Axis is DragAxis.XAxis or DragAxis.XyAxis or DragAxis.XzAxis or DragAxis.AllAxis;
    bool HasY => Axis is DragAxis.YAxis or DragAxis.XyAxis or DragAxis.YzAxis or DragAxis.AllAxis;
    bool HasZ => Axis is DragAxis.ZAxis or DragAxis.XzAxis or DragAxis.YzAxis or DragAxis.AllAxis;

    /// <summary>
    /// Zeroes the axes that are not dragged, so the offset alone supplies them.
    /// </summary>
    Vector3 Along(Vector3 v) => new(HasX ? v.X : 0, HasY ? v.Y : 0, HasZ ? v.Z : 0);

    public override bool FingerBegin(TouchEvent evt)
    {
        // The offer comes before the position is read, so a move made by OnTouchBegan is included
        // in the offset.
        if (Owner == null || DraggableObj is null || AssignedCamera == null || !Offer(DraggableObj, evt))
            return false;
        var position = Owner.Transform.Position;
        _screenPoint = AssignedCamera.WorldToScreen(position);
        // On XAxis, an owner at (5, 2, 0) and a finger at (3, 7, 0) give (2, 2, 0); a finger at
        // (4, 9, 0) then puts it at (6, 2, 0).
        _offSet = position - Along(AssignedCamera.ScreenToWorld(new Vector3(evt.Position.X, evt.Position.Y, _screenPoint.Z)));
        return true;
    }

    public override void FingerMove(TouchEvent evt)
    {
        if (Owner == null || AssignedCamera == null)
            return;
        Owner.Transform.Position =
            _offSet + Along(AssignedCamera.ScreenToWorld(new Vector3(evt.Position.X, evt.Position.Y, _screenPoint.Z)));
        // Not null here, as FingerBegin refuses without it. The owner has already moved when it
        // hears this.
        DraggableObj!.OnTouchMoved(evt);
    }

    public override void FingerEnd(TouchEvent evt) => End(DraggableObj, evt);

    public override void FingerCancel(TouchEvent evt) => End(DraggableObj, evt);
}
