namespace Corvel.QZB.Hints;

/// <summary>Shows a gesture when the child hesitates, and hides it as soon as something is done.</summary>
public class Hint : Component
{
    [Authored]
    SceneObject? _hint;

    [Authored]
    float _initialDelay = 0.5f;

    float _time;
    bool _waitingForDelay = true;
    bool _accessed;

    protected override void OnStart()
    {
        if (!_accessed)
            Enabled = false;
        if (!_accessed || _waitingForDelay)
            Stop();
    }

    void Show(bool visible) => _hint.Live?.Active = visible;

    public void Stop()
    {
        Show(false);
        _time = 0;
        _waitingForDelay = true;
    }

    public void Enable()
    {
        _accessed = true;
        Enabled = true;
        if (_waitingForDelay)
            _time = 0;
    }

    public void Disable()
    {
        _accessed = true;
        Enabled = false;
        Stop();
    }

    public void RegisterActivity()
    {
        if (IsActiveAndEnabled)
            Stop();
    }

    protected override void OnFrame()
    {
        if (!_waitingForDelay || (_time += Time.Delta) < _initialDelay)
            return;
        _waitingForDelay = false;
        Show(true);
    }
}

/// <summary>Plays a movement again and again while nothing happens.</summary>
public class TimedHint : Component
{
    public enum Step
    {
        Idle,
        FirstHint,
        HintPlaying,
    }

    [Authored]
    float _firstWaitDelay;

    [Authored]
    float _inactivityDelay;

    [Authored]
    float _animationDuration;

    [Authored]
    StatePlayer? _animator;

    [Authored]
    string _animationName = "";

    Step _step;
    float _time;

    protected override void OnStart()
    {
        if (_step == Step.Idle)
            Stop();
    }

    void Show(bool visible) => _animator.Live?.Owner.Active = visible;

    public void Stop()
    {
        Show(false);
        _step = Step.Idle;
        _time = 0;
    }

    public void Disable() => Stop();

    public void Enable()
    {
        Show(true);
        _step = Step.FirstHint;
        _time = 0;
    }

    public void Play()
    {
        Show(true);
        _animator.Live?.Play(_animationName, 0, 0);
    }

    protected override void OnFrame()
    {
        if (_step == Step.Idle)
            return;
        _time += Time.Delta;
        float wait = _step == Step.FirstHint ? _firstWaitDelay : _inactivityDelay + _animationDuration;
        if (_time < wait)
            return;
        Play();
        _step = Step.HintPlaying;
        _time = _time - wait;
    }
}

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
