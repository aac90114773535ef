/*
 * Listens to the toggles added to it and raises ActiveToggleChanged when the first active one
 * differs from the last one reported. The event carries null when none is on.
 */
namespace Corvel.UI;

/// <summary>Tells which of its toggles is on.</summary>
public class CUIToggleGroup : WidgetToggleGroup
{
    readonly List<WidgetToggle> _toggles = [];
    WidgetToggle? _selectedToggle;

    public event Action<WidgetToggle?>? ActiveToggleChanged;

    public void AddToggle(WidgetToggle? toggle)
    {
        // A second entry would add the handler twice.
        if (toggle == null || _toggles.Contains(toggle))
            return;
        toggle.Group = this;
        toggle.Changed.Add(OnToggleChanged);
        _toggles.Add(toggle);
    }

    public void RemoveToggle(WidgetToggle? toggle)
    {
        if (toggle is null || !_toggles.Remove(toggle))
            return;
        toggle.Group = null;
        toggle.Changed.Remove(OnToggleChanged);
    }

    public WidgetToggle? GetActiveToggle() => ActiveToggles.FirstOrDefault();

    void OnToggleChanged()
    {
        var active = GetActiveToggle();
        // Several toggles may fire in one switch; a call that finds the same active toggle again
        // is dropped.
        if (ReferenceEquals(active, _selectedToggle))
            return;
        OnActiveToggleChanged(_selectedToggle = active);
    }

    public void OnActiveToggleChanged(WidgetToggle? toggle) => ActiveToggleChanged?.Invoke(toggle);
}
