namespace Corvel.QZB.Hints;

/// <summary>Tilt, then touch, then again.</summary>
public class TiltHintObject : Component
{
    public enum Step
    {
        TiltHint,
        FirstPause,
        TouchHint,
        SecondPause,
    }

    const float TiltHintDuration = 1.48f;
    const float TouchHintDuration = 3.25f;

    [Authored]
    SceneObject? _touchHintAnimation;

    [Authored]
    SceneObject? _tiltHintAnimation;

    [Authored]
    float _pauseLength = 1;

    float _time;
    Step _currentStep;

    protected override void OnStart()
    {
        if (_tiltHintAnimation != null && _touchHintAnimation != null)
            _tiltHintAnimation.Transform.Position = _touchHintAnimation.Transform.LocalPosition;
    }

    protected override void OnEnabled() => Go(Step.TiltHint);

    void Go(Step step)
    {
        _currentStep = step;
        _time = 0;
        _tiltHintAnimation.Live?.Active = step == Step.TiltHint;
        _touchHintAnimation.Live?.Active = step == Step.TouchHint;
    }

    protected override void OnFrame()
    {
        _time += Time.Delta;
        float length = _currentStep switch
        {
            Step.TiltHint => TiltHintDuration,
            Step.TouchHint => TouchHintDuration,
            _ => _pauseLength,
        };
        if (_time >= length)
            Go((Step)(((int)_currentStep + 1) % 4));
    }
}
