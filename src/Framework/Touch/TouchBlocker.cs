namespace Corvel.TouchInput;

/// <summary>Keeps fingers from what lies behind.</summary>
public class TouchBlocker : Component
{
    [Authored]
    public TouchPriority Priority = TouchPriority.Interface6;

    /// <summary>It is only there for a moment: a finger on it then has what lies behind.</summary>
    public bool KeepsFingersWaiting;

    BlockingComponent? BlockingComponent;
    bool _isBlocking = true;

    /// <summary>When off, fingers pass.</summary>
    public bool IsBlocking
    {
        get => _isBlocking;
        set
        {
            _isBlocking = value;
            BlockingComponent?.TouchHandler.IsEnabled = value;
        }
    }

    protected override void OnStart()
    {
        BlockingComponent = new BlockingComponent(this);
        BlockingComponent.TouchHandler.IsEnabled = _isBlocking;
        BlockingComponent.TouchHandler.KeepsFingersWaiting = KeepsFingersWaiting;
        BlockingComponent.RegisterTouchComponent(Priority);
    }
}
