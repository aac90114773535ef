namespace Corvel.QZB.Hints;

/// <summary>Tilt, then touch, then again.</summary>
public class TiltHintObject : Help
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

    protected override bool IsWanted => true;
    protected override float FirstWait => 0;
    protected override float ShownTime => TiltHintDuration + TouchHintDuration + 2 * _pauseLength;

    protected override void OnWake() => Disappear();

    protected override void OnStart()
    {
        if (_tiltHintAnimation != null && _touchHintAnimation != null)
            _tiltHintAnimation.Transform.Position = _touchHintAnimation.Transform.LocalPosition;
    }

    protected override void Appear() { }

    protected override void Disappear() => Show(Step.SecondPause);

    protected override void Move(float time)
    {
        float touchFrom = TiltHintDuration + _pauseLength;
        Show(
            time < TiltHintDuration ? Step.TiltHint
            : time < touchFrom ? Step.FirstPause
            : time < touchFrom + TouchHintDuration ? Step.TouchHint
            : Step.SecondPause
        );
    }

    void Show(Step step)
    {
        _tiltHintAnimation.Live?.Active = step == Step.TiltHint;
        _touchHintAnimation.Live?.Active = step == Step.TouchHint;
    }
}
