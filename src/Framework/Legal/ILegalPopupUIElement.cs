namespace Corvel.Legal;

/// <summary>Shows one link of the notice.</summary>
public interface ILegalPopupUIElement
{
    void Setup(PopupItem item);
}
