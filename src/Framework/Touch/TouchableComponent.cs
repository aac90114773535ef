namespace Corvel.TouchInput;

public sealed class TouchableComponent : BaseTouchComponent
{
    readonly ITouchable DraggableObj;
    TouchableComponentState TouchComponentState = TouchableComponentState.TouchCancel;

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
        TouchComponentState = TouchableComponentState.TouchBegan;
        return DraggableObj.OnTouchBegan(evt);
    }

    public override void FingerMove(TouchEvent evt)
    {
        TouchComponentState = TouchableComponentState.TouchMoved;
        DraggableObj.OnTouchMoved(evt);
    }

    public override void FingerEnd(TouchEvent evt)
    {
        if (TouchComponentState == TouchableComponentState.TouchCancel)
            return;
        TouchComponentState = TouchableComponentState.TouchEnded;
        DraggableObj.OnTouchEnded(evt);
    }

    public override void FingerCancel(TouchEvent evt)
    {
        if (TouchComponentState == TouchableComponentState.TouchEnded)
            return;
        TouchComponentState = TouchableComponentState.TouchCancel;
        DraggableObj.OnTouchEnded(evt);
    }
}
