namespace Corvel;

/// <summary>Rolled up and down between two heights, one way at a time.</summary>
public class RollingPin : ToAndFroTool
{
    const float Up = 1;
    const float Down = -1;

    [Authored]
    float _maxHeight = 150;

    [Authored]
    float _minHeight = -150;

    float _direction = Up;
    float _lastYPosition;

    protected override float Along(Vector3 place) => place.Y;

    protected override Vector3 MovedTo(float place, Vector3 from) => from.WithY(place);

    protected override (float From, float To) Stroke => _direction == Up ? (_minHeight, _maxHeight) : (_maxHeight, _minHeight);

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
        else
            SetVisualPosition(_lastYPosition);
    }

    /// <summary>Only where it is seen: the dough does not hear of it.</summary>
    public void SetVisualPosition(float y) => Place = y;

    public void Roll(float touchY)
    {
        float was = _direction;
        float limit = Stroke.To;
        bool isAtLimit = was * (touchY - limit) >= 0;
        if (isAtLimit)
        {
            _direction = was > 0 ? Down : Up;
            _hint.Live?.Point(back: _direction < 0);
        }
        _lastYPosition = isAtLimit ? limit : touchY;
        SetVisualPosition(_lastYPosition);
        RollingPinRollEvent.Send(
            _lastYPosition,
            isAtLimit ? RollingPinRollEvent.eState.ReachedLimit : RollingPinRollEvent.eState.Rolling,
            was > 0 ? RollingPinRollEvent.eDirection.Up : RollingPinRollEvent.eDirection.Down
        );
    }
}
