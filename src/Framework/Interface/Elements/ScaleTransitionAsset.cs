/*
 * Scales the subject to an absolute target with a single tween. No earlier size is kept, so a stop
 * leaves the subject at the size it has reached.
 */
namespace Corvel.UI;

public class ScaleTransitionAsset : TransitionAsset
{
    [Authored]
    Ease _easeType;

    [Authored]
    Vector3 _target;

    Tween? _tweener;

    public override void StartTransition()
    {
        // Two tweens would otherwise drive the same scale.
        _tweener?.Kill();
        // Without a living Transform no tween is made, and only Started is raised.
        if (Subject is Transform { IsDestroyed: false } subject)
            _tweener = Tweens.Scale(subject, _target, Duration).Delay(Delay).Ease(_easeType).Done(OnCompleted);
        OnStarted();
    }

    /// <summary>A running one jumps to its end, which completes it.</summary>
    public override void CompleteTransition()
    {
        if (_tweener is { IsActive: true } running)
            running.Complete();
        else
            OnCompleted();
    }

    public override void StopTransition()
    {
        _tweener?.Kill();
        OnStopped();
    }

    protected override void OnDestroyed()
    {
        _tweener?.Kill();
        _tweener = null;
    }
}
