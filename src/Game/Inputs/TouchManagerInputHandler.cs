using Corvel.QZB.Inputs;

namespace Corvel.QZB.TouchInput;

/// <summary>Stops the scene's touches. Its own handler, which no object has, is the only one allowed meanwhile, so that nothing begins even if somebody else turns touches on.</summary>
public sealed class TouchManagerInputHandler : IInputHandler
{
    readonly TouchManager _touchManager;
    readonly TouchHandler _touchHandler = new();

    public TouchManagerInputHandler()
        : this(TouchManager.Instance) { }

    public TouchManagerInputHandler(TouchManager touchManager) =>
        _touchManager = touchManager == null ? throw new ArgumentNullException(nameof(touchManager)) : touchManager;

    public void ClearInput() => _touchManager.CancelAllTouches();

    public void SetInputEnabled(bool isEnabled)
    {
        if (!isEnabled || FlowManager.Present is not { IsHoldingTouches: true }) // else it gives them back itself
            _touchManager.SetIsHandlingTouches(isEnabled);
        if (isEnabled)
            _touchManager.RemoveFromAllowableTouches(_touchHandler);
        else
            _touchManager.AddToAllowableTouches(_touchHandler);
    }
}
