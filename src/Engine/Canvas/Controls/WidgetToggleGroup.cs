/*
 * Keeps the list of registered toggles and holds them to one by writing `IsOn`, whose setter calls
 * back into the group through `IsOnlyOne` and `SwitchOthersOff`.
 */
namespace Corvel.Engine;

/// <summary>Of its toggles one at most is on.</summary>
public class WidgetToggleGroup : Component
{
    readonly List<WidgetToggle> toggles = [];

    public bool MayAllBeOff;

    /// <summary>In order of registering.</summary>
    public IEnumerable<WidgetToggle> ActiveToggles => toggles.Where(t => t.IsOn);

    public void Register(WidgetToggle toggle)
    {
        if (toggles.Contains(toggle))
            return;
        toggles.Add(toggle);
        // A toggle that arrives switched on wins over the one that was on before.
        if (toggle.IsOn)
            SwitchOthersOff(toggle);
    }

    public void Unregister(WidgetToggle toggle) => toggles.Remove(toggle);

    public void SetAllOff()
    {
        bool before = MayAllBeOff;
        // Lifted for the loop, or the last toggle that is on would refuse to go off.
        MayAllBeOff = true;
        foreach (var toggle in toggles.ToArray())
            toggle.IsOn = false;
        MayAllBeOff = before;
    }

    internal bool IsOnlyOne(WidgetToggle toggle) => toggles.TrueForAll(t => ReferenceEquals(t, toggle) || !t.IsOn);

    internal void SwitchOthersOff(WidgetToggle toggle)
    {
        // Loops over a copy, since a listener of `Changed` may register or unregister toggles
        // meanwhile.
        foreach (var other in toggles.ToArray())
            if (!ReferenceEquals(other, toggle))
                other.IsOn = false;
    }
}
