using Corvel.CorvelNetwork;

namespace Corvel.QZB.Inputs;

/// <summary>While a tap on the hub button is on its way, no other touch changes the game.</summary>
public class CNButtonInputComponent : Component
{
    public const string LockID = "CNButtonInputComponent";

    CorvelNetworkHubButtonUI? _buttonUI;
    readonly InputLock _lock = new(LockID);

    protected override void OnWake()
    {
        _buttonUI = Get<CorvelNetworkHubButtonUI>();
        _buttonUI?.ButtonFiredResponse += DisableInput;
        CorvelNetworkHubButtonManager.Instance.AttemptEnded += EnableInput;
    }

    protected override void OnDestroyed()
    {
        _buttonUI?.ButtonFiredResponse -= DisableInput;
        CorvelNetworkHubButtonManager.Present?.AttemptEnded -= EnableInput;
        EnableInput();
    }

    public void DisableInput() => _lock.IsOn = true;

    public void EnableInput() => _lock.IsOn = false;
}
