/*
 * Joins the controls of several navigation groups into one vertical chain. A rebuild keeps the
 * authored groups that are alive and active, lets them link their own controls, then fills the
 * directions that are still empty. Opening or closing an expandable element starts a rebuild,
 * because it can change which groups are active.
 */
using Corvel.UI;
using Corvel.UI.Navigation;

namespace Corvel.Settings;

/// <summary>Arrow keys lead from each group of controls to the next one, past groups that are closed.</summary>
public class CorvelSettingsNavigationLayout : NavigationLayout
{
    [Authored]
    NavigationGroup[] _navigationGroups = [];

    [Authored]
    WidgetControl? _leftSelectable;

    [Authored]
    WidgetControl? _rightSelectable;

    readonly List<NavigationGroup> _activeGroups = [];
    CUIExpandableLayoutElement[] _expandableElements = [];

    public override void Initialize(CanvasElementEvents canvasElementEvents)
    {
        base.Initialize(canvasElementEvents);
        // Gathered once and kept, so OnDestroyed unsubscribes from exactly the elements subscribed
        // to here.
        _expandableElements = [.. GetAllInChildren<CUIExpandableLayoutElement>()];
        foreach (var element in _expandableElements)
        {
            element.Opened += UpdateNavigationLinks;
            element.Closed += UpdateNavigationLinks;
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        foreach (var element in _expandableElements)
        {
            element.Opened -= UpdateNavigationLinks;
            element.Closed -= UpdateNavigationLinks;
        }
    }

    public override void UpdateNavigationLinks()
    {
        _activeGroups.Clear();
        foreach (var group in _navigationGroups)
            if (group is { IsDestroyed: false, Owner.Active: true })
                _activeGroups.Add(group);
        // This must run before the loop below, which only fills empty links and so lets a group's
        // own links win.
        foreach (var group in _activeGroups)
            group.UpdateNavigationLinks();
        for (int i = 0; i < _activeGroups.Count; i++)
            foreach (var control in _activeGroups[i].Selectables)
            {
                var links = control.Navigation.Clone();
                // With three active groups, the first gets only Down links, the second both, and
                // the last only Up links.
                if (i > 0 && links.Up == null)
                    links.Up = control.FindNearestSelectable(_activeGroups[i - 1].Selectables);
                if (i < _activeGroups.Count - 1 && links.Down == null)
                    links.Down = control.FindNearestSelectable(_activeGroups[i + 1].Selectables);
                if (links.Left == null)
                    links.Left = _leftSelectable;
                if (links.Right == null)
                    links.Right = _rightSelectable;
                control.Navigation = links;
            }
    }
}
