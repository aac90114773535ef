/*
 * Declares a registry of interface elements and screen space reservations, through which callers
 * show and hide elements singly, in groups or all together without knowing the class that holds
 * them.
 */
namespace Corvel.UI;

public interface IUIService
{
    void Add(IUIElement element);
    void Add(IScreenSpaceReservation reservation);
    IUIElement? Get(string id);
    IReadOnlyList<IUIElement> GetAllRegisteredElements();
    IReadOnlyCollection<IScreenSpaceReservation> GetScreenSpaceReservations();
    void Hide(IUIElement element);
    void Hide(IEnumerable<IUIElement> elements);
    void HideAll();
    void HideAllExcept(IEnumerable<IUIElement> exceptions);
    void Remove(IUIElement element);
    void Remove(IScreenSpaceReservation reservation);
    void Show(IUIElement element);
    void Show(IEnumerable<IUIElement> elements);
    void ShowAll();
}
