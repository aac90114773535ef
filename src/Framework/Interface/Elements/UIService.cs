/*
 * Keeps the registered interface elements in a list and the screen reservations in a dictionary by
 * ID, and passes show and hide calls on to the elements. How an element appears is its own affair.
 * Elements may share an ID, reservations may not, and IDs are compared without regard to case.
 * Dispose forgets both collections but hides nothing in them.
 */
namespace Corvel.UI;

public interface IShowable
{
    event Action<IShowable>? Shown;
    void Show();
}

public interface IHideable
{
    event Action<IHideable>? Hidden;
    void Hide();
}

public interface IUIElement : IHideable, IShowable
{
    string ID { get; }
}

/// <summary>A part of the screen that others keep clear of.</summary>
public interface IScreenSpaceReservation
{
    Area Area { get; }
    string ID { get; }
}

/// <summary>Interface elements by name, and the places on the screen that are taken.</summary>
public class UIService : IUIService, IDisposable
{
    readonly List<IUIElement> _elements = [];
    readonly Dictionary<string, IScreenSpaceReservation> _screenSpaceReservations = new(StringComparer.OrdinalIgnoreCase);

    public virtual void Dispose()
    {
        _elements.Clear();
        _screenSpaceReservations.Clear();
    }

    static T Given<T>(T? value, string name)
        where T : class => value ?? throw new ArgumentNullException(name);

    public virtual void Add(IUIElement element) => _elements.Add(Given(element, nameof(element)));

    /// <summary>
    /// Throws if the ID is taken; RefreshOccupiedSpace is the way to replace a reservation.
    /// </summary>
    public virtual void Add(IScreenSpaceReservation reservation) =>
        _screenSpaceReservations.Add(Given(reservation, nameof(reservation)).ID, reservation);

    public virtual IUIElement? Get(string id)
    {
        Given(id, nameof(id));
        // Reads each ID at the time of the call, so a renamed element is found by its new name; of
        // equal IDs the one added first wins.
        foreach (var element in _elements)
            if (string.Equals(element.ID, id, StringComparison.OrdinalIgnoreCase))
                return element;
        return null;
    }

    /// <summary>
    /// A copy, so an element may register or remove others while HideAll or ShowAll runs.
    /// </summary>
    public virtual IReadOnlyList<IUIElement> GetAllRegisteredElements() => [.. _elements];

    /// <summary>
    /// A live view, not a copy: later changes show in it, and adding a reservation during a loop
    /// over it makes the loop throw.
    /// </summary>
    public virtual IReadOnlyCollection<IScreenSpaceReservation> GetScreenSpaceReservations() => _screenSpaceReservations.Values;

    public virtual void Hide(IUIElement element) => Given(element, nameof(element)).Hide();

    public virtual void Hide(IEnumerable<IUIElement> elements)
    {
        foreach (var element in Given(elements, nameof(elements)))
            element.Hide();
    }

    public virtual void HideAll()
    {
        foreach (var element in GetAllRegisteredElements())
            element.Hide();
    }

    public virtual void HideAllExcept(IEnumerable<IUIElement> exceptions)
    {
        // ToList finishes the comparison before the first Hide, which may change _elements.
        foreach (var element in _elements.Except(Given(exceptions, nameof(exceptions))).ToList())
            element.Hide();
    }

    public virtual void Remove(IUIElement element) => _elements.Remove(Given(element, nameof(element)));

    /// <summary>
    /// Goes by ID alone, so it also removes another object that holds the same ID.
    /// </summary>
    public virtual void Remove(IScreenSpaceReservation reservation) =>
        _screenSpaceReservations.Remove(Given(reservation, nameof(reservation)).ID);

    public virtual void Show(IUIElement element) => Given(element, nameof(element)).Show();

    public virtual void Show(IEnumerable<IUIElement> elements)
    {
        foreach (var element in Given(elements, nameof(elements)))
            element.Show();
    }

    public virtual void ShowAll()
    {
        foreach (var element in GetAllRegisteredElements())
            element.Show();
    }

    /// <summary>Whether the name was taken; its place is now this one.</summary>
    public bool RefreshOccupiedSpace(IScreenSpaceReservation reservation)
    {
        // Only replaces: an unknown ID adds nothing and gives false, so the reservation has to be
        // added first.
        if (!_screenSpaceReservations.ContainsKey(reservation.ID))
            return false;
        _screenSpaceReservations[reservation.ID] = reservation;
        return true;
    }
}
