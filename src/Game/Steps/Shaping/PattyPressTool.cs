namespace Corvel.QZB;

/// <summary>Follows the finger down and never up; let go too early it springs back. The meat gives way a little with each push.</summary>
public class PattyPressTool : ApplianceTool
{
    const float ReturnTweenDuration = 0.2f;
    const float PressTime = 0.4f;

    [Authored]
    BakingTouchableObject? _touchReceiver;

    [Authored]
    float _initialHeight = 210;

    /// <summary>How far down each push goes.</summary>
    [Authored]
    float[] _stops = [0];

    /// <summary>Where it meets the meat. Let go below, it goes on down by itself.</summary>
    [Authored]
    float _meatTop = float.MinValue;

    [Authored]
    DirectionalArrowHint? _hint;

    [Authored]
    SoundClip? _pressSFX;

    float _lastTouchPositionY = float.MaxValue;
    float _touchOffset;
    int _push;
    bool _isPushed;
    Tween? _returnTween;

    Transform Handle => _touchReceiver!.Transform;
    float Stop => _stops[_push];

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
        AwaitPush();
    }

    void AwaitPush()
    {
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
        _isPushed = false;
        _touchOffset = touchY >= _lastTouchPositionY ? 0 : Handle.Position.Y - touchY;
    }

    void OnTouchMoved(float touchY)
    {
        if (touchY >= _lastTouchPositionY || _isPushed || !_touchReceiver!.IsActive)
            return;
        _lastTouchPositionY = touchY;
        if (Handle.Position.Y <= Stop)
            TargetPositionReached();
        else
            Handle.Position = Handle.Position.WithY(touchY + _touchOffset);
    }

    void OnTouchEnd()
    {
        _lastTouchPositionY = float.MaxValue;
        if (MarkedAsHiding || _isPushed || !_touchReceiver!.IsActive)
            return;
        if (Handle.Position.Y <= Stop)
            TargetPositionReached(); // all the way down, though the finger did not move on
        else if (_touchReceiver.IsTapped || Handle.Position.Y <= _meatTop)
        {
            _touchReceiver.IsActive = false;
            _returnTween = Tweens.MoveY(Handle, Stop, PressTime).Ease(Ease.InQuad).Done(TargetPositionReached);
        }
        else
            ReturnToInitialPosition();
    }

    protected override void OnLateFrame()
    {
        if (Transform.Position.Y < Stop)
            Transform.Position = Transform.Position.WithY(Stop);
    }

    void TargetPositionReached()
    {
        _touchReceiver!.IsActive = false;
        if (_pressSFX != null)
            AudioManager.Instance?.PlaySFX(_pressSFX);
        if (_push == _stops.Length - 1)
        {
            PattyPressEvent.Send(_initialHeight);
            return;
        }
        _push++;
        _isPushed = true; // the same touch does not push again
        ReturnToInitialPosition();
        _returnTween!.Done(AwaitPush);
    }

    void ReturnToInitialPosition()
    {
        _returnTween?.Kill();
        _returnTween = Tweens.MoveY(Transform, _initialHeight, ReturnTweenDuration).Ease(Ease.OutQuad);
    }
}
