namespace Corvel;

/// <summary>Rolled up and down between two heights, one way at a time.</summary>
public class RollingPin : ToAndFroTool
{
    const float Up = 1;
    const float Down = -1;
    const float LongEnough = 0.6f;
    const float AsGoodAsThere = 0.9f;
    const float ComesBack = 25;

    [Authored]
    float _maxHeight = 150;

    [Authored]
    float _minHeight = -150;

    float _direction = Up;
    float _lastYPosition;

    protected override float Along(Vector3 place) => place.Y;

    protected override float End => _direction > 0 ? _maxHeight : _minHeight;

    void SetVisualPosition(float y)
    {
        if (_touchReceiver != null)
            _touchReceiver.Transform.Position = _touchReceiver.Transform.Position.WithY(y);
    }

    protected override void OnWake() => _lastYPosition = Place;

    public override void OnItemDisplayed()
    {
        _lastYPosition = Place; // it slid in from elsewhere
        base.OnItemDisplayed();
    }

    public override void OnTouchMoved(float touchY)
    {
        if ((touchY - _lastYPosition) * _direction > 0)
        {
            Roll(touchY);
            _audioLoop.PLay(this);
        }
        else if (HasRolled(LongEnough) && (_lastYPosition - touchY) * _direction >= ComesBack) // a hand that shakes goes on
            TurnRound();
        else
            SetVisualPosition(_lastYPosition);
    }

    /// <summary>A short arm turns before the end; that is a stroke too.</summary>
    bool HasRolled(float share) =>
        MathF.Abs(_lastYPosition - (_direction > 0 ? _minHeight : _maxHeight)) >= share * (_maxHeight - _minHeight);

    /// <summary>Let go just before the end, it would only wait there to be pushed off the dough.</summary>
    public override void OnTouchEnd()
    {
        base.OnTouchEnd();
        if (HasRolled(AsGoodAsThere))
            TurnRound();
    }

    /// <summary>From where it may turn, the way back is the longer one.</summary>
    void PointOverDough() => _hint.Live?.Point(back: (_direction < 0) != HasRolled(LongEnough));

    void TurnRound()
    {
        float was = _direction;
        _direction = -_direction;
        PointOverDough();
        RollingPinRollEvent.Send(
            was > 0 ? _maxHeight : _minHeight,
            RollingPinRollEvent.eState.ReachedLimit,
            was > 0 ? RollingPinRollEvent.eDirection.Up : RollingPinRollEvent.eDirection.Down
        );
    }

    public void Roll(float touchY)
    {
        float was = _direction;
        float limit = End;
        bool isAtLimit = was * (touchY - limit) >= 0;
        if (isAtLimit)
            _direction = was > 0 ? Down : Up;
        SetVisualPosition(_lastYPosition = isAtLimit ? limit : touchY);
        PointOverDough();
        RollingPinRollEvent.Send(
            _lastYPosition,
            isAtLimit ? RollingPinRollEvent.eState.ReachedLimit : RollingPinRollEvent.eState.Rolling,
            was > 0 ? RollingPinRollEvent.eDirection.Up : RollingPinRollEvent.eDirection.Down
        );
    }
}
