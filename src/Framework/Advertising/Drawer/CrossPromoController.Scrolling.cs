/*
 * Moves the icons of an idle drawer and lays the scroller out anew when sizes change.
 * ScrollByItself runs in every frame: when the idle timer has run out, StartScroll opens a short
 * span in which Accelerate brings the velocity nearer to _idleScrollSpeed. A layout asked for
 * while the drawer is not visible is kept as a flag, which OnVisible acts on.
 */
using Corvel.UI.Scrollers.Behaviours;

namespace Corvel.CorvelNetwork;

/// <summary>An open drawer with more games than fit moves slowly by itself, until a finger holds it.</summary>
public sealed partial class CrossPromoController
{
    const float ScrollTimeout = 3;
    const float AccelerationSeconds = 2;

    /// <summary>
    /// Starts full, so that the first idle frame scrolls without a wait, unless StopScrolling has
    /// zeroed it before.
    /// </summary>
    float _idleTimer = ScrollTimeout;
    float _accelerationTime;
    bool _isAccelerating;
    bool _isScrollingPaused = true;
    bool _wasScrollerReset;
    bool _resetsScrollerWhenVisible;

    /// <summary>
    /// True also stops a movement under way; false lets the idle timer count again.
    /// </summary>
    public bool PauseScrolling
    {
        get => _isScrollingPaused;
        set
        {
            _isScrollingPaused = value;
            if (value)
                StopScrolling();
        }
    }

    public void StopScrolling()
    {
        _isAccelerating = false;
        _idleTimer = 0;
        _scroller.Live?.StopScroll();
    }

    public void StartScroll()
    {
        if (_scroller is not { IsDestroyed: false, IsScrollable: true, CurrentScrollBehaviour: MomentumScrollBehaviour })
            return;
        _isAccelerating = true;
        _accelerationTime = 0;
    }

    void ScrollByItself()
    {
        if (_ui == null || _scroller == null)
            return;
        if (!_isScrollingPaused && _ui.IsVisible && _scroller is { IsScrollable: true, IsScrolling: false })
        {
            _idleTimer += Time.Delta;
            if (_idleTimer <= ScrollTimeout)
                return;
            StartScroll();
            _idleTimer = 0;
        }
        if (_isAccelerating && _scroller.CurrentScrollBehaviour is MomentumScrollBehaviour behaviour)
            Accelerate(behaviour);
    }

    void Accelerate(MomentumScrollBehaviour behaviour)
    {
        _accelerationTime += Time.Delta;
        _isAccelerating = _accelerationTime <= AccelerationSeconds && !_isScrollingPaused && _ui!.IsVisible;
        // Half of the missing speed is added per second: from 0 towards 50, a frame of 0.02
        // seconds adds 0.5.
        float velocity = behaviour.CurrentVelocity;
        behaviour.ScrollLoop(velocity + (_idleScrollSpeed - velocity) * 0.5f * Time.Delta, _idleScrollSpeed >= 0);
    }

    void OnTrayScaleChanged(float scale)
    {
        _scroller.Live?.FixedPadding = _itemPadding * scale;
        LayOutAnew();
    }

    void LayOutAnew()
    {
        if (_ui is { IsDestroyed: false, IsVisible: true })
            ResetScroller();
        else
            _resetsScrollerWhenVisible = true;
    }

    void ResetScroller()
    {
        if (_scroller == null)
            return;
        // Keeps Show from resetting again.
        _wasScrollerReset = true;
        _resetsScrollerWhenVisible = false;
        (_scroller.ScrollData ?? _scroller.InitialScrollData).Live?.RefreshComponentList();
        // Comes after the refresh, so that the reset finds the renewed list.
        _scroller.ResetScrollController();
    }
}
