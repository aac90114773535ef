namespace Corvel.UI;

/// <summary>Answers only presses that began on it in this very frame, not those that a screen below has left over.</summary>
public class CUIButtonAds : CUIButton
{
    bool _wasButtonPressed;

    static bool DidPointerGoDown => Inputs.FingerCount > 0 && Inputs.GetFinger(0).Phase == FingerPhase.Began;

    public override void OnPressed(PointerEvent e)
    {
        _wasButtonPressed = DidPointerGoDown;
        if (_wasButtonPressed)
            base.OnPressed(e);
    }

    public override void OnReleased(PointerEvent e)
    {
        if (_wasButtonPressed)
            base.OnReleased(e);
    }

    public override void OnClicked(PointerEvent e)
    {
        if (_wasButtonPressed)
            base.OnClicked(e);
    }

    public override void OnPointerLeft(PointerEvent e)
    {
        if (_wasButtonPressed)
            base.OnPointerLeft(e);
    }

    public override void OnPointerEntered(PointerEvent e)
    {
        if (_wasButtonPressed || DidPointerGoDown)
            base.OnPointerEntered(e);
    }
}
