using Corvel.QZB.Inputs;

namespace Corvel.QZB.UI;

/// <summary>Nothing else can be touched once its button was used, until the button is gone with its screen.</summary>
public class StopInputButtonEffect : CUIButtonEffect
{
    [Authored]
    bool _shouldCancelTouches;

    InputLock? _lock;

    public bool SkipInputDisabling { get; set; }

    protected override void OnWake()
    {
        base.OnWake();
        _lock = new InputLock(Name + "_StopInputButtonEffect");
    }

    protected override void OnButtonReleased(ICUIButton button)
    {
        base.OnButtonReleased(button);
        if (SkipInputDisabling)
            return;
        if (_shouldCancelTouches)
            CoreServices.Get<IInputService>()?.ClearInput();
        else
            _lock?.IsOn = true;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _lock?.IsOn = false;
    }
}
