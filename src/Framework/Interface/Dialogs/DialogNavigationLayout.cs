/*
 * Links the buttons of a message box among themselves through their group, then ties them to the
 * close button, down to the nearest one and up from each.
 */
using Corvel.UI.Navigation;

namespace Corvel.UI.Dialogs;

/// <summary>From every button of a message box the up key leads to its close button.</summary>
public class DialogNavigationLayout : NavigationLayout
{
    [Authored]
    NavigationGroup? _buttonNavigationGroup;

    [Authored]
    WidgetControl? _closeButton;

    public override void UpdateNavigationLinks()
    {
        if (_buttonNavigationGroup == null)
            return;
        // Runs first, since the Up links written below must outlast what the group sets.
        _buttonNavigationGroup.UpdateNavigationLinks();
        if (_closeButton == null)
            return;
        var buttons = _buttonNavigationGroup.Selectables;
        _closeButton.Navigation = _closeButton.Navigation with
        {
            Mode = NavigationMode.Explicit,
            Down = _closeButton.FindNearestSelectable(buttons),
        };
        foreach (var button in buttons)
            button.Navigation = button.Navigation with { Up = _closeButton };
    }
}
