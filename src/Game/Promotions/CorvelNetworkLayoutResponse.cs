using Corvel.CorvelNetwork;
using Status = Corvel.CorvelNetwork.CorvelNetworkHubButtonService.CorvelNetworkHubButtonStatus;

namespace Corvel.QZB.UI;

/// <summary>Moves a part of a screen aside while the hub button is there.</summary>
public class CorvelNetworkLayoutResponse : Component
{
    [Authored]
    Transform? _responsiveRectTransform;

    [Authored]
    TransitionAsset? _transitionOnCNActive;

    [Authored]
    TransitionAsset? _transitionOnCNInactive;

    [Authored]
    TransitionAsset? _transitionOnCNSlideOut;

    TransitionAsset? _running;
    bool _isCorvelNetworkAvailable;
    bool _isShownOrShowing;

    protected override void OnStart() =>
        CorvelNetworkHubButtonManager.Instance.CorvelNetworkHubButtonStatusChanged += OnOnCorvelNetworkHubButtonStatusChanged;

    protected override void OnDestroyed()
    {
        if (!CorvelNetworkHubButtonManager.IsInstanceNull)
            CorvelNetworkHubButtonManager.Instance.CorvelNetworkHubButtonStatusChanged -= OnOnCorvelNetworkHubButtonStatusChanged;
        _running?.StopTransition();
    }

    /// <summary>From now on it moves; before, it only remembers.</summary>
    public void Show()
    {
        if (_isShownOrShowing)
            return;
        _isShownOrShowing = true;
        Play(_isCorvelNetworkAvailable ? _transitionOnCNActive : _transitionOnCNInactive);
    }

    public void OnOnCorvelNetworkHubButtonStatusChanged(Status status)
    {
        switch (status)
        {
            case Status.UNKNOWN or Status.IN_ACTIVE or Status.INTERNAL_ERROR or Status.NO_APP_ICONS_FOUND:
                break;
            case Status.HIDDEN:
                SetAvailable(false, _transitionOnCNInactive);
                break;
            case Status.SLIDING_OUT:
                SetAvailable(false, _transitionOnCNSlideOut);
                break;
            default:
                SetAvailable(true, _transitionOnCNActive);
                break;
        }
    }

    void SetAvailable(bool isAvailable, TransitionAsset? transition)
    {
        if (_isCorvelNetworkAvailable == isAvailable)
            return;
        _isCorvelNetworkAvailable = isAvailable;
        if (_isShownOrShowing)
            Play(transition);
    }

    void Play(TransitionAsset? transition)
    {
        _running?.StopTransition();
        _running = transition;
        if (transition is null)
            return;
        transition.Subject = _responsiveRectTransform;
        transition.StartTransition();
    }
}
