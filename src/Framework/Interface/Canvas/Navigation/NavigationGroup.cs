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

/// <summary>Keeps the links of a screen right whenever its canvas was laid out anew.</summary>
public abstract class NavigationLayout : Component
{
    protected CanvasElementEvents? CanvasElementEvents;

    protected override void OnDestroyed()
    {
        if (CanvasElementEvents is null)
            return;
        CanvasElementEvents.LayoutCompleted -= UpdateNavigationLinks;
        CanvasElementEvents.Rebuilt -= UpdateNavigationLinks;
    }

    public abstract void UpdateNavigationLinks();

    /// <summary>Starts the layout of a screen that has one.</summary>
    public static void InitializeIn(Component screen)
    {
        if (screen.GetInChildren<NavigationLayout>() is { } layout && layout.Get<CanvasElementEvents>() is { } events)
            layout.Initialize(events);
    }

    public virtual void Initialize(CanvasElementEvents canvasElementEvents)
    {
        CanvasElementEvents = canvasElementEvents;
        UpdateNavigationLinks();
        canvasElementEvents.LayoutCompleted += UpdateNavigationLinks;
        canvasElementEvents.Rebuilt += UpdateNavigationLinks;
    }
}

/// <summary>A screen that begins with nothing selected.</summary>
public class InitializeFirstSelected : Component
{
    [Authored(Find = FindIn.Self)]
    WidgetEvents? _eventSystem;

    protected override void OnWake()
    {
        if (_eventSystem == null)
            return;
        _eventSystem.FirstSelected = null;
        CUIEventSystem.SetSelectedGameObject(null);
    }
}
