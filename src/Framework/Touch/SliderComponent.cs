/*
 * Passes a finger on to its owner, which does all the moving itself. Offer lets the owner refuse,
 * and End reports a lift or a cancel alike, once for each accepted finger.
 */
namespace Corvel.TouchInput;

public sealed class SliderComponent : BaseTouchComponent
{
    readonly ITouchable DraggableObj;

    public SliderComponent(Component owner)
        : base(owner)
    {
        // Checked here so that an unsuitable owner fails at construction.
        DraggableObj =
            owner as ITouchable
            ?? throw new ArgumentException("The owner must implement the touchable interface to use a SliderComponent.");
        TouchHandler.SwallowsTouches = true;
        TouchHandler.KeepsFirstTouch = true;
    }

    public override bool FingerBegin(TouchEvent evt) => Offer(DraggableObj, evt);

    public override void FingerMove(TouchEvent evt) => DraggableObj.OnTouchMoved(evt);

    public override void FingerEnd(TouchEvent evt) => End(DraggableObj, evt);

    public override void FingerCancel(TouchEvent evt) => End(DraggableObj, evt);
}
