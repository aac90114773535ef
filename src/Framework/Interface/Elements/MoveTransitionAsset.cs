/*
 * Slides a subject to a fixed or relative target in one tween. StartTransition notes the start and
 * end, Move blends between them as the tween runs from 0 to 1, and Finish clears the notes and
 * reports completion. A stop leaves the subject where it is.
 */
namespace Corvel.UI;

/// <summary>Moves a canvas rectangle by its anchored position, anything else by its local one.</summary>
public class MoveTransitionAsset : TransitionAsset
{
    [Authored]
    Ease _easeType;

    [Authored]
    bool _isRelative;

    [Authored]
    Vector3 _target;

    Tween? _tweener;
    Vector3 _initialPosition;
    Vector3 _targetPosition;
    WidgetRect? _rectTransform;
    Transform? _transform;

    public override void StartTransition()
    {
        bool goesOn = _tweener is { IsActive: true }; // to where it was going
        _tweener?.Kill();
        (_rectTransform, _transform) = (Subject as WidgetRect, Subject as Transform);
        if (_transform != null)
            _initialPosition = _rectTransform?.AnchoredPosition ?? _transform.LocalPosition;
        // A restart in mid-run keeps the old goal. Moving by 10 from 0 and restarted at 4, it
        // still ends at 10; computed anew, the goal would be 14.
        if (!goesOn)
            _targetPosition = _isRelative ? _initialPosition + _target : _target;
        _tweener = Tweens.Value(0, 1, Duration, Move).Delay(Delay).Ease(_easeType).Done(Finish);
        if (_transform != null)
            _tweener.With(_transform);
        OnStarted();
    }

    void Move(float progress)
    {
        var at = Vector3.Lerp(_initialPosition, _targetPosition, progress);
        if (_rectTransform != null)
            _rectTransform.AnchoredPosition = at;
        else if (_transform != null)
            _transform.LocalPosition = at;
    }

    /// <summary>A running one jumps to its end, which completes it.</summary>
    public override void CompleteTransition()
    {
        if (_tweener is { IsActive: true } running)
            running.Complete();
        else
            Finish();
    }

    void Finish()
    {
        // Forgets before it reports, because a listener may start the transition again and would
        // otherwise lose its new positions.
        Forget();
        OnCompleted();
    }

    public override void StopTransition()
    {
        _tweener?.Kill();
        Forget();
        OnStopped();
    }

    void Forget()
    {
        _initialPosition = default;
        _targetPosition = default;
        _rectTransform = null;
        _transform = null;
    }

    protected override void OnDestroyed()
    {
        _tweener?.Kill();
        _tweener = null;
        Forget();
    }
}
