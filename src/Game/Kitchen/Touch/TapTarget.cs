using Corvel.QZB.Hints;

namespace Corvel;

/// <summary>Takes taps while it is enabled, and reminds the child of it.</summary>
public abstract class TapTarget : Component, ITouchable
{
    [Authored]
    protected Hint? _tapHint;

    TouchableComponent? _touchableComponent;

    /// <summary>Only one hand points at a time: as long as that one awaits a tap, this one's does not.</summary>
    public TapTarget? Before { get; set; }

    protected override void OnStart()
    {
        _touchableComponent = new TouchableComponent(this, false);
        _touchableComponent.RegisterTouchComponent(TouchPriority.Interface6);
        _touchableComponent.TouchHandler.HandleMultipleTouch = true;
        _touchableComponent.TouchHandler.ShouldCancelPreviousTouches = true;
        _tapHint.Live?.ShowWhile(() => IsListening && Before.Live is not { IsListening: true });
    }

    protected void LetGo() => _touchableComponent?.TouchHandler.CancelAllTouches();

    protected abstract bool IsListening { get; }
    protected abstract void OnTapped();

    public bool OnTouchBegan(TouchEvent evt)
    {
        if (!IsListening)
            return false;
        OnTapped();
        return true;
    }

    public void OnTouchMoved(TouchEvent evt) { }

    public void OnTouchEnded(TouchEvent evt) { }
}
