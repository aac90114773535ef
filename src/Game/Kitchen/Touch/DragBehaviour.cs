/*
 * Moves the thing with the finger, keeping the gap between them that OnTouchBegan measured, so
 * that it does not jump to the touch point. With an axis lock the other coordinate stays as it is.
 */
namespace Corvel.QZB;

/// <summary>The thing follows the finger.</summary>
public class DragBehaviour(TouchController controller) : TouchBehaviour(controller)
{
    bool m_IsDraggable = true;
    public bool IsDraggable
    {
        get => m_IsDraggable;
        set => m_IsDraggable = value;
    }

    public override bool OnTouchBegan(TouchEvent evt)
    {
        m_DraggingOffset = TouchPoints.OffsetTo(Thing, TouchPoints.Of(evt));
        return base.OnTouchBegan(evt);
    }

    public override void OnTouchMoved(TouchEvent evt)
    {
        // A move without elapsed time is dropped whole, for the base class too.
        if (evt.DeltaTime <= 0)
            return;
        if (m_IsDraggable)
            Thing.Position = BakingTouchableObject.Locked(
                Thing.Position,
                TouchPoints.Of(evt) + m_DraggingOffset,
                m_LockAxis == eAxis.Y_ONLY,
                m_LockAxis == eAxis.X_ONLY
            );
        base.OnTouchMoved(evt);
    }
}
