namespace Corvel.UI;

/// <summary>Tells when the canvas has laid out and drawn its object.</summary>
[Needs(typeof(WidgetRect))]
public class CanvasElementEvents : Component, ILayoutUpdate
{
    public event Action? GraphicUpdateCompleted;
    public event Action? LayoutCompleted;
    public event Action? Rebuilt;

    protected override void OnEnabled() => Layout.Register(this);

    protected override void OnDisabled() => Layout.Unregister(this);

    public void ForceRebuild()
    {
        if (Transform is WidgetRect rect)
            Layout.Now(rect);
        Layout.Register(this);
    }

    void ILayoutUpdate.OnLayout(LayoutPhase phase) => Rebuild(phase);

    void ILayoutUpdate.GraphicComplete() => GraphicUpdateComplete();

    public virtual void Rebuild(LayoutPhase phase) => Rebuilt?.Invoke();

    public virtual void LayoutComplete() => LayoutCompleted?.Invoke();

    public virtual void GraphicUpdateComplete() => GraphicUpdateCompleted?.Invoke();
}
