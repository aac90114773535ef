/*
 * Observes a list of toggles and, when one reports ButtonFire, sets the others off and passes its
 * UIButtonID on to the group's own observers.
 */
using Corvel.TouchInput;

namespace Corvel.UI.Components;

/// <summary>Toggles of which always one is on.</summary>
public class ToggleButtonGroup : Subject, IObserver
{
    public List<UIToggleButton> ToggleButtons = [];
    public int Priority { get; set; }

    protected override void OnStart()
    {
        foreach (var toggle in ToggleButtons)
            toggle.Live?.RegisterObserver(this);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        foreach (var toggle in ToggleButtons)
            toggle.Live?.UnregisterObserver(this);
        ToggleButtons = [];
    }

    public virtual void SetActiveButton(int id)
    {
        // SetButtonOn sends no notification, so this does not lead back into OnNotify. Toggles
        // that share the id go on together.
        foreach (var toggle in ToggleButtons)
            if (toggle != null)
                toggle.SetButtonOn(toggle.UIButtonID == id);
    }

    public virtual void OnNotify(ISubject subject, object? argument)
    {
        if (subject is not UIToggleButton toggle || argument is not ButtonComponentState.ButtonFire)
            return;
        // A tap on the toggle that was on has just turned it off; this turns it on again.
        SetActiveButton(toggle.UIButtonID);
        NotifyObservers(toggle.UIButtonID);
    }
}
