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
        CorvelNetworkHubButtonManager.Present?.CorvelNetworkHubButtonStatusChanged -= OnOnCorvelNetworkHubButtonStatusChanged;
        _running?.StopTransition();
    }

    /// <summary>What was told before only shows from now on.</summary>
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
                ReturnToOriginalPosition();
                break;
            case Status.SLIDING_OUT:
                OnCNButtonSlideOut();
                break;
            default:
                AdaptLayoutToCorvelNetworkButton();
                break;
        }
    }

    public void AdaptLayoutToCorvelNetworkButton() => SetAvailable(true, _transitionOnCNActive);

    public void ReturnToOriginalPosition() => SetAvailable(false, _transitionOnCNInactive);

    public void OnCNButtonSlideOut() => SetAvailable(false, _transitionOnCNSlideOut);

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
