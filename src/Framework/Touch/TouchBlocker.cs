namespace Corvel.TouchInput;

/// <summary>Keeps fingers from what lies behind.</summary>
public class TouchBlocker : Component
{
    [Authored]
    public TouchPriority Priority = TouchPriority.Interface6;

    BlockingComponent? BlockingComponent;

    protected override void OnStart()
    {
        BlockingComponent = new BlockingComponent(this);
        BlockingComponent.RegisterTouchComponent(Priority);
    }

    protected override void OnDestroyed()
    {
        BlockingComponent?.Dispose();
        BlockingComponent = null;
    }
}
