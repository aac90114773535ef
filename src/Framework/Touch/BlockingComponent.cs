/*
 * Claims each finger offered to it by answering true, then ignores its moves and its end, so the
 * owner needs no touch code.
 */
namespace Corvel.TouchInput;

public sealed class BlockingComponent : BaseTouchComponent
{
    public BlockingComponent(Component owner)
        : base(owner)
    {
        TouchHandler.SwallowsTouches = true;
        TouchHandler.HandleMultipleTouch = true;
    }

    public override bool FingerBegin(TouchEvent evt) => true;

    public override void FingerMove(TouchEvent evt) { }

    public override void FingerEnd(TouchEvent evt) { }

    public override void FingerCancel(TouchEvent evt) { }
}
