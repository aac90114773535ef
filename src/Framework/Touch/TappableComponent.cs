/*
 * Reports a tap when the finger comes down, without waiting for it to lift. The answer of OnTapped
 * decides whether FingerBegin accepts the finger; what the finger does afterwards is ignored.
 */
namespace Corvel.TouchInput;

public interface ITappable
{
    bool OnTapped(TouchEvent evt);
}

public sealed class TappableComponent : BaseTouchComponent
{
    readonly ITappable TappableObj;

    public TappableComponent(Component owner)
        : base(owner)
    {
        TappableObj =
            owner as ITappable
            ?? throw new ArgumentException("The object must implement the tappable interface to use a TappableComponent.");
        TouchHandler.SwallowsTouches = true;
    }

    public override bool FingerBegin(TouchEvent evt) => TappableObj.OnTapped(evt);

    public override void FingerMove(TouchEvent evt) { }

    public override void FingerEnd(TouchEvent evt) { }

    public override void FingerCancel(TouchEvent evt) { }
}
