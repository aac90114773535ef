namespace Corvel.QZB.Hints;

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
        if (Hand.IsBusy)
        {
            Show(false);
            (_step, _time) = (Step.FirstHint, 0);
            return;
        }
        _time += Time.Delta;
        float wait = _step == Step.FirstHint ? _firstWaitDelay : _inactivityDelay + _animationDuration;
        if (_time < wait)
            return;
        Play();
        _step = Step.HintPlaying;
        _time = _time - wait;
    }
}
