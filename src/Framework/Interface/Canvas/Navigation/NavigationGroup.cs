namespace Corvel.UI.Navigation;

/// <summary>Links each control below it with its neighbours, for arrow keys and game controllers.</summary>
public class NavigationGroup : Component
{
    public WidgetControl[] Selectables { get; set; } = [];

    protected override void OnWake() => UpdateChildSelectables();

    public void UpdateChildSelectables() => Selectables = [.. GetAllInChildren<WidgetControl>(true)];

    public void UpdateNavigationLinks()
    {
        UpdateChildSelectables();
        foreach (var control in Selectables)
            if (control.Navigation.Mode != NavigationMode.None)
                control.Navigation = new Engine.Navigation
                {
                    Mode = NavigationMode.Explicit,
                    Up = control.FindSelectableOnUp(Selectables),
                    Down = control.FindSelectableOnDown(Selectables),
                    Left = control.FindSelectableOnLeft(Selectables),
                    Right = control.FindSelectableOnRight(Selectables),
                };
    }
}
