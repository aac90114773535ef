namespace Corvel.TouchInput;

/// <summary>Each touch that begins on the owner ends once for it, whether the finger leaves or is taken from it.</summary>
public sealed class TouchableComponent : BaseTouchComponent
{
    readonly ITouchable DraggableObj;
    readonly HashSet<int> _fingers = [];

    public TouchableComponent(Component owner, bool swallowsTouches)
        : base(owner)
    {
        DraggableObj =
            owner as ITouchable
            ?? throw new ArgumentException($"The object must implement the draggable interface to use a TouchableComponent. {owner}");
        TouchHandler.SwallowsTouches = swallowsTouches;
    }

    public override bool FingerBegin(TouchEvent evt)
    {
        _fingers.Add(evt.FingerId);
        if (DraggableObj.OnTouchBegan(evt))
            return true;
        _fingers.Remove(evt.FingerId);
        return false;
    }

    public override void FingerMove(TouchEvent evt) => DraggableObj.OnTouchMoved(evt);

    public override void FingerEnd(TouchEvent evt) => End(evt);

    public override void FingerCancel(TouchEvent evt) => End(evt);

    void End(TouchEvent evt)
    {
        if (_fingers.Remove(evt.FingerId))
            DraggableObj.OnTouchEnded(evt);
    }
}
