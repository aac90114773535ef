namespace Corvel.QZB.Hints;

/// <summary>Plays a movement again and again while nothing happens.</summary>
public class TimedHint : Help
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

    protected override float FirstWait => _firstWaitDelay;
    protected override float ShownTime => _animationDuration;
    protected override float TimeBetween => _inactivityDelay;

    protected override void OnWake() => Disappear();

    protected override void Appear() => Play();

    protected override void Disappear() => _animator.Live?.Owner.Active = false;

    public void Enable() => IsOffered = true;

    public void Disable() => Stop();

    public void Stop()
    {
        IsOffered = false;
        BeginAnew();
    }

    public void Play()
    {
        if (_animator == null)
            return;
        _animator.Owner.Active = true;
        _animator.Play(_animationName, 0, 0);
    }
}
