namespace Corvel.TouchInput;

public enum TouchableComponentState
{
    TouchBegan,
    TouchMoved,
    TouchEnded,
    TouchCancel,
}

public sealed class TouchableComponent : BaseTouchComponent
{
    readonly ITouchable DraggableObj;

    public TouchableComponent(Component owner, bool swallowsTouches)
        : base(owner)
    {
        DraggableObj =
            owner as ITouchable
            ?? throw new ArgumentException($"The object must implement the draggable interface to use a TouchableComponent. {owner}");
        TouchHandler.SwallowsTouches = swallowsTouches;
    }

    public override bool FingerBegin(TouchEvent evt) => Offer(DraggableObj, evt);

    public override void FingerMove(TouchEvent evt) => DraggableObj.OnTouchMoved(evt);

    public override void FingerEnd(TouchEvent evt) => End(DraggableObj, evt);

    public override void FingerCancel(TouchEvent evt) => End(DraggableObj, evt);
}
