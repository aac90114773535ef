namespace Corvel.QZB;

/// <summary>Follows the finger down and never up; let go too early it springs back.</summary>
public class PattyPressTool : ApplianceTool
{
    const float ReturnTweenDuration = 0.2f;

    [Authored]
    BakingTouchableObject? _touchReceiver;

    [Authored]
    float _initialHeight = 210;

    [Authored]
    float _targetHeight;

    [Authored]
    DirectionalArrowHint? _hint;

    [Authored]
    SoundClip? _pressSFX;

    float _lastTouchPositionY = float.MaxValue;
    float _touchOffset;
    Tween? _returnTween;

    Transform Handle => _touchReceiver!.Transform;

    protected override void OnWake()
    {
        base.OnWake();
        if (_touchReceiver == null)
            return;
        _touchReceiver.IsDraggable = false;
        _touchReceiver.RegisterObserver(this);
        _hint.Live?.ShowWhile(() => _touchReceiver is { IsDestroyed: false, IsActive: true });
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _returnTween?.Kill();
    }

    public override void OnItemDisplayed()
    {
        base.OnItemDisplayed();
        _touchReceiver.Live?.IsActive = true;
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (!ReferenceEquals(subject, _touchReceiver) || argument is not TouchableComponentState touch)
            return;
        float touchY = _touchReceiver.LastTouchWorldPosition.Y;
        if (touch == TouchableComponentState.TouchBegan)
            OnTouchBegin(touchY);
        else if (touch == TouchableComponentState.TouchMoved)
            OnTouchMoved(touchY);
        else if (touch == TouchableComponentState.TouchEnded)
            OnTouchEnd();
    }

    void OnTouchBegin(float touchY)
    {
        _returnTween?.Kill();
        _touchOffset = touchY >= _lastTouchPositionY ? 0 : Handle.Position.Y - touchY;
    }

    void OnTouchMoved(float touchY)
    {
        if (touchY >= _lastTouchPositionY || !_touchReceiver!.IsActive)
            return;
        _lastTouchPositionY = touchY;
        if (Handle.Position.Y <= _targetHeight)
            TargetPositionReached();
        else
            Handle.Position = Handle.Position.WithY(touchY + _touchOffset);
    }

    void OnTouchEnd()
    {
        _lastTouchPositionY = float.MaxValue;
        if (MarkedAsHiding || !_touchReceiver!.IsActive)
            return;
        if (Handle.Position.Y <= _targetHeight)
            TargetPositionReached(); // all the way down, though the finger did not move on
        else
            ReturnToInitialPosition();
    }

    protected override void OnLateFrame()
    {
        if (Transform.Position.Y < _targetHeight)
            Transform.Position = Transform.Position.WithY(_targetHeight);
    }

    void TargetPositionReached()
    {
        _touchReceiver!.IsActive = false;
        AudioManager.Instance?.PlaySFX(_pressSFX);
        PattyPressEvent.Send(_initialHeight);
    }

    void ReturnToInitialPosition()
    {
        _returnTween?.Kill();
        _returnTween = Tweens.MoveY(Transform, _initialHeight, ReturnTweenDuration).Ease(Ease.OutQuad);
    }
}
