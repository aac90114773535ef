/*
 * Links the close button with the key groups of a gate that are active in the scene. Each group
 * first builds its own links, then the close button gets its nearest key as Down.
 */
using Corvel.UI.Navigation;

namespace Corvel.AgeGates;

/// <summary>From the upper keys of a gate the up key leads to its close button.</summary>
public class AgeGateNavigationLayout : NavigationLayout
{
    [Authored]
    NavigationGroup?[] _navigationGroups = [];

    [Authored]
    WidgetControl? _closeButton;

    public override void UpdateNavigationLinks()
    {
        foreach (var group in _navigationGroups)
        {
            if (group == null || !group.Owner.ActiveInScene)
                continue;
            group.UpdateNavigationLinks();
            if (_closeButton == null)
                continue;
            _closeButton.Navigation = _closeButton.Navigation with
            {
                Mode = NavigationMode.Explicit,
                Down = _closeButton.FindNearestSelectable(group.Selectables),
            };
            // Only free Up links are taken, so keys with a neighbour above keep it. This relies on
            // the group's own links having been built first.
            foreach (var key in group.Selectables)
                if (key.Navigation.Up == null)
                    key.Navigation = key.Navigation with { Up = _closeButton };
        }
    }
}
