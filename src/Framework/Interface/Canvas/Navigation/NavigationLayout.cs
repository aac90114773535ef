namespace Corvel.UI.Navigation;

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
