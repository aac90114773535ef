namespace Corvel.TouchInput;

/// <summary>Keeps fingers from what lies behind.</summary>
public class TouchBlocker : Component
{
    [Authored]
    public TouchPriority Priority = TouchPriority.Interface6;

    BlockingComponent? BlockingComponent;
    bool isBlocking = true;

    /// <summary>When off, fingers pass.</summary>
    public bool IsBlocking
    {
        get => isBlocking;
        set
        {
            isBlocking = value;
            BlockingComponent?.TouchHandler.IsEnabled = value;
        }
    }

    protected override void OnStart()
    {
        BlockingComponent = new BlockingComponent(this);
        BlockingComponent.TouchHandler.IsEnabled = isBlocking;
        BlockingComponent.RegisterTouchComponent(Priority);
    }

    protected override void OnDestroyed()
    {
        BlockingComponent?.Dispose();
        BlockingComponent = null;
    }
}
