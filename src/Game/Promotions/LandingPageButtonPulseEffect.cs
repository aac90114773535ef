namespace Corvel.VXR.Crosspromo;

/// <summary>Has a button breathe until somebody presses it.</summary>
public class LandingPageButtonPulseEffect : Component
{
    /// <summary>A factor: above 1 it grows.</summary>
    [Authored]
    float _maxScaleUp = 0.1f;

    [Authored]
    float _duration = 0.1f;

    TweenSequence? _sequence;

    protected override void OnStart() => Pulse();

    public void Pulse()
    {
        var size = Transform.LocalScale;
        _sequence = Tweens.Sequence(this);
        _sequence.Append(Tweens.Scale(Transform, size * _maxScaleUp, _duration)).Append(Tweens.Scale(Transform, size, _duration)).Loop();
    }

    protected override void OnDestroyed() => _sequence?.Kill();
}
