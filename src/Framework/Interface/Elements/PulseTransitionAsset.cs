/*
 * Runs a looped sequence that scales the subject to a target and back, with a pause after each
 * pulse. Finishing, stopping and restarting put back the size noted at the start.
 */
namespace Corvel.UI;

/// <summary>Grows and shrinks back, some times.</summary>
public class PulseTransitionAsset : TransitionAsset
{
    [Authored]
    Ease _easeType;

    [Authored]
    Vector3 _target;

    [Authored]
    int _pulseCount;

    [Authored]
    float _pulseInterval;

    TweenSequence? _sequence;
    Vector3 _initialScale;

    public override void StartTransition()
    {
        if (_sequence is { IsActive: true } running)
        {
            // Without going back first, the half-grown size would be read below as the initial one
            // and the subject would stay enlarged.
            running.Kill();
            ResetScale();
        }
        if (Subject is Transform { IsDestroyed: false } subject)
        {
            _initialScale = subject.LocalScale;
            // One pulse lasts twice Duration plus the pause: 0.2 and 0.5 make 0.9 seconds.
            _sequence = Tweens
                .Sequence(subject)
                .Append(Tweens.Scale(subject, _target, Duration))
                .Append(Tweens.Scale(subject, _initialScale, Duration))
                .AppendPause(_pulseInterval);
            _sequence.Delay(Delay).Ease(_easeType).Loop(_pulseCount).Done(Finish);
        }
        OnStarted();
    }

    /// <summary>A running one jumps to its end, which completes it.</summary>
    public override void CompleteTransition()
    {
        if (_sequence is { IsActive: true } running)
            running.Complete();
        else
            Finish();
    }

    void Finish()
    {
        ResetScale();
        OnCompleted();
    }

    /// <summary>A running one is completed first. One that never ran leaves the size alone.</summary>
    public override void StopTransition()
    {
        _sequence?.Kill(true);
        ResetScale();
        OnStopped();
    }

    void ResetScale()
    {
        // A sequence exists only once _initialScale has been read; before that it is zero, and
        // writing it would make the subject vanish.
        if (_sequence is not null && Subject is Transform { IsDestroyed: false } subject)
            subject.LocalScale = _initialScale;
    }

    protected override void OnDestroyed()
    {
        _sequence?.Kill();
        _sequence = null;
    }
}
