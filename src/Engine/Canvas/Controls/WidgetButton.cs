namespace Corvel.Engine;

/// <summary>Calls its listeners when it is clicked, or by the enter key while it is selected.</summary>
public class WidgetButton : WidgetControl, IClicked, ISubmitted
{
    public AuthoredEvent Clicked = new();

    public virtual void OnClicked(PointerEvent e)
    {
        if (IsInteractable)
            Clicked.Invoke();
    }

    public virtual void OnSubmitted()
    {
        if (!IsInteractable)
            return;
        Flash();
        Clicked.Invoke();
    }
}
