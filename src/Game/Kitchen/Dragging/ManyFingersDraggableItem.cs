namespace Corvel.QZB;

/// <summary>One held by several fingers is let go with the last of them.</summary>
public abstract class ManyFingersDraggableItem : DraggableItem
{
    int _numberOfTouches;
    FlatBox? _draggableCollider;

    public FlatBox? DraggableCollider => _draggableCollider ??= IsDestroyed ? null : Get<FlatBox>();

    public void EnableTouchComponent()
    {
        if (DraggableCollider is { } own)
            own.Enabled = true;
    }

    public void DisableTouchComponent()
    {
        if (DraggableCollider is { } own)
            own.Enabled = false;
    }

    public override bool OnTouchBegan(TouchEvent evt)
    {
        if (!base.OnTouchBegan(evt))
            return false;
        _numberOfTouches++;
        return true;
    }

    public override void OnTouchEnded(TouchEvent evt)
    {
        bool isLast = _numberOfTouches <= 1;
        _numberOfTouches = Math.Max(0, _numberOfTouches - 1);
        if (isLast)
            base.OnTouchEnded(evt);
    }
}
