namespace Corvel.Animations.Behaviours;

/// <summary>Sets a trigger every now and then: a blink, a twitch of the tail.</summary>
public sealed class PeriodicTrigger : Component
{
    [Authored]
    AnimatorList _animators = new();

    [Authored]
    float _interval;

    [Authored]
    float _minInterval;

    [Authored]
    float _maxInterval;

    [Authored]
    AnimatorParameter _parameter = new();

    float _timeElapsed;

    protected override void OnFrame()
    {
        _timeElapsed += Time.Delta;
        if (_interval > _timeElapsed)
            return;
        _interval = Random.Range(_minInterval, _maxInterval);
        _timeElapsed = 0;
        _animators?.SetTrigger(_parameter);
    }
}
