/*
 * Turns finger events into button calls on its owner. A press goes down at once, changes between
 * down and up as claimed fingers slide on and off, and is settled when the last finger on the
 * button lifts: fire if it is still over the owner, otherwise cancel.
 */
namespace Corvel.TouchInput;

public interface IButton
{
    bool OnButtonDown();
    void OnButtonUp();
    void OnButtonFire();
    void OnButtonCancel();
}

public enum ButtonComponentState
{
    ButtonIdle,
    ButtonDown,
    ButtonUp,
    ButtonCancel,
    ButtonFire,
}

public sealed class ButtonComponent : BaseTouchComponent
{
    public ButtonComponentState CurrentButtonState;

    /// <summary>How far a finger may slide before the press is over; 0 is as far as it likes.</summary>
    public float CancelThreshold;
    readonly IButton ButtonObj;
    Vector2 FingerBeginPosition;

    public ButtonComponent(IButton owner)
        : base(owner as Component)
    {
        ButtonObj = owner;
        TouchHandler.SwallowsTouches = true;
    }

    public override bool FingerBegin(TouchEvent evt)
    {
        FingerBeginPosition = evt.Position;
        return ButtonObj.OnButtonDown();
    }

    public override void FingerMove(TouchEvent evt)
    {
        if (CancelThreshold > 0 && Vector2.Distance(FingerBeginPosition, evt.Position) >= CancelThreshold)
            TouchHandler.CancelAllTouches();
        // One claimed finger over the button is enough to keep it down. OnButtonDown is repeated
        // on each such move, so it must bear that.
        foreach (int id in TouchHandler.Claims.Keys)
        {
            if (!IsUnder(id))
                continue;
            ButtonObj.OnButtonDown();
            return;
        }
        ButtonObj.OnButtonUp();
    }

    public override void FingerEnd(TouchEvent evt)
    {
        // While another finger still rests on the button, lifting this one decides nothing.
        foreach (int id in TouchHandler.Claims.Keys)
            if (id != evt.FingerId && IsUnder(id))
                return;
        if (IsUnder(evt.FingerId))
            ButtonObj.OnButtonFire();
        else
            ButtonObj.OnButtonCancel();
    }

    public override void FingerCancel(TouchEvent evt) => ButtonObj.OnButtonCancel();
}
