/*
 * Passes pauses on to the InterpolationAnimation found on waking, and lifts them on resume only if
 * this handler had paused it, so a resume without such a pause does nothing.
 */
namespace Corvel.Animations.Interpolation;

public sealed class InterpolationAnimationPauseHandler : PausableBehaviour
{
    InterpolationAnimation? _animation;
    bool _isPaused;

    protected override void OnWake() => _animation = Get<InterpolationAnimation>();

    protected override void OnPaused()
    {
        if (_animation == null)
            return;
        _animation.Pause(true);
        _isPaused = true;
    }

    protected override void OnResumed()
    {
        if (!_isPaused)
            return;
        _isPaused = false;
        _animation.Live?.Pause(false);
    }
}
