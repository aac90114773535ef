using Corvel.QZB.Inputs;

namespace Corvel.QZB.UI;

/// <summary>Nothing else can be touched once its button was used, until the button is gone with its screen.</summary>
public class StopInputButtonEffect : CUIButtonEffect
{
    [Authored]
    bool _shouldCancelTouches;

    IInputService? _inputService = CoreServices.Get<IInputService>();
    string _lockerID = "";

    public bool SkipInputDisabling { get; set; }

    protected override void OnWake()
    {
        base.OnWake();
        _inputService = CoreServices.Get<IInputService>();
        _lockerID = Name + "_StopInputButtonEffect";
    }

    protected override void OnButtonReleased(ICUIButton button)
    {
        base.OnButtonReleased(button);
        if (_inputService is null || SkipInputDisabling)
            return;
        if (_shouldCancelTouches)
            _inputService.ClearInput();
        else
            _inputService.SetInputEnabled(false, _lockerID);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _inputService?.SetInputEnabled(true, _lockerID);
    }
}
